/*
 * Checks the requests of a guild war, from the search for an opponent through attack and defence
 * to the result. BeginWar sets up a running war on the server's side, and SeeRival gives the
 * client an older view of the enemy, so that cases can tell fresh data from stale. Several cases
 * expect a second request, either to enter the war just found or to fetch its state again when the
 * client's view no longer fits.
 */
#include "net/requests/GuildWar.h"

#include "RequestCases.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/Decks.h"
#include "net/records/Guild.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "standin/Account.h"
#include "standin/Habits.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace GuildWarCases {
// Each guild has its own key for the same war: 51 belongs to guild 5 and 61 to guild 6. A request
// about the enemy therefore has to name 6 together with 61.
constexpr std::int32_t mine = 5, other = 6, warKey = 51, otherKey = 61, rival = 3101, hero = 7;

// Sets up a guild without a war; cases that need one add BeginWar. The last two statements reset
// client state that lies outside the account: the last battle, and the key that would otherwise
// keep the popup announcing the war from opening.
void Prepare(Account& account) {
  account.sCharacterData->GuildSN = account.sGuildData->GuildSN = mine;
  AddHero(account, hero, 1001);
  *UserData::sLastBattleData = {};
  PreLocalStatus::g_SelectStageInfo.nLastGuildPVPMatchStartPopupKey = 0;
}

/// Which both sides are fighting.
void BeginWar(Account& account) {
  // The two records mirror each other: what one side calls its own, the other calls the
  // opponent's. The chained assignments below set both ends at once, so ours ends up with 5, 51
  // and the opponent 6, 61, and theirs with the reverse.
  GuildPVPGuildData &ours = *account.sMyGuildPVPGuildData, &theirs = *account.sOtherGuildPVPGuildData;
  ours.nGuildSN = theirs.nOtherGuildSN = mine;
  theirs.nGuildSN = ours.nOtherGuildSN = other;
  ours.nGuildWarKey = theirs.nOtherGuildWarKey = warKey;
  theirs.nGuildWarKey = ours.nOtherGuildWarKey = otherKey;
  // Both sides share one start, and it lies in the past, so the war has already begun.
  ours.tStartTime = theirs.tStartTime = Account::Now() - 140;
  account.sMyGuildPVPUserData->nCSN = Account::character;
  account.sMyGuildPVPUserData->nGuildSN = mine;
  // The attack case counts down from this 3, so a change here needs one there.
  account.sMyGuildPVPUserData->nGuildPVPAttackCount = 3;
  // The one enemy, with a single hero to defend. Its number has to be set before SetData, which
  // gets no key of its own; cases later fetch the record by 3101.
  const auto enemy = Make<GuildPVPUserData>();
  enemy->nCSN = rival;
  enemy->nGuildSN = other;
  const auto defender = Make<GuildPVPHeroData>();
  defender->nHSN = 90;
  enemy->sHeroData->SetData(defender);
  account.lOtherGuildPVPUserDatas->SetData(enemy);
}
/// As the lobby has shown it: the rival is being attacked by the player.
void SeeRival() {
  // Writes to the client's list directly and replaces all of it, leaving the rival as the only
  // entry. The HP gauge is left unset, which makes the entry differ from an account where the
  // gauge has been given a value.
  const auto shown = Make<GuildPVPSimpleUserData>();
  shown->nCSN = rival;
  // Names the player as the attacker, so that giving up the interrupted attack has something to
  // set back to 0.
  shown->nLastOtherAttakerCSN = Account::character;
  UserData::lOtherGuildPVPSimpleUserDatas->Datas = {shown};
}

// The attacking deck. It is built afresh for the call and for the expected fields, so the two are
// equal without sharing an object.
DeckData Deck() {
  DeckData deck;
  deck.nKey = 70002;
  return deck;
}
// The defence names its heroes by number only. Slot 1 holds hero 7, which Prepare has added to the
// account; the case checks that this very hero is locked afterwards.
GuildPVPDeckData Defence() {
  GuildPVPDeckData deck;
  deck.nKey = 70001;
  deck.aSlotHeroHSN[1] = hero;
  return deck;
}

// The same refusal can lead to different places: 22228 gives only a message when it answers the
// search, but also a return to KxGameScreen02 when it answers the calling off. An attack refused
// with 29001 ends with the message, whereas 22215 also makes the client fetch the state of the war
// through CI_GuildPVP_SyncData. In the requests for an opponent's details, WAR is expected in the
// packet as 5 and the closing false as 0.
const RequestCases war(
    "guild war", Prepare,
    {
        {.name = "no war yet",
         .request = CI_EnterGuildPVP,
         .send = [] { Net::SendPacket_EnterGuildPVP(); },
         .fields = {},
         .applied = {},
         .told = "popup KxGamePopup_GuildPVP_Find",
         .refused = "message 29001"},
        {.name = "the war goes on",
         .request = CI_EnterGuildPVP,
         .send = [] { Net::SendPacket_EnterGuildPVP(); },
         .fields = {},
         .applied = [] { return UserData::lOtherGuildPVPSimpleUserDatas->GetData(rival) != nullptr; },
         .told = "add KxGameScreen_GuildPVP_Lobby; popup KxGamePopup_GuildPVP_Match; answer 835 0 []",
         .refused = {},
         .prepare = BeginWar},
        {.name = "an opponent is found",
         .request = CI_GuildPVP_Matching,
         .send = [] { Net::SendPacket_GuildPVPMatching(); },
         .fields = {},
         .applied = [] { return UserData::sMyGuildPVPGuildData->nOtherGuildSN > 0; },
         .told = "add KxGameScreen_GuildPVP_Lobby; popup KxGamePopup_GuildPVP_Match; answer 835 0 []",
         .refused = "message 29001",
         .asksNext = {CI_EnterGuildPVP}},
        {.name = "the search has ended meanwhile",
         .request = CI_GuildPVP_Matching,
         .send = [] { Net::SendPacket_GuildPVPMatching(); },
         .fields = {},
         .applied = {},
         .told = "message 22228",  // and the popup of the search closes
         .refused = {},
         .since = [](Account& account) { account.refusal = 22228; }},
        {.name = "it has ended before it could be called off",
         .request = CI_GuildPVP_Cancel_Matching,
         .send = [] { Net::SendPacket_GuildPVPCancelMatching(); },
         .fields = {},
         .applied = {},
         .told = "message 22228; screen KxGameScreen02",
         .refused = {},
         .since = [](Account& account) { account.refusal = 22228; }},
        {.name = "the search is called off",
         .request = CI_GuildPVP_Cancel_Matching,
         .send = [] { Net::SendPacket_GuildPVPCancelMatching(); },
         .fields = {},
         .applied = [] { return UserData::sMyGuildPVPMatchData->nCancelTime > 0; },
         .told = "popup KxGamePopup_GuildPVP_Find",
         .refused = "message 29001"},
        {.name = "wars are looked for without being asked",
         .request = CI_GuildPVP_Auto,
         .send = [] { Net::SendPacket_GuildPVPAuto(mine, 1); },
         .fields = Body(mine, 1),
         .applied = [] { return UserData::sGuildData->GuildPVPAuto == 1; },
         .told = "popup KxGamePopup_GuildPVP_Find; toast 22383",
         .refused = "message 29001"},
        {.name = "the state of the war",
         .request = CI_GuildPVP_SyncData,
         .send = [] { Net::SendPacket_GuildPVP_SyncData(mine, warKey); },
         .fields = Body(mine, warKey),
         .applied = [] { return UserData::lOtherGuildPVPSimpleUserDatas->GetData(rival) != nullptr; },
         .told = "answer 844 0 []",
         .refused = {},
         .prepare = BeginWar},
        {.name = "how the war ended",
         .request = CI_GuildPVP_ResultInfo,
         .send = [] { Net::SendPacket_GuildPVPResultInfo(mine, warKey); },
         .fields = Body(mine, warKey),
         .applied = {},
         .told = "popup KxGamePopup_GuildPVP_End [a record of GuildPVPGuildData, a record of GuildPVPGuildData, none]",
         .refused = {},
         .prepare = BeginWar},
        {.name = "what was fought",
         .request = CI_GuildPVP_BattleRecord,
         .send = [] { Net::SendPacket_GuildPVPBattleRecord(1, mine, warKey, false); },
         .fields = Body(1, mine, warKey),
         .applied = [] { return UserData::lGuildPVPBattleRecordDatas->Datas.size() == 1; },
         .told = "popup KxGamePopup_GuildPVP_BattleReport [1]; answer 846 0 []",
         .refused = {},
         .prepare =
             [](Account& account) { account.lGuildPVPBattleRecordDatas->Datas = {Make<GuildPVPUserResultData>()}; }},
        {.name = "an opponent is looked at",
         .request = CI_GuildPVP_Detail_UserInfo,
         .send = [] { Net::SendPacket_GuildPVPDetailUserInfo(other, otherKey, rival, WAR, false); },
         .fields = Body(other, otherKey, rival, 5, 0),
         .applied = [] { return UserData::sSelectGuildPVPUserData->nCSN == rival; },
         .told = "popup KxGamePopup_GuildPVP_Attack [5, a record of HeroDatas]",
         .refused = "message 29001",
         .prepare = BeginWar},
        {.name = "an opponent has changed since",
         .request = CI_GuildPVP_Detail_UserInfo,
         .send = [] { Net::SendPacket_GuildPVPDetailUserInfo(other, otherKey, rival, WAR, false); },
         .fields = Body(other, otherKey, rival, 5, 0),
         .applied = [] { return UserData::lOtherGuildPVPSimpleUserDatas->GetData(rival)->nAllTotalHPGauge == 40; },
         .told = "popup KxGamePopup_GuildPVP_Attack [5, a record of HeroDatas]; answer 844 0 []",
         .refused = {},
         .prepare =
             [](Account& account) {
               // The enemy has to exist before its gauge can be set below, since GetData(rival) is
               // used without a null check.
               BeginWar(account);
               // Needed for the second request: the case before this one leaves the client's list
               // empty, and there no CI_GuildPVP_SyncData is expected.
               SeeRival();
               // The server now says 40 while the client's list still has the gauge unset. The
               // details reveal the difference, the client asks for the state of the war, and only
               // that reply brings the 40 into the list that is checked.
               account.lOtherGuildPVPUserDatas->GetData(rival)->nAllTotalHPGauge = 40;
             },
         .asksNext = {CI_GuildPVP_SyncData}},
        {.name = "an attack",
         .request = CI_Guild_PVP_Start,
         .send = [] { Net::SendPacket_GuildPVPStart(rival, Deck(), 2, false); },
         .fields = Body(rival, Deck(), 2, 0),
         .applied =
             [] {
               // One attack is used up, 3 becoming 2, unless Habits::warAttacks is set, in which
               // case the count stays at 3. The stage 700100 is not among the arguments of the
               // call, yet both the last battle and the chosen stage must name it.
               return UserData::sMyGuildPVPUserData->nGuildPVPAttackCount == (Habits::warAttacks ? 3 : 2) &&
                      UserData::sSelectGuildPVPUserData->nCSN == rival &&
                      UserData::sLastBattleData->StageIndex == 700100 &&
                      PreLocalStatus::g_SelectStageInfo.nStageIndex() == 700100;
             },
         .told = "screen KxGameLoadingTip",
         .refused = "message 29001",
         .prepare = BeginWar},
        {.name = "the war has moved on",
         .request = CI_Guild_PVP_Start,
         .send = [] { Net::SendPacket_GuildPVPStart(rival, Deck(), 2, false); },
         .fields = Body(rival, Deck(), 2, 0),
         .applied = [] { return UserData::lOtherGuildPVPSimpleUserDatas->GetData(rival) != nullptr; },
         .told = "message 22215; answer 844 0 []",
         .refused = {},
         .prepare = BeginWar,
         .since = [](Account& account) { account.refusal = 22215; },
         .asksNext = {CI_GuildPVP_SyncData}},
        {.name = "an interrupted attack is given up",
         .request = CI_GuildPVP_CancelCrash,
         .send = [] { Net::SendPacket_GuildPVPCancelCrash(rival, other, otherKey); },
         .fields = Body(rival, other, otherKey),
         .applied = [] { return UserData::lOtherGuildPVPSimpleUserDatas->GetData(rival)->nLastOtherAttakerCSN == 0; },
         .told = "answer 843 0 []",
         .refused = "answer 843 0 []",
         .prepare =
             [](Account& account) {
               // Provides the enemy on the server's side, under the same guild and key that the
               // request names.
               BeginWar(account);
               // The check reads the rival's entry in the client's list without testing for null,
               // so the entry has to be there. The expected answer is 843 with 0 whether the
               // server agrees or refuses.
               SeeRival();
             }},
        {.name = "the defence",
         .request = CI_GuildPVP_DeckData,
         .send = [] { Net::SendPacket_GuildPVPDeck(Defence()); },
         .fields = Body(Defence()),
         .applied = [] { return UserData::dHeroDatas->GetData(hero)->Lock == 1; },
         .told = "answer 841 0 [a record of GuildPVPDeckData]; toast 22200",
         .refused = "message 29001"},
        {.name = "a tower rises",
         .request = CI_GuildPVP_Tower_LevelUp,
         .send = [] { Net::SendPacket_GuildPVPTowerLevelUp(mine, warKey, 2, 1); },
         .fields = Body(mine, warKey, 2, 1),
         .applied =
             [] {
               // The level must read 2 and the guild points must have dropped below the 500 they
               // start from. The exact price is left open, so the case still holds when the cost
               // of a level changes.
               return UserData::sMyGuildPVPUserData->nTowerLevel1 == 2 && UserData::myUserInfo->MyPoint_Guild() < 500;
             },
         .told = "answer 842 0 [2, 1, a record of GuildPVPUserData]; toast 22244",
         .refused = "message 29001"},
    });
}  // namespace GuildWarCases
