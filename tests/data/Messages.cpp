/*
 * Checks how a message key turns into shown text: which table answers, which language column is
 * read, how arguments fill the placeholders, and when tables take up a new language. Most tests
 * put rows of their own in a table's place through a TableFile, which has to stay in scope while
 * the table is asked, and then compare what GetMsg or a table's Instance returns. The language and
 * the region are shared state that the tests change, so the fixture puts them back. The last test
 * sets up no rows and reads the packed content.
 */
#include <gmock/gmock.h>

#include "core/Upward.h"
#include "core/UtilEventManager.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "data/general/DataGameUI_SceneMenu.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/MessageData_StringSystem.h"
#include "data/resources/MessageTable.h"
#include "data/resources/ResManagerDataVFX.h"
#include "data/resources/ResManagerMessage.h"
#include "support/Harness.h"
#include "support/TableFile.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {
/// The harness gives each test settings of its own.
class Messages : public testing::Test {
 protected:
  void Speak(const std::string& language) { PlayerPrefManager::Instance()->Setting_Language = language; }
  // Runs before the fixture's members are destroyed, so the harness is still there when the
  // language goes back to English.
  void TearDown() override {
    Speak("English");
    UtilFunction::ForgetRegion();
  }
  Harness app;
};
// A generic lambda lets one short name reach the overloads by number and by string, with or
// without arguments.
constexpr auto GetMsg = [](const auto&... args) { return ResManagerMessage::GetMsg(args...); };
}  // namespace

TEST_F(Messages, AnEmptyTextShowsInEnglishThenInKorean) {
  // JSON turns the doubled backslash of row 5 into a backslash and an n, two characters that
  // GetMsg then shows as a line break. The row without a key is the sixth, and the log calls it
  // row 5 because it counts from 0.
  const TableFile file("MessageData_StringTable", R"([
      {"StringKey":"1","Korean":"k","English":"e","Japanese":"j"},{"StringKey":"2","Korean":"k","English":"e"},
      {"StringKey":"3","Korean":"k"},{"StringKey":"4"},{"StringKey":"5","English":"a\\nb"},{"Korean":"no key"}])");
  struct Case {
    const char *language, *texts;
  };
  // Key 4 has a row but no text in any language, so it adds nothing and each expected string ends
  // in a blank. In Japanese, key 1 has its own text, key 2 falls back to English and key 3 to
  // Korean; an unknown language such as French starts at English.
  const Case cases[] = {{"Japanese", "j e k "}, {"English", "e e k "}, {"Korean", "k k k "}, {"French", "e e k "}};
  for (const Case& c : cases) {
    Speak(c.language);
    EXPECT_EQ(GetMsg(1) + " " + GetMsg(2) + " " + GetMsg(3) + " " + GetMsg(4), c.texts) << c.language;
  }
  EXPECT_EQ(GetMsg(5), "a\nb");
  EXPECT_TRUE(app.Logged("MessageData_StringTable row 5: has no StringKey"));
}

TEST_F(Messages, KeysLeadToTheirTable) {
  // The four tables get the same seven keys, with $ replaced by the table's name, so the text that
  // comes back tells which table was asked.
  const char* const rows = R"([{"StringKey":"5000000","English":"$"},{"StringKey":"5000001","English":"$"},
      {"StringKey":"8000000","English":"$"},{"StringKey":"8000001","English":"$"},{"StringKey":"20416","English":"$"},
      {"StringKey":"System_Exit","English":"$"},{"StringKey":"system_Exit","English":"$"}])";
  const auto file = [&](const char* table, const char* name) {
    return TableFile(std::string("MessageData_String") + table, Replace(rows, "$", name));
  };
  const TableFile general = file("Table", "general"), skill = file("Skill", "skill"), story = file("Story", "story"),
                  system = file("System", "system");
  struct Case {
    const char *key, *text;
  };
  // The pairs 5000000/5000001 and 8000000/8000001 stand on both sides of a border: the round
  // number still belongs to the table below it. The prefix System_ counts with its capital. Blanks
  // and line breaks around a key are ignored in the search, but an unknown key comes back just as
  // it was given, blanks included.
  const Case cases[] = {{"5000000", "general"},     {"5000001", "story"},       {"8000000", "story"},
                        {"8000001", "skill"},       {" 8000001\n", "skill"},    {"20416", "general"},
                        {"System_Exit", "system"},  {"system_Exit", "general"}, {"", ""},
                        {" unknown ", " unknown "}, {"System_No", "System_No"}};
  for (const Case& c : cases) EXPECT_EQ(GetMsg(c.key), c.text) << c.key;
}

TEST_F(Messages, TakesItsArgumentsOrItsOwn) {
  // Row 3 parts its own arguments by a comma, a line break and a backslash, so that argument n is
  // the number n; split at commas alone, {3} would give 5.
  const TableFile file("MessageData_StringTable", R"([
      {"StringKey":"1","English":"{0} of {1}","msgParameter":"a,b"},{"StringKey":"2","English":"{0}"},
      {"StringKey":"3","English":"{9}{3}!","msgParameter":"0,1\n2\\3,4,5,6,7,8,9,10"},
      {"StringKey":"4","English":"{10}","msgParameter":"a"},{"StringKey":"5","English":"{0:#,0} {"}])");
  EXPECT_EQ(GetMsg(1), "a of b");
  // Arguments from the caller take the place of the row's own a and b.
  EXPECT_EQ(GetMsg(1, 7, "x"), "7 of x");
  EXPECT_EQ(GetMsg("1", std::vector<FormatArg>{1, 2}), "1 of 2");
  EXPECT_EQ(GetMsg(2), "{0}");
  EXPECT_EQ(GetMsg(3), "93!");
  EXPECT_EQ(GetMsg(4), "{10}");
  // The row names one argument, yet ten are counted, so {10} is one past the last.
  EXPECT_TRUE(app.Logged("message 4 doesn't fit its 10 arguments"));
  // The brace left open at the end spoils the whole text: even {0:#,0}, which is well formed,
  // stays unfilled.
  EXPECT_EQ(GetMsg(5, 1000), "{0:#,0} {");

  const TableFile system("MessageData_StringSystem", R"([{"StringKey":"System_A","English":"{0}{1}"}])");
  EXPECT_EQ(MessageData_StringSystem::GetSystemMsg("System_A", {1, 2}), "12");
  // One argument for two placeholders gives the text back whole, not half filled as 1{1}.
  EXPECT_EQ(MessageData_StringSystem::GetSystemMsg("System_A", {1}), "{0}{1}");
  EXPECT_TRUE(app.Logged("message System_A doesn't fit its 1 arguments"));
  EXPECT_EQ(MessageData_StringSystem::GetSystemMsg("System_B", {1}), "System_B");
}

TEST_F(Messages, AChangedLanguageReachesTablesBeforeScreens) {
  const TableFile texts("MessageData_StringTable", R"([{"StringKey":"7","English":"Area","Korean":"지역"}])");
  const TableFile menu("DataGameUI_SceneMenu", R"([{"sceneIndex":"A","menu_name":"7"},{"sceneIndex":"B"}])");
  const auto title = [] { return DataGameUI_SceneMenu::Instance()->GetResource("A")->excelData.menu_name; };
  EXPECT_EQ(title(), "Area");
  std::vector<std::string> heard;
  // The listener asks for the title while the event is still running, so it would hear the old
  // Area if screens were told before the tables had changed.
  const auto token = UtilEventManager::changeLanguage.Add(
      [&](const std::string& language, const Value::List&) { heard.push_back(language + " " + title()); });
  Speak("Korean");
  // Setting the same language again must raise no event, which is why one entry is expected below.
  Speak("Korean");
  // The listener holds references to locals of this test, and TearDown changes the language once
  // more after they are gone, so it has to be removed here.
  UtilEventManager::changeLanguage.Remove(token);
  EXPECT_THAT(heard, ElementsAre("Korean 지역"));
  // Row B names no menu, and its empty name must stay empty in the new language too.
  EXPECT_EQ(DataGameUI_SceneMenu::Instance()->GetResource("B")->excelData.menu_name, "");
}

TEST_F(Messages, ARestartAsksForTheLanguageAgain) {
  const TableFile texts("MessageData_StringTable", R"([{"StringKey":"7","English":"Area","Korean":"지역"}])");
  Speak("Korean");
  EXPECT_EQ(GetMsg(7), "지역");
  // Deleting the settings doesn't touch texts that are already loaded: the Korean one stays until
  // ForgetAll drops the tables, and the next lookup asks for the language afresh.
  PlayerPrefManager::Instance()->DeletePlayerPref();
  EXPECT_EQ(GetMsg(7), "지역");
  TableBase::ForgetAll();
  EXPECT_EQ(GetMsg(7), "Area");
}

TEST_F(Messages, LayoutsShowThem) {
  const TableFile texts("MessageData_StringTable", R"([{"StringKey":"7","English":"Area"}])");
  // A # before the text marks it as a message key.
  app.Show(R"(<Panel name="P"><Text name="T" text="#7"/></Panel>)");
  EXPECT_EQ(app.TextOf("P/T"), "Area");
}

TEST_F(Messages, TuningValuesAreThoseOfTheRegion) {
  const TableFile file("DataMain_Config", R"([{"IndexKey":"c_a","config_kr":1.5,"config_jp":2,"config_tw":3},
      {"IndexKey":"_c_a","config_kr":9},{"IndexKey":"c_b","config_kr":4},{"config_kr":5}])");
  struct Case {
    const char* region;
    double value;
  };
  // Regions other than jp and tw, among them the empty one and KR in capitals, read config_kr. The
  // loop ends with kr, which the checks below rely on.
  for (const Case& c : {Case{"jp", 2}, {"tw", 3}, {"", 1.5}, {"KR", 1.5}, {"kr", 1.5}}) {
    UtilFunction::SetRegion_Server(c.region);
    EXPECT_EQ(DataMain_Config::GetConfigValue("c_a"), c.value) << c.region;
  }
  // A key that begins with an underscore is left out, so its 9 can't be read and the answer is 0,
  // as for the unknown c_c.
  EXPECT_EQ(DataMain_Config::GetConfigValue("_c_a"), 0);
  EXPECT_EQ(DataMain_Config::GetConfigValue("c_b"), 4);
  EXPECT_EQ(DataMain_Config::GetConfigValue("c_c"), 0);
  EXPECT_TRUE(app.Logged("DataMain_Config row 3: has no IndexKey"));
}

TEST_F(Messages, ComeFromThePackedContent) {
  EXPECT_GT(DataMain_Config::GetConfigValue("c_ap_recover"), 0);
  EXPECT_EQ(GetMsg("System_Popup_Text_2"), "OK");
  Speak("Korean");
  EXPECT_EQ(GetMsg("System_Popup_Text_2"), "확인");
  EXPECT_EQ(GetMsg(20326, 3), "3일");
  EXPECT_TRUE(ResManagerDataVFX::Instance()->OutLineEffectMaterial);
}
