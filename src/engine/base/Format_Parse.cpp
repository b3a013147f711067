/*
 * Reads numbers and dates from text without using the locale. Numbers go through one template that
 * trims, removes signs and separators from_chars would refuse, and insists that the whole text is
 * used. Dates go through a Reader, a cursor that moves forward only over what it accepts, with
 * TakeZone for the end of the text. The caller's variable is written only after the text has
 * passed every check.
 */
#include <algorithm>
#include <charconv>
#include <chrono>
#include <cmath>
#include <optional>
#include <type_traits>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"

namespace {
template <class Number>
bool ParseNumber(std::string_view text, Number& out) {
  text = Trim(text);
  // from_chars knows no leading plus. "+-5" keeps its plus and so fails instead of being read as
  // -5.
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  // Lives outside the block below because text may point into it until from_chars is done.
  std::string ungrouped;
  if constexpr (std::is_floating_point_v<Number>) {
    const std::size_t whole = std::min(text.find('.'), text.size());
    // Only commas before the point are removed: "1,234.5" becomes "1234.5", while "1.234,5" stops
    // at its comma and fails. Whole-number types get no such help.
    if (text.substr(0, whole).find(',', 1) != std::string_view::npos) {
      ungrouped = Replace(text.substr(0, whole), ",", "") + std::string(text.substr(whole));
      text = ungrouped;
    }
  }
  Number number{};
  const char* const end = text.data() + text.size();
  const auto [at, fault] = std::from_chars(text.data(), end, number);
  if (fault != std::errc() || at != end) return false;
  // from_chars also accepts "inf" and "nan" for floating point.
  if constexpr (std::is_floating_point_v<Number>)
    if (!std::isfinite(number)) return false;
  out = number;
  return true;
}

/// Takes numbers and separators from the start of a text.
class Reader {
 public:
  explicit Reader(std::string_view text) : rest_(text) {}
  bool AtEnd() const { return rest_.empty(); }
  bool Take(char c) {
    if (!rest_.starts_with(c)) return false;
    rest_.remove_prefix(1);
    return true;
  }
  bool TakeAnyOf(std::string_view letters) {
    return !rest_.empty() && letters.find(rest_.front()) != std::string_view::npos && Take(rest_.front());
  }
  /// False without a digit, or with more of them than expected.
  bool Take(int& number, std::size_t mostDigits = 2) {
    // The digits are counted before any is taken, so "123" with a limit of 2 fails whole and
    // leaves the reader where it was. Callers ask for at most 9 digits, which fit an int.
    const std::size_t digits = std::min(rest_.find_first_not_of("0123456789"), rest_.size());
    if (digits == 0 || digits > mostDigits) return false;
    std::from_chars(rest_.data(), rest_.data() + digits, number);
    rest_.remove_prefix(digits);
    return true;
  }

 private:
  std::string_view rest_;
};

/// "Z", "+09:00", "-0330", "+9"; none leaves the offset alone.
bool TakeZone(Reader& reader, std::optional<int>& offset) {
  reader.Take(' ');
  if (reader.AtEnd()) return true;
  if (reader.TakeAnyOf("zZ")) {
    offset = 0;
    return true;
  }
  const bool isBehind = reader.Take('-');
  int hours = 0, minutes = 0;
  if ((!isBehind && !reader.Take('+')) || !reader.Take(hours, 4)) return false;
  // Hours and minutes written together: "-0330" reads as 330, is split into 3 and 30, and gives an
  // offset of -12600 seconds.
  if (hours > 99) {
    minutes = hours % 100;
    hours /= 100;
  } else if (reader.Take(':') && !reader.Take(minutes)) {
    return false;
  }
  offset = (hours * 60 + minutes) * (isBehind ? -60 : 60);
  return hours < 15 && minutes < 60;
}
}  // namespace

bool ParseInt(std::string_view text, std::int32_t& out) { return ParseNumber(text, out); }
bool ParseInt(std::string_view text, std::int64_t& out) { return ParseNumber(text, out); }
bool ParseFloat(std::string_view text, float& out) { return ParseNumber(text, out); }
bool ParseFloat(std::string_view text, double& out) { return ParseNumber(text, out); }

bool ParseDate(std::string_view text, std::int64_t& out) {
  using namespace std::chrono;
  Reader reader(Trim(text));
  int first = 0, second = 0, third = 0;
  if (!reader.Take(first, 4) || !reader.TakeAnyOf("-/.") || !reader.Take(second) || !reader.TakeAnyOf("-/.") ||
      !reader.Take(third, 4))
    return false;
  // No month or day is above 31, so a larger first number must be the year. Otherwise the order is
  // month, day, year, as in "2/29/2024".
  const bool yearFirst = first > 31;
  const year_month_day date = yearFirst ? year(first) / second / third : year(third) / first / second;
  // ok() refuses days such as February 30; the lower bound refuses years of two digits, as in
  // "1/2/24".
  if (!date.ok() || static_cast<int>(date.year()) < 1000) return false;

  int hour = 0, minute = 0, second60 = 0;
  std::optional<int> offset;
  if (!reader.AtEnd()) {
    if (!reader.TakeAnyOf("T ") || !reader.Take(hour) || !reader.Take(':') || !reader.Take(minute)) return false;
    if (reader.Take(':') && !reader.Take(second60)) return false;
    // A fraction of a second is checked for digits and then dropped.
    if (int fraction = 0; reader.Take('.') && !reader.Take(fraction, 9)) return false;
    if (hour > 23 || minute > 59 || second60 > 59 || !TakeZone(reader, offset) || !reader.AtEnd()) return false;
  }
  out = (sys_days(date).time_since_epoch() + hours(hour) + minutes(minute) + seconds(second60)).count();
  if (offset) {
    // Subtracting the offset gives UTC, and ZoneOffset is asked about that moment: 13:05 at +09:00
    // is first 04:05 UTC. Without a zone in the text, the time stays as written.
    out -= *offset;
    out += Clock::ZoneOffset(out);
  }
  return true;
}
