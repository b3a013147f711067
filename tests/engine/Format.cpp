/*
 * Tries formatting, parsing of numbers and dates, Unicode conversion, name order, Base64,
 * checksums and compression, mostly with tables of inputs and expected results. Two rules run
 * through it: a broken format gives back its raw text and logs one line, and a parser that fails
 * leaves its output as it was. The tests that add a log receiver or set the clock's zone undo it
 * at their end, since both would reach into later tests.
 */
#include "engine/base/Format.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

namespace {
struct Case {
  const char* format;
  FormatArg arg;
  const char* text;
};

TEST(Format, Values) {
  const FormatArg::Date date{1'709'210'096};  // Thursday, 29 February 2024, 12:34:56
  // Width counts characters and not bytes: "가" has three bytes, yet gets three spaces at width 4.
  // Halves round away from zero, so -999.5 gives -1,000, and a result of zero loses its minus. A
  // second section replaces the minus: -1234 gives "1,234" with "#,#;#,#", but "-+1,234" with the
  // single section "+#,##0". A value that rounds to zero takes the third section, so 0.2 with
  // "+#;-#;#" gives nothing.
  const Case cases[] = {
      {"{0}", 5, "5"},
      {"{0}", -1234567890123LL, "-1234567890123"},
      {"{0}", std::numeric_limits<std::int64_t>::min(), "-9223372036854775808"},
      {"{0}", 33.333336f, "33.33334"},
      {"{0}", 4.2f, "4.2"},
      {"{0}", 1.0f, "1"},
      {"{0}", 0.1 + 0.2, "0.3"},
      {"{0}", 1e20, "1E+20"},
      {"{0}", 0.00001f, "1E-05"},
      {"{0}", 0.0001f, "0.0001"},
      {"{0}", -0.0f, "0"},
      {"{0}", std::nanf(""), "NaN"},
      {"{0}", true, "True"},
      {"{0:D3}", false, "False"},
      {"{0}", FormatArg(), ""},
      {"[{0,4}]", FormatArg(), "[    ]"},
      {"[{0,4}]", "가", "[   가]"},
      {"[{0,-4}]", 12, "[12  ]"},
      {"[{0, 4:D2}]", 1, "[  01]"},
      {"{0} {0|visit|visits}", 1, "1 visit"},
      {"{0} {0|visit|visits}", 0, "0 visits"},
      {"{0} {0|visit|visits}", 11, "11 visits"},
      {"{0|is|are}", "1", "is"},
      {"{{{0}}}", 1, "{1}"},
      {"{{0}}", 1, "{0}"},
      {"{0:D3}", -5, "-005"},
      {"{0:D1}", 0, "0"},
      {"{0:D6}", 1234567, "1234567"},
      {"{0:X}", 255, "FF"},
      {"{0:x4}", 255, "00ff"},
      {"{0:F1}", 0.05f, "0.1"},
      {"{0:F2}", 1.005, "1.01"},  // fifteen digits count, as players see them
      {"{0:F2}", -0.001f, "0.00"},
      {"{0:f0}", 0.5f, "1"},
      {"{0:f0}", 0.04f, "0"},
      {"{0:F1}", 9.96, "10.0"},
      {"{0:N0}", 1234567, "1,234,567"},
      {"{0:n0}", -999.5f, "-1,000"},
      {"{0:N1}", 1234.56, "1,234.6"},
      {"{0:P}", 0.12345f, "12.35%"},
      {"{0:00}", 5, "05"},
      {"{0:00}", -5, "-05"},
      {"{0:#,0}", 0, "0"},
      {"{0:#,0}", 1234567, "1,234,567"},
      {"{0:#,##0}", 999, "999"},
      {"{0:#,##0}", 1000, "1,000"},
      {"{0:+#,##0}", -1234, "-+1,234"},
      {"{0:+#,##0}", 1234, "+1,234"},
      {"{0:#,0 MB}", 2048, "2,048 MB"},
      {"{0:0.0}", 2.25f, "2.3"},
      {"{0:0.#}", 2.0f, "2"},
      {"{0:0.#}", 2.55f, "2.6"},
      {"{0:#,0.##}", 1234.5f, "1,234.5"},
      {"{0:##0.00}", 3.14159, "3.14"},
      {"{0:##0.00}", 0.5, "0.50"},
      {"{0:#.##}", 0.25, ".25"},
      {"{0:+#,0;-#,0;+0}", 1234, "+1,234"},
      {"{0:+#,0;-#,0;+0}", -1234, "-1,234"},
      {"{0:+#,0;-#,0;+0}", 0, "+0"},
      {"{0:+#;-#;#}", 7, "+7"},
      {"{0:+#;-#;#}", -7, "-7"},
      {"{0:+#;-#;#}", 0, ""},
      {"{0:+#;-#;#}", 0.2f, ""},
      {"{0:#,#;#,#}", 0, ""},
      {"{0:#,#;#,#}", -1234, "1,234"},
      {"{0:#}", 0, ""},
      {"{0:0%}", 0.256f, "26%"},
      {"{0:0,}", 12345, "12"},
      {"{0:000'x'\\0}", 12, "012x0"},
      {"{0:0.00E+00}", 12345, "1.23E+04"},
      {"{0:00:00}", 1234, "12:34"},
      {"{0:HH:mm:ss}", date, "12:34:56"},
      {"{0:yyyy-MM-dd}", date, "2024-02-29"},
      {"{0:yy.M.d h:m tt}", date, "24.2.29 12:34 PM"},
      {"{0:yyyy'년' MMM ddd}", date, "2024년 Feb Thu"},
      {"{0}", date, "02/29/2024 12:34:56"},
      {"{0:yyyy-MM-ddTHH:mm:sszzz}", FormatArg::Date{0, 9 * 3600}, "1970-01-01T00:00:00+09:00"},
      {"{0:zzz zz z}", FormatArg::Date{0, -12600}, "-03:30 -03 -3"},
  };
  // More rows worked through: a comma after the last digit divides by a thousand, so 12345 becomes
  // 12. A percent sign multiplies by a hundred, so 0.256 becomes 25.6 and then 26%. The offset of
  // -12600 seconds is three and a half hours, shown as -03:30. The word choice takes the first
  // word for 1 only; 0 and 11 take the second.
  for (const Case& one : cases) EXPECT_EQ(Format(one.format, {one.arg}), one.text) << one.format;
}

TEST(Format, BrokenFormatsGiveTheRawTextAndOneLine) {
  int lines = 0;
  const int receiver = Log::AddReceiver([&lines](const std::string&, const std::string&, LogLevel) { ++lines; });
  // Stray braces, indexes that are missing, negative, too large or beyond the one argument, bad
  // widths and an unknown letter. The entry with "{2}" at its end must come back whole and not
  // half filled in.
  const char* const broken[] = {
      "{",    "}",     "{0",    "{0}}",  "{1}",           "{x}",           "{-1}",        "{}",  "{0:{}",
      "{0,}", "{0,x}", "{0 x}", "{0:Q}", "a {0:D} b {2}", "{99999999999}", "{0,9999999}", "{ 0}"};
  for (const char* format : broken) {
    lines = 0;
    EXPECT_EQ(Format(format, 1), format);
    EXPECT_EQ(lines, 1) << format;
  }
  // D is for whole numbers, so 1.5 is refused. Format then returns the format itself, while
  // FormatValue below falls back to the plain value.
  EXPECT_EQ(Format("{0:D3}", 1.5f), "{0:D3}");
  EXPECT_EQ(FormatValue(12, "Q"), "12");
  EXPECT_EQ(FormatValue(1234, "#,0"), "1,234");
  Log::RemoveReceiver(receiver);
}

TEST(Format, ParsesNumbersWhateverTheLocale) {
  std::int32_t small = 7;
  std::int64_t large = 7;
  float real = 7;
  EXPECT_TRUE(ParseInt(" -12\n", small) && small == -12);
  EXPECT_TRUE(ParseInt("+3", small) && small == 3);
  EXPECT_TRUE(ParseInt("9223372036854775807", large) && large == std::numeric_limits<std::int64_t>::max());
  // 2147483648 is one more than 32 bits can hold. After all these failures, small must still be
  // the 3 parsed above.
  for (const char* text : {"", " ", "+-3", "3.0", "0x10", "1 2", "2147483648", "1,000", "12a"})
    EXPECT_FALSE(ParseInt(text, small)) << text;
  EXPECT_EQ(small, 3);
  EXPECT_TRUE(ParseFloat("1,234.5", real) && real == 1234.5f);
  EXPECT_TRUE(ParseFloat(".5", real) && real == .5f);
  EXPECT_TRUE(ParseFloat("-2e3", real) && real == -2000);
  // Commas may group digits before the point, but not lead the number or follow the point. 1e99 is
  // a valid number that exceeds the range of a float.
  for (const char* text : {"", "nan", "inf", "1e99", "1.2.3", "1.2,3", ",5", "5f"})
    EXPECT_FALSE(ParseFloat(text, real)) << text;
  EXPECT_EQ(real, -2000);
}

TEST(Format, ParsesDates) {
  Clock::SetZone("Asia/Seoul");
  struct DateCase {
    const char *text, *shown;
  };
  // Seoul is nine hours ahead of UTC. Text without a zone is read and shown in the same zone, so
  // it comes back as it was. 13:05 at -03:30 is 16:35 UTC and so 01:35 on the next day in Seoul,
  // which is 1 March because 29 February was the last day of the month.
  for (const DateCase& one : {DateCase{"2024-02-29", "2024-02-29 00:00:00"},
                              {" 2024/2/9 1:05 ", "2024-02-09 01:05:00"},
                              {"2024.12.31 23:59:59", "2024-12-31 23:59:59"},
                              {"2/29/2024 13:05", "2024-02-29 13:05:00"},
                              {"2024-02-29T13:05:00.123Z", "2024-02-29 22:05:00"},
                              {"2024-02-29 13:05:00 -03:30", "2024-03-01 01:35:00"}}) {
    std::int64_t seconds = 0;
    EXPECT_TRUE(ParseDate(one.text, seconds)) << one.text;
    EXPECT_EQ(FormatValue(FormatArg::Date{seconds}, "yyyy-MM-dd HH:mm:ss"), one.shown);
  }
  std::int64_t kept = 7;
  // 2023 had no 29 February, hours end at 23, and an hour needs its minutes. The value in kept
  // must survive every refusal.
  for (const char* text : {"", "x", "2023-02-29", "2024-13-01", "2024-02-29 24:00", "2024-02-29 1", "2024-02-29 1:00 x",
                           "20240229", "1/2/3", "2024-02-29T10:00+99:00"})
    EXPECT_FALSE(ParseDate(text, kept)) << text;
  EXPECT_EQ(kept, 7);
  Clock::SetZone("");
}

TEST(Format, Utf16IsExact) {
  const std::string text = "a가€😀";
  const std::u16string wide = u"a가€😀";
  EXPECT_EQ(ToUtf16(text), wide);
  EXPECT_EQ(ToUtf8(wide), text);
  // The emoji takes two UTF-16 units and the other three characters take one each. A length that
  // runs past the end is cut there, and a start past the end gives empty text.
  EXPECT_EQ(Utf16Length(text), 5);
  EXPECT_EQ(Utf16Substring(text, 1, 2), "가€");
  EXPECT_EQ(Utf16Substring(text, 3, 9), "😀");
  EXPECT_EQ(Utf16Substring(text, 9), "");
  // Each half of a pair that stands alone becomes one replacement mark. The literal is split
  // because "b" would otherwise be read as another hex digit.
  EXPECT_EQ(ToUtf8(u"\xD83D"
                   u"b\xDE00"),
            "\uFFFDb\uFFFD");
  struct Broken {
    const char* bytes;
    const char16_t* text;
  };
  // A sequence that was cut short gives one mark in all. The overlong form, the encoded surrogate
  // and the value beyond U+10FFFF give one mark for each byte. In the last row the bracket after
  // the broken start must not be swallowed.
  for (const Broken& one : {Broken{"\xff"
                                   "a",
                                   u"\uFFFDa"},
                            Broken{"\xe2\x82", u"\uFFFD"}, Broken{"\xc0\x80", u"\uFFFD\uFFFD"},
                            Broken{"\xed\xa0\x80", u"\uFFFD\uFFFD\uFFFD"},
                            Broken{"\xf4\x90\x80\x80", u"\uFFFD\uFFFD\uFFFD\uFFFD"}, Broken{"\xe2(", u"\uFFFD("}})
    EXPECT_EQ(ToUtf16(one.bytes), one.text);
}

TEST(Format, CaseAndOrderOfNames) {
  // Changing case can change the length: "İ" becomes an i with a combining dot, and "ß" becomes
  // two letters.
  EXPECT_EQ(ToLower("ABC İÉÄ ПРИВЕТ 가ＡＢ"), "abc i̇éä привет 가ａｂ");
  EXPECT_EQ(ToUpper("straße é"), "STRASSE É");
  EXPECT_EQ(ToLower("TITLE"), "title");
  // Neither case nor accent decides first: comparing bytes would put "B" before "a" and "é" after
  // "Z". Both directions are checked, as a sort needs them to agree.
  const char* const sorted[] = {"", "1", "10", "a", "B", "é", "f", "Z", "가", "나", "하"};
  for (std::size_t i = 1; i < std::size(sorted); ++i) {
    EXPECT_LT(CompareNames(sorted[i - 1], sorted[i]), 0) << sorted[i];
    EXPECT_GT(CompareNames(sorted[i], sorted[i - 1]), 0) << sorted[i];
    EXPECT_EQ(CompareNames(sorted[i], sorted[i]), 0);
  }
}

TEST(Format, SmallTools) {
  EXPECT_EQ(Split("a,,b,", ','), (std::vector<std::string_view>{"a", "", "b", ""}));
  EXPECT_EQ(Split("", ',').size(), 1u);
  EXPECT_EQ(Trim(" \t a b \n"), "a b");
  EXPECT_EQ(Trim("  "), "");
  // Text that was put in isn't searched again, or this would not end. An empty search text changes
  // nothing.
  EXPECT_EQ(Replace("aaa", "a", "aa"), "aaaaaa");
  EXPECT_EQ(Replace("abc", "", "x"), "abc");
}

TEST(Format, Base64) {
  const std::pair<const char*, const char*> cases[] = {{"", ""},        {"f", "Zg=="},          {"fo", "Zm8="},
                                                       {"foo", "Zm9v"}, {"foobar", "Zm9vYmFy"}, {"\xfb\xff", "+/8="}};
  for (const auto& [bytes, text] : cases) {
    EXPECT_EQ(ToBase64(bytes), text);
    // Starts filled, so that decoding the empty text has to clear it.
    std::string back = "x";
    EXPECT_TRUE(FromBase64(text, back));
    EXPECT_EQ(back, bytes);
  }
  std::string kept = "kept";
  // Padding must be complete and stand at the end, with nothing after it. Line breaks are the
  // exception accepted further down.
  for (const char* text : {"Z", "Zg", "Zg=", "Zg===", "=", "Zg==Zg==", "Z*==", "Zg=a", "===="})
    EXPECT_FALSE(FromBase64(text, kept)) << text;
  EXPECT_EQ(kept, "kept");
  EXPECT_TRUE(FromBase64("Zm\r\n9v", kept));
}

TEST(Format, ChecksumAndZlib) {
  EXPECT_EQ(Crc32("123456789"), 0xCBF43926u);
  // The second argument is the checksum so far, so data can be summed in pieces with the same
  // result.
  EXPECT_EQ(Crc32("6789", Crc32("12345")), 0xCBF43926u);
  std::string text;
  // Unsigned matters here: 49,999 squared is about 2.5 billion, which fits 32 bits without a sign
  // but would overflow an int.
  for (unsigned i = 0; i < 50000; ++i) text += static_cast<char>(i * i >> 3);
  for (const std::string& one : {std::string(), std::string("a"), text, std::string(100000, 'z')}) {
    const std::string packed = Deflate(one);
    std::string back;
    // The last argument is the largest size allowed: the exact size passes and one byte less
    // fails. The empty text skips the second check, since its size minus one would wrap to a huge
    // limit.
    EXPECT_TRUE(Inflate(packed, back, one.size()));
    EXPECT_EQ(back, one);
    if (!one.empty()) EXPECT_FALSE(Inflate(packed, back, one.size() - 1));
    EXPECT_FALSE(Inflate(std::string_view(packed).substr(0, packed.size() - 1), back));
    std::string damaged = packed;
    // The zlib format ends with a four-byte checksum of the data. This flips a bit in it and
    // leaves the packed data whole, so only comparing the checksum can tell.
    damaged[damaged.size() - 2] ^= 1;
    EXPECT_FALSE(Inflate(damaged, back));
  }
}
}  // namespace
