/*
 * Turns values into text by formats with numbered placeholders. TryFormat cuts the format at its
 * braces, AppendPlaceholder reads index, width and item, and ValueText chooses by the value's
 * type. Numbers become a Decimal first, so that rounding works on decimal digits; NumberText then
 * writes it by a short form or hands it to ByPattern, while dates go to DateText. A fault travels
 * back as false or an empty optional up to Format and FormatValue, which log it and return a
 * fallback.
 */
#include "engine/base/Format.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <limits>
#include <optional>
#include <utility>

#include "engine/base/Log.h"

namespace {
constexpr int widest = 1'000'000;  // a message may not ask for more padding than that

/// A number by its decimal digits: 0.digits × 10^scale. No digits: zero.
struct Decimal {
  bool negative = false;
  // Starts with a digit other than 0, and trailing zeros are dropped: 1200 is "12" with scale 4,
  // 0.05 is "5" with scale -1.
  std::string digits;
  int scale = 0;

  // Keeps the first `count` digits and rounds halves away from zero. 0.6 to no decimals has count
  // 0 and becomes 1; 0.06 has count -1, too small to round up, and becomes zero.
  void RoundTo(int count) {
    if (count < 0) {
      digits.clear();
    } else if (std::cmp_less(count, digits.size())) {
      const bool up = digits[static_cast<std::size_t>(count)] >= '5';
      digits.resize(static_cast<std::size_t>(count));
      if (up) {
        while (!digits.empty() && digits.back() == '9') digits.pop_back();
        // Nothing but nines carried over: 996 to two digits becomes "1" with scale 4, which is
        // 1000.
        if (digits.empty()) {
          digits = "1";
          ++scale;
        } else {
          ++digits.back();
        }
      }
    }
    while (!digits.empty() && digits.back() == '0') digits.pop_back();
    // Zero has one form only, without a sign, so -0.001 with two decimals reads 0.00.
    if (digits.empty()) {
      scale = 0;
      negative = false;
    }
  }
  char DigitAt(int index) const {
    // Places outside the digits are zeros on both sides, so callers may ask for a negative index.
    return index >= 0 && std::cmp_less(index, digits.size()) ? digits[static_cast<std::size_t>(index)] : '0';
  }
};

Decimal DecimalOf(std::int64_t number) {
  Decimal decimal;
  decimal.negative = number < 0;
  // Negated as unsigned, because the smallest 64-bit number has no positive counterpart.
  const std::uint64_t size = number < 0 ? 0 - static_cast<std::uint64_t>(number) : static_cast<std::uint64_t>(number);
  if (size != 0) decimal.digits = std::to_string(size);
  // Taken before the trailing zeros go, as they count for the size of the number.
  decimal.scale = static_cast<int>(decimal.digits.size());
  while (!decimal.digits.empty() && decimal.digits.back() == '0') decimal.digits.pop_back();
  return decimal;
}

Decimal DecimalOf(double number, int precision) {
  char text[48];
  // This format writes one digit before the point, hence precision - 1. The number must be finite,
  // or there is no exponent to find.
  const int length = std::snprintf(text, sizeof text, "%.*e", precision - 1, std::abs(number));
  Decimal decimal;
  decimal.negative = number < 0;
  const char* const exponent = std::find(text, text + length, 'e');
  for (const char* at = text; at != exponent; ++at)
    if (*at >= '0' && *at <= '9') decimal.digits += *at;  // the point depends on the locale
  // One more than the printed exponent, since the digits here stand behind the point: 1.5e+03
  // becomes 0.15 × 10^4.
  decimal.scale = std::atoi(exponent + 1) + 1;
  // All the digits stay; the call drops trailing zeros and the sign of a zero.
  decimal.RoundTo(precision);
  return decimal;
}

/// Whole digits in groups of three, then `decimals` digits behind the point.
std::string Fixed(const Decimal& number, int decimals, bool grouped) {
  // Neither rounds nor writes a sign; callers do both. Grouped, 1234567 gets its commas where 6
  // and 3 whole digits are left.
  std::string out;
  if (number.scale <= 0) out = "0";
  for (int i = 0; i < number.scale; ++i) {
    out += number.DigitAt(i);
    const int left = number.scale - 1 - i;
    if (grouped && left > 0 && left % 3 == 0) out += ',';
  }
  if (decimals > 0) out += '.';
  // For 0.05 the scale is -1, so the index runs from -1: first a zero, then the 5.
  for (int i = 0; i < decimals; ++i) out += number.DigitAt(number.scale + i);
  return out;
}

std::string Scientific(const Decimal& number, int decimals, char sign, int exponentDigits) {
  std::string out(1, number.DigitAt(0));
  if (decimals > 0) out += '.';
  for (int i = 1; i <= decimals; ++i) out += number.DigitAt(i);
  // One digit stands before the point, so 1500 with scale 4 has the exponent 3.
  const int exponent = number.digits.empty() ? 0 : number.scale - 1;
  std::string power = std::to_string(std::abs(exponent));
  if (std::cmp_less(power.size(), exponentDigits)) power.insert(0, exponentDigits - power.size(), '0');
  return out + sign + (exponent < 0 ? '-' : '+') + power;
}

/// The plain look: as short as its digits allow, powers of ten only for the very large and very small.
std::string General(const Decimal& number, int precision, char exponent) {
  const int digits = static_cast<int>(number.digits.size());
  // 0.0001 has scale -3 and is written plainly; 0.00001 has scale -4 and becomes 1E-05.
  if (number.scale > precision || number.scale < -3) return Scientific(number, std::max(digits - 1, 0), exponent, 2);
  return Fixed(number, std::max(digits - number.scale, 0), false);
}

/// The part of "positive;negative;zero" that is meant; an empty one falls back to the first.
std::size_t SectionStart(std::string_view pattern, int section) {
  // `section` counts the semicolons still to pass; quoted or escaped ones don't count. In "0;;-"
  // section 1 is empty and gives 0, section 2 gives 3.
  for (std::size_t i = 0; section > 0 && i < pattern.size(); ++i) {
    const char c = pattern[i];
    if (c == '\'' || c == '"') {
      i = pattern.find(c, i + 1);
      if (i == std::string_view::npos) return 0;
    } else if (c == '\\') {
      ++i;
    } else if (c == ';' && --section == 0) {
      return i + 1 < pattern.size() && pattern[i + 1] != ';' ? i + 1 : 0;
    }
  }
  return 0;
}

/// What one section of a pattern of `0 # , .` asks for.
struct Pattern {
  int places = 0;      // number of 0 and #
  int point = -1;      // places before the decimal point
  int firstZero = -1;  // place of the first 0
  int endOfZeros = 0;  // behind the last 0
  int shift = 0;       // powers of ten: per cent, and commas that divide by a thousand
  bool grouped = false;
  bool scientific = false;
  std::size_t end = 0;  // behind the section

  // Only counts, from `at` to the section's end; ByPattern needs the totals before it can write
  // the first digit.
  Pattern(std::string_view text, std::size_t at) {
    // Number of places before the latest run of commas, whose length is in `commas`. Only at the
    // end is it known whether the run stands right before the point and divides, or between places
    // and groups.
    int comma = -1;
    int commas = 0;
    for (; at < text.size() && text[at] != ';'; ++at) {
      switch (const char c = text[at]) {
        case '0':
          if (firstZero < 0) firstZero = places;
          endOfZeros = ++places;
          break;
        case '#': ++places; break;
        case '.':
          if (point < 0) point = places;
          break;
        case ',':
          // Commas before the first place or behind the point have no effect.
          if (places == 0 || point >= 0) break;
          if (comma == places) {
            ++commas;
            break;
          }
          // Places followed the earlier run, so that one was for grouping.
          if (comma >= 0) grouped = true;
          comma = places;
          commas = 1;
          break;
        case '%': shift += 2; break;
        case '\'':
        // A quote that is never closed takes in the rest of the text.
        case '"': at = std::min(text.find(c, at + 1), text.size() - 1); break;
        case '\\': at = std::min(at + 1, text.size() - 1); break;
        case 'E':
        case 'e':
          if (const std::size_t zeros = ExponentZeros(text, at)) {
            scientific = true;
            // Moves to the last zero of the exponent, so that these zeros don't count as places.
            at = zeros - 1;
            while (at + 1 < text.size() && text[at + 1] == '0') ++at;
          }
          break;
        default: break;
      }
    }
    end = at;
    if (point < 0) point = places;
    // "0,," has its commas at the point and gives shift -6, so 5000000 reads 5. In "#,##0" the
    // comma stands after 1 of 4 places and groups.
    if (comma == point)
      shift -= 3 * commas;
    else if (comma >= 0)
      grouped = true;
  }
  /// Where the zeros of "E0", "E+0" or "E-0" begin; 0: the letter stands for itself.
  static std::size_t ExponentZeros(std::string_view text, std::size_t at) {
    // A result of 0 can't be a real position, for the zeros come after the letter at the earliest.
    std::size_t zeros = at + 1;
    if (zeros < text.size() && (text[zeros] == '+' || text[zeros] == '-')) ++zeros;
    return zeros < text.size() && text[zeros] == '0' ? zeros : 0;
  }
};

std::string ByPattern(Decimal number, std::string_view text) {
  // Zero takes the third section, a negative number the second, all others the first.
  std::size_t start = SectionStart(text, number.digits.empty() ? 2 : number.negative ? 1 : 0);
  Pattern pattern(text, start);
  if (!number.digits.empty()) {
    number.scale += pattern.shift;
    // Keeps the digits that have a place: 12.345 by "0.0" keeps 2 + 2 - 1 = 3 and reads 12.3. With
    // an exponent each place holds one digit, whatever the number's size.
    number.RoundTo(pattern.scientific ? pattern.places : number.scale + pattern.places - pattern.point);
    if (number.digits.empty()) {  // what is rounded to zero looks like zero
      start = SectionStart(text, 2);
      pattern = Pattern(text, start);
    }
  }

  // The first 0 forces every whole place from there to the point: "#,##0" has 4 places, its first
  // 0 at index 3, so one digit is sure. Behind the point the last 0 decides in the same way.
  const int zerosBefore = pattern.firstZero < 0 ? 0 : std::max(pattern.point - pattern.firstZero, 0);
  const int zerosBehind = std::max(pattern.endOfZeros - pattern.point, 0);
  const int wholeDigits = pattern.scientific ? pattern.point : number.scale;
  int place = std::max(wholeDigits, pattern.point);  // counts down to 0 at the decimal point, then on below it
  // 7 by "000" has extra -2, so two places are filled with zeros before the 7. 1234 by "0" has
  // extra 3, so three digits go out ahead of the only place.
  int extra = wholeDigits - pattern.point;           // digits that have no place of their own; below 0: empty places
  std::size_t digit = 0;
  bool pointWritten = false;
  std::string out;
  // A section meant for negative numbers brings its own sign, if it wants one.
  if (number.negative && start == 0) out += '-';

  const auto put = [&](char c) {
    // The point is put just before the first digit behind it, if the pattern's own point has not
    // written it yet.
    if (place == 0 && !pointWritten) {
      out += '.';
      pointWritten = true;
    }
    out += c;
    // `place` still counts the digit just written, so a comma follows at places 4, 7 and so on.
    if (pattern.grouped && place > 1 && (place - 1) % 3 == 0) out += ',';
    --place;
  };
  const auto nextDigit = [&] { return digit < number.digits.size() ? number.digits[digit++] : '\0'; };

  for (std::size_t at = start; at < pattern.end; ++at) {
    const char c = text[at];
    if (c == '#' || c == '0' || c == '.') {
      // Digits without a place go before the first place or point, behind any literal text at the
      // front.
      for (; extra > 0; --extra) {
        const char next = nextDigit();
        // Dropped trailing zeros come back here: 1200 holds only the digits "12".
        put(next ? next : '0');
      }
    }
    switch (c) {
      case '#':
      case '0': {
        char next = '\0';
        if (extra < 0) {
          ++extra;
          // Below the point `place` is 0 or less, so these gaps become zeros: 0.05 by "#.##" reads
          // .05.
          next = place <= zerosBefore ? '0' : '\0';
        } else {
          next = nextDigit();
          // Whole places always get a zero, those behind the point only up to the pattern's last
          // 0: 1.5 by "0.00" reads 1.50, by "0.##" 1.5.
          if (!next && place > -zerosBehind) next = '0';
        }
        if (next)
          put(next);
        else
          --place;
        break;
      }
      case '.':
        // Left out when nothing follows it: 5 by "#.##" reads 5.
        if (place == 0 && !pointWritten && (zerosBehind > 0 || digit < number.digits.size())) {
          out += '.';
          pointWritten = true;
        }
        break;
      case ',': break;
      case '\'':
      case '"': {
        const std::size_t end = std::min(text.find(c, at + 1), text.size());
        out += text.substr(at + 1, end - at - 1);
        at = end;
        break;
      }
      case '\\':
        if (at + 1 < text.size()) out += text[++at];
        break;
      case 'E':
      case 'e':
        if (const std::size_t zeros = Pattern::ExponentZeros(text, at)) {
          const std::size_t end = std::min(text.find_first_not_of('0', zeros), text.size());
          // 1234 by "0.0E+0" is rounded to "12" with scale 4; with one place before the point the
          // exponent is 3, giving 1.2E+3.
          const int exponent = number.digits.empty() ? 0 : number.scale - pattern.point;
          out += c;
          if (exponent < 0)
            out += '-';
          else if (text[at + 1] == '+')
            out += '+';
          const std::string power = std::to_string(std::abs(exponent));
          // The zeros after the letter set the least number of exponent digits.
          if (power.size() < end - zeros) out.append(end - zeros - power.size(), '0');
          out += power;
          at = end - 1;
          break;
        }
        [[fallthrough]];
      // A per cent sign is written here as well; its two powers of ten are already in the scale.
      default: out += c;
    }
  }
  return out;
}

struct Item {
  char letter = 0;  // 0: a pattern
  int precision = -1;
};

/// "D3", "f1", "N" are short forms: one letter and up to two digits.
Item ItemOf(std::string_view text) {
  const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
  // Setting bit 32 makes an ASCII letter small, so one range covers both cases. Longer texts, such
  // as "D100", count as patterns.
  if (text.empty() || text.size() > 3 || !((text[0] | 32) >= 'a' && (text[0] | 32) <= 'z')) return {};
  if (!std::all_of(text.begin() + 1, text.end(), isDigit)) return {};
  Item item{text[0], -1};
  // Without digits the precision stays -1, and each form takes its own default.
  if (text.size() > 1) std::from_chars(text.data() + 1, text.data() + text.size(), item.precision);
  return item;
}

std::optional<std::string> NumberText(Decimal number, std::string_view text, int digits,
                                      const std::int64_t* whole = nullptr) {
  // `whole` is given for integers only; the forms d and x need it and fail without it. `digits` is
  // how many the value's type holds.
  if (text.empty()) {
    const std::string plain = whole ? Fixed(number, 0, false) : General(number, digits, 'E');
    return number.negative ? "-" + plain : plain;
  }
  const Item item = ItemOf(text);
  if (item.letter == 0) return ByPattern(std::move(number), text);
  std::string out;
  switch (item.letter | 32) {
    case 'd':
      if (!whole) return std::nullopt;
      out = Fixed(number, 0, false);
      if (std::cmp_less(out.size(), item.precision)) out.insert(0, item.precision - out.size(), '0');
      break;
    case 'x': {
      if (!whole) return std::nullopt;
      // Negative numbers that fit 32 bits wrap at that width: -1 gives ffffffff, not sixteen
      // digits.
      const bool small = *whole >= std::numeric_limits<std::int32_t>::min() && *whole < 0;
      const std::uint64_t bits =
          small ? static_cast<std::uint32_t>(*whole) : static_cast<std::uint64_t>(*whole);  // negative ones wrap
      char hex[24];
      std::snprintf(hex, sizeof hex, item.letter == 'X' ? "%llX" : "%llx", static_cast<unsigned long long>(bits));
      out = hex;
      if (std::cmp_less(out.size(), item.precision)) out.insert(0, item.precision - out.size(), '0');
      return out;
    }
    case 'f':
    case 'n': {
      const int decimals = item.precision < 0 ? 2 : item.precision;
      // Whole digits plus decimals: 3.14159 as "f2" keeps 1 + 2 digits and reads 3.14.
      number.RoundTo(number.scale + decimals);
      out = Fixed(number, decimals, (item.letter | 32) == 'n');
      break;
    }
    case 'p': {
      const int decimals = item.precision < 0 ? 2 : item.precision;
      // 0.256 as "p0" goes from scale 0 to 2, keeps two digits and reads 26%.
      if (!number.digits.empty()) number.scale += 2;
      number.RoundTo(number.scale + decimals);
      out = Fixed(number, decimals, true) + "%";
      break;
    }
    case 'e': {
      const int decimals = item.precision < 0 ? 6 : item.precision;
      // One digit stands before the point, so one more than the decimals is kept.
      number.RoundTo(decimals + 1);
      out = Scientific(number, decimals, item.letter, 3);
      break;
    }
    case 'g':
    case 'r':
      if (item.precision > 0) number.RoundTo(item.precision);
      out = General(number, item.precision > 0 ? item.precision : digits, item.letter == 'g' ? 'e' : 'E');
      break;
    default: return std::nullopt;
  }
  // The sign comes last, outside the padding: -5 as "D3" reads -005.
  return number.negative ? "-" + out : out;
}

std::optional<std::string> RealText(double number, std::string_view item, int digits) {
  // These must be caught before DecimalOf, which needs digits and an exponent. The item has no
  // influence on them.
  if (std::isnan(number)) return "NaN";
  if (std::isinf(number)) return number < 0 ? "-Infinity" : "Infinity";
  return NumberText(DecimalOf(number, digits), item, digits);
}

constexpr std::array<std::string_view, 12> months = {"January",   "February", "March",    "April",
                                                     "May",       "June",     "July",     "August",
                                                     "September", "October",  "November", "December"};
constexpr std::array<std::string_view, 7> weekdays = {"Sunday",   "Monday", "Tuesday", "Wednesday",
                                                      "Thursday", "Friday", "Saturday"};

std::optional<std::string> DateText(FormatArg::Date date, std::string_view pattern) {
  if (pattern.empty()) pattern = "MM/dd/yyyy HH:mm:ss";
  // A single character is a short form for a whole pattern, and an unknown one is a fault. A lone
  // day or month number can't be asked for this way.
  if (pattern.size() == 1) {
    switch (pattern[0]) {
      case 'd': pattern = "MM/dd/yyyy"; break;
      case 'D': pattern = "dddd, dd MMMM yyyy"; break;
      case 't': pattern = "HH:mm"; break;
      case 'T': pattern = "HH:mm:ss"; break;
      case 'g': pattern = "MM/dd/yyyy HH:mm"; break;
      case 'G': pattern = "MM/dd/yyyy HH:mm:ss"; break;
      case 's': pattern = "yyyy-MM-ddTHH:mm:ss"; break;
      case 'u': pattern = "yyyy-MM-dd HH:mm:ssZ"; break;
      default: return std::nullopt;
    }
  }
  using namespace std::chrono;
  // The offset is not added to the seconds; only z writes it.
  const sys_seconds moment{
      seconds{std::clamp<std::int64_t>(date.seconds, -62135596800, 253402300799)}};  // years 1..9999
  // Rounds down, so that before 1970 too the time of day is counted forwards from midnight.
  const sys_days day = floor<days>(moment);
  const year_month_day calendar{day};
  const hh_mm_ss clock{moment - day};
  const int hour = static_cast<int>(clock.hours().count());

  std::string out;
  // Fills with zeros on the left up to `width`, but never cuts a longer number.
  const auto number = [&out](int value, std::size_t width) {
    const std::string text = std::to_string(value);
    if (text.size() < width) out.append(width - text.size(), '0');
    out += text;
  };
  for (std::size_t at = 0; at < pattern.size();) {
    const char c = pattern[at];
    if (c == '\'' || c == '"') {
      const std::size_t end = pattern.find(c, at + 1);
      if (end == std::string_view::npos) return std::nullopt;
      out += pattern.substr(at + 1, end - at - 1);
      at = end + 1;
      continue;
    }
    if (c == '\\') {
      if (at + 1 == pattern.size()) return std::nullopt;
      out += pattern[at + 1];
      at += 2;
      continue;
    }
    // A run of the same letter is one field, and its length chooses the form: "d" is 5, "dd" 05,
    // "ddd" the short weekday, "dddd" the full one.
    const std::size_t count = std::min(pattern.find_first_not_of(c, at), pattern.size()) - at;
    const std::size_t width = std::min<std::size_t>(count, 2);
    at += count;
    switch (c) {
      case 'y':
        if (count <= 2)
          number(static_cast<int>(calendar.year()) % 100, count);
        else
          number(static_cast<int>(calendar.year()), count);
        break;
      case 'M': {
        const unsigned month = static_cast<unsigned>(calendar.month());
        if (count <= 2)
          number(static_cast<int>(month), count);
        else
          out += months[month - 1].substr(0, count == 3 ? 3 : std::string_view::npos);
        break;
      }
      case 'd':
        if (count <= 2)
          number(static_cast<int>(static_cast<unsigned>(calendar.day())), count);
        else
          out += weekdays[weekday{day}.c_encoding()].substr(0, count == 3 ? 3 : std::string_view::npos);
        break;
      case 'H': number(hour, width); break;
      // Midnight and noon are both 12; 13 becomes 1.
      case 'h': number(hour % 12 == 0 ? 12 : hour % 12, width); break;
      case 'm': number(static_cast<int>(clock.minutes().count()), width); break;
      case 's': number(static_cast<int>(clock.seconds().count()), width); break;
      case 'f': out.append(count, '0'); break;  // whole seconds only
      case 'F': break;
      case 't': out += std::string_view(hour < 12 ? "AM" : "PM").substr(0, width); break;
      case 'z': {
        // The sign is written apart, so the division works on a positive number: 19800 seconds are
        // 330 minutes, and "zzz" writes +05:30.
        const int minutes = std::abs(date.offset) / 60;
        out += date.offset < 0 ? '-' : '+';
        number(minutes / 60, width);
        if (count < 3) break;
        out += ':';
        number(minutes % 60, 2);
        break;
      }
      default: out.append(count, c);
    }
  }
  return out;
}

/// None: the item is no format for such a value.
std::optional<std::string> ValueText(const FormatArg& arg, std::string_view item) {
  struct Text {
    std::string_view item;
    // An empty value, a truth value and a text ignore the item, so no item is a fault for them.
    std::optional<std::string> operator()(std::monostate) const { return ""; }
    std::optional<std::string> operator()(bool value) const { return value ? "True" : "False"; }
    std::optional<std::string> operator()(std::int64_t value) const {
      // The largest 64-bit number has 19 digits, so the general form loses none.
      return NumberText(DecimalOf(value), item, 19, &value);
    }
    // Seven digits hide what the binary form adds: 0.1f reads 0.1, not 0.10000000149. A double
    // gets 15 for the same reason.
    std::optional<std::string> operator()(float value) const { return RealText(value, item, 7); }
    std::optional<std::string> operator()(double value) const { return RealText(value, item, 15); }
    std::optional<std::string> operator()(const std::string& value) const { return value; }
    std::optional<std::string> operator()(FormatArg::Date value) const { return DateText(value, item); }
  };
  return std::visit(Text{item}, arg.value);
}

/// A whole number at `at`, which moves behind it and the blanks around it.
std::optional<int> Digits(std::string_view text, std::size_t& at) {
  int number = 0;
  const auto [end, fault] = std::from_chars(text.data() + at, text.data() + text.size(), number);
  // The fault is tested first: at the end of the text nothing may be read from it. A minus, which
  // from_chars would take, is refused.
  if (fault != std::errc() || text[at] == '-' || number >= widest) return std::nullopt;
  at = static_cast<std::size_t>(end - text.data());
  while (at < text.size() && text[at] == ' ') ++at;
  return number;
}

/// `forms` is "one|other".
bool AppendCountedWord(std::string& out, std::string_view forms, const FormatArg& count) {
  const std::size_t bar = forms.find('|');
  if (bar == std::string_view::npos) return false;
  // Compares the written text, so 1 and 1.0 take the first form, while 0 and -1 take the second.
  out += ValueText(count, {}) == "1" ? forms.substr(0, bar) : forms.substr(bar + 1);
  return true;
}

/// The text between the braces: `n`, `n,width`, `n:item`, `n|one|other`.
bool AppendPlaceholder(std::string& out, std::string_view text, std::span<const FormatArg> args) {
  // In "0,-8:f1" the value 0 is written with one decimal and filled with blanks on the right up to
  // width 8.
  std::size_t at = 0;
  const std::optional<int> index = Digits(text, at);
  if (!index || std::cmp_greater_equal(*index, args.size())) return false;
  const FormatArg& arg = args[static_cast<std::size_t>(*index)];
  // What follows the bar is all words; width and item can't be combined with it.
  if (at < text.size() && text[at] == '|') return AppendCountedWord(out, text.substr(at + 1), arg);
  int width = 0;
  bool left = false;
  if (at < text.size() && text[at] == ',') {
    at = std::min(text.find_first_not_of(' ', at + 1), text.size());
    left = at < text.size() && text[at] == '-';
    if (left) ++at;
    const std::optional<int> read = Digits(text, at);
    if (!read) return false;
    width = *read;
  }
  std::string_view item;
  if (at < text.size()) {
    if (text[at] != ':') return false;
    item = text.substr(at + 1);
  }
  const std::optional<std::string> value = ValueText(arg, item);
  if (!value) return false;
  // A value wider than the field is written whole, never cut.
  const int blanks = width == 0 ? 0 : std::max(width - Utf16Length(*value), 0);
  if (!left) out.append(static_cast<std::size_t>(blanks), ' ');
  out += *value;
  if (left) out.append(static_cast<std::size_t>(blanks), ' ');
  return true;
}
}  // namespace

bool TryFormat(std::string& out, std::string_view format, std::span<const FormatArg> args) {
  // Collected apart, so that `out` keeps its old content when the format has a fault.
  std::string text;
  text.reserve(format.size() + 16);
  for (std::size_t at = 0; at < format.size();) {
    const std::size_t brace = format.find_first_of("{}", at);
    text += format.substr(at, brace - at);
    if (brace == std::string_view::npos) break;
    at = brace + 1;
    // Must come before the search for a placeholder: with 3 as the first value, "{0} of {{1}}"
    // reads "3 of {1}".
    if (at < format.size() && format[at] == format[brace]) {  // doubled: the brace itself
      text += format[brace];
      ++at;
      continue;
    }
    const std::size_t end = format.find_first_of("{}", at);
    // A closing brace alone, an opening one without its end, or one inside a placeholder is a
    // fault. An item can therefore hold no braces, not even in quotes.
    if (format[brace] == '}' || end == std::string_view::npos || format[end] == '{') return false;
    if (!AppendPlaceholder(text, format.substr(at, end - at), args)) return false;
    at = end + 1;
  }
  out = std::move(text);
  return true;
}

std::string Format(std::string_view format, std::span<const FormatArg> args) {
  std::string out;
  if (TryFormat(out, format, args)) return out;
  Log::Warning("text format with a fault, or too few values for it: " + std::string(format));
  // The caller gets the raw format, with its placeholders unfilled.
  return std::string(format);
}

std::string FormatValue(const FormatArg& value, std::string_view item) {
  if (std::optional<std::string> text = ValueText(value, item)) return std::move(*text);
  Log::Warning("no format for such a value: " + std::string(item));
  // The empty item stands for the type's plain look, so the value still shows.
  return ValueText(value, {}).value_or("");
}
