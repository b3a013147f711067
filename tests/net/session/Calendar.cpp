/*
 * Checks the game's calendar: daily, weekly and monthly resets, countdowns and their texts, arena
 * seasons, guild war phases and the weeks of events. Each test sets the clock, and where needed
 * the region and the device's zone, then compares results with dates worked out by hand. Resets
 * follow the region's midnight, not the device's zone. Region, zone and server time difference are
 * process-wide, so the fixture restores them.
 */
#include <gtest/gtest.h>

#include <limits>
#include <map>

#include "core/Upward.h"
#include "core/settings/AccountKeys.h"
#include "core/settings/Region.h"
#include "engine/base/Clock.h"
#include "net/EmptyAccount.h"
#include "net/records/ServerEvents.h"
#include "net/session/Calendar.h"
#include "support/Harness.h"
#include "support/TableFile.h"

using namespace UtilFunction;

namespace {
class CalendarTest : public testing::Test {
 public:
  CalendarTest() { ForgetRegion(); }
  ~CalendarTest() override {
    AccountKeys::nDiffGameServerTime = 0;
    Clock::SetZone("");
    ForgetRegion();
  }
  /// What the region's wall clock shows.
  static void SetRegionClock(const DateTime& shown) { Clock::SetUtc(shown.seconds - GetResionOffSetTime() * 3600); }
  // Adds the region's offset before formatting, so the text reads like a wall clock there.
  static std::string Shown(std::int32_t moment) {
    return Format("{0:yyyy-MM-dd HH:mm:ss}", DateTime(moment + GetResionOffSetTime() * 3600));
  }
  Harness app;
  // Each text is its own key followed by a placeholder, so "20328 59" tells both which text was
  // chosen and which number went in.
  const TableFile texts{"MessageData_StringTable", [] {
                          std::string rows;
                          for (const char* key : {"20104", "20105", "20106", "20326", "20327", "20328", "20329"})
                            rows += Format(R"({0}{{"StringKey":"{1}","English":"{1} {{0}}"}})", rows.empty() ? "" : ",",
                                           key);
                          return "[" + rows + "]";
                        }()};
};

// A reset is always the next one: at exactly midnight the new period has begun, so Monday 30
// December 2024 at 0:00 gives 6 January for the week. Weeks begin on Monday.
TEST_F(CalendarTest, ResetsFallOnTheRegionsMidnight) {
  struct Case {
    DateTime now;
    const char *day, *week, *month;
  };
  const Case cases[] = {
      // A Wednesday
      {{2024, 1, 31, 23, 59, 59}, "2024-02-01 00:00:00", "2024-02-05 00:00:00", "2024-02-01 00:00:00"},
      // A leap day; the night in which some zones change to summer time; a Sunday evening; the end of a year
      {{2024, 2, 29, 0, 0, 0}, "2024-03-01 00:00:00", "2024-03-04 00:00:00", "2024-03-01 00:00:00"},
      {{2024, 3, 31, 3, 30, 0}, "2024-04-01 00:00:00", "2024-04-01 00:00:00", "2024-04-01 00:00:00"},
      {{2024, 6, 2, 23, 0, 0}, "2024-06-03 00:00:00", "2024-06-03 00:00:00", "2024-07-01 00:00:00"},
      {{2024, 12, 30, 0, 0, 0}, "2024-12-31 00:00:00", "2025-01-06 00:00:00", "2025-01-01 00:00:00"},
  };
  for (const char* region : {"kr", "jp", "tw"}) {
    SetRegion_Server(region);
    // The device's own zone plays no part.
    for (const char* zone : {"UTC", "Europe/Berlin", "America/Los_Angeles"}) {
      Clock::SetZone(zone);
      for (const Case& c : cases) {
        SetRegionClock(c.now);
        EXPECT_EQ(Shown(GetDailyInitTime()), c.day) << region << " " << zone;
        EXPECT_EQ(Shown(GetWeeklyInitTime()), c.week) << region << " " << zone;
        EXPECT_EQ(Shown(GetMonthlyInitTime()), c.month) << region << " " << zone;
      }
    }
    Clock::SetUtc(DateTime(2024, 5, 10, 12).seconds);
    // Midnight in "tw" is 16:00 UTC, eight hours behind it, and in the other two 15:00, nine hours
    // behind.
    EXPECT_EQ(DateTime(GetDailyInitTime()).Hour(), region == std::string("tw") ? 16 : 15);
  }
}

TEST_F(CalendarTest, CountdownsIgnoreAChangeToSummerTime) {
  Clock::SetZone("Europe/Berlin");
  Clock::SetUtc(DateTime(2024, 3, 30, 12).seconds);
  // Summer time begins in Berlin during the night between, so a countdown based on local time
  // would be an hour off.
  const std::int32_t tomorrow = GetNowGmTimeSecond() + 86400;
  EXPECT_EQ(GetRemainTime(tomorrow), 86400);
  // The player's own clock has moved on by an hour meanwhile.
  EXPECT_EQ(Format("{0:HH:mm zzz}", GetConvertGmTimeSecondLocalDataTime(GetNowGmTimeSecond())), "13:00 +01:00");
  EXPECT_EQ(Format("{0:HH:mm zzz}", GetConvertGmTimeSecondLocalDataTime(tomorrow)), "14:00 +02:00");

  // The difference is added to the device's time. Now is thus 100 seconds earlier and tomorrow 100
  // seconds further away, while a moment taken from GetNowGmTime shifts along and stays 5 seconds
  // off.
  AccountKeys::nDiffGameServerTime = -100;  // the device's clock is fast
  EXPECT_EQ(GetRemainTime(tomorrow), 86500);
  EXPECT_EQ(GetRemainTime(GetNowGmTime().Plus(5)), 5);
}

TEST_F(CalendarTest, TextsOfDurations) {
  // Hours run on past 24 here, and a negative time shows as zero. The short form drops the
  // seconds: 3599 is 00:59.
  EXPECT_EQ(GetRemainTimeNumberStr(49 * 3600 + 5 * 60 + 3), "49:05:03");
  EXPECT_EQ(GetRemainTimeNumberStr(-1), "00:00:00");
  EXPECT_EQ(GetRemainTimeNumberShortStr(3599), "00:59");
  struct Case {
    double seconds;
    const char *remaining, *below24, *last;
  };
  // These three drop the sign instead, so -119 reads as 1 minute 59. Below a minute, the remaining
  // text gets no number and keeps its placeholder, while the last text counts at least one minute.
  // A whole day turns the clock form into the day text.
  for (const Case& c : {Case{0, "20329 {0}", "00:00:00", "20104 1"}, Case{59, "20329 {0}", "00:00:59", "20104 1"},
                        Case{-119, "20328 1", "00:01:59", "20104 1"}, Case{3599, "20328 59", "00:59:59", "20104 59"},
                        Case{3600, "20327 1", "01:00:00", "20105 1"}, Case{-90000, "20326 1", "20326 1", "20106 1"}}) {
    EXPECT_EQ(GetRemainTimeStr(c.seconds), c.remaining);
    EXPECT_EQ(GetRemainTimeStr24(c.seconds), c.below24);
    EXPECT_EQ(GetLastTimeStr(static_cast<std::int32_t>(c.seconds)), c.last);
  }
  SetRegion_Server("tw");
  SetRegionClock({2024, 2, 29, 22, 58, 57});
  // The count runs to 23:59:59, so 22:58:57 leaves 01:01:02.
  EXPECT_EQ(GetMidnightRemainTime(), "01:01:02");
}

TEST_F(CalendarTest, SeasonsCountFromTheirOrigin) {
  const DateTime origin(2024, 1, 1);
  // A season term of 0 would never carry a step-by-step count past now, which is why the number
  // stops at 500.
  const ConfigValues tuning{{"c_arena_origin_time", static_cast<int>(origin.seconds)},
                            {"c_arena_shutdown_time", 600},
                            {"c_arena_calculate_time", 300},
                            {"c_event_throw_start_time", origin.seconds},
                            {"c_event_throw_season_term", 0}};
  constexpr int week = 604800;
  Clock::SetUtc(origin.seconds - 1);
  EXPECT_EQ(GetArenaEndSeasonTime().nSeasonNum, 0);
  EXPECT_EQ(GetGuildRaidWeekReward(13), 3);

  // Ten seconds before the end of the third week, season 2 still has a week to go: a season lasts
  // two weeks, so this one covers weeks three and four. Rewards are due weekly, hence 10 seconds
  // until the next.
  Clock::SetUtc(origin.seconds + 3 * week - 10);
  EXPECT_EQ(GetArenaEndSeasonTime().nSeasonNum, 2);
  EXPECT_EQ(GetArenaEndSeasonTime().nEndSeasonTime, origin.seconds + 4 * week);
  EXPECT_EQ(GetArenaWeekRewardCalcurateTime(), origin.seconds + 3 * week);
  EXPECT_EQ(checkArenaRewardCalulate(), 10);
  EXPECT_FALSE(checkArenaCalculate()) << "a week ends, not the season";
  EXPECT_EQ(GetGuildRaidWeekReward(13), 6);
  EXPECT_EQ(GetThrowEventSeason(), 500) << "a season without length doesn't hang the game";

  // 300 seconds after the season's end, equal to c_arena_calculate_time, the calculation still
  // counts as running.
  Clock::SetUtc(origin.seconds + 4 * week + 300);
  EXPECT_TRUE(checkArenaCalculate());
  EXPECT_EQ(checkArenaRewardCalulate(), 0);
}

// The whole war takes c_guildwar_alltime, and the fighting gets what the other phases leave: 1000
// - 10 - 20 - 30 - 40 = 900. So it runs from 30 to 930, the calculation until 960 and the wait
// until 1000. A phase's last second shows 1, and its end already belongs to the next phase.
TEST_F(CalendarTest, PhasesOfAGuildWar) {
  const ConfigValues tuning{{"c_guildwar_matchtimemax", 100}, {"c_guildwar_match_repeatdelay", 50},
                            {"c_guildwar_readytime", 10},     {"c_guildwar_calctime", 20},
                            {"c_guildwar_alltime", 1000},     {"c_guildwar_endcalctime", 30},
                            {"c_guildwar_endwaittime", 40}};
  constexpr std::int32_t start = 1700000000;
  struct Case {
    int now;  // from the start
    GuildWarTimes times;
    _tagGUILDPVPSTATUS phase;
    int remaining;
  };
  const GuildWarTimes none, war{1, start, 0, 0}, search{1, 0, start, 0}, cancelled{1, 0, start - 1000, start};
  for (const Case& c : {Case{0, none, WAIT, 0}, Case{99, search, FIND, 1}, Case{100, search, WAIT, 0},
                        Case{49, cancelled, WAIT_CANCEL, 1}, Case{9, war, READY, 1}, Case{10, war, WAR_SETTING, 20},
                        Case{30, war, WAR, 900}, Case{930, war, WAR_CALCULATE, 30},
                        Case{960, war, WAR_CALCULATE_WAIT, 40}, Case{1000, war, WAIT, 0}}) {
    Clock::SetUtc(start + c.now);
    // Starts at -1 to show that the call writes it even when it only waits.
    std::int32_t remaining = -1;
    EXPECT_EQ(GetGuildPVPStatus(c.times, remaining), c.phase) << c.now;
    EXPECT_EQ(remaining, c.remaining) << c.now;
  }
}

TEST_F(CalendarTest, WeeksAndMatchesOfEvents) {
  // 3:00 UTC is noon on the region's clock, the moment of the first case below.
  const std::int32_t thursday = static_cast<std::int32_t>(DateTime(2024, 2, 29, 3).seconds);
  const EmptyAccount account;
  for (const int type : {72, 74}) {
    const auto event = Make<GMEventData>();
    event->nType = static_cast<_tagGMEVENT_TYPE>(type);
    event->nStartDate = thursday;
    event->nEndDate = std::numeric_limits<std::int32_t>::max();
    NetworkModule::UserData::lGMEventDatas->Datas.push_back(event);
  }
  struct Case {
    DateTime now;
    int passWeek, match;
  };
  // The start itself still counts as 0, and Monday 0:00 belongs to the old week; the new one
  // begins a second later. Week 2 starts on 4 March, and 31 December is 302 days on, 43 full
  // weeks, which makes 45. The match order stands at 7 by then.
  for (const Case& c : {Case{{2024, 2, 29, 12}, 0, 0}, Case{{2024, 2, 29, 12, 0, 1}, 1, 1}, Case{{2024, 3, 4}, 1, 2},
                        Case{{2024, 3, 4, 0, 0, 1}, 2, 3}, Case{{2024, 12, 31}, 45, 7}}) {
    SetRegionClock(c.now);
    EXPECT_EQ(GetEventDravelPassWeekNum(), c.passWeek);
    EXPECT_EQ(GetEventTournamentMatchOrder().order, c.match);
  }
  // These weeks begin on Sunday, unlike the resets, and week 1 holds 1 January: Saturday the 6th
  // is in week 1, Sunday the 7th in week 2.
  EXPECT_EQ(GetWeekNumber(2024, 1, 6), 1);
  EXPECT_EQ(GetWeekNumber(2024, 1, 7), 2);
  EXPECT_EQ(GetWeekNumber(2023, 12, 31), 53);

  const TableFile stages("DataStage_StageBase", R"([{"Index":7,"area":1}])");
  const TableFile areas("DataStage_AreaBase", R"([{"area_index":1,"mode":8,"prev_stage":4}])");
  // 29 February 2024 is a Thursday, weekday 4 counted from Sunday as 0, the same as prev_stage.
  // The dungeon is open that day and over on Friday.
  SetRegionClock({2024, 2, 29, 0, 30, 0});
  EXPECT_FALSE(CheckEndGuildDungeon(7));
  SetRegionClock({2024, 3, 1});
  EXPECT_TRUE(CheckEndGuildDungeon(7));
  // A stage without a row counts as not ended.
  EXPECT_FALSE(CheckEndGuildDungeon(8));
}
}  // namespace
