#pragma once

#include <vector>

#include "community/friends/SlotFriendCard.h"
#include "ui/lists/InfinityBaseItem.h"

/// The players of one kind, whoever was here last first. It does what their cards' buttons ask for.
class FriendItemList : public Component {
 public:
  using Player = Ptr<SlotFriendCard::SlotShowData>;

  void MakeItemList();
  void SortReload();
  std::int32_t GetTotalItem() const { return static_cast<std::int32_t>(listShowData.size()); }
  void OnClickBtn(const Player& player, SlotFriendCard::_tagBtnClickType type);
  void Describe(Fields& f) override;

  eFriendList itemListType = eFriendList::FriendList;
  std::vector<Player> listShowData;

 private:
  void Accept(const Player& player);

  Ref<Ringscroll> tabScroll;
};

class FriendItemRow : public InfinityBaseItem {
 public:
  void Reload(Ringscroll* infinity, std::int32_t _index) override;
  void Describe(Fields& f) override;

 private:
  Ref<SlotFriendCard> slotCard;
};
