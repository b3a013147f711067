#pragma once

#include <vector>

#include "community/chat/SlotChatCard.h"
#include "ui/lists/InfinityBaseItem.h"

/// What was said in one room. It follows the newest line unless the player reads further up.
class ChatItemList : public Component {
 public:
  enum class eChatTypeList : std::int32_t { ChatdList, ChatGuild };
  using Line = Ptr<SlotChatCard::SlotShowData>;

  void MakeItemList();
  void AddItemList(const UserChatData& message);  // unless it is of another room
  void ClearChatList();                           // forgets what was said in the room for everybody
  std::int32_t GetTotalItem() const { return static_cast<std::int32_t>(listShowData.size()); }
  _tagChatRoomType Room() const;
  /// Opens what the line tells of. Its numbers come from another player.
  static void OnClickBtn(const Line& line, SlotChatCard::_tagBtnClickType type);
  void Describe(Fields& f) override;

  std::vector<Line> listShowData;

 private:
  bool Append(const UserChatData& message);
  void ReloadAt(float position);

  eChatTypeList itemListType = eChatTypeList::ChatdList;
  Ref<Ringscroll> tabScroll;
};

class ChatItemRow : public InfinityBaseItem {
 public:
  void Reload(Ringscroll* infinity, std::int32_t _index) override;
  void Describe(Fields& f) override;

 private:
  Ref<SlotChatCard> slotCard;
};
