#include "standin/world/ArenaWorld.h"

#include <gtest/gtest.h>

#include <set>
#include <vector>

#include "engine/base/Clock.h"
#include "net/records/Arena.h"
#include "net/records/Heroes.h"
#include "standin/Account.h"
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
