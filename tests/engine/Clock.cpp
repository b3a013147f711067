/*
 * Drives the clock by hand and compares game time, real time and UTC, then checks zone offsets and
 * the random numbers. Clock and Random keep their state between calls, so the tests measure
 * differences or seed first.
 */
#include "engine/base/Clock.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {
TEST(Clock, GameTimeIsScaledAndTheDevicesClockFollowsRealTime) {
  Clock::SetUtc(1'000'000'000);
  const double game = Clock::Time(), real = Clock::RealTime();
  Clock::SetTimeScale(0.5f);
  Clock::Advance(3);
  EXPECT_EQ(Clock::DeltaTime(), 1.5f);
  // A negative scale becomes 0, so the next 0.75 s pass in real time only: 3 * 0.5 + 0 = 1.5
  // against 3.75.
  Clock::SetTimeScale(-1);
  Clock::Advance(0.75f);
  EXPECT_EQ(Clock::TimeScale(), 0);
  Clock::SetTimeScale(1);
  EXPECT_DOUBLE_EQ(Clock::Time() - game, 1.5);
  EXPECT_DOUBLE_EQ(Clock::RealTime() - real, 3.75);
  EXPECT_EQ(Clock::UtcSeconds(), 1'000'000'003);
  EXPECT_EQ(Clock::UtcMilliseconds(), 1'000'000'003'750);
}

TEST(Clock, ZonesHaveTheirOffsetOfTheMoment) {
  struct Case {
    const char* zone;
    std::int64_t utc;
    std::int32_t offset;
    const char* name;
  };
  // In these POSIX zone texts the sign counts westwards: "KST-9" lies nine hours ahead of UTC,
  // "NST3:30" 12600 s behind. The name stays "CET" even when summer time gives 7200.
  const Case cases[] = {
      {"KST-9", 1'700'000'000, 9 * 3600, "KST"},
      {"CET-1CEST,M3.5.0,M10.5.0/3", 1'705'000'000, 3600, "CET"},
      {"CET-1CEST,M3.5.0,M10.5.0/3", 1'720'000'000, 7200, "CET"},
      {"NST3:30", 1'700'000'000, -12600, "NST"},
  };
  for (const Case& c : cases) {
    Clock::SetZone(c.zone);
    EXPECT_EQ(Clock::ZoneOffset(c.utc), c.offset) << c.zone;
    EXPECT_EQ(Clock::ZoneName(), c.name);
  }
  Clock::SetZone("");
}

TEST(Random, KeepsItsBoundsAndRepeatsASeed) {
  Random::Seed(5);
  bool seen[3] = {};
  // Both start outside the range, so the first draw replaces them.
  float least = 2, most = -2;
  for (int i = 0; i < 1000; ++i) {
    const int n = Random::Range(-1, 2);
    ASSERT_TRUE(n >= -1 && n < 2);
    seen[n + 1] = true;
    const float f = Random::Range(-1.0f, 1.0f);
    ASSERT_TRUE(f >= -1 && f <= 1);
    least = std::min(least, f);
    most = std::max(most, f);
  }
  EXPECT_TRUE(seen[0] && seen[1] && seen[2]);
  EXPECT_TRUE(least < -0.9f && most > 0.9f);
  // An empty or reversed range gives its lower bound.
  EXPECT_EQ(Random::Range(3, 3), 3);
  EXPECT_EQ(Random::Range(3, 1), 3);
  Random::Seed(7);
  const std::string guid = Random::Guid();
  Random::Seed(7);
  EXPECT_EQ(Random::Guid(), guid);
  EXPECT_EQ(guid.size(), 36u);
  EXPECT_EQ(guid[14], '4');
}
}  // namespace
