#include "standin/world/ArenaWorld.h"

#include <gtest/gtest.h>

#include <set>
#include <tuple>
#include <vector>

#include "engine/base/Clock.h"
#include "net/records/Arena.h"
#include "net/records/BattleResult.h"
#include "net/records/Heroes.h"
#include "standin/Account.h"
#include "standin/world/WorldCalendar.h"
#include "support/ServerHarness.h"

TEST(ArenaWorld, NobodyAttacksBeforeTheFirstVisit) {
  constexpr std::int32_t hour = 3600;
  ServerHarness app;
  Account newcomer(true);
  newcomer.Begin();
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
    account.calendar->foughtSlot = slot;
    const Ptr<ArenaMatchUserData> opponent = account.sArenaMatchUserDatas->GetData(slot);
    EXPECT_EQ(World::SettleAttack(account, result), result == WIN ? opponent->nRewardArenaStar : 0);
    EXPECT_EQ(opponent->isAlive > 0, stands) << slot;
  }
}
