/*
 * Fills a scroll list with players of one kind, set by itemListType: friends, requests received or
 * sent, or suggestions. MakeItemList picks the records and SortReload orders them and starts the
 * scroll list, whose rows fetch their record by index. Taps come back through each record's
 * handler to OnClickBtn, which sends a request or asks the player first.
 */
#include "community/friends/FriendItemList.h"

#include <algorithm>

#include "data/general/DataMain_Config.h"
#include "engine/objects/Fields.h"
#include "net/requests/Friend.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/lists/Ringscroll.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"

REGISTER_COMPONENT(FriendItemList);
REGISTER_COMPONENT(FriendItemRow);

using NetworkModule::UserData;

namespace {
// Suggestions do not get here, as MakeItemList takes them from another store.
_tagFRIENDSTATUS StatusOfList(eFriendList kind) {
  switch (kind) {
    case eFriendList::FriendReceive: return _tagFRIENDSTATUS::INVITED;
    case eFriendList::FriendSend: return _tagFRIENDSTATUS::WAIT;
    default: return _tagFRIENDSTATUS::ACCEPTED;
  }
}

// Declining, withdrawing and removing send the same request; only the question differs.
std::int32_t QuestionOfEnding(_tagFRIENDSTATUS status) {
  constexpr std::int32_t decline = 20220, remove = 20221, withdraw = 20226;
  return status == _tagFRIENDSTATUS::INVITED ? decline : status == _tagFRIENDSTATUS::WAIT ? withdraw : remove;
}

void AskAboutPlayer(std::int32_t question, const FriendData& player, void (*send)(std::int32_t csn)) {
  Dialogs::Confirm(ResManagerMessage::GetMsg(question, UtilFunction::PlainText(player.Name)),
                   [send, csn = player.FriendCSN] { send(csn); });
}

bool IsAtLimit(_tagFRIENDSTATUS status, std::string_view limit) {
  // Reaching the limit already counts as full: with a limit of 30, the 30th friend is the last.
  return UserData::dFriendDatas->GetStatusCount(status) >= DataMain_Config::GetConfigInt(limit);
}
}  // namespace

void FriendItemList::MakeItemList() {
  listShowData.clear();
  if (itemListType == eFriendList::FriendFind) {
    // A single entry is taken for the result of a search and shown even if that player is already
    // known. Among several, known players are left out.
    const bool isSearched = UserData::dRecommendFriends->Datas.Count() == 1;
    for (const auto& [csn, other] : UserData::dRecommendFriends->Datas)
      if (isSearched || !UserData::dFriendDatas->Datas.Has(csn))
        listShowData.push_back(Make<SlotFriendCard::SlotShowData>(*other));
  } else {
    for (const auto& [csn, other] : UserData::dFriendDatas->Datas)
      if (other->Status == StatusOfList(itemListType))
        listShowData.push_back(Make<SlotFriendCard::SlotShowData>(*other));
  }
  // The handler needs this list and not just the record, because Accept depends on the list's
  // kind.
  for (const Player& player : listShowData)
    player->slotClickHandler = [this](const Player& tapped, auto type) { OnClickBtn(tapped, type); };
  SortReload();
}

void FriendItemList::SortReload() {
  // The latest login comes first, and equal dates keep their order. Places are numbered only after
  // this, so they match the rows.
  std::ranges::stable_sort(listShowData, std::greater(), [](const Player& player) { return player->LoginDate; });
  for (std::int32_t place = 0; const Player& player : listShowData) player->slotSeqNo = place++;
  tabScroll->Setup(GetTotalItem());
  // The scroll list is told the count even when it is 0, but rows are reloaded only if there are
  // any.
  if (!listShowData.empty()) tabScroll->InternalReload();
}

void FriendItemList::OnClickBtn(const Player& player, SlotFriendCard::_tagBtnClickType type) {
  using Click = SlotFriendCard::_tagBtnClickType;
  switch (type) {
    case Click::SlotCard:
    case Click::info: return Net::SendPacket_OtherUserDetailInfo(player->FriendCSN, player->Name);
    case Click::Income:
      // Points already sent are not sent twice; a message says so instead.
      if (player->FriendPointTime > 0) return Dialogs::ShowMessage(ResManagerMessage::GetMsg("friend_point_is_sent"));
      return Net::SendPacket_FriendIncome(player->FriendCSN);
    case Click::Accept: return Accept(player);
    case Click::Delete: return AskAboutPlayer(QuestionOfEnding(player->Status), *player, Net::SendPacket_FriendCancel);
  }
}

// Agreeing to a request needs room among the friends. Asking a suggested player also needs room
// among the requests still waiting. Limits are checked before the question, so nobody confirms in
// vain.
void FriendItemList::Accept(const Player& player) {
  constexpr std::int32_t friendsFull = 20213, requestsFull = 20217, agree = 20219, askFriend = 20225;
  if (itemListType != eFriendList::FriendReceive && itemListType != eFriendList::FriendFind) return;
  if (IsAtLimit(_tagFRIENDSTATUS::ACCEPTED, "c_alliance_max")) return Dialogs::ShowMessage(friendsFull);
  if (itemListType == eFriendList::FriendReceive) return AskAboutPlayer(agree, *player, Net::SendPacket_FriendAgree);
  if (IsAtLimit(_tagFRIENDSTATUS::WAIT, "c_alliancereq_max")) return Dialogs::ShowMessage(requestsFull);
  AskAboutPlayer(askFriend, *player, Net::SendPacket_FriendInvite);
}

void FriendItemList::Describe(Fields& f) { FIELDS(f, itemListType, tabScroll); }

void FriendItemRow::Reload(Ringscroll* infinity, std::int32_t _index) {
  InfinityBaseItem::Reload(infinity, _index);
  const FriendItemList* const list = object->FindUp<FriendItemList>();
  if (!list) return;
  // The index can lie outside the list. Such a row gets no record and is hidden, so nothing is
  // read past the end.
  const bool isThere = _index >= 0 && _index < list->GetTotalItem();
  // Three digits at least: index 7 gives ItemCard_007.
  slotCard->object->SetName(Format("ItemCard_{0:D3}", _index));
  slotCard->SetCardData(isThere ? list->listShowData[_index] : nullptr, list->itemListType, true);
  UtilFunction::SetUI_ActiveSelf(slotCard, isThere);
}

void FriendItemRow::Describe(Fields& f) { FIELDS(f, slotCard); }
