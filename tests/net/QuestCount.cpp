/*
 * Tests how events in the game become quest counters, and how counters become rewards to claim. A
 * call such as AddQuestValueData finds the quests that ask for its category and values and raises
 * the daily, weekly or once counters. GetQuestCount then compares counters with requirements and
 * fills Net::questCounts and dCompleteQuestDatas. These are global, as is the account in UserData,
 * so the fixture resets the results, and tests that need particular quests replace the quest
 * table. A counter is named by a key of five numbers, beginning with category, special key and
 * value0.
 */
#include "net/requests/QuestCount.h"

#include <gmock/gmock.h>

#include "core/settings/Region.h"
#include "data/item/DataItem_Item_SetData.h"
#include "data/stage/DataStage_AreaBase.h"
#include "net/EmptyAccount.h"
#include "net/records/Account.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Missions.h"
#include "net/records/ServerEvents.h"
#include "net/records/StageProgress.h"
#include "net/requests/Rune.h"
#include "support/Harness.h"
#include "support/TableFile.h"

using NetworkModule::UserData;

namespace QuestCountTests {
using enum _tagQUESTCATEGORY;
std::string Print(const QuestValueDatas& values) {
  std::string text;
  for (const auto& [key, value] : values.Datas) text += Format("{0}={1} ", key, value->Count);
  return text;
}
std::string Counters() {
  return "daily " + Print(*UserData::dDailyQuestValueDatas) + "weekly " + Print(*UserData::dWeeklyQuestValueDatas) +
         "once " + Print(*UserData::dOnceQuestValueDatas);
}
// Files the quest as done: quest 1 under type 0, all others under 10, even those of type 4.
void Finish(std::int32_t quest) {
  const auto done = Make<QuestData>();
  done->QuestIndex = quest;
  Net::ProgressOf(quest == 1 ? 0 : 10).done.SetData(done);
}
void Begin(_tagGMEVENT_TYPE type) {
  const auto event = Make<GMEventData>();
  event->nType = type;
  event->nStartDate = EmptyAccount::now - 10;
  event->nEndDate = EmptyAccount::now + 10;
  UserData::lGMEventDatas->Datas.push_back(event);
}
// The slot doubles as ISN, so the runes of one hero get different ones.
Ptr<RuneData> Rune(std::int32_t slot, std::int32_t item, std::int32_t level) {
  const auto rune = Make<RuneData>();
  rune->ISN = slot;
  rune->ItemID = item;
  rune->RuneSlot = slot;
  rune->RuneLevel = level;
  return rune;
}

struct QuestCount : testing::Test {
  const Harness app;  // a region is a setting
  const EmptyAccount account;
  const ConfigValues guildIsLocked{{"c_lock_guild", 1}};
  const TableFile levels{"DataMain_PlayerLv", R"([{"Level":1,"Exp":0},{"Level":2,"Exp":100}])"};

  // The results are statics and would carry over from the test before. The region is set because
  // guild quests depend on it.
  QuestCount() {
    UtilFunction::SetRegion_Server("kr");
    Net::questCounts = {};
    Net::dCompleteQuestDatas.Datas.Clear();
  }
};

TEST_F(QuestCount, CountsWhatQuestsAskFor) {
  // The type decides the counter: type 0 goes to daily, 20 to weekly, 4 and 10 to once.
  const TableFile quests("DataQuest_Achievement", R"([
      {"index":1,"type":0,"category":500},{"index":2,"type":0,"category":500},
      {"index":3,"type":10,"category":500,"category_special_key":5},{"index":4,"type":20,"category":500},
      {"index":5,"type":1,"category":500},
      {"index":11,"type":10,"category":140,"value0":7},{"index":12,"type":10,"category":141,"value_high":5},
      {"index":13,"type":10,"category":142,"event_check":15},
      {"index":14,"type":10,"category":143,"quest_check_type":1,"lv_limit":2},
      {"index":15,"type":10,"category":144,"quest_check_type":1,"pre_quest_condition1":11},
      {"index":16,"type":4,"category":145,"quest_check_type":1},{"index":17,"type":4,"category":145,"quest_check_type":1,
       "value1":1}])");
  // The account stands at act 1, step 1, whose one quest is 16. Quest 17 asks for a value1 of 1
  // but is not part of the step, so a count with that value raises nothing.
  const TableFile steps("DataQuest_MainQuest", R"([{"Act":1,"Step":1,"QuestIndex1":16}])");
  struct Case {
    const char* name;
    _tagQUESTCATEGORY category;
    std::int32_t value0, value1, valueHigh;
    void (*before)();
    const char* counters;
  };
  const auto nothing = [] {};
  // Where a counter is expected it holds 3, from the two calls with 2 and 1 below. Quests 1 and 2
  // share the key 500|0|0|0|0, which rises once for each call; raised once for each quest it would
  // be 6.
  const Case cases[] = {
      {"two quests share a counter, a special key has its own", SILVER_GET_TOTAL, 0, 0, 0, nothing,
       "daily 500|0|0|0|0=3 weekly once 500|5|0|0|0=3 "},
      {"quests of a guild need one", SILVER_GET_TOTAL, 0, 0, 0, [] { UserData::sCharacterData->GuildSN = 1; },
       "daily 500|0|0|0|0=3 weekly 500|0|0|0|0=3 once 500|5|0|0|0=3 "},
      {"and are switched off elsewhere", SILVER_GET_TOTAL, 0, 0, 0,
       [] {
         // The lock c_lock_guild is 1 in all cases, yet with region kr the guild quest counts;
         // with jp it does not.
         UserData::sCharacterData->GuildSN = 1;
         UtilFunction::SetRegion_Server("jp");
       },
       "daily 500|0|0|0|0=3 weekly once 500|5|0|0|0=3 "},
      {"the value asked for", HERO_LEVELUP_COUNT, 7, 0, 0, nothing, "daily weekly once 140|0|7|0|0=3 "},
      {"another value", HERO_LEVELUP_COUNT, 0, 0, 0, nothing, "daily weekly once "},
      {"high enough", HERO_MAXLEVEL, 0, 0, 5, nothing, "daily weekly once 141|0|0|0|0=3 "},
      {"not high enough", HERO_MAXLEVEL, 0, 0, 4, nothing, "daily weekly once "},
      {"no event runs", HERO_LEVELUP_BY_EXPFAIRY, 0, 0, 0, nothing, "daily weekly once "},
      {"its event runs", HERO_LEVELUP_BY_EXPFAIRY, 0, 0, 0, [] { Begin(_tagGMEVENT_TYPE::EVENTPAGE_CAPSULEMACHINE); },
       "daily weekly once 142|0|0|0|0=3 "},
      {"the level is too low", HERO_GRADEUP_STARGRADE, 0, 0, 0, nothing, "daily weekly once "},
      {"the level is reached", HERO_GRADEUP_STARGRADE, 0, 0, 0, [] { UserData::sCharacterData->PlayerExp = 100; },
       "daily weekly once 143|0|0|0|0=3 "},
      {"the quest before it is open", HERO_GRADEUP_TOTAL, 0, 0, 0, nothing, "daily weekly once "},
      {"the quest before it is done", HERO_GRADEUP_TOTAL, 0, 0, 0, [] { Finish(11); },
       "daily weekly once 144|0|0|0|0=3 "},
      {"of the step of the main quest", HERO_AWAKEN, 0, 0, 0, nothing, "daily weekly once 145|0|0|0|0=3 "},
      {"of another step", HERO_AWAKEN, 0, 1, 0, nothing, "daily weekly once "},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.name);
    UserData::ClearUserKey();
    UserData::dWeeklyQuestValueDatas->Datas.Clear();
    // Undoes the jp case. It has to stand ahead of before(), which may change the region again.
    UtilFunction::SetRegion_Server("kr");
    c.before();
    Net::AddQuestValueData(c.category, c.value0, c.value1, 0, 2, c.valueHigh);
    Net::AddQuestValueData(c.category, c.value0, c.value1, 0, 1, c.valueHigh);
    EXPECT_EQ(Counters(), c.counters);
  }
}

TEST_F(QuestCount, LevelsOnlyRiseUnlessTheyMayFall) {
  const TableFile quests("DataQuest_Achievement", R"([{"index":1,"type":10,"category":2042}])");
  // Sets a level instead of adding to it, and gives back what the counter then holds. After 7 a
  // count of 5 leaves 7, unless mayFall is true, when it becomes 5.
  const auto after = [](std::int32_t count, bool mayFall) {
    Net::SetQuestValueData(HERO_LEVELUP, 0, 0, 0, count, 0, mayFall);
    return UserData::dOnceQuestValueDatas->GetData("2042|0|0|0|0")->Count;
  };
  EXPECT_EQ(after(7, false), 7);
  EXPECT_EQ(after(5, false), 7);
  EXPECT_EQ(after(5, true), 5);
}

TEST_F(QuestCount, CrystalsCountWhileTheCapsuleMachineStands) {
  // Crystals spent before the event are not made up for: the total below is 30, not 60.
  Net::AddCrystalUseQuestValueData(30);
  EXPECT_EQ(Counters(), "daily weekly once ");
  Begin(_tagGMEVENT_TYPE::EVENTPAGE_CAPSULEMACHINE);
  Net::AddCrystalUseQuestValueData(30);
  EXPECT_EQ(Counters(), "daily weekly once 2032|0|0|0|0=30 ");
}

TEST_F(QuestCount, RunesCountWhenAllOfAHeroAreHighEnough) {
  const TableFile items("DataItem_Item", R"([{"index":400,"type":2,"star":6},{"index":401,"type":2,"star":4}])");
  // All seven categories are asked for, so those missing from the last expectation are missing
  // because of the runes.
  const TableFile quests("DataQuest_Achievement", R"([
      {"index":1,"type":10,"category":454},{"index":2,"type":10,"category":455},{"index":3,"type":10,"category":456},
      {"index":4,"type":10,"category":457},{"index":5,"type":10,"category":460},{"index":6,"type":10,"category":461},
      {"index":7,"type":10,"category":462}])");
  HeroData hero;
  for (std::int32_t slot = 1; slot <= 5; ++slot) hero.dRuneDatas->SetData(Rune(slot, 400, 15));
  Net::AddRuneQuestValueData(hero);
  EXPECT_EQ(Counters(), "daily weekly once ");
  // Five runes of star 6 and level 15 counted for nothing, as a hero needs all six. The sixth is
  // the weakest, with star 4 and level 12, and it keeps 456, 457 and 462 from counting.
  hero.dRuneDatas->SetData(Rune(6, 401, 12));
  Net::AddRuneQuestValueData(hero);
  EXPECT_EQ(Counters(), "daily weekly once 454|0|0|0|0=6 455|0|0|0|0=6 460|0|0|0|0=3 461|0|0|0|0=3 ");
}

TEST_F(QuestCount, WornRunesAreReportedAsFarAsQuestsAsk) {
  const TableFile quests("DataQuest_Achievement", R"([
      {"index":1,"type":10,"category":411,"require":6},{"index":2,"type":10,"category":413,"require":3},
      {"index":3,"type":10,"category":414,"require":3},{"index":4,"type":10,"category":440,"require":3},
      {"index":5,"type":10,"category":451,"value0":7,"require":2},
      {"index":6,"type":10,"category":451,"value0":9,"require":2}])");
  const TableFile items("DataItem_Item", R"([{"index":103,"star":3},{"index":104,"star":4},{"index":105,"star":5},
      {"index":106,"star":6}])");
  const auto wearer = Make<HeroData>(), other = Make<HeroData>();
  other->HSN = 1;
  std::int32_t slot = 0;
  // The stars are 3, 4, 4, 5, 6 and 6: three runes have at least five, two have six. So 413 is
  // reported with 3, while 414, which also asks for 3, is absent.
  for (const std::int32_t item : {103, 104, 104, 105, 106, 106}) {
    const Ptr<RuneData> rune = Rune(++slot, item, 0);
    rune->FindBaseData();
    wearer->dRuneDatas->SetData(rune);
  }
  const auto seven = Make<DataItem_Item_SetDataRow>(), nine = Make<DataItem_Item_SetDataRow>();
  seven->excelData.set_index = 7;
  nine->excelData.set_index = 9;
  // Set 7 is listed twice, and quest 5 asks for two. Set 9 is listed once, for the other hero, so
  // quest 6 is not reported.
  wearer->listRuneSet = {seven, seven};
  other->listRuneSet = {nine};
  UserData::dHeroDatas->Datas.Set(0, wearer);
  UserData::dHeroDatas->Datas.Set(1, other);
  EXPECT_EQ(Print(Net::RuneEquipValues(*wearer)), "440|0|0|0|0=3 451|0|7|0|0=2 411|0|0|0|0=6 413|0|0|0|0=3 ");
}

TEST_F(QuestCount, TheRecountFindsRewardsThatWait) {
  const TableFile quests("DataQuest_Achievement", R"([
      {"index":1,"type":0,"category":500,"require":5,"reveal":1},{"index":2,"type":0,"category":500,"require":9,"reveal":1},
      {"index":3,"type":0,"category":800,"require":1,"reveal":1},{"index":4,"type":0,"category":500,"require":1},
      {"index":11,"type":4,"category":140,"require":9,"reveal":1},{"index":12,"type":4,"category":141,"require":1,"reveal":1},
      {"index":21,"type":5,"category":140,"require":1,"reveal":1},{"index":22,"type":9,"category":141,"require":1,"reveal":1},
      {"index":31,"type":80,"category":202,"value0":101,"require":3,"reveal":1},
      {"index":41,"type":50,"category":120,"require":1,"reveal":1},{"index":42,"type":50,"category":121,"require":1,"reveal":1},
      {"index":51,"type":1,"category":901,"require":1,"reveal":1},{"index":52,"type":1,"category":4016,"require":1,"reveal":1},
      {"index":61,"type":10,"category":141,"require":1,"event_check":72}])");
  const TableFile steps("DataQuest_MainQuest", R"([{"Act":1,"Step":1,"QuestIndex1":11,"QuestIndex2":12}])");
  const TableFile stages("DataStage_StageBase", R"([{"Index":100101,"area":101}])");
  // With 500 at 5, quest 1, which requires 5, is reached and quest 2, which requires 9, is not.
  for (const char* key : {"500|0|0|0|0", "800|0|0|0|0"}) UserData::dDailyQuestValueDatas->SetData(key, 5);
  for (const char* key : {"141|0|0|0|0", "120|0|0|0|0", "121|0|0|0|0"}) UserData::dOnceQuestValueDatas->SetData(key, 3);
  Begin(_tagGMEVENT_TYPE::EVENTPAGE_DRAVEL_PASS);
  UserData::sCharacterData->StageClear = 101101;  // of a harder level: it opens no guide quest
  const std::int32_t opensRuneDungeons = DataStage_AreaBase::Instance()->GetResource(20000)->excelData.prev_stage;
  // The first clear brings the 3 stars that quest 31 asks for in area 101. The second stage is
  // read from the area table, so the test follows whatever stage is named there.
  for (const auto& [stage, stars] : {std::pair{100101, 3}, {opensRuneDungeons, 0}}) {
    const auto clear = Make<StageClearGrade>();
    clear->nStageIndex = stage;
    clear->nTotalStar = stars;
    UserData::dStageClearGrades->SetData(clear);
  }
  for (const std::int32_t quest : {41, 42}) {
    const auto mission = Make<ChallengeMissionData>();
    mission->nSlot = mission->nQuestIndex = quest;
    // A mission has a requirement of its own beside the one in the quest's row. Both counters are
    // at 3, which meets the 3 of mission 41 but not the 10 of 42, so type 50 has one reward to
    // claim.
    mission->nRequire = quest == 41 ? 3 : 10;
    UserData::dChallengeMissionDatas->Datas.Set(quest, mission);
  }

  Net::GetQuestCount();
  EXPECT_EQ(Net::GetQuestTotalCount(0), 2);  // neither the quest of quests nor the hidden one
  EXPECT_EQ(Net::GetQuestClearCount(0), 2);  // but the quest of quests can be claimed
  EXPECT_EQ(Net::GetQuestClearCount(4), 1);
  // Quest 12 is second in the step, but its counter is filled and that of 11 is not, so the one
  // that can be claimed is shown first.
  EXPECT_EQ(Net::questCounts.CurMainQuestIndex, 12);
  // The counter of quest 22 would be high enough, yet 21 is the current one and has nothing to
  // claim.
  EXPECT_EQ(Net::questCounts.CurGuideQuestIndex, 21);
  EXPECT_EQ(Net::questCounts.ClearGuideQuestIndex, 0);
  EXPECT_EQ(Net::GetStageQuestClearCount(101), 1);
  EXPECT_EQ(Net::GetQuestClearCount(50), 1);
  EXPECT_EQ(Net::GetQuestClearCount(1), 1);  // the offer was not bought
  EXPECT_EQ(Net::questCounts.nTotalLevelupPackQuest[0], 1);
  EXPECT_EQ(Net::questCounts.nDravelPassQuestClearCount, 1);
  std::vector<std::int32_t> announced;
  for (const auto& [index, quest] : Net::dCompleteQuestDatas.Datas) announced.push_back(index);
  // Quest 42 is among them: its row requires 1 and the counter has 3, whereas the clear count
  // above went by the mission's 10. Quests 3 and 31 can be claimed but are not announced.
  EXPECT_THAT(announced, testing::ElementsAre(1, 12, 41, 42, 61));

  Finish(1);
  for (const std::int32_t quest : {11, 12, 61}) Finish(quest);
  // The recount starts afresh instead of adding up: with quest 1 claimed, type 0 falls from two
  // rewards to one, that of quest 3.
  Net::GetQuestCount();
  EXPECT_EQ(Net::GetQuestFinishCount(0), 1);
  EXPECT_EQ(Net::GetQuestClearCount(0), 1);
  EXPECT_EQ(Net::GetQuestClearCount(4), 1);  // the reward of the step
  EXPECT_EQ(Net::questCounts.CurMainQuestIndex, 0);
  EXPECT_EQ(Net::questCounts.nDravelPassQuestClearCount, 0);
}

TEST_F(QuestCount, TheSeasonPassRisesWithItsPoints) {
  const TableFile pass("DataItem_event_Pass",
                       R"([{"pass_level":1,"pass_need_exp":10},{"pass_level":2,"pass_need_exp":30}])");
  const TableFile items("DataItem_Item", R"([{"index":909023}])");
  const auto points = Make<InventoryData>();
  points->ISN = 1;
  points->ItemID = 909023;
  // The points needed are totals, not steps from one level to the next: 30 reach level 2, where 10
  // + 30 would take 40. Points beyond the last row change nothing.
  for (const auto& [amount, level] : {std::pair{9, 0}, {10, 1}, {29, 1}, {30, 2}, {99, 2}}) {
    points->Amount = amount;
    UserData::dInventoryDatas->Datas.Set(1, points);
    EXPECT_EQ(Net::GetDravelPassLevel(), level) << amount;
  }
}
}  // namespace QuestCountTests
