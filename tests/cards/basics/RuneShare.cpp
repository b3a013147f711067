/*
 * Checks that a rune written as numbers between bars survives being read and written again.
 * ReadAndWritten runs both steps on one text, and the table says which text must come back. Broken
 * input has to be refused as a whole.
 */
#include "cards/rules/RuneShare.h"

#include <gtest/gtest.h>

#include "net/records/Runes.h"

using namespace UtilFunction;

namespace {
const std::string plain = "9|401|3|12|2|1|2|3|4|5|6|7|8";

// The ISN of -1 is a mark: if a refused text has altered it, the rune was touched before the text
// proved sound.
std::string ReadAndWritten(const std::string& text) {
  RuneData rune;
  rune.ISN = -1;
  if (!ReadParseRuneData(rune, text)) return rune.ISN == -1 ? "refused" : "refused, but changed";
  EXPECT_EQ(rune.RuneLock, 0);
  return WriteParseRuneData(rune);
}
}  // namespace

TEST(RuneShare, TakesOnlyWholeRunes) {
  // The fifth number, the rarity, caps the options, each a slot and three numbers: rarity 2 keeps
  // two of three. A later option replaces an earlier one in its slot.
  const struct {
    const char* name;
    std::string text, read;
  } cases[] = {
      {"without options", plain, plain},
      {"two options", plain + "|1|11|12|13|2|-21|22|23", plain + "|1|11|12|13|2|-21|22|23"},
      {"more options than its rarity has", plain + "|1|11|12|13|2|21|22|23|3|0|0|0", plain + "|1|11|12|13|2|21|22|23"},
      {"two options in one slot", plain + "|1|11|12|13|1|21|22|23", plain + "|1|21|22|23"},
      {"too short", "9|401|3|12|2|1|2|3|4|5|6|7", "refused"},
      {"nothing", "", "refused"},
      {"an option is missing", plain + "|1|11|12|13", "refused"},
      {"half an option", plain + "|1|11|12|13|2|21|22", "refused"},
      {"a huge rarity", "9|401|3|12|2147483647|1|2|3|4|5|6|7|8|1|11|12|13", "refused"},
      {"a negative rarity", "9|401|3|12|-1|1|2|3|4|5|6|7|8|1|11|12|13", "9|401|3|12|-1|1|2|3|4|5|6|7|8"},
      {"a word", "9|401|3|12|2|1|2|3|4|5|6|7|x", "refused"},
      {"a number too large", "9|401|3|12|2|1|2|3|4|5|6|7|2147483648", "refused"},
      {"an empty piece", "9|401|3|12|2|1||3|4|5|6|7|8", "refused"},
  };
  for (const auto& c : cases) EXPECT_EQ(ReadAndWritten(c.text), c.read) << c.name;
}
