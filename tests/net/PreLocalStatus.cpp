/*
 * Drives the one global SelectStageInfo over small replaced data tables. Choosing a stage fills in
 * its round and map, fight settings and player notes go to the saved preferences, and a series of
 * repeated battles is moved on by UpdateRepeatWarStatus and judged by CheckAutoRepeatWarStatus. As
 * the tests share the object, the fixture empties it before and after each of them. What was saved
 * is read back from the object or from the stored JSON list.
 */
#include "net/session/PreLocalStatus.h"

#include <gmock/gmock.h>

#include "core/JsonHelper.h"
#include "core/Upward.h"
#include "core/settings/UserPrefs.h"
#include "net/records/Inventory.h"
#include "net/records/Tower.h"
#include "net/session/UserData.h"
#include "support/Harness.h"
#include "support/TableFile.h"
#include "ui/stack/RvSceneManager.h"

using NetworkModule::UserData;
using testing::ElementsAre;
using Status = _tagREPEATWAR_STATUS_TYPE;

/// Notes the popup that was to open.
class NotedPopup : public RvSceneManager {
 public:
  // Keeps the last call and shows nothing. When no popup opens, the earlier name and payload stay.
  void PopUp(const std::string& sceneName, Value data, RvCallBackDelegate, RvCallBackDelegate, RvController*) override {
    name = sceneName;
    payload = std::move(data);
  }
  std::string name;
  Value payload;
};
REGISTER_COMPONENT(NotedPopup);

namespace {
class SelectStageInfoTest : public testing::Test {
 public:
  SelectStageInfoTest() {
    UserData::ClearUserKey();
    selected = {};
  }
  // The body runs before the members are destroyed, so the global gives up its table row while the
  // tables still exist.
  ~SelectStageInfoTest() override { selected = {}; }
  Harness app;
  // Both the upper limit of nSaveAutoCount and its value when nothing has been saved.
  ConfigValues config{{"c_battle_repeat_max_count", 30}};
  TableFile stages{"DataStage_StageBase", R"([
      {"Index":100101,"area":1,"roundgroup_id":5},{"Index":200101,"area":201,"roundgroup_id":6},
      {"Index":300101,"area":301},{"Index":500101,"area":50001},{"Index":500105,"area":50001},
      {"Index":600100,"area":600},{"Index":700100,"area":700},{"Index":800101,"area":999}])"};
  TableFile areas{"DataStage_AreaBase", R"([
      {"area_index":1,"mode":1,"areaname":"March"},{"area_index":201,"mode":2,"areaname":"Rune hall"},
      {"area_index":301,"mode":9},{"area_index":50001,"mode":5,"start_stage":50000,"start_stage_vol":100},
      {"area_index":600,"mode":10},{"area_index":700,"mode":7}])"};
  TableFile rounds{"DataStage_Roundgroup", R"([
      {"roundgroup_Index":5,"roundgroup_round":1,"map_id":101,"map_theme":3},
      {"roundgroup_Index":6,"roundgroup_round":2,"map_id":102,"map_theme":4}])"};
  PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
};
}  // namespace

TEST_F(SelectStageInfoTest, FindsTheMapOfTheFirstRound) {
  struct Case {
    std::int32_t stage, round, theme, map;
    const char* key;
  };
  // Group 5 has a row for round 1, which gives theme 3, map 101 and a key of the group in six
  // digits and the round in two. Group 6 has just a round 2, so only its id is taken over. The
  // full stage is chosen between the others so that values left over from it would show.
  for (const Case& test : {Case{100101, 5, 3, 101, "000005_01"},
                           {200101, 6, 0, 0, ""},
                           {100101, 5, 3, 101, "000005_01"},
                           {0, 0, 0, 0, ""},
                           {100101, 5, 3, 101, "000005_01"},
                           {123456, 0, 0, 0, ""}}) {
    selected.nStageIndex(test.stage);
    EXPECT_EQ(selected.tableStageBase != nullptr, test.round > 0) << test.stage;
    EXPECT_EQ(selected.choice_RoundId, test.round) << test.stage;
    EXPECT_EQ(selected.choice_MapTheme, test.theme) << test.stage;
    EXPECT_EQ(selected.choice_MapItemId, test.map) << test.stage;
    EXPECT_EQ(selected.choice_RoundKey, test.key) << test.stage;
  }
  // A mark set by hand: had the setter looked the stage up again, the 8 would be gone.
  selected.choice_MapTheme = 8;
  selected.nStageIndex(123456);  // the same: stays
  EXPECT_EQ(selected.choice_MapTheme, 8);
  EXPECT_EQ(Upward().SelectedStage(), 123456);
  Upward().ResetSessionState();
  EXPECT_EQ(selected.nStageIndex(), 0);
}

TEST_F(SelectStageInfoTest, KeepsHowHeroesFightByKindOfArea) {
  struct Case {
    std::int32_t stage, key, target, percent;
  };
  // The key the settings are filed under is not simply the area: 201 keeps its number, while area
  // 600 gives 60000 and area 700, of mode 7, gives 7. Before the first save under a key the
  // percentage reads 75.
  for (const Case& test : {Case{100101, 1, 2, 40}, {200101, 201, 1, 50}, {600100, 60000, 0, 60}, {700100, 7, 0, 70}}) {
    selected.nStageIndex(test.stage);
    EXPECT_EQ(selected.GetIngameSetting_UseSkillHPPecent(), 75);
    EXPECT_EQ(selected.GetIngameSettingKey(), test.key);
    // The last two cases save target 1 and read back 0.
    EXPECT_TRUE(selected.SaveIngameSetting(std::max(1, test.target), test.percent));
    EXPECT_EQ(selected.GetIngameSetting_Target(), test.target) << "against players there is no choice";
    EXPECT_EQ(selected.GetIngameSetting_UseSkillHPPecent(), test.percent);
  }
  // Its area 999 has no row in the area table, so saving is refused and the list below stays at
  // four entries.
  selected.nStageIndex(800101);  // without an area
  EXPECT_FALSE(selected.SaveIngameSetting(1, 1));
  EXPECT_EQ(selected.GetIngameSetting_Target(), 0);
  EXPECT_EQ(selected.GetIngameSettingAreaName(), "");
  selected.nStageIndex(200101);
  EXPECT_EQ(selected.GetIngameSettingAreaName(), "Rune hall");

  std::vector<IngameSettingData> saved;
  UtilFunction::LoadJsonList(GameUserData::Setting::UserPrefs_IngameSetting, saved);
  ASSERT_EQ(saved.size(), 4u);
  EXPECT_EQ(saved[1].nKey, 201);
  EXPECT_EQ(saved[1].nUseSkillHPPecent, 50);
}

TEST_F(SelectStageInfoTest, SavesWhatThePlayerHasDoneOnce) {
  EXPECT_TRUE(selected.SaveReportHackUser(7));
  EXPECT_FALSE(selected.SaveReportHackUser(7));
  EXPECT_TRUE(selected.SaveReportHackUser(5));
  EXPECT_TRUE(selected.checkReportHackUser(5));
  EXPECT_FALSE(selected.checkReportHackUser(6));
  std::vector<std::int32_t> saved;
  UtilFunction::LoadJsonIntList(GameUserData::Setting::UserPrefs_ReportHackUser, saved);
  EXPECT_THAT(saved, ElementsAre(7, 5));
  // Stage 0 is not kept: the check right after the save still says no.
  selected.SaveBossIntroSkipStageIndex(0);
  EXPECT_FALSE(selected.checkBossIntroSkipStageIndex(0));
}

TEST_F(SelectStageInfoTest, LoadsRepeatedBattlesWithinTheirLimits) {
  struct Case {
    std::int32_t count, floor, countLoaded, floorLoaded;
  };
  AutoWarSettingData& settings = selected.sRepeatWarSettingData;
  selected.LoadAutoWarSetting();
  EXPECT_EQ(settings.nSaveAutoCount, 30);
  EXPECT_EQ(settings.nGetHeroPieceCount, 100);
  EXPECT_EQ(settings.nSaveTowerModeFloorAutoCount, 1);
  // After saving and loading, the numbers are within range: 50 battles become the configured 30
  // and floor 250 becomes 100, zeros become 1, while 12 and 40 pass.
  for (const Case& test : {Case{50, 250, 30, 100}, {0, 0, 1, 1}, {12, 40, 12, 40}}) {
    EXPECT_TRUE(selected.SaveAutoWarSetting(test.count, 2, 0, 3, 4, 5, 6, 7, test.floor, 8, 9));
    // Emptied so that what is compared comes from the stored settings.
    settings = {};
    selected.LoadAutoWarSetting();
    EXPECT_EQ(settings.nSaveAutoCount, test.countLoaded);
    EXPECT_EQ(settings.nSaveTowerModeFloorAutoCount, test.floorLoaded);
  }
  // Nine different values, so two fields exchanged between saving and loading would show. The 0 is
  // kept, not raised to 1.
  EXPECT_THAT(
      (std::vector{settings.nMaxLevelStopType, settings.nLoseStopStatus, settings.nRiftAlarm, settings.nOpenRiftStop,
                   settings.nEndRepeatWarAlarm, settings.nGetHeroPieceOn, settings.nGetHeroPieceCount,
                   settings.nTowerModeDeckType, settings.nTowerModeLoseStopStatus}),
      ElementsAre(2, 0, 3, 4, 5, 6, 7, 8, 9));
}

TEST_F(SelectStageInfoTest, ASeriesGoesOnWhileBattlesOrFloorsAreLeft) {
  AutoWarSettingData& series = selected.sRepeatWarSettingData;
  EXPECT_EQ(selected.CheckAutoRepeatWarStatus(), Status::STOP);  // no stage
  selected.nStageIndex(100101);
  series.nSaveAutoCount = 10;
  UserData::lRepeatWarRewardDatas->Datas.push_back(Make<InventoryData>());
  // Starting a series throws away the rewards collected before.
  selected.UpdateRepeatWarStatus(Status::AUTO);
  EXPECT_TRUE(UserData::lRepeatWarRewardDatas->Datas.empty());
  EXPECT_EQ(selected.CheckAutoRepeatWarStatus(), Status::AUTO);
  series.nRemainRepeatWarCount = 0;
  EXPECT_EQ(selected.CheckAutoRepeatWarStatus(), Status::STOP_BEFORE_REWARD);
  series.nRemainRepeatWarCount = 4;
  // UPDATE leaves the battles that remain as they are, whereas STOP_BEFORE_REWARD below sets them
  // to 0.
  selected.UpdateRepeatWarStatus(Status::UPDATE);
  EXPECT_EQ(series.nRemainRepeatWarCount, 4);
  EXPECT_EQ(selected.CheckAutoRepeatWarStatus(), Status::AUTO);
  selected.UpdateRepeatWarStatus(Status::STOP_BEFORE_REWARD);
  EXPECT_EQ(series.nRemainRepeatWarCount, 0);
  EXPECT_EQ(selected.CheckAutoRepeatWarStatus(), Status::STOP_BEFORE_REWARD);
  selected.UpdateRepeatWarStatus(Status::ALL_CLEAR_STOP);
  EXPECT_EQ(selected.CheckAutoRepeatWarStatus(), Status::STOP);

  auto& popup = *Object::Create("RvSceneManager")->Add<NotedPopup>();
  using enum _tagREPEATWAR_STOP_TYPE;
  // The popup needs both the flag and a reason. The case that opens it must come last, because the
  // name it notes would stay for the next.
  for (const auto& [isAsked, reason, isOpened] :
       {std::tuple{true, NONE, false}, {false, LOSE, false}, {true, LOSE, true}}) {
    selected.UpdateRepeatWarStatus(Status::AUTO);
    series.nRemainRepeatWarCount = 7;
    series.nRepeatWarWinCount = 2;
    series.nRepeatWarLoseCount = 1;
    selected.UpdateRepeatWarStatus(Status::STOP, isAsked, reason, 5, 6);
    EXPECT_EQ(series.nRepeatWarWinCount, 0);
    EXPECT_EQ(popup.name, isOpened ? "KxGamePopup_RepeatWarRewardList" : "");
  }
  ASSERT_EQ(popup.payload.Items().size(), 7u);
  EXPECT_EQ(popup.payload.Items()[0].As<RepeatWarListInventoryDatas>(), UserData::lRepeatWarRewardDatas.Get());
  std::vector<std::int32_t> told;
  for (std::size_t i = 1; i < 7; ++i) told.push_back(popup.payload.Items()[i].Int());
  // First the battles fought, 2 + 1 = 3, then those won and lost; 5 and 6 are the numbers handed
  // in. The counters are 0 again by now, so the payload was filled before they were cleared.
  EXPECT_THAT(told, ElementsAre(3, 2, 1, 1, 5, 6));

  const TableFile floors("DataStage_Tower_Floor", R"([{"index":50001,"floor":1,"month_03":500101},
                                                      {"index":50005,"floor":5,"month_03":500105}])");
  UserData::sTowerStageData->nTowerCurrentMonth = 2;  // counted from 0
  // In the tower the floor decides. Month 2 picks the column month_03, where 500101 is floor 1,
  // below the 5 asked for, and 500105 is floor 5, which ends the series.
  selected.UpdateRepeatWarStatus(Status::AUTO);
  series.nSaveTowerModeFloorAutoCount = 5;
  selected.nStageIndex(500101);
  EXPECT_EQ(selected.CheckAutoRepeatWarStatus(), Status::AUTO);
  selected.nStageIndex(500105);
  EXPECT_EQ(selected.CheckAutoRepeatWarStatus(), Status::STOP_BEFORE_REWARD);
}
