/*
 * Turns a count of seconds into calendar fields and back with std::chrono; the count is taken as
 * shown, and no zone is applied.
 */
#include "core/time/DateTime.h"

#include <chrono>

using namespace std::chrono;

namespace {
constexpr std::int64_t daySeconds = 86400;

// Floor, not truncation, keeps times before 1970 on their own day: -1 falls on 1969-12-31, as
// second 86399 of that day.
sys_days DayOf(std::int64_t shown) { return floor<days>(sys_seconds(std::chrono::seconds(shown))); }
year_month_day DateOf(std::int64_t shown) { return DayOf(shown); }
}  // namespace

// The time of day is simply added, so hour 24 gives the next midnight; the offset stays 0.
DateTime::DateTime(int year, int month, int day, int hour, int minute, int second)
    : DateTime(sys_days(std::chrono::year(year) / month / day).time_since_epoch().count() * daySeconds + hour * 3600 +
               minute * 60 + second) {}

DateTime DateTime::None() { return DateTime(1, 1, 1); }
int DateTime::Year() const { return static_cast<int>(DateOf(seconds).year()); }
int DateTime::Month() const { return static_cast<int>(static_cast<unsigned>(DateOf(seconds).month())); }
int DateTime::Day() const { return static_cast<int>(static_cast<unsigned>(DateOf(seconds).day())); }
int DateTime::DayOfWeek() const { return static_cast<int>(weekday(DayOf(seconds)).c_encoding()); }
int DateTime::SecondOfDay() const {
  return static_cast<int>(seconds - DayOf(seconds).time_since_epoch().count() * daySeconds);
}
