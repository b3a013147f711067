#include "standin/world/ArenaWorld.h"

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "net/records/Arena.h"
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
