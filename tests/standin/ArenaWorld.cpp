/*
 * Checks how the arena goes on around a player: who stands against him, who attacks him while he
 * is away, what a fight changes and what the end of a week leaves. Each test begins an account of
 * its own. Time passes by setting the clock on from Account::Now; nothing in the arena moves until
 * a World function is called to catch up.
 */
#include "standin/world/ArenaWorld.h"

#include <gtest/gtest.h>

#include <functional>
#include <set>
#include <tuple>
#include <vector>

#include "engine/base/Clock.h"
#include "net/records/Arena.h"
#include "net/records/BattleResult.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Ranking.h"
#include "standin/Account.h"
#include "standin/Promises.h"
#include "standin/world/WorldCalendar.h"
#include "support/ServerHarness.h"

TEST(ArenaWorld, NobodyAttacksBeforeTheFirstVisit) {
  constexpr std::int32_t hour = 3600;
  ServerHarness app;
  Account newcomer(true);
  newcomer.Begin();
  // The hours add up, and so does the count of notices. The first visit, after 100 hours, brings
  // nothing; 5 hours later there is still nothing, at 7 there is one attack, and 1000 more hours
  // add just two.
  const auto attacksAfter = [&](std::int32_t hours) {
    Clock::SetUtc(Account::Now() + hours * hour);
    World::MeetAttackers(newcomer);
    return newcomer.sArenaResultNoticeDatas->Datas.Count();
  };
  EXPECT_EQ(attacksAfter(100), 0);
  EXPECT_EQ(attacksAfter(5), 0);
  EXPECT_EQ(attacksAfter(2), 1);
  EXPECT_EQ(attacksAfter(1000), 3) << "never more than two at once";
}

TEST(ArenaWorld, OpponentsSideBySideBringDifferentTeams) {
  ServerHarness app;
  Account account(true);
  account.Begin();
  for (int draw = 0; draw < 20; ++draw) {
    World::DrawOpponents(account);
    // Equal teams fall together in the set, so four entries mean that four different teams were
    // drawn.
    std::set<std::vector<std::int32_t>> teams;
    for (const auto& [slot, opponent] : account.sArenaMatchUserDatas->Datas) {
      std::vector<std::int32_t> heroes;
      for (const auto& [hsn, hero] : opponent->mHeroDatas->Datas) heroes.push_back(hero->HeroID);
      teams.insert(heroes);
    }
    EXPECT_EQ(teams.size(), 4u) << "draw " << draw;
  }
}

/// The client strikes out an opponent after a victory and after a draw.
TEST(ArenaWorld, WhoHasFoughtADrawDoesNotStandAgain) {
  using enum _tagGAME_RESULT_TYPE;
  ServerHarness app;
  Account account(true);
  account.Begin();
  World::DrawOpponents(account);
  for (const auto& [slot, result, stands] : {std::tuple{1, LOSE, true}, {2, DRAW, false}, {3, WIN, false}}) {
    // SettleAttack takes no slot: it finds the opponent through the one noted here.
    account.calendar->foughtSlot = slot;
    const Ptr<ArenaMatchUserData> opponent = account.sArenaMatchUserDatas->GetData(slot);
    EXPECT_EQ(World::SettleAttack(account, result), result == WIN ? opponent->nRewardArenaStar : 0);
    EXPECT_EQ(opponent->isAlive > 0, stands) << slot;
  }
}

TEST(ArenaWorld, OpponentsHaveTheGradeOfTheirPlaceInTheRanking) {
  ServerHarness app;
  Account account(true);
  account.Begin();
  account.sArenaData->nAttackSuccessCount = 1;
  // Other points give the player another place and so can shift the places of the rest, whose
  // grades must follow.
  for (const std::int32_t points : {1000, 1690, 2000}) {
    account.sArenaData->nArenaPoint = points;
    World::AdvanceArena(account);
    for (const Ptr<RankingData>& line : World::ArenaRanking(account).Datas)
      if (line->nCSN != Account::character)
        EXPECT_EQ(World::Rival(account, line->nCSN, 1)->nMasterGradeRatio, World::ArenaRatioOf(line->nRanking));
  }
}

/// A first fight that ends in a draw, attacks on the player, and weeks in which he stayed away.
TEST(ArenaWorld, PlacesFollowTheFights) {
  using namespace PacketProtocol;
  constexpr std::int32_t hour = 3600, day = 24 * hour;
  ServerHarness app;
  Account account(true);
  account.Begin();
  const ArenaData& arena = *account.sArenaData;
  // The assertion inside leaves only this lambda, not the test. Equal scores may stand side by
  // side, since only a rise counts as out of order.
  const auto expectOrder = [&] {
    ASSERT_GE(arena.nRanking, 1);
    EXPECT_TRUE(std::ranges::is_sorted(World::ArenaRanking(account).Datas, std::greater(),
                                       [](const auto& player) { return player->nScore; }));
  };
  World::AdvanceArena(account);
  World::DrawOpponents(account);
  // Before his first fight the player has no place, which is told as 0.
  EXPECT_EQ(arena.nRanking, 0);
  BattleResultData draw;
  draw.eResult = _tagGAME_RESULT_TYPE::DRAW;
  account.Give(_tagITEMID::ARENA_TICKET, 1);
  ASSERT_TRUE(PromiseTests::Ask(account, CI_Arena_Start, 1, 0, 0, DeckData()));
  ASSERT_TRUE(PromiseTests::Ask(account, CI_Arena_Result, draw, ValueDatas(), 0, 0, 0, 0));
  expectOrder();
  // Thirteen hours are more than the seven after which the first test sees an attack, so the
  // ranking has reason to change between visits.
  for (int visit = 0; visit < 4; ++visit) {
    Clock::SetUtc(Account::Now() + 13 * hour);
    World::MeetAttackers(account);
    expectOrder();
  }

  // A copy, since arena refers to the live record and the end of the week changes it.
  const std::int32_t points = arena.nArenaPoint;
  // The two shifts cancel out, and neither may cost the player his place.
  for (const int hours : {1, -1}) {  // in another region, and back
    account.calendar->arenaWeekEnd += hours * hour;
    World::AdvanceArena(account);
    EXPECT_GE(arena.nRanking, 1);
  }
  // Fifteen days pass the end of the week he fought in and a whole week after it. The first gives
  // the reward and the best points, the second the zeros for the previous week.
  Clock::SetUtc(Account::Now() + 15 * day);
  World::AdvanceArena(account);
  EXPECT_EQ(arena.nWeekRewardArenaPoint, points);
  EXPECT_FALSE(account.m_mArenaWeekRewardInventoryDatas->Datas.Empty());
  EXPECT_EQ(arena.nBestArenaPoint, points);
  EXPECT_EQ(arena.nPrevArenaPoint, 0) << "last week he wasn't there";
  EXPECT_EQ(arena.nPrevArenaRanking, 0);
}
