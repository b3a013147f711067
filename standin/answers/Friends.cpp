/*
 * Answers what a player asks about friends: the list itself, finding and proposing other players,
 * the heroes that others lend, and friend points. Handlers read their fields from the request in
 * the order sent, work on account.dFriendDatas and write the outcome to the answer; what can't be
 * done ends in a thrown Refusal. Records are reached through Ptr, so a change made through
 * FriendOf shows in the list itself. The table at the end ties each handler to its request code.
 */
#include <algorithm>
#include <tuple>
#include <utility>

#include "core/time/ServerTime.h"
#include "engine/base/Format.h"
#include "net/records/Account.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "standin/Answers.h"
#include "standin/Habits.h"
#include "standin/world/FriendWorld.h"
#include "standin/world/GuildWorld.h"
#include "standin/world/ModeWorld.h"
#include "standin/world/Players.h"
#include "standin/world/QuestLedger.h"

namespace {
using namespace PacketProtocol;

Ptr<OtherUserData> Other(const Account& account, std::int32_t csn) {
  const Ptr<FriendData> player = World::Describe(account, csn, _tagFRIENDSTATUS::ACCEPTED),
                        known = account.dFriendDatas->GetData(csn);
  const auto other = Make<OtherUserData>();
  other->CSN = csn;
  other->Name = World::PlayerName(account, csn);
  other->PlayerExp = player->PlayerExp;
  // A listed friend keeps the login date of his stored record, so a search and the friend list
  // show the same one. The described date serves for everybody else.
  other->LoginDate = (known ? known : player)->LoginDate;
  other->DefenderHeroID = player->DefenderHeroID;
  std::tie(other->GuildSN, other->GuildName, other->GuildEmblemType) =
      std::tie(player->GuildSN, player->GuildName, player->GuildEmblemType);
  return other;
}
// Throws when csn isn't in the list, so callers may use the result without a null check.
Ptr<FriendData> FriendOf(const Account& account, std::int32_t csn) {
  const Ptr<FriendData>* other = account.dFriendDatas->Datas.Find(csn);
  if (!other) throw Refusal(notPossible);
  return *other;
}

// --- The list

void FriendList(Account& account, InPacket&, OutPacket& answer) {
  // Must come before the list is written, or whatever it changes would be missing from this
  // answer.
  World::LetFriendsAnswer(account);
  answer(*account.dFriendDatas);
}

void FriendInvite(Account& account, InPacket& request, OutPacket& answer) {
  constexpr std::int32_t isKnown = 20214;
  const Ptr<FriendData> asked = World::Describe(account, request.Decode4(), _tagFRIENDSTATUS::WAIT);
  asked->Name = World::PlayerName(account, asked->FriendCSN);
  asked->LoginDate = Account::Now();
  // Add doubles as the duplicate check: it fails for a csn that is already listed, whatever the
  // status of that entry.
  if (!account.dFriendDatas->Datas.Add(asked->FriendCSN, asked)) throw Refusal(isKnown);
  answer(*asked);
}
void FriendCancel(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t csn = FriendOf(account, request.Decode4())->FriendCSN;
  account.dFriendDatas->Datas.Remove(csn);
  answer.Encode4(csn);
}
void FriendAgree(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<FriendData> other = FriendOf(account, request.Decode4());
  other->Status = _tagFRIENDSTATUS::ACCEPTED;
  answer(*other);
}
void FriendAllCancel(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t status = request.Decode4();
  // A copy is walked, because removing from the list while looping over it would upset the loop.
  const auto friends = account.dFriendDatas->Datas;
  for (const auto& [csn, other] : friends)
    if (static_cast<std::int32_t>(other->Status) == status) account.dFriendDatas->Datas.Remove(csn);
  answer.Encode4(status);
}

// --- Others

std::vector<std::int32_t> PlayersToPropose() {
  std::vector<std::int32_t> players = World::Acquaintances();
  for (const auto& [csn, name] : World::Lenders()) players.push_back(csn);
  return players;
}
void FindFriend(Account& account, InPacket& request, OutPacket& answer) {
  answer(*Other(account, World::FindPlayer(account, request.DecodeStr()).csn));
}
void RecommendFriend(Account& account, InPacket&, OutPacket& answer) {
  OtherUserDatas recommended;
  for (const std::int32_t csn : PlayersToPropose()) recommended.Datas.Set(csn, Other(account, csn));
  answer(recommended);
}
/// Strangers, and each friend once a day.
void FriendHeroList(Account& account, InPacket& request, OutPacket& answer) {
  for (int list = 0; list < 2; ++list) request.Decode4();  // whether friends and others are asked anew
  for (int list = 0; list < 2; ++list) answer.Encode4(Habits::helpers ? 0 : 1);  // ask again before the next battle
  RequestFriendHeroDatas offers;
  HeroAccountStats stats;
  // stats also serves as the set of players already offered. The first call for a csn wins, so the
  // order of the loops below matters: a friend who is also among the lenders goes out once, as a
  // friend.
  const auto lend = [&](std::int32_t csn, const std::string& name) {
    if (stats.Datas.Has(csn)) return;
    const auto offer = Make<RequestFriendHeroData>();
    offer->nCSN = csn;
    offer->Name = name;
    offer->sHeroData = ModeWorld::LentBy(account, csn);
    if (const Ptr<FriendData> known = account.dFriendDatas->GetData(csn)) {
      offer->nIsFriend = 1;
      offer->FriendHelpTime = known->FriendHelpTime;
      // The help counts as used only if there has been some and the reset belonging to that time
      // is still ahead. A time of 0 means no help yet.
      offer->nUse = known->FriendHelpTime > 0 && Account::Now() < UtilFunction::GetDailyInitTime(known->FriendHelpTime);
    }
    offers.Datas.push_back(offer);
    const auto stat = Make<HeroAccountStat>();
    stat->nCSN = csn;
    stats.Datas.Set(csn, stat);
  };
  for (const auto& [csn, known] : account.dFriendDatas->Datas)
    if (known->Status == _tagFRIENDSTATUS::ACCEPTED) lend(csn, known->Name);
  for (const auto& [csn, name] : World::Lenders()) lend(csn, name);
  for (const ModeWorld::Adventurer& stranger : ModeWorld::Adventurers().first(5)) lend(stranger.csn, stranger.name);
  answer(offers)(stats);
}
// --- Points

void SendFriendPoint(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<FriendData> other = FriendOf(account, request.Decode4());
  // A time above 0 means that this friend has had his point, so a second request is refused before
  // anything is given.
  if (other->FriendPointTime > 0) throw Refusal(notPossible);
  other->FriendPointTime = Account::Now();
  answer(*other);
  answer(*account.Give(_tagITEMID::FRIENDPOINT, 1));
}
void SendFriendPointAll(Account& account, InPacket&, OutPacket& answer) {
  FriendDatas served;
  for (const auto& [csn, other] : account.dFriendDatas->Datas) {
    if (other->Status != _tagFRIENDSTATUS::ACCEPTED || other->FriendPointTime > 0) continue;
    other->FriendPointTime = Account::Now();
    served.Datas.Set(csn, other);
  }
  // With five friends, one of them still waiting and one already stamped, three are served: three
  // points are given, 3 is written and the quest goes up by 3. With nobody to serve, the answer
  // keeps its shape, with an empty list and a count of 0.
  answer(served)(*account.Give(_tagITEMID::FRIENDPOINT, served.Datas.Count()));
  answer.Encode4(served.Datas.Count());
  QuestLedger::Count(account, _tagQUESTCATEGORY::SEND_FRIENDPOINT, 0, served.Datas.Count());
}

const Answers friends = {{CI_FriendList, FriendList, Answers::Begins::Nothing},
                         {CI_FriendInvite, FriendInvite},
                         {CI_FriendCancel, FriendCancel},
                         {CI_FriendAgree, FriendAgree},
                         {CI_FriendAllCancel, FriendAllCancel},
                         {CI_FindFriend, FindFriend},
                         {CI_RecommendFriend, RecommendFriend},
                         {CI_FriendHeroList, FriendHeroList, Answers::Begins::Nothing},
                         {CI_SendFriendPoint, SendFriendPoint},
                         {CI_SendFriendPointAll, SendFriendPointAll}};
}  // namespace
