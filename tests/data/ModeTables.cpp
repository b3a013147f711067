/*
 * Checks the tables behind the tower, arena, empower, raid and guild modes: how a row is found by
 * stage, rank, points or several keys, and what comes back when nothing fits. Each test writes
 * small tables through TableFile and then asks the table's shared Instance, so a file must be in
 * place before the question. Several tables repeat a number on purpose, to show which row a plain
 * lookup gives and which group lists it.
 */
#include <gmock/gmock.h>

#include "data/guild/DataGuild_Guild_Raid_AddReward.h"
#include "data/stage/DataRaid_RaidBoss_Config.h"
#include "data/stage/DataRaid_RaidBoss_Info.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Arena_Rank_Reward.h"
#include "data/stage/DataStage_Empower.h"
#include "data/stage/DataStage_Empower_Group.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "data/stage/DataStage_Tower_Rank.h"
#include "support/TableFile.h"

using testing::ElementsAre;

namespace {
// Keeps the order in which the rows are walked, so a comparison checks the order as well as the
// content.
template <class Rows>
std::vector<int> KeysOf(const Rows& rows) {
  std::vector<int> keys;
  for (const auto& [key, row] : rows) keys.push_back(key);
  return keys;
}
}  // namespace

TEST(ModeTables, TowerFloorsAreFoundWithinTheirArea) {
  // The area's floors are the 3 after its start, 5001 to 5003. Row 5000 therefore isn't found
  // although it bears the same 7002, and 5004 lies beyond the end.
  const TableFile areas("DataStage_AreaBase", R"([{"area_index":1,"start_stage":5000,"start_stage_vol":3}])");
  const TableFile floors("DataStage_Tower_Floor", R"([{"index":5000,"month_05":7002,"floor":9},
      {"index":5002,"floor":2,"month_05":7002},{"index":5003,"floor":3,"month_05":7002,"month_01":7001},
      {"index":5004,"floor":4,"month_05":7004}])");
  const auto area = DataStage_AreaBase::Instance()->GetResource(1);
  DataStage_Tower_Floor& tower = *DataStage_Tower_Floor::Instance();
  // Months count from 0, so 4 reads month_05 and 0 reads month_01. A result of 0 stands for no
  // row.
  const auto floorOf = [&](int month, int stage) {
    const auto row = tower.GetResourceByStage(area, month, stage);
    return row ? row->excelData.index : 0;
  };
  EXPECT_EQ(floorOf(4, 7002), 5002);
  EXPECT_EQ(floorOf(0, 7001), 5003);
  for (const int month : {-1, 12}) EXPECT_EQ(floorOf(month, 7002), 0);
  EXPECT_EQ(floorOf(4, 7004), 0) << "of the next area";
  // Stage 7002 is on floor 2: the answer is yes for 3, which is past that floor, and no for 2
  // itself.
  EXPECT_TRUE(tower.CheckRetryTowerMode(area, 4, 7002, 3));
  EXPECT_FALSE(tower.CheckRetryTowerMode(area, 4, 7002, 2));
  // Floor 3 is row 5003, whose month_01 is 7001. Floor 9 exists just in row 5000, outside the
  // area, so the answer is 0.
  EXPECT_EQ(tower.GetNextTowerStageIndex(area, 0, 3), 7001);
  EXPECT_EQ(tower.GetNextTowerStageIndex(area, 0, 9), 0);
}

TEST(ModeTables, RanksTakeWhatTheirRangesHoldAndTheLastTheRest) {
  {
    // With no rows there is no last one to fall back on, so the result is null. The block ends
    // this file before the next one for the same table is made.
    const TableFile empty("DataStage_Tower_Rank", "[]");
    EXPECT_FALSE(DataStage_Tower_Rank::Instance()->GetRankRatio(5));
  }
  const TableFile tower("DataStage_Tower_Rank", R"([{"rank_index":1,"rank_prob_min":0,"rank_prob_max":10},
      {"rank_index":2,"rank_prob_min":11,"rank_prob_max":50},{"rank_index":3,"rank_prob_min":51,"rank_prob_max":100}])");
  struct Ratio {
    int ratio, rank;
  };
  // Both 150 and -5 lie outside all ranges and get the last row, rank 3.
  for (const Ratio& c : {Ratio{10, 1}, {30, 2}, {150, 3}, {-5, 3}})
    EXPECT_EQ(DataStage_Tower_Rank::Instance()->GetRankRatio(c.ratio)->excelData.rank_index, c.rank) << c.ratio;

  // Ranks 3 and 4 share the points 2000 to 2999 and differ in that rank 3 also asks for a ratio of
  // 1 to 10. The two closing rows repeat number 2 in another family.
  const TableFile arena("DataStage_Arena_Rank_Reward", R"([
      {"rank_index":1,"rank_origin_id":100,"rank_require_pt_min":0,"rank_require_pt_max":999},
      {"rank_index":2,"rank_origin_id":100,"rank_require_pt_min":1000,"rank_require_pt_max":1999},
      {"rank_index":3,"rank_origin_id":200,"rank_require_pt_min":2000,"rank_require_pt_max":2999,
       "rank_require_master_prob_min":1,"rank_require_master_prob_max":10},
      {"rank_index":4,"rank_origin_id":200,"rank_require_pt_min":2000,"rank_require_pt_max":2999},
      {"rank_index":2,"rank_origin_id":200},{"rank_index":2,"rank_origin_id":200}])");
  DataStage_Arena_Rank_Reward& grades = *DataStage_Arena_Rank_Reward::Instance();
  struct Points {
    int points, ratio, rank;
  };
  // With 2500 points, ratio 5 gives rank 3, while 50 and 0 miss its range and give rank 4. The
  // lower bound belongs to the range, as 1000 shows. Points outside all ranges, 5000 and -1, get
  // rank 4, not the repeated 2 that ends the file.
  for (const Points& c :
       {Points{1500, 5, 2}, {2500, 5, 3}, {2500, 50, 4}, {2500, 0, 4}, {1000, 0, 2}, {5000, 0, 4}, {-1, 0, 4}})
    EXPECT_EQ(grades.GetRankPoint(c.points, c.ratio)->excelData.rank_index, c.rank) << c.points << " " << c.ratio;
  // The family lists its numbers in file order, and 2 just once though two rows bear it. The plain
  // lookup above still finds rank 2 with its range of 1000 to 1999.
  EXPECT_THAT(KeysOf(grades.GetMultiKeyEnumerator(200)), ElementsAre(3, 4, 2)) << "a repeated number keeps its family";
  EXPECT_THAT(KeysOf(grades.GetMultiKeyEnumerator(300)), ElementsAre());
}

TEST(ModeTables, EmpowerCardsTellTheirNumbers) {
  // In {10} to {16} and {30} to {32} the tens name the sub act and the units the value within it:
  // {12} is the probability of the first, 3, and {32} that of the third, 50. Numbers without a
  // value, {0} and {17}, show 0; the target number 8 isn't among the values.
  const TableFile texts("MessageData_StringTable",
                        R"([{"StringKey":"1","English":"{0} {17} | {10} {11} {12} {13} {14} {15} {16} | {30} {32}"}])");
  const TableFile cards("DataStage_Empower", R"([{"index":1,"desc":"1","sub_act1_param1":1,"sub_act1_param2":2,
      "sub_act1_prob":3,"sub_act1_duration":4,"sub_act1_system_efx_param1":5,"sub_act1_system_efx_param2":6,
      "sub_act1_system_efx_param3":7,"sub_act1_target_number":8,"sub_act3_param1":9,"sub_act3_prob":50,
      "sub_act3_system_efx":"def_up"}])");
  const auto card = DataStage_Empower::Instance()->GetResource(1);
  EXPECT_EQ(card->excelData.desc, "0 0 | 1 2 3 4 5 6 7 | 9 50");
  // The first sub act has parameters but names no system effect, so the third is the sole entry
  // and stands at place 0. The assertion stops the test before an empty list would be indexed.
  ASSERT_EQ(card->listSystemEffect.size(), 1u);
  EXPECT_EQ(card->listSystemEffect[0].sub_act_param1, 9);

  // Index 1 stands in both groups. Each group lists it, while a lookup by index alone gives the
  // first row, that of group 5.
  const TableFile groups("DataStage_Empower_Group",
                         R"([{"index":1,"group_index":5,"empower_index":1},{"index":2,"group_index":5},
                             {"index":1,"group_index":6,"empower_index":3}])");
  DataStage_Empower_Group& table = *DataStage_Empower_Group::Instance();
  EXPECT_THAT(KeysOf(table.GetMultiKeyEnumerator(5)), ElementsAre(1, 2));
  EXPECT_THAT(KeysOf(table.GetMultiKeyEnumerator(6)), ElementsAre(1));
  EXPECT_EQ(table.GetResource(1)->excelData.group_index, 5);
}

TEST(ModeTables, RaidsAndGuildDungeonsByStage) {
  const TableFile config("DataRaid_RaidBoss_Config",
                         R"([{"raidboss_indexkey":"weakpoint_x","raidboss_config_1":1.5,"raidboss_config_5":5}])");
  struct Case {
    const char* key;
    int stage;
    double value;
  };
  // Stages count from 0 and columns from 1: stage 0 reads raidboss_config_1 and stage 4 reads
  // raidboss_config_5. A stage outside 0 to 4 or an unknown key gives 0.
  for (const Case& c : {Case{"weakpoint_x", 0, 1.5},
                        {"weakpoint_x", 4, 5},
                        {"weakpoint_x", 5, 0},
                        {"weakpoint_x", -1, 0},
                        {"other", 0, 0}})
    EXPECT_EQ(DataRaid_RaidBoss_Config::Instance()->GetResource(c.key, c.stage), c.value) << c.key << c.stage;
  const TableFile patterns("DataRaid_RaidBoss_Info", R"([{"raidboss_info_stage":2,"raidboss_info_slot":1,
      "raidboss_info_pattern":3}])");
  // The key joins stage, slot and pattern by underscores, in that order.
  EXPECT_TRUE(DataRaid_RaidBoss_Info::Instance()->GetResource("2_1_3"));

  // Rows are known by stage and round together, so both rows of stage 80 are kept. The digit in
  // round_r9 is the place in the list of week rewards.
  const TableFile rounds("DataGuild_Guild_Raid_AddReward",
                         R"([{"stageindex":80,"round":10,"round_r9":99},{"stageindex":80,"round":20}])");
  DataGuild_Guild_Raid_AddReward& rewards = *DataGuild_Guild_Raid_AddReward::Instance();
  EXPECT_EQ(rewards.GetResource(80, 10)->listWeekRewardData[9], 99);
  EXPECT_FALSE(rewards.GetResource(80, 30));
  EXPECT_THAT(KeysOf(rewards.GetMultiKeyEnumerator(80)), ElementsAre(10, 20));
}
