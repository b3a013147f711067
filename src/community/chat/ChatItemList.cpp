/*
 * Keeps the lines of one chat room for a scrolling list and opens what a clicked line announces.
 * MakeItemList rebuilds the lines from NetworkChatManager, and AddItemList adds a single new one;
 * both go through Append, which filters by room, and ReloadAt, which lays the list out. The rows
 * are ChatItemRow components that fetch their line by index from the ChatItemList above them.
 * Clicks come back through OnClickBtn, which picks a popup or a request by the line's type.
 */
#include "community/chat/ChatItemList.h"

#include <algorithm>

#include "cards/rules/RuneShare.h"
#include "core/log/Trace.h"
#include "data/hero/DataHero_HeroBase.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/ScrollView.h"
#include "net/records/HeroShowData.h"
#include "net/records/Runes.h"
#include "net/requests/Friend.h"
#include "net/requests/Hero.h"
#include "net/wire/NetworkChatManager.h"
#include "ui/UiSetters.h"
#include "ui/lists/Ringscroll.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(ChatItemList);
REGISTER_COMPONENT(ChatItemRow);

namespace {
constexpr float newestLine = 0;  // the view's position

void OpenHeroOfLine(const UserChatData& line) {
  constexpr std::int32_t mostStars = 6;
  // A line with nParam3 asks the server for the sender's hero. Without it, a sample at level 1 is
  // built here from the tables.
  if (line.nParam3 >= 1) return Net::SendPacket_HeroInfo(line.nSenderCSN, line.nParam3);
  const auto hero = Make<HeroShowData>();
  hero->HeroID = line.nParam1;
  hero->FindBaseData();
  if (!hero->heroBaseData) return;
  hero->Level = 1;
  // What nParam2 means depends on the type: stars from 1 to 6 for HeroGrade, awakening from 0 to 6
  // for the awakening lines. The clamps keep a value from the chat within what a hero can have.
  hero->StarGrade = line.eChatType == _tagChatType::HeroGrade ? std::clamp(line.nParam2, 1, mostStars)
                                                              : hero->heroBaseData->excelData.stargrade;
  if (line.eChatType == _tagChatType::HeroAwake || line.eChatType == _tagChatType::HeroFirstAwake)
    hero->Awaken = std::clamp(line.nParam2, 0, mostStars);
  hero->FindBaseData();
  Screens::PopUp("KxGamePopup_HeroInfo_Detail02", Value::List{hero});
}

void OpenRuneOfLine(const UserChatData& line) {
  constexpr bool inTheMiddle = true;
  const auto rune = Make<RuneData>();
  // The rune is read from the line's text, and nothing opens if that can't be parsed.
  if (UtilFunction::ReadParseRuneData(*rune, line.sStringParam))
    Screens::CheckPopUp("KxGamePopup_Rune_SlotDetail", Value::List{nullptr, rune, inTheMiddle});
}

/// A guild's rift has no finder.
void OpenRiftOfLine(const UserChatData& line) {
  constexpr bool isOpened = false, isAnnounced = false, isByItem = false;
  const bool hasFinder = line.eChatRoomType == _tagChatRoomType::Normal;
  Screens::PopUp("KxGamePopup_OpenRiftDungeon",
                 Value::List{line.nParam1, hasFinder ? line.nSenderCSN : 0, hasFinder ? line.sSenderName : "",
                             line.nParam2, line.nParam3, isOpened, isAnnounced, isByItem, nullptr});
}
}  // namespace

_tagChatRoomType ChatItemList::Room() const {
  return itemListType == eChatTypeList::ChatGuild ? _tagChatRoomType::Guild : _tagChatRoomType::Normal;
}

void ChatItemList::MakeItemList() {
  UtilFunction::LogTrace(this);
  listShowData.clear();
  // Without a manager the list is still reloaded, so old rows vanish.
  if (const NetworkChatManager* chat = NetworkChatManager::Instance())
    for (const Ptr<UserChatData>& line : Room() == _tagChatRoomType::Guild ? chat->listGuildChatMsg : chat->listChatMsg)
      Append(*line);
  ReloadAt(newestLine);
}

void ChatItemList::AddItemList(const UserChatData& message) {
  constexpr float nearRows = 2;
  const ScrollView* const view = tabScroll->object->Get<ScrollView>();
  // Size and position are taken before the line is added, since the reload changes both. If
  // everything fits into the view, there is nothing to scroll and the reader counts as being at
  // the newest line.
  const float hidden = tabScroll->GetContentSize() - view->object->Size().y;
  const float position = hidden > 0 ? view->NormalizedPosition().y : newestLine;
  if (!Append(message)) return;
  Trace(" ---> DebugLoadTime, name={0}, AddItemList(), itemListType={1}, newData={2}", object->Name(), itemListType,
        message.sDesc);
  // A list out of sight keeps the line but is not laid out; its rows follow with a later reload.
  if (!object->ActiveInHierarchy()) return;
  // The view follows if it was within about two rows of the newest line: with 50 lines, below
  // 0.04. Otherwise the distance from the top is kept while the content grows by one row: with 900
  // hidden, a row of 100 and position 0.5, 450 of 1000 now lie above, which gives 0.55.
  const bool follows = position < nearRows / static_cast<float>(GetTotalItem());
  // Who reads further up keeps his distance from the first line.
  ReloadAt(follows ? newestLine : 1 - (1 - position) * hidden / (hidden + tabScroll->ItemSize()));
}

void ChatItemList::ClearChatList() {
  // The guild's messages stay, so a guild list is simply rebuilt from them.
  if (NetworkChatManager* chat = NetworkChatManager::Instance()) chat->listChatMsg.clear();
  MakeItemList();
}

bool ChatItemList::Append(const UserChatData& message) {
  if (message.eChatRoomType != Room()) return false;
  const auto line = Make<SlotChatCard::SlotShowData>(message);
  // Taken before the line is pushed, so the number equals the line's index, counted from 0.
  line->slotSeqNo = GetTotalItem();
  line->slotClickHandler = OnClickBtn;
  listShowData.push_back(line);
  return true;
}

void ChatItemList::ReloadAt(float position) {
  // The order matters: the position is a fraction of the scrollable height, so the new row count
  // must be set and the layout updated before it is applied. The rows are refilled last, for the
  // place they end up in.
  tabScroll->Setup(GetTotalItem());
  Canvas::UpdateAll();
  tabScroll->object->Get<ScrollView>()->SetVerticalPosition(position);
  if (!listShowData.empty()) tabScroll->InternalReload();
}

void ChatItemList::OnClickBtn(const Line& line, SlotChatCard::_tagBtnClickType type) {
  using enum _tagChatType;
  Trace(" ---> DebugLoadTime, name=ChatItemList, OnClickBtn(), BtnClickType={0}, eChatType={1}", type, line->eChatType);
  if (type == SlotChatCard::_tagBtnClickType::info) {
    if (line->nSenderCSN >= 1) Net::SendPacket_OtherUserDetailInfo(line->nSenderCSN, line->sSenderName);
    return;
  }
  // The info button needs just a sender and has been dealt with above. Other clicks need nParam1,
  // even for a rune, whose data is in the text.
  if (line->nParam1 < 1) return;
  switch (line->eChatType) {
    case HeroGrade:
    case HeroAwake:
    case HeroGacha:
    case HeroFirstAwake:
    case HeroPieceCraft: return OpenHeroOfLine(*line);
    case RuneGrade: return OpenRuneOfLine(*line);
    case RiftDungeon: return OpenRiftOfLine(*line);
    default: return;
  }
}

void ChatItemList::Describe(Fields& f) { FIELDS(f, itemListType, tabScroll); }

void ChatItemRow::Reload(Ringscroll* infinity, std::int32_t _index) {
  InfinityBaseItem::Reload(infinity, _index);
  const ChatItemList* const list = object->FindUp<ChatItemList>();
  if (!list) return;
  // The scroll list can ask for an index outside the lines. The card then gets null and is hidden,
  // so that a reused row doesn't keep showing its former line.
  const bool isThere = _index >= 0 && _index < list->GetTotalItem();
  slotCard->object->SetName(Format("ItemCard_{0:D3}", _index));
  slotCard->SetCardData(isThere ? list->listShowData[_index] : nullptr, true);
  UtilFunction::SetUI_ActiveSelf(slotCard, isThere);
}

void ChatItemRow::Describe(Fields& f) { FIELDS(f, slotCard); }
