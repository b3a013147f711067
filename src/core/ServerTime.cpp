/*
 * Derives server time from the device's clock, and from it the daily, weekly and seasonal
 * deadlines, the settlement checks and the countdown texts. GetNowGmTimeSecond is the base: UTC
 * seconds plus the account's difference to the server. Calendar limits are found in the region's
 * time and turned back into UTC by MomentOf, while arena and throw seasons advance from a
 * configured start through CurrentTerm.
 */
#include "core/ServerTime.h"

#include <cmath>
#include <cstdlib>
#include <limits>

#include "core/AccountKeys.h"
#include "core/Region.h"
#include "core/Upward.h"
#include "engine/Clock.h"
#include "engine/Math.h"

namespace {
constexpr std::int64_t minute = 60, hour = 3600, day = 86400, week = 7 * day;
constexpr std::int64_t arenaSeason = 2 * week;

constexpr int seasonPassEvent = 72, tournamentEvent = 74;

// Narrows without a check, so the value must fit into 32 bits.
std::int32_t Seconds(std::int64_t value) { return static_cast<std::int32_t>(value); }

std::int64_t Tuning(const char* key) { return ToInt(Upward().ConfigValue(key)); }

std::int64_t RegionOffset() { return UtilFunction::GetResionOffSetTime() * hour; }
DateTime RegionNow() { return UtilFunction::GetNowGmTimeAddHour(0, UtilFunction::GetResionOffSetTime()); }
// The seconds inside are shifted by the region's offset, so that Midnight and DayOfWeek follow the
// region's calendar. MomentOf takes the same offset off again; do not compare the shifted seconds
// with UTC ones.
DateTime RegionTime(std::int64_t moment) { return DateTime(moment + RegionOffset()); }
std::int32_t MomentOf(const DateTime& regionTime) { return Seconds(regionTime.seconds - RegionOffset()); }

/// The first of the ends `start`, `start + term`, … that is not before now, and how many came before it.
struct Term {
  std::int64_t end;
  std::int32_t count = 0;
};
Term CurrentTerm(std::int64_t start, std::int64_t length, std::int32_t most) {
  const std::int64_t now = UtilFunction::GetNowGmTimeSecond();
  Term term{start};
  // With a start of 0, a length of 100 and now at 250, the end moves to 300 and count to 3. The
  // limit also ends the loop when the length is 0 or less; once it is reached, the end may lie
  // before now.
  for (; term.end < now && term.count < most; ++term.count) term.end += length;
  return term;
}
Term ArenaTerm(std::int64_t length, std::int32_t most) {
  return CurrentTerm(Tuning("c_arena_origin_time"), length, most);
}
Term ThrowTerm() { return CurrentTerm(Tuning("c_event_throw_start_time"), Tuning("c_event_throw_season_term"), 500); }

/// Seconds until the settlement once its window has opened, else 0.
std::int32_t UntilSettlement(std::int64_t settlement) {
  const std::int64_t now = UtilFunction::GetNowGmTimeSecond();
  const std::int64_t window = Tuning("c_arena_shutdown_time");
  // With a settlement at 10000 and a window of 600, the result is 0 up to 9399, 600 at 9400, 1 at
  // 9999 and 0 again from 10000.
  if (window <= 0 || now >= settlement || now < settlement - window) return 0;
  return Seconds(settlement - now);
}

bool IsSettling(std::int64_t seasonEnd, std::int64_t seasonLength) {
  const std::int64_t now = UtilFunction::GetNowGmTimeSecond();
  const std::int64_t halfWidth = Tuning("c_arena_calculate_time");
  // seasonEnd is the coming end, so just after a settlement it already lies a whole season ahead.
  // The second comparison therefore looks at the previous end; with a halfWidth of 300 the result
  // is true from 300 seconds before an end to 300 after it.
  return std::abs(now - seasonEnd) <= halfWidth || std::abs(now - (seasonEnd - seasonLength)) <= halfWidth;
}

std::string Message(const char* id) { return Upward().Message(id); }
std::string Message(const char* id, std::int64_t count) { return Format(Upward().Message(id), count); }

std::string ClockText(std::int64_t hours, std::int64_t minutes, std::int64_t seconds) {
  return Format("{0:00}:{1:00}:{2:00}", hours, minutes, seconds);
}
}  // namespace

namespace UtilFunction {
std::int32_t GetNowGmTimeSecond() { return Seconds(Clock::UtcSeconds() + AccountKeys::nDiffGameServerTime); }
DateTime GetNowGmTime() { return DateTime(Clock::UtcSeconds() + AccountKeys::nDiffGameServerTime); }
DateTime GetNowGmTimeAddHour(std::int32_t nAddDay, std::int32_t AddHour) {
  return GetNowGmTime().Plus(nAddDay * day + AddHour * hour);
}
// In hours: 8 for "tw", 9 for every other region.
std::int32_t GetResionOffSetTime() { return Region_Server() == "tw" ? 8 : 9; }
std::int32_t GetResionSeasonInitOffSetTime() { return GetResionOffSetTime(); }
// The device's own local time, without the server difference that GetNowGmTimeSecond adds.
std::int32_t GetNowTimeSecond() {
  const std::int64_t now = Clock::UtcSeconds();
  return Seconds(now + Clock::ZoneOffset(now));
}
DateTime GetTimeZoneOffsetNowTime(double TimeZoneOffset) {
  // The offset is in seconds, not hours, and any fraction is cut off.
  const auto offset = static_cast<std::int32_t>(TimeZoneOffset);
  return DateTime(Clock::UtcSeconds() + offset, offset);
}

DateTime GetUnixTimeStampToDateTime(double unixTimeStamp, bool isLocalTime) {
  // Rounds down for negative values too: -0.5 becomes -1, where a bare cast would give 0.
  const auto moment = static_cast<std::int64_t>(std::floor(unixTimeStamp));
  // The offset is asked for that very moment, since summer time can make it differ from today's.
  const std::int32_t offset = isLocalTime ? Clock::ZoneOffset(moment) : 0;
  return DateTime(moment + offset, offset);
}
DateTime UnixTimeStampToDateTime(std::int64_t unixTimeStamp) { return DateTime(unixTimeStamp); }
std::int32_t GetDateTimeToUnixTimeStamp(const DateTime& dt) { return Seconds(dt.seconds); }
DateTime GetConvertGmTimeSecondLocalDataTime(std::int32_t GmTimeSecond) {
  return GetUnixTimeStampToDateTime(GmTimeSecond, true);
}

std::int32_t GetDailyInitTime() { return GetDailyInitTime(GetNowGmTimeSecond()); }
// The region's next midnight, which is later than ts even when ts is itself a midnight. At an
// offset of 9 hours, 14:00 UTC is 23:00 in the region and gives 15:00 UTC.
std::int32_t GetDailyInitTime(std::int32_t ts) { return MomentOf(RegionTime(ts).Midnight().Plus(day)); }
std::int32_t GetWeeklyInitTime() { return GetWeeklyInitTime(GetNowGmTimeSecond()); }
std::int32_t GetWeeklyInitTime(std::int32_t ts) {
  const DateTime today = RegionTime(ts).Midnight();
  // Days to the next Monday, with Sunday as 0: Sunday gives 1, Monday 7 and Saturday 2. A moment
  // on Monday thus leads to the following week.
  const int days = today.DayOfWeek() == 0 ? 1 : 8 - today.DayOfWeek();
  return MomentOf(today.Plus(days * day));
}
std::int32_t GetMonthlyInitTime() {
  const DateTime now = RegionNow();
  const bool isDecember = now.Month() == 12;
  // isDecember counts as 1 in the sum, so December 2024 leads to 1 January 2025.
  return MomentOf(DateTime(now.Year() + isDecember, isDecember ? 1 : now.Month() + 1, 1));
}

SeasonEnd GetArenaEndSeasonTime() {
  const Term term = ArenaTerm(arenaSeason, 200);
  return {term.count, Seconds(term.end)};
}
std::int32_t GetArenaWeekRewardCalcurateTime() { return Seconds(ArenaTerm(week, 200).end); }
std::int32_t checkArenaRewardCalulate() { return UntilSettlement(GetArenaWeekRewardCalcurateTime()); }
bool checkArenaCalculate() { return IsSettling(GetArenaEndSeasonTime().nEndSeasonTime, arenaSeason); }
bool checkTowerStageCalculate(std::int32_t nResetTime) {
  return std::abs(GetRemainTime(nResetTime)) < Tuning("c_arena_calculate_time");
}
bool checkEndTowerStage(std::int32_t nResetTime) { return nResetTime < GetNowGmTimeSecond(); }
std::int32_t GetGuildRaidWeekReward(std::int32_t nCSN) {
  // Shifts the number by one with each arena week and keeps it to one digit: 7 in week 5 gives 12
  // % 10 = 2.
  return Seconds((std::int64_t(nCSN) + ArenaTerm(week, 500).count) % 10);
}

std::int32_t GetThrowEventSeason() { return ThrowTerm().count; }
SeasonEnd GetThrowEventEndSeasonTime() {
  const Term term = ThrowTerm();
  return {term.count, Seconds(term.end)};
}
std::int32_t GetThrowEventWeekRewardCalcurateTime() { return Seconds(ThrowTerm().end); }
std::int32_t checkThrowEventRewardCalulate() { return UntilSettlement(GetThrowEventWeekRewardCalcurateTime()); }
bool checkThrowEventCalculate() { return IsSettling(ThrowTerm().end, week); }

std::int32_t GetEventDravelPassWeekNum() {
  std::int32_t moment = Upward().EventStart(seasonPassEvent);
  if (moment == 0) return 0;
  const std::int32_t now = GetNowGmTimeSecond();
  std::int32_t count = 0;
  // The first step goes from the event's start to the next weekly reset, so the first week may be
  // short. After a start on Wednesday, Thursday gives 1 and the Tuesday after it 2; up to the
  // start itself the result is 0.
  for (; moment < now; ++count) moment = GetWeeklyInitTime(moment);
  return count;
}

TournamentMatch GetEventTournamentMatchOrder() {
  TournamentMatch match{0, Upward().EventStart(tournamentEvent)};
  if (match.nNextDate == 0) return match;
  const std::int32_t now = GetNowGmTimeSecond();
  // Each step passes two daily resets: a start on Monday noon leads to Wednesday 00:00 and then to
  // Friday 00:00 in the region. After order 7 the date stays put and may lie in the past.
  for (; match.nNextDate < now && match.order < 7; ++match.order)
    match.nNextDate = GetDailyInitTime(GetDailyInitTime(match.nNextDate));
  return match;
}

std::int32_t GetWeekNumber(int year, int month, int day) {
  const DateTime newYear(year, 1, 1);
  // The parameter day hides the constant of the same name, hence the ::.
  const std::int64_t dayOfYear = (DateTime(year, month, day).seconds - newYear.seconds) / ::day;
  // Weeks begin on Sunday. 1 January 2025 is a Wednesday (3), so 4 January gives (3 + 3) / 7 + 1 =
  // 1 and 5 January (4 + 3) / 7 + 1 = 2.
  return Seconds((dayOfYear + newYear.DayOfWeek()) / 7 + 1);
}

std::int32_t GetSpecialDungeonDay() { return RegionNow().DayOfWeek(); }
bool CheckEndGuildDungeon(std::int32_t nStageIndex) {
  const std::int32_t openDay = Upward().GuildDungeonDay(nStageIndex);
  // A negative day means that the stage does not end by weekday.
  return openDay >= 0 && openDay != RegionNow().DayOfWeek();
}

_tagGUILDPVPSTATUS GetGuildPVPStatus(const GuildWarTimes& times, std::int32_t& nRemainTime) {
  const std::int64_t now = GetNowGmTimeSecond();
  nRemainTime = 0;
  // Tells whether the bound is still ahead and, if so, stores the time left until it. The first
  // bound ahead thus picks both status and countdown, which is why the bounds of a war must be
  // tested in rising order.
  const auto isBefore = [&](std::int64_t bound) {
    if (now < bound) nRemainTime = Seconds(bound - now);
    return now < bound;
  };

  if (times.nGuildSN < 1) return WAIT;
  // Without a start time the guild is searching or held back after a cancellation; both waits are
  // counted from their own time stamps.
  if (times.tStartTime < 1) {
    if (isBefore(times.tCreateTime + Tuning("c_guildwar_matchtimemax"))) return FIND;
    if (isBefore(times.nCancelTime + Tuning("c_guildwar_match_repeatdelay"))) return WAIT_CANCEL;
    return WAIT;
  }
  // With a start at 0, a total of 1000, 100 to get ready, 50 for setting up, an end wait of 200
  // and an end calculation of 100, READY lasts until 100, WAR_SETTING until 150, WAR until 700,
  // WAR_CALCULATE until 800 and WAR_CALCULATE_WAIT until 1000.
  const std::int64_t end = times.tStartTime + Tuning("c_guildwar_alltime");
  const std::int64_t ready = times.tStartTime + Tuning("c_guildwar_readytime");
  const std::int64_t endWait = end - Tuning("c_guildwar_endwaittime");
  if (now >= end) return WAIT;
  if (isBefore(ready)) return READY;
  if (isBefore(ready + Tuning("c_guildwar_calctime"))) return WAR_SETTING;
  if (isBefore(endWait - Tuning("c_guildwar_endcalctime"))) return WAR;
  if (isBefore(endWait)) return WAR_CALCULATE;
  // Called only to store the time left; now is known to be before the end.
  isBefore(end);
  return WAR_CALCULATE_WAIT;
}

// Widened before subtracting, so that the difference cannot overflow. Negative once the time has
// passed.
std::int64_t GetRemainTime(std::int32_t nTime) { return std::int64_t(nTime) - GetNowGmTimeSecond(); }
std::int64_t GetRemainTime(const DateTime& sDateTime) { return sDateTime.seconds - GetNowGmTime().seconds; }

std::string GetRemainTimeNumberStr(std::int64_t remaining) {
  if (remaining <= 0) return "00:00:00";
  // Hours are not split into days: 100000 seconds give 27:46:40.
  return ClockText(remaining / hour, remaining / minute % 60, remaining % 60);
}
std::string GetRemainTimeNumberShortStr(std::int64_t remaining) {
  if (remaining <= 0) return "00:00";
  // Seconds are cut off, so the last 59 seconds already read 00:00.
  return Format("{0:00}:{1:00}", remaining / hour, remaining / minute % 60);
}

std::string GetRemainTimeStr(double nTotalSeconds) {
  const double seconds = std::abs(nTotalSeconds);
  // The negated comparison catches NaN along with everything under a minute. Infinity must leave
  // here too, as it cannot be cast to an integer.
  if (!(seconds >= minute) || std::isinf(seconds)) return Message("20329");
  if (seconds >= day) return Message("20326", static_cast<std::int64_t>(seconds / day));
  if (seconds >= hour) return Message("20327", static_cast<std::int64_t>(seconds / hour));
  return Message("20328", static_cast<std::int64_t>(seconds / minute));
}
std::string GetRemainTimeStr24(double nTotalSeconds) {
  const double seconds = std::abs(nTotalSeconds);
  if (!std::isfinite(seconds)) return "00:00:00";
  if (seconds >= day) return Message("20326", static_cast<std::int64_t>(seconds / day));
  const auto whole = static_cast<std::int64_t>(seconds);
  return ClockText(whole / hour, whole / minute % 60, whole % 60);
}
std::string GetLastTimeStr(std::int32_t nTotalSeconds) {
  // Widened first, because the lowest 32-bit value has no positive counterpart in 32 bits.
  const std::int64_t seconds = std::abs(std::int64_t(nTotalSeconds));
  if (nTotalSeconds == std::numeric_limits<std::int32_t>::min()) return Message("20104", 1);
  if (seconds >= day) return Message("20106", seconds / day);
  if (seconds >= hour) return Message("20105", seconds / hour);
  // Anything under two minutes, zero included, is told as 1.
  return Message("20104", seconds < 2 * minute ? 1 : seconds / minute);
}
std::string GetMidnightRemainTime() {
  const DateTime now = RegionNow();
  // Counts down to 23:59:59, not to midnight itself: 20:15:30 gives 03:44:29, and the day's last
  // second gives 00:00:00.
  return ClockText(23 - now.Hour(), 59 - now.Minute(), 59 - now.Second());
}
std::string GetSpectialDungeonMidnightRemainTime() { return GetMidnightRemainTime(); }
}  // namespace UtilFunction
