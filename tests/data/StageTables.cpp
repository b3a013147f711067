/*
 * Writes small tables as JSON and checks the typed records made from them: numbered columns
 * gathered into lists, numbers turned into enumerators, texts into colours and lists of pieces.
 * Every TableFile is a named local, so it stays in place while the lookups after it run. Many rows
 * leave columns out or hold malformed values, because defaults and fallbacks are what the tests
 * pin down.
 */
#include <gmock/gmock.h>

#include "data/general/ItemData_GameMapStage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Difficulty.h"
#include "data/stage/DataStage_Mapcamera.h"
#include "data/stage/DataStage_Roundgroup.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataStage_StageCorrectionBase.h"
#include "data/stage/DataStage_StageMonsterGroupBase.h"
#include "data/stage/DataTheme_MapTheme.h"
#include "support/Harness.h"
#include "support/TableFile.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
// The harness outlives the test body, so the TableFile locals of a test are destroyed before it.
class StageTables : public testing::Test {
 protected:
  Harness app;
};
}  // namespace

TEST_F(StageTables, ReadStagesAndTheirRounds) {
  const TableFile stages("DataStage_StageBase", R"([{"Index":5,"stage_cleartype":1,"starrank_2":1,"starrank_2_param":12,
      "reward_draw_1":7,"reward_draw_5":9}])");
  const TableFile rounds("DataStage_Roundgroup", R"([{"roundgroup_Index":42,"roundgroup_round":1,"map_id":1},
      {"roundgroup_Index":42,"roundgroup_round":12,"map_id":2},{"roundgroup_Index":1234567,"roundgroup_round":3}])");
  const TableFile groups("DataStage_StageMonsterGroupBase", R"([{"group_index":1,"mon_02_id":8,"mon_02_lv":3}])");
  // Explore counts areas 1 and 4: 10 + 12 = 22. Adding the -1 of area 2 would give 21, and area 3
  // has another mode.
  const TableFile areas("DataStage_AreaBase", R"([{"area_index":1,"mode":1,"start_stage_vol":10},
      {"area_index":2,"mode":1,"start_stage_vol":-1},{"area_index":3,"mode":2,"start_stage_vol":5},
      {"area_index":4,"mode":1,"start_stage_vol":12}])");
  // The highest MapID comes first, so taking the last row would give 2 instead of 3. Hero slots 1
  // and 4 are filled, and the list closes the gap to two entries.
  const TableFile older("ItemData_GameMapStage", R"([{"MapID":3,"HeroIDX1":8,"HeroLV1":2,"HeroIDX4":9},{"MapID":2}])");
  EXPECT_EQ(ItemData_GameMapStage::Instance()->GetLastLevel(), 3);
  EXPECT_EQ(ItemData_GameMapStage::Instance()->GetResource(3)->listHeroStage.size(), 2u);

  const auto stage = DataStage_StageBase::Instance()->GetResource(5);
  EXPECT_EQ(stage->eStageClearType, StageClearType::BOSS_WAR);
  EXPECT_EQ(stage->lStageStarRank[1].eStageStarRankType, StageStarRankType::CHECK_REMAIN_TURN);
  EXPECT_EQ(stage->lStageStarRank[1].nStageStarRankParam, 12);
  // Unlike the hero list, rewards keep their gaps as zeros, so draw n stays at position n - 1.
  EXPECT_THAT(stage->lStageRewardID, ElementsAre(7, 0, 0, 0, 9));

  DataStage_Roundgroup& table = *DataStage_Roundgroup::Instance();
  EXPECT_EQ(table.GetResource(42, 0)->excelData.map_id, 1) << "there is no round 0";
  // Keys pad the group to six digits and the round to two; a longer group such as 1234567 is not
  // cut.
  EXPECT_EQ(table.GetResource(42, 12)->IndexKey(), "000042_12");
  EXPECT_TRUE(table.GetResource("1234567_03"));
  EXPECT_EQ(DataStage_StageMonsterGroupBase::Instance()->GetResource(1)->listStageMonsterInfo[1].nAddLevel, 3);
  EXPECT_EQ(DataStage_AreaBase::Instance()->GetStageCount(AreaModeType::Explore), 22);
  EXPECT_EQ(DataStage_AreaBase::Instance()->GetStageCount(AreaModeType::ALL), 0);
}

TEST_F(StageTables, ReadColoursAndPieces) {
  // A fourth number is ignored, while too few numbers or a word among them give white as a whole.
  const TableFile levels("DataStage_Difficulty", R"([{"difficulty_index":1,"difficulty_textcolor":"255,128,0,7",
      "worldmap_textcolor":"255,128"},{"difficulty_index":2,"difficulty_textcolor":"1,green,2"}])");
  const auto level = DataStage_Difficulty::Instance()->GetResource(1);
  EXPECT_EQ(level->cDifficulty_textcolor, Color(1, 128 / 255.0f, 0));
  EXPECT_EQ(level->cWorldmap_textcolor, Colors::white);
  EXPECT_EQ(DataStage_Difficulty::Instance()->GetResource(2)->cDifficulty_textcolor, Colors::white);
  EXPECT_TRUE(app.Logged("difficulty_index=2 color=1,green,2"));

  const TableFile themes("DataTheme_MapTheme",
                         R"([{"Index":1,"map_ambient_color":"#FF800040","map_side_c1":"a\r\nb\n\nc",
      "map_side_c2":"d","map_top_s4":"e"},{"Index":2,"map_ambient_color":"FFF","map_side_s1":"a","map_top_c1":"b"}])");
  const auto theme = DataTheme_MapTheme::Instance()->GetResource(1);
  EXPECT_EQ(theme->mapAmbientColor, Color::Bytes(0xff800040));
  // Line ends of both kinds separate the pieces and the blank line gives none. Corners 3 and 4
  // have no column here but keep their empty places.
  EXPECT_THAT(theme->listMapSideC, ElementsAre(ElementsAre("a", "b", "c"), ElementsAre("d"), IsEmpty(), IsEmpty()));
  EXPECT_THAT(theme->listMapTopS, ElementsAre(IsEmpty(), IsEmpty(), IsEmpty(), ElementsAre("e")));
  const auto bare = DataTheme_MapTheme::Instance()->GetResource(2);
  EXPECT_EQ(bare->mapAmbientColor, Colors::white);
  // Row 2 has a first side edge and a first top corner, but the top corner doesn't stand in for
  // the missing map_side_c1.
  EXPECT_THAT(bare->listMapSideS, IsEmpty()) << "without the first corner there are no edges at all";
}
