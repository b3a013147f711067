/*
 * Checks the arena requests from the sending call to the client data that the answer leaves
 * behind. The table pairs each Net::SendPacket call with the request code and body expected on the
 * wire, a condition on UserData, and the texts told on success or refusal. Two tests drive a
 * RequestHarness by hand, where several requests or logins have to follow one another: one for
 * hero locks, one for the age at which lists are asked for again. app.account plays the server's
 * side and UserData the client's, so a change made on the account reaches the client by a login or
 * an answer.
 */
#include "net/requests/Arena.h"

#include <gtest/gtest.h>

#include "RequestCases.h"
#include "RequestHarness.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/BattleResult.h"
#include "net/records/Friends.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/Heroes.h"
#include "net/records/Ranking.h"
#include "net/records/ServerEvents.h"
#include "net/requests/Hero.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "standin/Account.h"
#include "standin/world/EventCalendar.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace ArenaCases {
// battle is the key of an arena result, attack and defence are deck keys, and arenaStage is the
// stage index expected after a start.
constexpr std::int32_t hero = 7, battle = 88, arenaStage = 600100, attack = 60000, defence = 60001;

// UserData and PreLocalStatus are static and outlive a case. A revenge opponent left from an
// earlier run would make SendPacket_ArenaRevengeData return false, and nothing would be sent.
void Prepare(Account& account) {
  AddHero(account, hero, 1001);
  UserData::sRevengeArenaMatchUserDatas->Datas.Clear();
  PreLocalStatus::g_SelectStageInfo = {};
}
// Fills the first slot alone. The same deck goes into the send call and into Body, so both sides
// of the comparison carry equal bytes.
DeckData Deck(std::int32_t key) {
  DeckData deck;
  deck.nKey = key;
  deck.aSlotHero[0].nSlotHSN = hero;
  return deck;
}
// Dereferences the deck without a null check, so the key must already be in the client's deck
// data.
std::int32_t FirstOf(std::int32_t key) {
  return UserData::sCharacterData->mStageDeckData->GetData(key)->aSlotHero[0].nSlotHSN;
}
// A full list has four opponents. The timing test below removes one of them to force a new
// request.
bool HasOpponents() { return UserData::sArenaMatchUserDatas->Datas.Count() == 4; }

// Empty fields mean a request without a body. The two ArenaMatchCreate rows differ in the argument
// and the price: 1 must leave the 1000 crystals alone, 0 must spend some of them. The row about
// the settled season sets its refusal in since, so that it meets this request and not an earlier
// one.
const RequestCases arena(
    "arena", Prepare,
    {
        {.name = "opponents",
         .request = CI_Arena_Match_List,
         .send = [] { Net::SendPacket_ArenaMatchUserList(); },
         .fields = {},
         .applied = HasOpponents,
         .told = "screen KxGameScreen_Arena_DefenseLobby 0",
         .refused = "message 29001"},
        {.name = "while a season is settled the player goes back to the map",
         .request = CI_Arena_Match_List,
         .send = [] { Net::SendPacket_ArenaMatchUserList(); },
         .fields = {},
         .applied = {},
         .told = "message 20891; screen KxGameScreen_Area",
         .refused = {},
         .since = [](Account& account) { account.refusal = 20891; }},
        {.name = "new opponents in their time",
         .request = CI_Arena_Match_Create,
         .send = [] { Net::SendPacket_ArenaMatchCreate(1); },
         .fields = Body(1),
         .applied = [] { return HasOpponents() && UserData::myUserInfo->MyPoint_Cash() == 1000; },
         .told = "arena match 0 []",
         .refused = "message 29001"},
        {.name = "new opponents for crystals",
         .request = CI_Arena_Match_Create,
         .send = [] { Net::SendPacket_ArenaMatchCreate(0); },
         .fields = Body(0),
         .applied = [] { return HasOpponents() && UserData::myUserInfo->MyPoint_Cash() < 1000; },
         .told = "arena match 0 []",
         .refused = "message 29001"},
        {.name = "revenge",
         .request = CI_Arena_Revenge_Data,
         .send = [] { Net::SendPacket_ArenaRevengeData(battle); },
         .fields = Body(battle),
         .applied =
             [] {
               // The order matters: && stops at the first failure, so the second send is tried
               // once the opponent is stored and the stage is selected. It must return false,
               // because data already held for battle 88 is not asked for again.
               return UserData::sRevengeArenaMatchUserDatas->GetData(battle) &&
                      PreLocalStatus::g_SelectStageInfo.nRID == battle &&
                      !Net::SendPacket_ArenaRevengeData(battle);  // known by now
             },
         .told = "add KxGamePopup_Start_Explore",
         .refused = "message 29001",
         .prepare =
             [](Account& account) {
               // The request carries nothing but the number 88, so the account needs a result
               // under that key that names the attacker. nRSN repeats the map key.
               const auto lost = Make<ArenaResultData>();
               lost->nRSN = battle;
               lost->nAttackerCSN = 5090;
               account.sArenaResultDatas->Datas.Set(battle, lost);
             }},
        {.name = "a battle",
         .request = CI_Arena_Start,
         .send = [] { Net::SendPacket_ArenaStart(2, 3003, 0, Deck(attack)); },
         .fields = Body(2, 3003, 0, Deck(attack)),
         .applied =
             [] {
               // The tickets start at the configured maximum, so one battle must leave the maximum
               // minus one, whatever the config says. The rest shows that the attack deck was
               // stored under its own key and that both places which remember the stage agree on
               // 600100.
               return UserData::sTicketData->nArenaTicket == DataMain_Config::GetConfigInt("c_arena_max_ticket") - 1 &&
                      FirstOf(attack) == hero && UserData::sLastBattleData->StageIndex == arenaStage &&
                      PreLocalStatus::g_SelectStageInfo.nStageIndex() == arenaStage;
             },
         .told = "screen KxGameLoading_arena [a record of ArenaMatchUserData]",
         .refused = "message 29001",
         .prepare =
             [](Account& account) {
               // Read from the config like the check above, so the two stay in step when the
               // maximum changes.
               account.sTicketData->nArenaTicket = DataMain_Config::GetConfigInt("c_arena_max_ticket");
             }},
        {.name = "the defence",
         .request = CI_Arena_Save_Defense_Deck,
         .send = [] { Net::SendPacket_SaveArenaDefenseDeck(Deck(defence)); },
         .fields = Body(Deck(defence)),
         .applied = [] { return FirstOf(defence) == hero && UserData::dHeroDatas->GetData(hero)->Lock == 1; },
         .told = "",
         .refused = "message 29001"},
        {.name = "a tower rises",
         .request = CI_Arena_LevelUp_Tower,
         .send = [] { Net::SendPacket_ArenaLevelUpTower(1); },
         .fields = Body(1),
         .applied =
             [] {
               // One level on one tower makes a total of 1. For the honor it is enough that some
               // was spent, so the check doesn't depend on the exact price.
               return UserData::mGuardTowerDatas->GetTotalLevel() == 1 && UserData::myUserInfo->MyPoint_Honor() < 500;
             },
         .told = "arena tower 1 []",
         .refused = "message 29001"},
        {.name = "rankings",
         .request = CI_Arena_RankingAndRecord,
         .send = [] { Net::SendPacket_ArenaResultList(); },
         .fields = Body(std::uint8_t{0}),
         .applied =
             [] {
               // The player has no rank of their own, so that list stays empty beside 50 others.
               // The count of master grade users is set to 0 in prepare, so a value above 0 must
               // come from this answer.
               return UserData::lWorldRankingData->Datas.size() == 50 && UserData::lMyRankingData->Datas.empty() &&
                      UserData::nPrevArenaRankMasterGradeUserCount > 0;
             },
         .told = "arena rank 0 []",
         .refused = "message 29001",
         .prepare = [](Account&) { UserData::nPrevArenaRankMasterGradeUserCount = 0; }},
    });

// Follows three heroes that must stay locked for three different reasons: the arena defence, the
// guild war defence and the event. The first login covers how a lock comes about, the second
// whether it survives and which refusal each hero gets.
TEST(ArenaRequests, WhoDefendsOrIsTheEventsPupilStaysLocked) {
  constexpr std::int32_t warHero = 8, pupil = 9, warDefence = 70001;
  RequestHarness app;
  app.account.Begin();
  AddHero(app.account, hero, 1001);
  AddHero(app.account, warHero, 1002);
  AddHero(app.account, pupil, 1003);
  // Written straight into the account, past the request that saves a defence, so the hero is in
  // the deck but not yet locked.
  app.account.sCharacterData->mStageDeckData->Datas.Set(defence, Make<DeckData>(Deck(defence)));
  app.Login();
  Net::SendPacket_ArenaMatchUserList();
  app.Await();
  EXPECT_EQ(app.account.Hero(hero)->Lock, 0) << "the answer can't tell it";
  app.Run(1.1f);  // requests keep a distance
  Net::SendPacket_SaveArenaDefenseDeck(Deck(defence));
  app.Await();
  // The war deck is filled directly too, in its second slot. No request sets the lock here, which
  // is why the next line does it by hand.
  app.account.sMyGuildPVPUserData->mGuildPVPDeckData->GetData(warDefence)->aSlotHeroHSN[1] = warHero;
  app.account.Hero(warHero)->Lock = app.account.Hero(pupil)->Lock = 1;

  // A second login loads the client's data anew, so the locks checked below come from the account
  // and not from the earlier save.
  app.Login();
  EventCalendar::SwitchOn(app.account, _tagGMEVENT_TYPE::EVENTPAGE_NEWYEAR);
  app.account.sCharacterData->EventHeroSN = pupil;
  // Each hero has its own message: 7 defends in the arena, 8 in the guild war, and 9 is the
  // event's hero.
  constexpr std::pair<std::int32_t, std::int32_t> refusals[] = {{hero, 20793}, {warHero, 22199}, {pupil, 21111}};
  for (const auto& [hsn, message] : refusals) {
    app.Run(1.1f);
    // The result is dropped on purpose: it clears what was told before, so the comparison below
    // sees just the texts of this unlock.
    app.Told();
    EXPECT_EQ(UserData::dHeroDatas->GetData(hsn)->Lock, 1) << "after a new login";
    Net::SendPacket_HeroLock(hsn, 0);
    app.Await();
    // The refusal shows twice, as a toast with the message's text and as answer 508 with its
    // number, for hero 7 "answer 508 20793 []".
    EXPECT_EQ(app.Told(), Format("toast {0}; answer 508 {1} []", ResManagerMessage::GetMsg(message), message));
    EXPECT_EQ(app.account.Hero(hsn)->Lock, 1);
  }
}

// The rows build on each other, so their order and times matter. Battles are asked for at second
// 2; at 180 they are 178 seconds old and still young, at 184 they are 182 seconds old and due.
// Rankings from second 0 are still young at 184 and old at 602. A body of 0 asks for both, 1 for
// battles alone.
TEST(ArenaRequests, AskOnlyForWhatIsOld) {
  RequestHarness app;
  app.Login();
  struct {
    const char* name;
    std::int32_t at;  // seconds
    bool (*ask)();
    std::vector<std::uint8_t> fields;  // empty: not asked
  } cases[] = {
      {"rankings and battles", 0, Net::SendPacket_ArenaResultList, {0}},
      {"battles have their own time", 2, Net::SendPacket_ArenaResultList, {1}},
      {"both are young", 180, Net::SendPacket_ArenaResultList, {}},
      {"battles are old", 184, Net::SendPacket_ArenaResultList, {1}},
      {"rankings are old", 602, Net::SendPacket_ArenaResultList, {0}},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    Clock::SetUtc(1'700'000'000 + c.at);
    app.Run(1.1f);  // requests keep a distance
    // The return value and the number of requests at the server must agree. TakeRequests empties
    // the list, so each pass counts its own.
    EXPECT_EQ(c.ask(), !c.fields.empty());
    app.Await();
    EXPECT_EQ(app.server.TakeRequests().size(), c.fields.empty() ? 0u : 1u);
    // Read only if something was sent, as there is no new body to compare otherwise.
    if (!c.fields.empty()) EXPECT_EQ(app.server.LastFields(CI_Arena_RankingAndRecord), c.fields);
  }

  // Moves the clock on from where it stands, so the calls add up: 30 and then 60 seconds make the
  // list about 90 seconds old at the third call. Await lets the answer arrive before the next call
  // judges the list's age.
  const auto asksForOpponents = [&app](std::int32_t seconds) {
    Clock::SetUtc(static_cast<std::int64_t>(Clock::UtcSeconds()) + seconds);
    app.Run(1.1f);
    const bool isAsked = Net::SendPacket_ArenaMatchUserList();
    app.Await();
    return isAsked;
  };
  EXPECT_TRUE(asksForOpponents(0));
  EXPECT_FALSE(asksForOpponents(30));
  EXPECT_TRUE(asksForOpponents(60));
  // Leaves three of four opponents, so the list is asked for again although it is about a second
  // old.
  UserData::sArenaMatchUserDatas->Datas.Remove(1);
  EXPECT_TRUE(asksForOpponents(1)) << "one of them is missing";
  // The last answer made the list complete and fresh again, so the season number is the one reason
  // left to ask.
  --UserData::sArenaData->nSeason;
  EXPECT_TRUE(asksForOpponents(1)) << "they are of another season";
}
}  // namespace ArenaCases
