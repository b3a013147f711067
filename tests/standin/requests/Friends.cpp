/*
 * Checks the friend requests: lists, invitations, their acceptance or withdrawal, friend points,
 * lent heroes and profiles. Prepare gives the account one record for each stage of a friendship,
 * and the rows move or remove these records and look at the client's copy. Rows that remove
 * something also check that the other records are still there.
 */
#include "net/records/Friends.h"

#include "RequestCases.h"
#include "net/records/Account.h"
#include "net/requests/Friend.h"
#include "net/session/UserData.h"
#include "standin/Account.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace FriendsCases {
// The first three get a record in Prepare, one for each status. stranger gets none and serves the
// rows that need somebody new.
constexpr std::int32_t mira = 3001, toren = 3002, ysolde = 3003, stranger = 3004;

// The statuses are seen from the player's side: mira is a friend, toren has asked the player, and
// ysolde has been asked and hasn't answered. Accepting and declining therefore act on toren,
// withdrawing on ysolde.
void Prepare(Account& account) {
  // The first entry spells out std::pair and so fixes the element type; the bare braces after it
  // couldn't be deduced on their own.
  for (const auto& [csn, status] : {std::pair{mira, _tagFRIENDSTATUS::ACCEPTED},
                                    {toren, _tagFRIENDSTATUS::INVITED},
                                    {ysolde, _tagFRIENDSTATUS::WAIT}}) {
    const auto other = Make<FriendData>();
    other->FriendCSN = csn;
    other->Status = status;
    // The map key and FriendCSN must agree, since the rows look records up by this number.
    account.dFriendDatas->Datas.Set(csn, other);
  }
}
// Tests for a record of any status, so somebody who was merely asked counts as there too.
bool IsThere(std::int32_t csn) { return UserData::dFriendDatas->GetData(csn) != nullptr; }
// Both rows that send points expect 501. The one for all friends gives no more than the one for
// mira, because she is the only accepted friend.
std::int32_t Points() { return UserData::myUserInfo->MyPoint_Friend(); }

// The two rows with CI_FriendAllCancel differ in their body: 0 withdraws the player's own requests
// and removes ysolde, 1 declines those of others and removes toren. FriendCount follows the
// requests that wait for the player: 1 with toren, 0 once he is declined. For the recommendations
// toren's record is removed first, so he may be proposed while mira, still a friend, may not. The
// order of the texts in told matters and differs between rows: a single point tells the friend
// screen before the toast, points for all the other way round.
const RequestCases friends(
    "friends", Prepare,
    {
        {.name = "the list",
         .request = CI_FriendList,
         .send = [] { Net::SendPacket_FriendList(30); },
         .fields = {},
         .applied = [] { return IsThere(stranger) && UserData::sIndicatorData->FriendCount == 1; },
         .told = "friend 0 []; answer 300 0 []",
         .refused = {},
         .since =
             [](Account& account) {
               // Added in since and not in prepare, so the client doesn't know the record from its
               // login and must get it from this list.
               const auto other = Make<FriendData>();
               other->FriendCSN = stranger;
               account.dFriendDatas->Datas.Set(stranger, other);
             }},
        {.name = "somebody is asked",
         .request = CI_FriendInvite,
         .send = [] { Net::SendPacket_FriendInvite(stranger); },
         .fields = Body(stranger),
         .applied = [] { return IsThere(stranger); },
         .told = "toast 20230; friend 0 []",
         .refused = "toast 29001; friend 0 []"},
        {.name = "a request is declined",
         .request = CI_FriendCancel,
         .send = [] { Net::SendPacket_FriendCancel(toren); },
         .fields = Body(toren),
         .applied = [] { return !IsThere(toren) && UserData::sIndicatorData->FriendCount == 0; },
         .told = "toast 20223; friend 0 []",
         .refused = "friend 0 []"},
        {.name = "a request is accepted",
         .request = CI_FriendAgree,
         .send = [] { Net::SendPacket_FriendAgree(toren); },
         .fields = Body(toren),
         .applied = [] { return UserData::dFriendDatas->GetData(toren)->Status == _tagFRIENDSTATUS::ACCEPTED; },
         .told = "toast 20229; friend 0 []",
         .refused = "message 29001"},
        {.name = "all requests are withdrawn",
         .request = CI_FriendAllCancel,
         .send = [] { Net::SendPacket_AllCancelSend(); },
         .fields = Body(0),
         .applied = [] { return IsThere(mira) && IsThere(toren) && !IsThere(ysolde); },
         .told = "toast 20224; friend 3 []",
         .refused = "message 29001"},
        {.name = "all requests are declined",
         .request = CI_FriendAllCancel,
         .send = [] { Net::SendPacket_AllCancelReceve(); },
         .fields = Body(1),
         .applied = [] { return IsThere(mira) && !IsThere(toren) && IsThere(ysolde); },
         .told = "toast 20223; friend 3 []",
         .refused = "message 29001"},
        {.name = "a player is found",
         .request = CI_FindFriend,
         .send = [] { Net::SendPacket_FindFriend("Mira"); },
         .fields = Body("Mira"),
         .applied = [] { return UserData::dRecommendFriends->GetData(mira) != nullptr; },
         .told = "friend 3 []",
         .refused = "message 29001"},
        {.name = "only others are recommended",
         .request = CI_RecommendFriend,
         .send = [] { Net::SendPacket_RecommendFriend(); },
         .fields = {},
         .applied =
             [] { return UserData::dRecommendFriends->GetData(toren) && !UserData::dRecommendFriends->GetData(mira); },
         .told = "friend 3 []",
         .refused = "friend 3 []",
         .prepare = [](Account& account) { account.dFriendDatas->Datas.Remove(toren); }},
        {.name = "a point for a friend",
         .request = CI_SendFriendPoint,
         .send = [] { Net::SendPacket_FriendIncome(mira); },
         .fields = Body(mira),
         .applied = [] { return UserData::dFriendDatas->GetData(mira)->FriendPointTime > 0 && Points() == 501; },
         .told = "friend 3 []; toast 20252",
         .refused = "message 29001"},
        {.name = "a point for each friend",
         .request = CI_SendFriendPointAll,
         .send = [] { Net::SendPacket_FriendIncomeAll(); },
         .fields = {},
         .applied = [] { return UserData::dFriendDatas->GetData(mira)->FriendPointTime > 0 && Points() == 501; },
         .told = "toast 20252; friend 3 []",
         .refused = "message 29001"},
        {.name = "heroes that others lend",
         .request = CI_FriendHeroList,
         .send = [] { Net::SendPacket_FriendHeroList(); },
         .fields = Body(1, 1),
         .applied =
             [] {
               // The offer is tested for null before its field is read, so a missing one fails the
               // row instead of crashing it. The lender's account stats arrive in a separate store
               // under the same number, and both must be there. The send call takes no arguments;
               // the two ones in the body are its own.
               const Ptr<RequestFriendHeroData> offer = UserData::lRequestFriendHeroDatas->GetData(mira);
               return offer && offer->nIsFriend == 1 && UserData::dOtherHeroAccountStat->Datas.Has(mira);
             },
         .told = "answer 309 0 []",
         .refused = {}},
        {.name = "a player's profile",
         .request = CI_OtherUserDetailInfo,
         .send = [] { Net::SendPacket_OtherUserDetailInfo(mira, "Mira"); },
         .fields = Body(mira, "Mira"),
         .applied = [] { return UserData::dOtherHeroCostumeListDatas->CSN == mira; },
         .told = "popup KxGamePopup_UserInfo a record of OtherUserDetailData",
         .refused = "message 20086"},
    });
}  // namespace FriendsCases
