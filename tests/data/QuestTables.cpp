/*
 * Checks the quest, tutorial, collection, forbidden word, summon and loading tables, mostly in
 * what they work out from their rows: titles filled with numbers, searches by several columns,
 * pages of a book, turns by the clock and draws by weight. Each test puts its rows in place with
 * TableFile and then asks the table's Instance; texts and settings that a table leans on are put
 * there as well, before the first question. The clock, the random seed and the debug flag are
 * shared state that single tests set for themselves.
 */
#include <gmock/gmock.h>

#include "core/log/Log.h"
#include "data/general/DataMain_Collection.h"
#include "data/general/DataMain_Forbiddenmsg.h"
#include "data/general/DataMain_Loading.h"
#include "data/general/DataMain_SummonRotation.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/DataQuest_MainQuest.h"
#include "data/quest/DataQuest_Tutorial.h"
#include "engine/base/Clock.h"
#include "net/session/Calendar.h"
#include "support/Harness.h"
#include "support/TableFile.h"

using testing::ElementsAre;

TEST(QuestTables, TitlesTakeTheNumbersThatTheirKindTells) {
  Harness app;
  const TableFile texts("MessageData_StringTable", R"([{"StringKey":"1","English":"{0}"},
      {"StringKey":"2","English":"{0}/{1}"},{"StringKey":"3","English":"{0}/{1}/{2}"},{"StringKey":"4","English":"{{x}}"},
      {"StringKey":"100","English":"Fire"},{"StringKey":"200","English":"Ice"}])");
  struct Case {
    int kind;
    const char *message, *title;
  };
  // The kind chooses which of the row's values fill the placeholders, and in which order. All rows
  // hold value0 7, value1 8, value_high 9, require 30, and the texts 100 Fire and 200 Ice; kind 3
  // thus gives value0 and the first text, 7/Fire. Kinds 31 and 0 fill nothing and leave even
  // double braces as they are, whereas kind 1 formats the text and turns {{x}} into {x}. The last
  // case has one value for two placeholders and keeps its text.
  const Case cases[] = {{1, "1", "30"},
                        {2, "1", "Fire"},
                        {3, "2", "7/Fire"},
                        {4, "2", "Fire/30"},
                        {5, "1", "7"},
                        {10, "2", "7/30"},
                        {11, "2", "7/8"},
                        {12, "2", "9/30"},
                        {22, "2", "Fire/Ice"},
                        {30, "3", "7/30/Fire"},
                        {32, "3", "Fire/Ice/30"},
                        {33, "3", "7/8/Fire"},
                        {31, "3", "{0}/{1}/{2}"},
                        {0, "4", "{{x}}"},
                        {1, "4", "{x}"},
                        {1, "2", "{0}/{1}"}};
  std::string rows;
  int index = 0;
  for (const Case& c : cases) {
    if (index > 0) rows += ',';
    // The index goes up within the row, so rows are numbered from 1 in the order of the cases.
    rows += R"({"value0":7,"value1":8,"value_high":9,"require":30,"synthstring1":100,"synthstring2":200,"index":)" +
            std::to_string(++index) + R"(,"stringtype":)" + std::to_string(c.kind) + R"(,"name":")" + c.message + "\"}";
  }
  const TableFile file("DataQuest_Achievement", "[" + rows + "]");
  DataQuest_Achievement& quests = *DataQuest_Achievement::Instance();
  // Starts again so that the loop meets the rows under the same numbers.
  index = 0;
  for (const Case& c : cases) EXPECT_EQ(quests.GetResource(++index)->excelData.name, c.title) << c.kind;
  // 16 is the index of the last case, whose text asks for more than its kind gives.
  EXPECT_TRUE(app.Logged("*** Error DataQuest_Achievement.GetQuestStr: 16"));
  // A number passed in takes the place of the row's require; -1 keeps the row's own 30.
  EXPECT_EQ(quests.GetResource(1)->GetChallengeMissionName(50), "50");
  EXPECT_EQ(quests.GetResource(1)->GetChallengeMissionName(-1), "30");
}

TEST(QuestTables, QuestsAreFoundByWhatTheyAsk) {
  // The last row repeats index 1 under another category, to show that such a row joins no search
  // by category.
  const TableFile file("DataQuest_Achievement", R"([
      {"index":1,"type":90,"category":890,"flow":1,"require":10},{"index":2,"type":90,"category":890,"flow":2,"value0":5},
      {"index":3,"type":90,"category":890,"flow":2,"value0":6},{"index":4,"type":10,"category":7,"flow":1},
      {"index":1,"type":10,"category":7,"flow":9}])");
  DataQuest_Achievement& quests = *DataQuest_Achievement::Instance();
  const auto number = [](const DataQuest_Achievement::Row& row) { return row ? row->excelData.index : 0; };
  // Rows 2 and 3 both have flow 2, and the first of them is returned.
  EXPECT_EQ(number(quests.GetResourceByCategory(90, 890, 2)), 2);
  // With four arguments the third is value0 and the fourth the flow, which tells row 3 from row 2.
  EXPECT_EQ(number(quests.GetResourceByCategory(90, 890, 6, 2)), 3);
  EXPECT_EQ(number(quests.GetResourceByCategory(10, 890, 2)), 0);
  EXPECT_EQ(number(quests.GetResourceByCategory(10, 7, 9)), 0) << "a repeated number is in no category";
  EXPECT_EQ(number(quests.GetResourceByRequire(890, 10)), 1);
  EXPECT_EQ(number(quests.GetResource(7, 4)), 4);
  // Index 1 exists, but under category 890, so asking for it within 7 finds nothing.
  EXPECT_EQ(number(quests.GetResource(7, 1)), 0);
  EXPECT_EQ(quests.GetResEnumerator(890).Count(), 3);
  // Four and not five, since the repeated index 1 isn't counted.
  EXPECT_EQ(quests.GetResEnumerator(1).Count(), 4) << "all when there is no such category";
}

TEST(QuestTables, TheLastActIsOneOfTheRowsInUse) {
  DataQuest_MainQuest& acts = *DataQuest_MainQuest::Instance();
  // Going from 3 down to 1 matters: a highest act remembered from the first file would still be 3
  // in the second round.
  for (const int act : {3, 1}) {  // the second file is that of another region
    const TableFile file("DataQuest_MainQuest", R"([{"Act":)" + std::to_string(act) + R"(,"Step":2}])");
    EXPECT_TRUE(acts.GetResource(act, 2));
    EXPECT_EQ(acts.GetLastAct(), act);
  }
}

TEST(QuestTables, TutorialsKeepTheirFrames) {
  Harness app;
  UtilFunction::IsDebugLog = true;
  const TableFile texts("MessageData_StringTable", R"([{"StringKey":"12","English":"Tap here"}])");
  // Rows with the same tm_index are the frames of one tutorial. beforeMethod comes in three
  // shapes, a single object, an array and an object with a list, and once as JSON that is cut off.
  const TableFile file("DataQuest_Tutorial", R"([
      {"tm_index":1,"sceneName":"A","text_Description":"12","beforeMethod":"{\"method\":\"m\",\"nValue\":3}"},
      {"tm_index":1,"sceneName":"A","text_Description":"plain","tm_save":"5/ 6,x,","scene_Shortcut":"{\"method\":\"go\"}"},
      {"tm_index":1,"sceneName":"B"},{"tm_index":2,"tm_save":"x","beforeMethod":"[{\"method\":\"a\"},{\"method\":\"b\"}]"},
      {"tm_index":3,"beforeMethod":"{\"list\":[{\"method\":\"a\"}]}"},{"tm_index":4,"beforeMethod":"{\"meth"}])");
  DataQuest_Tutorial& tutorials = *DataQuest_Tutorial::Instance();
  const auto first = tutorials.GetResource(1);
  ASSERT_EQ(first->size(), 2u);
  // Frames are numbered from 0 in file order. The third row with index 1 belongs to scene B, so it
  // is logged as a duplicate and not added.
  EXPECT_EQ((*first)[1]->tm_frame, 1);
  // A description that is a message key is replaced by its text; other words, as in the next
  // frame, stay.
  EXPECT_EQ((*first)[0]->excelData.text_Description, "Tap here");
  EXPECT_EQ((*first)[1]->excelData.text_Description, "plain");
  EXPECT_EQ((*first)[0]->listBeforeMethod.at(0).nValue, 3);
  EXPECT_EQ((*first)[1]->shortcutData->method, "go");
  // tm_save is split at slashes and commas and the blanks are dropped. The x is logged and left
  // out, and the empty piece after the last comma adds nothing.
  EXPECT_THAT((*first)[0]->listSaveData, ElementsAre(5, 6));
  EXPECT_TRUE(app.Logged("str_split=x"));
  EXPECT_TRUE(app.Logged("duplicate [2] IndexKey=1")) << "a frame in another scene";
  // A tm_save without one usable number leaves the list empty, while tutorial 3, which has no
  // tm_save, saves its own index.
  EXPECT_TRUE((*tutorials.GetResource(2))[0]->listSaveData.empty());
  EXPECT_EQ((*tutorials.GetResource(2))[0]->listBeforeMethod.size(), 2u);
  EXPECT_THAT((*tutorials.GetResource(3))[0]->listSaveData, ElementsAre(3));
  EXPECT_EQ((*tutorials.GetResource(3))[0]->listBeforeMethod.size(), 1u);
  // JSON that can't be read costs the frame its methods, but the frame itself stays and the log
  // shows the text.
  EXPECT_TRUE((*tutorials.GetResource(4))[0]->listBeforeMethod.empty());
  EXPECT_TRUE(app.Logged("beforeMethod={\"meth"));
  EXPECT_FALSE(tutorials.GetResource(5));
  UtilFunction::IsDebugLog = false;
}

TEST(QuestTables, TheBookLaysOutItsHeroes) {
  std::string rows;
  int id = 0;
  // Appends the given number of heroes to one group in one half of the book, with IDs that run on
  // across the calls.
  const auto add = [&](int half, int group, int heroes) {
    for (; heroes > 0; --heroes) {
      rows += std::string(rows.empty() ? "" : ",") + R"({"CollectionID":)" + std::to_string(++id) +
              R"(,"CollectionRow":)" + std::to_string(half) + R"(,"CollectionGroupName":)" + std::to_string(group) +
              "}";
    }
  };
  add(0, 10, 7);
  add(2, 10, 1);  // there is no such half
  add(1, 30, 3);
  add(0, 20, 2);
  const TableFile texts("MessageData_StringTable",
                        R"([{"StringKey":"10","English":"A"},{"StringKey":"20","English":"B"},
      {"StringKey":"30","English":"C"}])");
  const TableFile file("DataMain_Collection", "[" + rows + "]");
  DataMain_Collection& book = *DataMain_Collection::Instance();
  std::string pages;
  // The first page without data ends the loop, so the string also shows where the book ends.
  for (int page = 0; const auto data = book.GetBookData(page); ++page) {
    // Each half is written as - when it is missing, as the group's name on a title page, and
    // otherwise as its number of heroes.
    for (const auto& half : data->rowDatas)
      pages += !half ? "-" : half->groupName.empty() ? std::to_string(half->listHeroBook.size()) : half->groupName;
    pages += ' ';
  }
  // Each half runs on by itself: a group opens with a title page and then shows up to five heroes
  // a page. On the left, A's seven heroes take pages of 5 and 2, then come B and its 2; on the
  // right, C and its 3 are done after two pages. The hero in half 2 appears nowhere.
  EXPECT_EQ(pages, "AC 53 2- B- 2- ");
  EXPECT_EQ(book.GetCollectionListCount(), 5);
}

TEST(QuestTables, ForbiddenWordsAreFoundWithinTexts) {
  const TableFile file("DataMain_Forbiddenmsg",
                       R"([{"Forbiddenid":""},{"Forbiddenid":"***"},{"Forbiddenid":"abc"},{"Forbiddenid":"bc"},
                           {"Forbiddenid":"Upper"}])");
  DataMain_Forbiddenmsg& words = *DataMain_Forbiddenmsg::Instance();
  struct Case {
    const char *text, *word;
  };
  // The text is put in lower case but the listed words aren't, so ABC is found as abc while Upper
  // can't match even itself. abc wins over bc because it stands first in the file. The empty entry
  // and the one of asterisks are passed over; otherwise the empty one would be found in any text.
  for (const Case& c : {Case{"xABCx", "abc"}, {"xbcx", "bc"}, {"xyz", ""}, {"****", ""}, {"", ""}, {"Upper", ""}})
    EXPECT_EQ(words.GetForbiddenid(c.text), c.word) << c.text;
}

TEST(QuestTables, SummonsTakeTurnsByTheClock) {
  // The three regions hold the same values, so the result doesn't depend on which one is set.
  const TableFile config("DataMain_Config", R"([
      {"IndexKey":"c_soul_gacha_start_time","config_kr":1000,"config_jp":1000,"config_tw":1000},
      {"IndexKey":"c_soul_gacha_rotation_time","config_kr":100,"config_jp":100,"config_tw":100}])");
  const TableFile file("DataMain_SummonRotation", R"([{"ID":7,"Order":0},{"ID":7,"Order":1},{"ID":7,"Order":2}])");
  DataMain_SummonRotation& rotation = *DataMain_SummonRotation::Instance();
  struct Case {
    int now, order, left;
  };
  // A turn lasts 100 from 1000 on, and three turns make a round: at 1100 the order is 1, at 1300
  // it is 0 again. Before the start, 999 still counts as turn 0 with 1 left, while 900 is a full
  // turn earlier and wraps round to order 2.
  for (const Case& c : {Case{1000, 0, 100}, {1099, 0, 1}, {1100, 1, 100}, {1300, 0, 100}, {999, 0, 1}, {900, 2, 100}}) {
    Clock::SetUtc(c.now);
    EXPECT_EQ(rotation.GetOrderNumber(7), c.order) << c.now;
    EXPECT_EQ(rotation.GetRemainTime(), c.left) << c.now;
    // Three rows share ID 7, and the lookup gives the one whose turn it is.
    EXPECT_EQ(rotation.GetResource(7)->excelData.Order, c.order);
  }
}

TEST(QuestTables, LoadingTipsAreDrawnByWeight) {
  const TableFile file("DataMain_Loading", R"([{"mode":1,"index":1,"Probability":1000},
      {"mode":1,"index":2,"Probability":3000},{"mode":1,"index":3},{"mode":2,"index":1}])");
  // A fixed seed makes the draws the same in each run.
  Random::Seed(1);
  std::array<int, 4> drawn{};
  for (int i = 0; i < 10000; ++i)
    ++drawn[static_cast<std::size_t>(DataMain_Loading::Instance()->GetRandomResource(1)->excelData.index)];
  // Weights are parts of 10000. The rows of mode 1 add up to 4000, and the other 6000 go to the
  // first, which makes 1000 + 6000 = 7000. The third row has no weight and is never drawn.
  EXPECT_NEAR(drawn[1], 7000, 200) << "the first also takes what the others leave over";
  EXPECT_NEAR(drawn[2], 3000, 200);
  EXPECT_EQ(drawn[3], 0);
  // The sole row of mode 2 has no weight either, but being the first it takes the whole rest. Mode
  // 3 has no rows and gives null.
  EXPECT_TRUE(DataMain_Loading::Instance()->GetRandomResource(2));
  EXPECT_FALSE(DataMain_Loading::Instance()->GetRandomResource(3));
}
