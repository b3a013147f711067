/*
 * Sends the requests about friends and applies the answers to the records in UserData. A
 * SendPacket function packs its arguments behind a CI_ number, and the handler registered for the
 * matching IC_ number reads the answer field by field in the order of the packet. The handlers for
 * friends change dFriendDatas or dRecommendFriends first and raise the event for the pages
 * afterwards, so that listeners find the new data. Players who were recommended and the one found
 * by name share a single list, dRecommendFriends.
 */
#include "net/requests/Friend.h"

#include <algorithm>
#include <vector>

#include "core/IndicatorTypes.h"
#include "net/records/Account.h"
#include "net/records/Chat.h"
#include "net/records/Friends.h"
#include "net/records/Inventory.h"
#include "net/requests/Holdings.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Requests.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkChatManager.h"

using namespace Net;
using namespace PacketProtocol;
using NetworkModule::UserData;
using enum _tagQUESTCATEGORY;

bool Net::SendPacket_FriendList(std::int32_t nDelayTime) {
  std::int32_t& lastTime = UserData::m_SendDFriendListUpdateTime;
  // With a positive delay the decision is left to SendEvery, which gets the time of the last
  // request; its result goes back to the caller.
  if (nDelayTime > 0) return SendEvery(nDelayTime, lastTime, CI_FriendList);
  // 0 or less asks at once. The time moves on only if the request has left, so a failed one
  // doesn't make an old list look recent. The result is true either way.
  if (Send(CI_FriendList)) lastTime = UtilFunction::GetNowGmTimeSecond();
  return true;
}
void Net::SendPacket_FriendInvite(std::int32_t FriendCSN) { Send(CI_FriendInvite, FriendCSN); }
void Net::SendPacket_FriendCancel(std::int32_t FriendCSN) { Send(CI_FriendCancel, FriendCSN); }
void Net::SendPacket_FriendAgree(std::int32_t FriendCSN) { Send(CI_FriendAgree, FriendCSN); }
// INVITED marks requests that came to the player, WAIT those the player has sent.
// OnResponse_FriendAllCancel gets such a status back and deletes by it.
void Net::SendPacket_AllCancelReceve() { Send(CI_FriendAllCancel, _tagFRIENDSTATUS::INVITED); }
void Net::SendPacket_AllCancelSend() { Send(CI_FriendAllCancel, _tagFRIENDSTATUS::WAIT); }
void Net::SendPacket_FindFriend(const std::string& FriendName) { Send(CI_FindFriend, FriendName); }
/// A page may ask as it opens, while the list of friends is still awaited.
void Net::SendPacket_RecommendFriend() { SendPacketInTurn(Request(CI_RecommendFriend)); }
void Net::SendPacket_FriendIncome(std::int32_t FriendCSN) { Send(CI_SendFriendPoint, FriendCSN); }
void Net::SendPacket_FriendIncomeAll() { Send(CI_SendFriendPointAll); }
// Sends back the two numbers that the last answer stored in OnResponseFriendHeroList.
void Net::SendPacket_FriendHeroList() {
  Send(CI_FriendHeroList, UserData::m_RefreshFriendHero, UserData::m_RefreshNoramUserHero);
}
void Net::SendPacket_OtherUserDetailInfo(std::int32_t nCSN, const std::string& FriendName) {
  Send(CI_OtherUserDetailInfo, nCSN, FriendName);
}

void Net::CheckFriendIndicator() {
  // The badge shows that there is something, not how much: three open requests give 1, none gives
  // 0. Call this after a change to dFriendDatas, since the count is taken from there.
  const bool isAsked = UserData::dFriendDatas->GetStatusCount(_tagFRIENDSTATUS::INVITED) > 0;
  UserData::sIndicatorData->FriendCount = isAsked ? 1 : 0;
  Raise(&UtilEventManager::hitCheckIndicator, IndicatorTypes::FriendCount);
}

namespace {
/// What has changed: the list, or the recommendations and points.
enum Changed : std::int32_t { theList = 0, theRest = 3 };
void TellFriends(Changed what) { Raise(&UtilEventManager::hitCheckFriend, what); }

/// The other player learns of it through the chat.
void TellChatOfFriend(const FriendData& other) {
  const CharacterData& me = *UserData::sCharacterData;
  // Without a chat manager the message is dropped; the change to the list stands all the same.
  if (NetworkChatManager* chat = NetworkChatManager::Instance())
    chat->SendPacket_UserGuildUpdateMessage(other.Name, _tagChatType::FREIND, me.Name, me.CSN,
                                            static_cast<std::int32_t>(other.Status), 0);
}

// Picks the toast by the status the entry had before it ended: WAIT gives 20224, INVITED 20223,
// and a friendship falls to the default, 20222.
std::int32_t MessageOfEnd(_tagFRIENDSTATUS status) {
  constexpr std::int32_t isFriendNoMore = 20222, declined = 20223, withdrawn = 20224;
  switch (status) {
    case _tagFRIENDSTATUS::WAIT: return withdrawn;
    case _tagFRIENDSTATUS::INVITED: return declined;
    default: return isFriendNoMore;
  }
}

// --- The list

void OnResponse_FriendList(InPacket& iPacket) {
  // The list has to be read before the badge is counted from it and the pages are told.
  iPacket(*UserData::dFriendDatas);
  CheckFriendIndicator();
  TellFriends(theList);
  Answered(IC_FriendList);
}

void OnResponse_FriendInvite(InPacket& iPacket) {
  constexpr std::int32_t isAsked = 20230;
  // A refusal changes no record, but the pages are still told below.
  if (ReadResultToast(iPacket) == 0) {
    const Ptr<FriendData> asked = Read<FriendData>(iPacket);
    UserData::dFriendDatas->SetData(asked);
    // Whoever has been asked leaves the recommendations, as OnResponse_RecommendFriend also keeps
    // such players out.
    UserData::dRecommendFriends->DeleteData(asked->FriendCSN);
    Dialogs::ShowToast(isAsked);
    TellChatOfFriend(*asked);
  }
  TellFriends(theList);
}

void OnResponse_FriendCancel(InPacket& iPacket) {
  if (iPacket.Decode4() == 0) {
    const std::int32_t csn = iPacket.Decode4();
    // The entry must be looked up before it is deleted, for its status chooses the toast. If the
    // player isn't in the list, no toast appears and the rest runs as usual.
    if (const Ptr<FriendData> other = UserData::dFriendDatas->GetData(csn))
      Dialogs::ShowToast(MessageOfEnd(other->Status));
    UserData::dFriendDatas->DeleteData(csn);
    CheckFriendIndicator();
  }
  TellFriends(theList);
}

void OnResponse_FriendAgree(InPacket& iPacket) {
  constexpr std::int32_t isFriend = 20229;
  // Unlike the answers to an invitation or a cancellation, a refusal here ends the handler without
  // telling the pages.
  if (ReadResult(iPacket) != 0) return;
  const Ptr<FriendData> other = Read<FriendData>(iPacket);
  // The record from the answer goes in before the badge is counted, so a request that is now
  // accepted no longer lights it.
  UserData::dFriendDatas->SetData(other);
  Dialogs::ShowToast(isFriend);
  CheckFriendIndicator();
  CountQuest(FRIEND_COUNT);
  TellChatOfFriend(*other);
  TellFriends(theList);
}

void OnResponse_FriendAllCancel(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  const auto status = static_cast<_tagFRIENDSTATUS>(iPacket.Decode4());
  if (status == _tagFRIENDSTATUS::WAIT || status == _tagFRIENDSTATUS::INVITED) {
    // The numbers are collected first, because deleting inside the loop would change the container
    // that is being walked through.
    std::vector<std::int32_t> ended;
    for (const auto& [csn, other] : UserData::dFriendDatas->Datas)
      if (other->Status == status) ended.push_back(csn);
    for (const std::int32_t csn : ended) UserData::dFriendDatas->DeleteData(csn);
  }
  Dialogs::ShowToast(MessageOfEnd(status));
  CheckFriendIndicator();
  TellFriends(theRest);
}

// --- Others

void OnResponse_FindFriend(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  const Ptr<OtherUserData> found = Read<OtherUserData>(iPacket);
  // The player found takes the place of the recommendations and is then the single entry. After a
  // refusal the handler has already returned, and the old list stays.
  UserData::dRecommendFriends->Datas.Clear();
  UserData::dRecommendFriends->SetData(found);
  TellFriends(theRest);
}

/// Who is a friend already, or asked to be one, isn't recommended.
void OnResponse_RecommendFriend(InPacket& iPacket) {
  OtherUserDatas& recommended = *UserData::dRecommendFriends;
  // Cleared before the result is looked at, so a refusal leaves an empty list rather than an old
  // one.
  recommended.Datas.Clear();
  if (iPacket.Decode4() == 0) {
    iPacket(recommended);
    // Goes through the friends and deletes from the other list, so the loop's own container stays
    // unchanged.
    for (const auto& [csn, other] : UserData::dFriendDatas->Datas) recommended.DeleteData(csn);
  }
  TellFriends(theRest);
}

void OnResponseFriendHeroList(InPacket& iPacket) {
  // The two numbers come first in the packet and are kept for the next SendPacket_FriendHeroList;
  // the heroes and then their stats follow.
  UserData::m_RefreshFriendHero = iPacket.Decode4();
  UserData::m_RefreshNoramUserHero = iPacket.Decode4();
  iPacket(*UserData::lRequestFriendHeroDatas);
  UserData::dOtherHeroAccountStat->SetDatas(*Read<HeroAccountStats>(iPacket));
  Answered(IC_FriendHeroList);
}

void OnOtherUserDetailInfo(InPacket& iPacket) {
  constexpr std::int32_t unknown = 20086;
  // Here 1 means success, whereas the other answers begin with a four-byte result where 0 does.
  if (iPacket.Decode1() != 1) return Dialogs::ShowMessage(unknown);
  const Ptr<OtherUserDetailData> other = Read<OtherUserDetailData>(iPacket);
  // Both hero records are filled before the popup opens, so that it can find them there.
  UserData::dOtherHeroAccountStat->SetData(other->sHeroAccountStat);
  UserData::dOtherHeroCostumeListDatas = other->sHeroCostumeListDatas;
  Screens::PopUp("KxGamePopup_UserInfo", other);
}

// --- Points

constexpr std::int32_t pointsAreSent = 20252;

void OnResponse_SendFriendPoint(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  UserData::dFriendDatas->SetData(Read<FriendData>(iPacket));
  // Gain reads the points from the same packet, so it has to come after the friend's record. The
  // toast takes its amount from what was gained.
  const Ptr<InventoryData> points = Gain(iPacket);
  CountQuest(SEND_FRIENDPOINT);
  CheckFriendIndicator();
  TellFriends(theRest);
  Dialogs::ShowToast(pointsAreSent, points->Amount);
}

void OnResponse_SendFriendPointAll(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  UserData::dFriendDatas->SetDatas(*Read<FriendDatas>(iPacket));
  const Ptr<InventoryData> points = Gain(iPacket);
  // The last number in the packet says how far the quest moves: a 5 there counts 5 at once, where
  // a single gift uses the default step. It has to be read after Gain.
  CountQuest(SEND_FRIENDPOINT, 0, iPacket.Decode4());
  Dialogs::ShowToast(pointsAreSent, points->Amount);
  CheckFriendIndicator();
  TellFriends(theRest);
}

void InitPacket_Friend() {
  AddPacketHandlers({{IC_FriendList, OnResponse_FriendList},
                     {IC_FriendInvite, OnResponse_FriendInvite},
                     {IC_FriendCancel, OnResponse_FriendCancel},
                     {IC_FriendAgree, OnResponse_FriendAgree},
                     {IC_RecommendFriend, OnResponse_RecommendFriend},
                     {IC_FindFriend, OnResponse_FindFriend},
                     {IC_FriendAllCancel, OnResponse_FriendAllCancel},
                     {IC_SendFriendPoint, OnResponse_SendFriendPoint},
                     {IC_SendFriendPointAll, OnResponse_SendFriendPointAll},
                     {IC_FriendHeroList, OnResponseFriendHeroList},
                     {IC_OtherUserDetailInfo, OnOtherUserDetailInfo}});
}
// Building this constant hands InitPacket_Friend over as the function that registers the handlers;
// nothing else here calls it.
const Family friendFamily(Family::Friend, InitPacket_Friend);
}  // namespace
