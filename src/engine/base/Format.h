#pragma once

#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

/// An argument of a composite format. None prints nothing.
struct FormatArg {
  struct Date {
    std::int64_t seconds;     // as shown: already in the wanted zone
    std::int32_t offset = 0;  // of that zone from UTC, for "zzz"
  };
  std::variant<std::monostate, bool, std::int64_t, float, double, std::string, Date> value;
  FormatArg() = default;
  FormatArg(bool v) : value(v) {}
  template <class N>
    requires((std::is_integral_v<N> && !std::is_same_v<N, bool>) || std::is_enum_v<N>)
  FormatArg(N v) : value(static_cast<std::int64_t>(v)) {}
  FormatArg(float v) : value(v) {}
  FormatArg(double v) : value(v) {}
  FormatArg(const char* v) : value(std::string(v)) {}
  FormatArg(std::string v) : value(std::move(v)) {}
  FormatArg(std::string_view v) : value(std::string(v)) {}
  FormatArg(Date v) : value(v) {}
};

/// The run-time formats of tables and messages: `{0}`, `{1,8}`, `{0:#,0}`, `{2:D3}`, doubled braces;
/// `{0|turn|turns}` is the first word when argument 0 is one, else the second.
/// "," groups thousands and "." is the decimal point whatever the locale. A format that is broken or names an argument
/// that is not there gives the raw format text and one log line.
std::string Format(std::string_view format, std::span<const FormatArg> args);
inline std::string Format(std::string_view format, std::initializer_list<FormatArg> args) {
  return Format(format, std::span<const FormatArg>(args.begin(), args.size()));
}
template <class... Args>
std::string Format(std::string_view format, const Args&... args) {
  return Format(format, std::initializer_list<FormatArg>{FormatArg(args)...});
}
/// False instead of the raw text, for callers that have an answer of their own.
bool TryFormat(std::string& out, std::string_view format, std::span<const FormatArg> args);
/// One value by one item text, such as "D3", "F1", "#,0", "+#;-#;0", "HH:mm:ss".
std::string FormatValue(const FormatArg& value, std::string_view item = {});

/// Numbers from text whatever the locale; white space around is allowed. False leaves `out` untouched.
bool ParseInt(std::string_view text, std::int32_t& out);
bool ParseInt(std::string_view text, std::int64_t& out);
bool ParseFloat(std::string_view text, float& out);
bool ParseFloat(std::string_view text, double& out);

/// "2024-02-29", "2/29/2024 13:05", "2024-02-29T13:05:00+09:00" as seconds of the date as shown (FormatArg::Date); one
/// that tells its zone is turned into the device's. False leaves `out` untouched.
bool ParseDate(std::string_view text, std::int64_t& out);

/// UTF-8 and UTF-16, exact with surrogates. Broken input gives U+FFFD.
std::u16string ToUtf16(std::string_view utf8);
std::string ToUtf8(std::u16string_view utf16);
std::string ToUtf8(char32_t codePoint);
char32_t NextCodePoint(std::string_view utf8, std::size_t& at);
int Utf16Length(std::string_view utf8);
std::string Utf16Substring(std::string_view utf8, int start, int length = -1);
/// Knows Unicode and ignores the device's language.
std::string ToLower(std::string_view utf8);
std::string ToUpper(std::string_view utf8);
/// By language rules, not by bytes: negative, 0, positive.
int CompareNames(std::string_view a, std::string_view b);

std::vector<std::string_view> Split(std::string_view text, char separator);
std::string_view Trim(std::string_view text);
std::string Replace(std::string_view text, std::string_view from, std::string_view to);
bool Contains(std::string_view text, std::string_view part);

std::string ToBase64(std::string_view bytes);
bool FromBase64(std::string_view text, std::string& bytes);
std::uint32_t Crc32(std::string_view bytes, std::uint32_t start = 0);
/// The zlib format. Inflate gives false when the bytes are damaged or would exceed the limit.
std::string Deflate(std::string_view bytes);
bool Inflate(std::string_view packed, std::string& bytes, std::size_t limit = std::size_t(1) << 30);
