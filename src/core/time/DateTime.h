#pragma once

#include <cstdint>

#include "engine/base/Format.h"

/// A date and time of day as the clock of some zone shows it. Prints with Format("{0:yyyy-MM-dd}", time).
struct DateTime : FormatArg::Date {  // `seconds` since 1970-01-01 00:00 of that clock
  explicit DateTime(std::int64_t shown = 0, std::int32_t zoneOffset = 0) : FormatArg::Date{shown, zoneOffset} {}
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);

  /// Stands for no date.
  static DateTime None();
  int Year() const;
  int Month() const;
  int Day() const;
  int DayOfWeek() const;  // 0 is Sunday
  int Hour() const { return SecondOfDay() / 3600; }
  int Minute() const { return SecondOfDay() / 60 % 60; }
  int Second() const { return SecondOfDay() % 60; }
  DateTime Plus(std::int64_t more) const { return DateTime(seconds + more, offset); }
  DateTime Midnight() const { return Plus(-SecondOfDay()); }  // at which this day began

  friend bool operator==(const DateTime& a, const DateTime& b) { return a.seconds == b.seconds; }

 private:
  int SecondOfDay() const;
};
