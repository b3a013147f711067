#pragma once

#include <vector>

#include "core/UtilEventManager.h"
#include "ui/stack/RvController.h"

class ChatItemList;
class DropDownList_Chat;
class InputField;
class Text;
class Toggle;

/// The chat: a channel for everybody, the guild's room, and requests of friends. It opens on the tab used last.
class KxGamePopup_Chatting : public RvController {
 public:
  struct tabMenu {
    Ref<Toggle> tabButton;
    Ref<Object> tabPage;
    Ref<ChatItemList> tabChatItemList;  // none for the friends
    void Describe(Fields& f);
  };

  void OnButtonSend(Object* field);
  void OnEnterLine(InputField* inputField);
  void OnEndEditChannel(InputField* inputField);
  void OnButtonRoom();
  void OnNonGuild();
  void OnButtonClose() { CloseThis(); }
  void ShowMessage();

  void OnCreate() override;
  void OnEnable() override;
  void OnSet(const Value& data) override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  enum Tab : std::int32_t { Everybody, Guild, Friends };
  static constexpr std::int32_t MAX_SHORTCUT_CHANNEL = 10;

  void ShowGuild();
  void TabSelect();
  void OnTabValueChanged(std::int32_t selectNo, bool isOn);
  void ShowPage(std::int32_t tab);
  ChatItemList* ShownList() const;
  void SetRoomCount();
  void SetRoomText();
  void SortSelectionChangedDropList(std::int32_t index);
  void HandleEventManagerCheckChatMessage(std::int32_t id, UtilEventManager::ListParams listParams);
  void HandleEventManagerCheckChatRoom(std::int32_t id, UtilEventManager::ListParams);
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                             UtilEventManager::ListParams);

  std::vector<tabMenu> listTabMenu;
  std::int32_t selectMenu = -1;  // the tab whose page shows
  bool isItemUpdate = false;     // the notice and the channel's caption are drawn anew in the next frame
  Ref<Text> lastTimeChatMessage, lastTimeGuildMessage, GuildNameText, NoticeText;
  Ref<Object> NonGuildErrorBtn;
  Ref<DropDownList_Chat> dropDownList;
  Ref<InputField> channelInputField;
};
