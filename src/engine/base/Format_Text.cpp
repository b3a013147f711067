/*
 * Converts between UTF-8 and UTF-16, changes case, compares names and offers small search and cut
 * helpers. NextCodePoint is the one decoder of UTF-8 here and AppendUtf8 the one encoder, so
 * broken text is treated alike by the conversions built on them. Case changes of non-ASCII text
 * and name comparison use ICU, through rule objects opened on first use and then kept. Split and
 * Trim return views into the caller's text, which must outlive them.
 */
#include <unicode/ucasemap.h>
#include <unicode/ucol.h>
#include <unicode/uiter.h>

#include "engine/base/Format.h"

namespace {
constexpr char32_t unknown = 0xFFFD;

// Chooses the shortest form that holds the code point, so 0x20AC becomes E2 82 AC. Surrogates and
// values above 0x10FFFF have no UTF-8 form and are replaced.
void AppendUtf8(std::string& out, char32_t c) {
  if (c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) c = unknown;
  if (c < 0x80) {
    out += static_cast<char>(c);
  } else if (c < 0x800) {
    out += static_cast<char>(0xC0 | (c >> 6));
    out += static_cast<char>(0x80 | (c & 63));
  } else if (c < 0x10000) {
    out += static_cast<char>(0xE0 | (c >> 12));
    out += static_cast<char>(0x80 | ((c >> 6) & 63));
    out += static_cast<char>(0x80 | (c & 63));
  } else {
    out += static_cast<char>(0xF0 | (c >> 18));
    out += static_cast<char>(0x80 | ((c >> 12) & 63));
    out += static_cast<char>(0x80 | ((c >> 6) & 63));
    out += static_cast<char>(0x80 | (c & 63));
  }
}

bool IsAscii(std::string_view text) {
  for (const char c : text)
    if (static_cast<unsigned char>(c) >= 0x80) return false;
  return true;
}

using CaseChange = int32_t(const UCaseMap*, char*, int32_t, const char*, int32_t, UErrorCode*);

std::string WithCase(std::string_view text, CaseChange change) {
  static UCaseMap* const rules = [] {
    UErrorCode fault = U_ZERO_ERROR;
    return ucasemap_open("", 0, &fault);  // the root language: the same result on every device
  }();
  std::string out(text.size(), '\0');
  // The new case can need more bytes: U+023A has two, its lower case U+2C65 three. The first call
  // then reports an overflow together with the length needed, and the second writes into a buffer
  // of that size.
  for (int attempt = 0; attempt < 2; ++attempt) {
    UErrorCode fault = U_ZERO_ERROR;
    const int32_t length = change(rules, out.data(), static_cast<int32_t>(out.size()), text.data(),
                                  static_cast<int32_t>(text.size()), &fault);
    // An exact fit without room for a closing zero is only a warning in ICU and passes here. Real
    // failures give the text back unchanged.
    if (fault != U_BUFFER_OVERFLOW_ERROR && U_FAILURE(fault)) return std::string(text);
    out.resize(static_cast<std::size_t>(length));
    if (fault != U_BUFFER_OVERFLOW_ERROR) break;
  }
  return out;
}
}  // namespace

// Expects `at` inside the text and moves it by at least one byte, so loops over it end. A byte
// that does not fit the sequence is not consumed: E2 82 41 gives U+FFFD, then "A".
char32_t NextCodePoint(std::string_view utf8, std::size_t& at) {
  const auto byte = [&](std::size_t index) -> unsigned {
    // Zero past the end is no valid following byte, so a sequence cut off by the end of the text
    // counts as broken.
    return index < utf8.size() ? static_cast<unsigned char>(utf8[index]) : 0u;
  };
  const unsigned first = byte(at++);
  if (first < 0x80) return first;
  // Following bytes without a start, C0 and C1 (overlong forms only) and F5 upwards (beyond the
  // last code point) cannot begin a character.
  const int more = first >= 0xC2 && first < 0xE0   ? 1
                   : first >= 0xE0 && first < 0xF0 ? 2
                   : first >= 0xF0 && first < 0xF5 ? 3
                                                   : 0;
  if (more == 0) return unknown;
  char32_t c = first & (0x3Fu >> more);
  for (int i = 0; i < more; ++i) {
    const unsigned next = byte(at);
    // The second byte also tells overlong forms, surrogates and what lies beyond the last code point.
    const unsigned low = i > 0 ? 0x80 : first == 0xE0 ? 0xA0 : first == 0xF0 ? 0x90 : 0x80;
    const unsigned high = i > 0 ? 0xBF : first == 0xED ? 0x9F : first == 0xF4 ? 0x8F : 0xBF;
    if (next < low || next > high) return unknown;
    c = (c << 6) | (next & 63);
    ++at;
  }
  return c;
}

std::u16string ToUtf16(std::string_view utf8) {
  std::u16string out;
  out.reserve(utf8.size());
  for (std::size_t at = 0; at < utf8.size();) {
    const char32_t c = NextCodePoint(utf8, at);
    if (c < 0x10000) {
      out += static_cast<char16_t>(c);
    } else {
      // 0xD7C0 is 0xD800 less 0x10000 >> 10, which saves subtracting 0x10000 first. U+1F600 gives
      // D83D and DE00.
      out += static_cast<char16_t>(0xD7C0 + (c >> 10));
      out += static_cast<char16_t>(0xDC00 + (c & 0x3FF));
    }
  }
  return out;
}

std::string ToUtf8(std::u16string_view utf16) {
  std::string out;
  out.reserve(utf16.size());
  for (std::size_t at = 0; at < utf16.size(); ++at) {
    char32_t c = utf16[at];
    if (c >= 0xD800 && c < 0xDC00 && at + 1 < utf16.size() && utf16[at + 1] >= 0xDC00 && utf16[at + 1] < 0xE000)
      c = 0x10000 + ((c - 0xD800) << 10) + (utf16[++at] - 0xDC00u);
    AppendUtf8(out, c);  // half a surrogate pair is unknown there
  }
  return out;
}

std::string ToUtf8(char32_t codePoint) {
  std::string out;
  AppendUtf8(out, codePoint);
  return out;
}

// Equals ToUtf16(utf8).size() without building the text.
int Utf16Length(std::string_view utf8) {
  int length = 0;
  for (std::size_t at = 0; at < utf8.size();) length += NextCodePoint(utf8, at) < 0x10000 ? 1 : 2;
  return length;
}

// Start and length count UTF-16 units, not bytes. A negative start counts as 0, one past the end
// gives an empty text, and a negative length means up to the end. A cut through a surrogate pair
// leaves U+FFFD for the half.
std::string Utf16Substring(std::string_view utf8, int start, int length) {
  const std::u16string text = ToUtf16(utf8);
  const std::size_t from = std::min<std::size_t>(static_cast<std::size_t>(std::max(start, 0)), text.size());
  return ToUtf8(std::u16string_view(text).substr(from, length < 0 ? text.npos : static_cast<std::size_t>(length)));
}

std::string ToLower(std::string_view utf8) {
  // Plain ASCII needs no ICU call; its two cases lie 32 apart.
  if (!IsAscii(utf8)) return WithCase(utf8, ucasemap_utf8ToLower);
  std::string out(utf8);
  for (char& c : out)
    if (c >= 'A' && c <= 'Z') c = static_cast<char>(c + 32);
  return out;
}

std::string ToUpper(std::string_view utf8) {
  if (!IsAscii(utf8)) return WithCase(utf8, ucasemap_utf8ToUpper);
  std::string out(utf8);
  for (char& c : out)
    if (c >= 'a' && c <= 'z') c = static_cast<char>(c - 32);
  return out;
}

int CompareNames(std::string_view a, std::string_view b) {
  static UCollator* const rules = [] {
    UErrorCode fault = U_ZERO_ERROR;
    return ucol_open("", &fault);
  }();
  UErrorCode fault = U_ZERO_ERROR;
  const UCollationResult result = ucol_strcollUTF8(rules, a.data(), static_cast<int32_t>(a.size()), b.data(),
                                                   static_cast<int32_t>(b.size()), &fault);
  // If ICU fails, bytes decide the order. Otherwise 0 may also come for different bytes, such as
  // an accented letter written composed and decomposed.
  return U_FAILURE(fault) ? a.compare(b) : result;
}

// Empty parts are kept: "a,,b" gives three, and an empty text gives one empty part.
std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> parts;
  for (;;) {
    const std::size_t end = text.find(separator);
    parts.push_back(text.substr(0, end));
    if (end == std::string_view::npos) return parts;
    text.remove_prefix(end + 1);
  }
}

std::string_view Trim(std::string_view text) {
  constexpr std::string_view blanks = " \t\r\n\v\f";
  const std::size_t start = text.find_first_not_of(blanks);
  if (start == std::string_view::npos) return {};
  return text.substr(start, text.find_last_not_of(blanks) - start + 1);
}

std::string Replace(std::string_view text, std::string_view from, std::string_view to) {
  std::string out;
  for (std::size_t at = 0;;) {
    // An empty `from` would match at each position without moving on, so the text is copied
    // unchanged instead.
    const std::size_t next = from.empty() ? std::string_view::npos : text.find(from, at);
    out += text.substr(at, next - at);
    if (next == std::string_view::npos) return out;
    out += to;
    // Searching goes on behind the match in the source, so inserted text is not replaced again.
    at = next + from.size();
  }
}

bool Contains(std::string_view text, std::string_view part) { return text.find(part) != std::string_view::npos; }
