#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <regex>
#include <set>

#include "PackedTables.h"
#include "engine/assets/Assets.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "support/Harness.h"

// What the code and the layouts name as it stands must be in the content. Names that are put together while the game
// runs are found by the tests that play it.

namespace {
/// One way in which a line names something: the first group of `pattern`, looked for only in lines that hold `hint`.
struct Naming {
  const char* hint;
  std::regex pattern;
  Naming(const char* hint, const char* pattern) : hint(hint), pattern(pattern) {}
};
using Places = std::map<std::string, std::string>;  // a name, and where it stands first

Places NamedIn(const char* folder, std::initializer_list<Naming> namings) {
  Places places;
  for (const auto& file : std::filesystem::recursive_directory_iterator(std::string(SOURCE_FOLDER "/") + folder)) {
    if (!file.is_regular_file() || file.path().parent_path().filename() == "platform") continue;  // the SDK has its own
    const std::string text = Files::Read(file.path()).value_or("");
    for (const Naming& naming : namings)
      for (std::size_t at = 0; (at = text.find(naming.hint, at)) != text.npos;) {
        const std::size_t begin = text.rfind('\n', at) + 1, end = at = std::min(text.find('\n', at), text.size());
        std::string line = text.substr(begin, end - begin);
        line.erase(std::min(line.find("// "), line.size()));
        for (std::sregex_iterator found(line.begin(), line.end(), naming.pattern), last; found != last; ++found)
          places.emplace((*found)[1], file.path().filename());
      }
  }
  return places;
}

class NamedInCode : public testing::Test {
 protected:
  void ExpectAll(const Places& places, const std::function<bool(const std::string&)>& isThere) {
    std::string missing;
    for (const auto& [name, file] : places)
      if (!isThere(name)) missing += Format("  {0} ({1})\n", name, file);
    EXPECT_FALSE(places.empty());
    EXPECT_TRUE(missing.empty()) << "not in the content:\n" << missing;
  }
  bool Has(const char* table, const std::string& key) { return !tables.Row(table, key).IsNone(); }

  Harness app;
  PackedTables tables;
};
}  // namespace

TEST_F(NamedInCode, Texts) {
  // Most messages are given a name first, so they are known by their numbers: those of these ranges are nothing else.
  const char* const ofTheRanges = R"(\b(2[0-3]\d{3}|40[0-9]\d\d|900[2-9]\d|90[1-9]\d\d|9[1-3]\d{3})\b)";
  Places places = NamedIn("src", {{" 2", ofTheRanges},
                                  {"(2", ofTheRanges},
                                  {"{2", ofTheRanges},
                                  {"\"2", ofTheRanges},
                                  {" 40", ofTheRanges},
                                  {" 9", ofTheRanges},
                                  {"GetMsg(", R"re(GetMsg\("?(\w*\d\w*|\w+(?="))"?[,)])re"},
                                  {"GetMsg(", R"re([?:]\s+"([a-z]+_\w+)")re"},
                                  {"Dialogs::Show", R"(Dialogs::Show(?:Toast|Message)\((\d+)[,)])"},
                                  {"\"System_", R"re("(System_\w*[A-Za-z0-9])")re"}});
  places.merge(
      NamedIn("content/layouts", {{"text=\"#", R"re(text="#(\w+)")re"}, {"title=\"#", R"re(title="#(\w+)")re"}}));
  ExpectAll(places, [&](const std::string& key) {
    for (const char* table :
         {"MessageData_StringTable", "MessageData_StringSkill", "MessageData_StringStory", "MessageData_StringSystem"})
      if (Has(table, key)) return true;
    return Has("DataStage_AreaBase", key) || Has("DataQuest_Achievement", key);  // they share some numbers
  });
}

TEST_F(NamedInCode, EachTextBearsOneName) {
  const std::set<std::string> ofAnotherKind = {"firstCaption", "rune_desc_msgNo"};  // a row of texts; a record's field
  const char* const number = R"((\w+ = (?:2[0-3]\d{3}|9\d{4})\b))";
  std::map<std::string, std::string> names;
  for (const auto& [line, file] : NamedIn("src", {{" = 2", number}, {" = 9", number}})) {
    const auto parts = Split(line, ' ');
    const std::string name(parts[0]), text(parts[2]);
    if (text.ends_with("000") || ofAnotherKind.contains(name) || !Has("MessageData_StringTable", text)) continue;
    const std::string& known = names.emplace(text, name).first->second;
    EXPECT_EQ(name, known) << "both name text " << text << "; the first stands in " << file;
  }
  EXPECT_GT(names.size(), 100u);
}

TEST_F(NamedInCode, TuningValues) {
  ExpectAll(NamedIn("src", {{"\"c_", R"re("(c_\w*[A-Za-z0-9])")re"}}),
            [&](const std::string& key) { return Has("DataMain_Config", key); });
}

TEST_F(NamedInCode, Stages) {
  ExpectAll(NamedIn("src", {{" 100", R"([sS]tage\w* (?:=|<|>=|>|<=|==) (100[1-7]0\d)\b)"},
                            {"Clear", R"(Clear\w*\((100[1-7]0\d)\b)"}}),
            [&](const std::string& stage) { return Has("DataStage_StageBase", stage); });
}

TEST_F(NamedInCode, SpritesSoundsAndTemplates) {
  ExpectAll(NamedIn("src", {{"GetResSprite(", R"re(GetResSprite\("(\w+)"\))re"}, {"\"i_", R"re("(i_\w*[a-z0-9])")re"}}),
            [](const std::string& name) { return Assets::Has(name, typeid(Sprite)); });
  ExpectAll(NamedIn("src", {{"Sound::Play", R"re(Sound::Play\w*\("(\w+)")re"}}),
            [](const std::string& name) { return Sound::Has(name); });
  ExpectAll(
      NamedIn("src", {{"GetResPrefab(", R"re(GetResPrefab\("(\w+)"\))re"}, {"\"Ef_", R"re("(Ef_\w*[A-Za-z0-9])")re"}}),
      [](const std::string& name) { return Assets::Has(name, typeid(Object)); });
}

TEST_F(NamedInCode, Screens) {
  // The game has no such screens: one has only its music, and no button opens the other.
  const std::set<std::string> onlyNamed = {"KxGameScreen_AncientDungeon", "KxGamePopup_GuildMemberFuction"};
  ExpectAll(NamedIn("src", {{"\"KxGame", R"re("(KxGame(?:Screen|Popup)_\w*[A-Za-z0-9])")re"}}),
            [&](const std::string& name) { return onlyNamed.contains(name) || Assets::Has(name, typeid(Object)); });
}
