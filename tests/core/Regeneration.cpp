/*
 * Runs a rule of an interval in seconds and a cap through a table of cases. Each case starts from
 * a fixed now, calls Update once, and reads Countdown from the points and the time that Update
 * left behind.
 */
#include "core/time/Regeneration.h"

#include <gtest/gtest.h>

TEST(Regeneration, GivesPointsBackWithTime) {
  constexpr std::int32_t now = 1'700'000'000;
  const struct {
    const char* name;
    Regeneration rule;
    std::int32_t points, since;  // seconds since the last point
    std::int32_t pointsThen, sinceThen;
    const char* countdown;
  } cases[] = {
      {"two intervals and a part of the third", {300, 30}, 10, 650, 12, 50, "04:10"},
      {"within the interval", {300, 30}, 10, 299, 10, 299, "00:01"},
      {"exactly one", {300, 30}, 10, 300, 11, 0, "05:00"},
      {"full: nothing is saved up", {300, 30}, 30, 650, 30, 0, ""},
      {"more than full", {300, 30}, 35, 650, 35, 0, ""},
      {"stops at the cap", {300, 30}, 29, 100'000, 30, 100, ""},
      {"hours aren't shown", {3900, 30}, 1, 200, 1, 200, "01:40"},
      {"without an interval nothing comes back", {0, 30}, 10, 650, 10, 650, "00:00"},
      {"a clock that went back", {300, 30}, 10, -50, 10, -50, "05:50"},
      {"never set", {300, 30}, 0, now, 30, now % 300, ""},
      {"below nothing", {300, 30}, -5, 300, 0, 0, "05:00"},
  };
  for (const auto& at : cases) {
    SCOPED_TRACE(at.name);
    std::int32_t points = at.points, genTime = now - at.since;
    // In the first case 650 seconds hold two intervals of 300: 10 points become 12 and genTime
    // moves on by 600. The 50 seconds left over still count, so the countdown shows 250 seconds,
    // 04:10.
    at.rule.Update(now, points, genTime);
    EXPECT_EQ(points, at.pointsThen);
    EXPECT_EQ(now - genTime, at.sinceThen);
    EXPECT_EQ(at.rule.Countdown(now, points, genTime), at.countdown);
  }
}
