/*
 * Runs the chat popup: pages behind tabs, a channel picker and the fields for typed lines and
 * channel numbers. ShowPage is the hub, since opening, a tap on a tab and the arrival of the
 * friends' list end there; it sets selectMenu, from which ShownList finds the list to fill. The
 * tab last chosen is kept in UserData and so does not depend on this object. Requests leave
 * through NetworkChatManager or Net, and the popup redraws when the matching event comes in. The
 * manager may be absent, so it is checked wherever it is used.
 */
#include "community/chat/KxGamePopup_Chatting.h"

#include <algorithm>

#include "community/chat/ChatItemList.h"
#include "community/chat/UIChatMsg.h"
#include "core/IndicatorTypes.h"
#include "core/log/Log.h"
#include "core/settings/Region.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "net/records/Account.h"
#include "net/records/Banners.h"
#include "net/records/Guild.h"
#include "net/requests/Friend.h"
#include "net/requests/Requests.h"
#include "net/session/Calendar.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkChatManager.h"
#include "ui/UiSetters.h"
#include "ui/lists/DropDownList.h"
#include "ui/overlays/Dialogs.h"

REGISTER_COMPONENT(KxGamePopup_Chatting);

using NetworkModule::UserData;

namespace {
// Rooms count from 0 in the code and from 1 for the player: room 4 is captioned with 5.
std::string ChannelCaption(std::int32_t room) {
  constexpr std::int32_t channel = 20462;
  return ResManagerMessage::GetMsg(channel, room + 1);
}
std::int32_t ChannelsInAll() { return DataMain_Config::GetConfigInt("c_chat_count_total"); }

// The room the player is already in is not requested again, so a selection that merely repeats it
// sends nothing.
void ChangeChannel(std::int32_t room) {
  NetworkChatManager* const chat = NetworkChatManager::Instance();
  if (chat && room != chat->nRoomSrl) chat->SendPacket_ChangeChatRoom(room);
}
}  // namespace

// --- Opening

void KxGamePopup_Chatting::OnCreate() {
  constexpr std::int32_t channelRange = 21559;
  RvController::OnCreate();
  // The place in listTabMenu is the tab's number, so its order has to match the Tab enum. The
  // number is captured by value because the handler outlives the loop.
  for (std::int32_t tab = 0; tab < std::ssize(listTabMenu); ++tab)
    listTabMenu[tab].tabButton->onChanged.Add(this, [this, tab](bool isOn) { OnTabValueChanged(tab, isOn); });
  dropDownList->OnSelectionChanged.Add(this, &KxGamePopup_Chatting::SortSelectionChangedDropList);
  UtilFunction::SetUI_Text(channelInputField->Placeholder(), ResManagerMessage::GetMsg(channelRange, ChannelsInAll()));
}

void KxGamePopup_Chatting::OnEnable() {
  RvController::OnEnable();
  ShowGuild();
  UtilFunction::SetUI_ActiveSelf(lastTimeChatMessage, NetworkChatManager::Instance() != nullptr);
  UtilFunction::SetUI_ActiveSelf(lastTimeGuildMessage, NetworkChatManager::Instance() != nullptr);
  // The popup shows the lines itself. Hiding the ticker also stops a line that is still waiting
  // for its turn.
  if (UIChatMsg* ticker = UIChatMsg::Existing()) ticker->HideChatIcon();
  Listen(UtilEventManager::checkChatMessageUpdate, &KxGamePopup_Chatting::HandleEventManagerCheckChatMessage);
  Listen(UtilEventManager::checkChatRoomUpdate, &KxGamePopup_Chatting::HandleEventManagerCheckChatRoom);
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_Chatting::HandleEventManagerCheckPacketResponse);
}

void KxGamePopup_Chatting::OnSet(const Value& data) {
  RvController::OnSet(data);
  isItemUpdate = true;
  SetRoomCount();
  TabSelect();
  UtilFunction::LogTrace(this);
}

void KxGamePopup_Chatting::ShowGuild() {
  using namespace UtilFunction;
  constexpr std::int32_t guildNamed = 22022;
  const bool isMember = UserData::sCharacterData->GuildSN >= 1;
  // The two settings work in opposite ways: for "kr" a value above 0 offers the guild's chat,
  // elsewhere a lock of 0 does.
  const bool isOffered = Region_Server() == "kr" ? DataMain_Config::GetConfigValue("c_guild_chat_on_off") > 0
                                                 : DataMain_Config::GetConfigInt("c_lock_guild") == 0;
  SetUI_ActiveSelf(listTabMenu[Guild].tabButton, isOffered);
  // Without a guild the tab can be seen but not switched on.
  SetUI_ToggleInteractable(listTabMenu[Guild].tabButton, isMember);
  SetUI_ActiveSelf(NonGuildErrorBtn, !isMember);
  if (NetworkChatManager* chat = NetworkChatManager::Instance(); chat && isMember)
    chat->SendPacket_SyncChatMessage(_tagChatRoomType::Guild);
  const GuildData& guild = *UserData::sGuildData;
  // Membership is read from the character, the name from the guild's own record. Both must be
  // there, or the name stays blank.
  const bool isNamed = isMember && guild.GuildSN >= 1 && !guild.GuildName.empty();
  SetUI_Text(GuildNameText, isNamed ? ResManagerMessage::GetMsg(guildNamed, PlainText(guild.GuildName)) : "");
}

// --- Tabs

void KxGamePopup_Chatting::TabSelect() {
  std::int32_t tab = UserData::m_nSelectChattingTab;
  // The remembered tab may be the guild's although the player has no guild now; then everybody's
  // page opens instead.
  if (tab == Guild && (UserData::sCharacterData->GuildSN < 1 || UserData::sGuildData->GuildSN < 1)) tab = Everybody;
  // Set silently, so that OnTabValueChanged does not run for each toggle. The page is shown once,
  // at the end, and for the friends without the request that a tap would send.
  listTabMenu[tab].tabButton->SetOnSilently(true);
  for (std::int32_t other = 0; other < std::ssize(listTabMenu); ++other)
    if (other != tab) listTabMenu[other].tabButton->SetOnSilently(false);
  ShowPage(tab);
}

/// The friends' page waits for their list.
void KxGamePopup_Chatting::OnTabValueChanged(std::int32_t selectNo, bool isOn) {
  // A change of tab concerns two toggles; only the one that goes on acts.
  if (!isOn) return;
  if (selectNo != Friends || UserData::m_nSelectChattingTab == Friends) return ShowPage(selectNo);
  // -1 hides every page and leaves the remembered tab as it was, hence the assignment that
  // follows. It has to name the friends before the answer comes, because the answer is dropped
  // when another tab is remembered by then.
  ShowPage(-1);
  UserData::m_nSelectChattingTab = Friends;
  Net::SendPacket_FriendList(0);
}

// Takes a tab's number, or -1 for no page. The list of the chosen page is built from scratch each
// time, so lines that came while it was hidden appear now.
void KxGamePopup_Chatting::ShowPage(std::int32_t tab) {
  selectMenu = tab;
  for (std::int32_t page = 0; page < std::ssize(listTabMenu); ++page)
    UtilFunction::SetUI_ActiveSelf(listTabMenu[page].tabPage, page == tab);
  if (tab >= 0) UserData::m_nSelectChattingTab = tab;
  if (tab == Everybody) isItemUpdate = true;
  ShowMessage();
  Net::Raise(&UtilEventManager::hitCheckIndicator, IndicatorTypes::ChatRequestFriend);
}

// Null while no page shows and on the friends' page, which has no list. Callers take null as a
// sign that there is nothing to type into or to refresh.
ChatItemList* KxGamePopup_Chatting::ShownList() const {
  return selectMenu >= 0 ? listTabMenu[selectMenu].tabChatItemList.Get() : nullptr;
}

void KxGamePopup_Chatting::ShowMessage() {
  if (ChatItemList* list = ShownList()) list->MakeItemList();
}

void KxGamePopup_Chatting::OnNonGuild() {
  constexpr std::int32_t needsGuild = 21952;
  // The length follows the time scale: 2 at normal speed, 4 when the clock runs twice as fast.
  Dialogs::ShowToast(ResManagerMessage::GetMsg(needsGuild), 2 * Clock::TimeScale());
}

// --- Channels

void KxGamePopup_Chatting::SetRoomCount() {
  const NetworkChatManager* const chat = NetworkChatManager::Instance();
  // There is at least one room, even before the manager exists, and at most ten get an entry: of
  // 25 rooms, rooms 0 to 9 are listed.
  const std::int32_t rooms = std::max(chat ? chat->nRoomCount : 0, 1), listed = std::min(rooms, MAX_SHORTCUT_CHANNEL);
  // The entries depend on nothing but their number, so the panel is rebuilt only when that
  // changes.
  if (std::ssize(dropDownList->Items) != listed) {
    dropDownList->Items.clear();
    for (std::int32_t room = 0; room < listed; ++room)
      dropDownList->Items.push_back(Make<DropDownListItem>(ChannelCaption(room), std::to_string(room)));
    dropDownList->RebuildPanel();
    dropDownList->SetItemsToDisplay(rooms);
  }
  if (chat) dropDownList->SetItemIndex(chat->nRoomSrl);
}

void KxGamePopup_Chatting::SetRoomText() {
  constexpr std::int32_t lastRoom = 4999;  // a higher number: not logged in yet
  const Ptr<NoticeData> notice = UserData::lNoticeDatas->GetNowData();
  UtilFunction::SetUI_Text(NoticeText, notice ? notice->sMessage : "");
  const NetworkChatManager* const chat = NetworkChatManager::Instance();
  // Rooms from 10 on have no entry in the list, which the second argument tells the button: false
  // for room 9, true for room 10.
  if (chat && chat->nRoomSrl <= lastRoom)
    dropDownList->SetMainButtonText(ChannelCaption(chat->nRoomSrl), chat->nRoomSrl >= MAX_SHORTCUT_CHANNEL);
}

void KxGamePopup_Chatting::SortSelectionChangedDropList(std::int32_t index) {
  UtilFunction::LogFormat("SortSelectionChangedDropList index={0}", {index});
  // Entries were added in order from room 0, so the index is the room's number.
  ChangeChannel(index);
}

void KxGamePopup_Chatting::OnEndEditChannel(InputField* inputField) {
  using namespace UtilFunction;
  constexpr std::int32_t noSuchChannel = 21561;
  const std::string typed = inputField->GetText();
  // An empty field ends here without a toast.
  if (typed.empty() || !ShownList()) return;
  // Cleared before the number is judged, so a refused entry does not stay either.
  inputField->SetText("");
  const NetworkChatManager* const chat = NetworkChatManager::Instance();
  // Two checks follow: the text must be a number, and it must lie between 1 and the total. With 50
  // channels, 1 and 50 pass while 0 and 51 are refused.
  std::int32_t channel = 0;
  if (!ParseInt(typed, channel)) {
    LogWarning("[OnEndEditChannel] Invalid Channel number. #1 txt : " + typed);
  } else if (!chat || channel < 1 || channel > chat->nRoomTotalCount) {
    LogWarning(Format("[OnEndEditChannel] Invalid Channel number. #2 newChannel : {0}", channel));
  } else {
    LogFormat("[OnEndEditChannel] newChannel : {0}", {channel});
    // Back to counting from 0: a typed 5 asks for room 4. Returning here skips the toast, which is
    // for refused entries.
    return ChangeChannel(channel - 1);
  }
  Dialogs::ShowToast(noSuchChannel, ChannelsInAll());
}

void KxGamePopup_Chatting::OnButtonRoom() {
  UtilFunction::Log(object->Name() + ", OnButtonRoom()");
  // Sent directly, since ChangeChannel would drop a request for the current room.
  if (NetworkChatManager* chat = NetworkChatManager::Instance()) chat->SendPacket_ChangeChatRoom(chat->nRoomSrl);
}

// --- Lines

void KxGamePopup_Chatting::OnButtonSend(Object* field) {
  InputField* const inputField = field ? field->Get<InputField>() : nullptr;
  constexpr std::int32_t isBlocked = 22344;
  const ChatItemList* const list = ShownList();
  if (!inputField || !list) return;
  const std::string typed = inputField->GetText();
  // A line of nothing but spaces is not sent, yet the field is emptied below.
  if (typed.find_first_not_of(' ') != std::string::npos) {
    NetworkChatManager* const chat = NetworkChatManager::Instance();
    if (!chat) return;
    // Time left of a pause in chatting. With a limit of 60, a wait of 45 shows the message, while
    // 0 or 400 lets the line go out.
    const std::int64_t wait = UtilFunction::GetRemainTime(PreLocalStatus::g_SelectStageInfo.nSendChatBlockCoolTime);
    // More is left only when the clock was ahead as the pause began.
    if (wait > 0 && wait <= DataMain_Config::GetConfigInt("c_chat_input_prohibition_time"))
      Dialogs::ShowMessage(ResManagerMessage::GetMsg(isBlocked, UtilFunction::GetRemainTimeNumberStr(wait)));
    else
      chat->SendPacket_ChatMessage(typed, _tagChatType::UserMessage, list->Room());
  }
  // Also reached when the pause held the line back, so the typed text is gone then too.
  inputField->SetText("");
}

/// The next line can follow at once.
void KxGamePopup_Chatting::OnEnterLine(InputField* inputField) {
  OnButtonSend(inputField->object);
  inputField->Focus();
}

void KxGamePopup_Chatting::OnFrame() {
  constexpr std::int32_t clockFormat = 20728;
  // The flag is taken and reset in one step, so several changes within a frame cost a single
  // redraw.
  if (std::exchange(isItemUpdate, false)) SetRoomText();
  if (!ShownList()) return;
  // The clock follows the time zone from the player's options. The message serves as the date's
  // format, placed inside the braces.
  const FormatArg::Date now = UtilFunction::GetTimeZoneOffsetNowTime(UserData::sOptionData->TimeZoneOffset);
  UtilFunction::SetUI_Text(selectMenu == Guild ? lastTimeGuildMessage : lastTimeChatMessage,
                           Format("{0:" + ResManagerMessage::GetMsg(clockFormat) + "}", now));
}

/// The other list is made anew when its tab is chosen.
void KxGamePopup_Chatting::HandleEventManagerCheckChatMessage(std::int32_t, UtilEventManager::ListParams listParams) {
  // The event may carry something else or nothing, so the first parameter's type is checked before
  // use. Lines of another room are turned away by the list.
  ChatItemList* const list = ShownList();
  if (list && !listParams.empty() && listParams[0].Is<UserChatData>())
    list->AddItemList(*listParams[0].As<UserChatData>());
}

void KxGamePopup_Chatting::HandleEventManagerCheckChatRoom(std::int32_t id, UtilEventManager::ListParams) {
  UtilFunction::LogFormat("HandleEventManagerCheckChatRoom. , name={0}, ID is: {1}", {object->Name(), id});
  // The number of rooms may have changed along with the room, so the picker is brought up to date
  // first; caption and notice follow in the next frame.
  SetRoomCount();
  if (ChatItemList* list = ShownList()) list->ClearChatList();
  channelInputField->SetText("");
  isItemUpdate = true;
}

void KxGamePopup_Chatting::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                                                 UtilEventManager::ListParams) {
  UtilFunction::LogFormat("HandleEventManagerCheckPacketResponse , name={0}, packet={1}, nResult={2}",
                          {object->Name(), packet, nResult});
  if (packet == PacketProtocol::IC_ChatUserBlock) return ShowMessage();  // in the profile above it
  // An answer that comes after the player moved to another tab must not pull the friends' page
  // back up.
  if (packet != PacketProtocol::IC_FriendList || UserData::m_nSelectChattingTab != Friends) return;
  PreLocalStatus::g_SelectStageInfo.nRequestChatFriend = 0;
  // The result is not looked at: a failed request opens the page too, as otherwise all pages would
  // stay hidden after the tap.
  ShowPage(Friends);
}

void KxGamePopup_Chatting::tabMenu::Describe(Fields& f) { FIELDS(f, tabButton, tabPage, tabChatItemList); }

void KxGamePopup_Chatting::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listTabMenu, lastTimeChatMessage, lastTimeGuildMessage, GuildNameText, NoticeText, NonGuildErrorBtn,
         dropDownList, channelInputField);
  CALLS(f, OnButtonSend, OnEnterLine, OnEndEditChannel, OnButtonRoom, OnNonGuild, OnButtonClose, ShowMessage);
}
