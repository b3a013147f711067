/*
 * Compares each English text with its four translations, row by row, through the placeholders and
 * marks found in them.
 */
#include <gtest/gtest.h>

#include <regex>
#include <set>

#include "PackedTables.h"
#include "support/Harness.h"

namespace {
/// Which arguments a text takes, in which form, and its marks. Words that follow a count, and the order of a date,
/// are each language's own.
std::multiset<std::string> PlaceholdersOf(const std::string& text) {
  // A date such as {0:yyyy-MM-dd} is cut to "{0:", so its order may differ. A form with bars, such
  // as {1|day|days}, doesn't match at all, so a language may leave it out.
  static const std::regex placeholder(R"(\{\d+(:(?=y)|[^}|]*\})|</?(color|size|b|i)\b[^>]*>)");
  std::multiset<std::string> found;
  // A repeated placeholder counts once, but each mark counts, so a lost closing tag shows. The
  // multiset ignores order, which lets translations move words.
  for (std::sregex_iterator at(text.begin(), text.end(), placeholder), end; at != end; ++at)
    if (at->str()[0] == '<' || !found.contains(at->str())) found.insert(at->str());
  return found;
}
}  // namespace

TEST(Content, EveryTextIsThereInFiveLanguagesWithTheSamePlaceholders) {
  Harness app;
  PackedTables tables;
  for (const char* table :
       {"MessageData_StringSystem", "MessageData_StringTable", "MessageData_StringSkill", "MessageData_StringStory"}) {
    // Stops here, since a missing table would leave no rows to check.
    ASSERT_TRUE(tables.Has(table)) << table;
    for (const Json& row : tables.Rows(table)) {
      const std::string& english = row["English"].Text();
      const std::multiset<std::string> wanted = PlaceholdersOf(english);
      for (const char* language : {"Korean", "Japanese", "ChineseSimplified", "ChineseTraditional"}) {
        const std::string& text = row[language].Text();
        // Two empty texts pass; if one side alone is empty, the message names the empty one.
        if (text.empty() != english.empty())
          ADD_FAILURE() << table << ' ' << row["StringKey"].Text() << " lacks "
                        << (text.empty() ? language : "English");
        else
          EXPECT_EQ(PlaceholdersOf(text), wanted) << table << ' ' << row["StringKey"].Text() << " in " << language;
      }
    }
  }
}
