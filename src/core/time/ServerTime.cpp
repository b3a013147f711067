/*
 * Derives the game's time from the device's UTC clock plus the shared
 * AccountKeys::nDiffGameServerTime, so results follow the server only once that correction is set.
 * The resets turn a moment into the region's wall clock, do their calendar arithmetic there and
 * convert back with MomentOf. GetNowTimeSecond and GetTimeZoneOffsetNowTime leave the correction
 * out.
 */
#include "core/time/ServerTime.h"

#include <cmath>

#include "core/Saturated.h"
#include "core/settings/AccountKeys.h"
#include "core/settings/Region.h"
#include "engine/base/Clock.h"
#include "engine/base/Math.h"

namespace {
constexpr std::int64_t secondsPerHour = 3600;

std::int64_t RegionOffset() { return UtilFunction::GetResionOffSetTime() * secondsPerHour; }
DateTime RegionTime(std::int64_t moment) { return DateTime(moment + RegionOffset()); }
std::int32_t MomentOf(const DateTime& regionTime) { return Saturated(regionTime.seconds - RegionOffset()); }
}  // namespace

namespace UtilFunction {
std::int32_t GetNowGmTimeSecond() { return Saturated(Clock::UtcSeconds() + AccountKeys::nDiffGameServerTime); }
DateTime GetNowGmTime() { return DateTime(Clock::UtcSeconds() + AccountKeys::nDiffGameServerTime); }
DateTime RegionNow() { return GetNowGmTimeAddHour(0, GetResionOffSetTime()); }
DateTime GetNowGmTimeAddHour(std::int32_t nAddDay, std::int32_t AddHour) {
  // Widened to 64 bits first, since 24856 days in seconds would already overflow 32.
  return GetNowGmTime().Plus(std::int64_t{nAddDay} * secondsPerDay + AddHour * secondsPerHour);
}
// A fixed number of hours with no summer time, which is why the resets can count a day as 86400
// seconds.
std::int32_t GetResionOffSetTime() { return Region_Server() == "tw" ? 8 : 9; }
std::int32_t GetResionSeasonInitOffSetTime() { return GetResionOffSetTime(); }
std::int32_t GetNowTimeSecond() {
  const std::int64_t now = Clock::UtcSeconds();
  return Saturated(now + Clock::ZoneOffset(now));
}
DateTime GetTimeZoneOffsetNowTime(double TimeZoneOffset) {
  const auto offset = static_cast<std::int32_t>(TimeZoneOffset);
  return DateTime(Clock::UtcSeconds() + offset, offset);
}

DateTime GetUnixTimeStampToDateTime(double unixTimeStamp, bool isLocalTime) {
  // Floor takes -0.5 to -1, where a plain cast would give 0. The zone's offset is then looked up
  // for that moment, not for now.
  const auto moment = static_cast<std::int64_t>(std::floor(unixTimeStamp));
  const std::int32_t offset = isLocalTime ? Clock::ZoneOffset(moment) : 0;
  return DateTime(moment + offset, offset);
}
DateTime UnixTimeStampToDateTime(std::int64_t unixTimeStamp) { return DateTime(unixTimeStamp); }
std::int32_t GetDateTimeToUnixTimeStamp(const DateTime& dt) { return Saturated(dt.seconds); }
DateTime GetConvertGmTimeSecondLocalDataTime(std::int32_t GmTimeSecond) {
  return GetUnixTimeStampToDateTime(GmTimeSecond, true);
}

std::int32_t GetDailyInitTime() { return GetDailyInitTime(GetNowGmTimeSecond()); }
// For ts 0 and nine hours the region shows 09:00 on 1 January; its next midnight is 86400 - 32400
// = 54000. A ts exactly at midnight gives the following one.
std::int32_t GetDailyInitTime(std::int32_t ts) { return MomentOf(RegionTime(ts).Midnight().Plus(secondsPerDay)); }
std::int32_t GetWeeklyInitTime() { return GetWeeklyInitTime(GetNowGmTimeSecond()); }
std::int32_t GetWeeklyInitTime(std::int32_t ts) {
  const DateTime today = RegionTime(ts).Midnight();
  // Sunday is 0 and has one day to go, Saturday two. Monday gives 7, so a reset at its midnight
  // leads to next week's.
  const int days = today.DayOfWeek() == 0 ? 1 : 8 - today.DayOfWeek();
  return MomentOf(today.Plus(days * secondsPerDay));
}
std::int32_t GetMonthlyInitTime() {
  const DateTime now = RegionNow();
  const bool isDecember = now.Month() == 12;
  // The bool adds 1 to the year in December: 2020-12 leads to 2021-01-01.
  return MomentOf(DateTime(now.Year() + isDecember, isDecember ? 1 : now.Month() + 1, 1));
}
}  // namespace UtilFunction
