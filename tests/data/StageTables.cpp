#include <gmock/gmock.h>

#include "battle/model/ItemData_StageItem.h"
#include "battle/model/StageHurdle.h"
#include "core/Upward.h"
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

/// The battle's builder of boards, as far as a map needs one.
class InGameMapHurdle : public StageHurdle {
 public:
  void Make_MapHurdle() override { cells = gameStageItem->listMapItemData.size(); }
  std::size_t cells = 99;
};
REGISTER_COMPONENT(InGameMapHurdle);

namespace {
class StageTables : public testing::Test {
 protected:
  ~StageTables() override {
    Upward().ChosenRoundGroup = Upward().GuildWarMapTheme = Upward().CurrentRound = [] { return 0; };
  }
  Harness app;
};
}  // namespace

TEST_F(StageTables, ReadStagesAndTheirRounds) {
  const TableFile stages("DataStage_StageBase", R"([{"Index":5,"stage_cleartype":1,"starrank_2":1,"starrank_2_param":12,
      "reward_draw_1":7,"reward_draw_5":9}])");
  const TableFile rounds("DataStage_Roundgroup", R"([{"roundgroup_Index":42,"roundgroup_round":1,"map_id":1},
      {"roundgroup_Index":42,"roundgroup_round":12,"map_id":2},{"roundgroup_Index":1234567,"roundgroup_round":3}])");
  const TableFile groups("DataStage_StageMonsterGroupBase", R"([{"group_index":1,"mon_02_id":8,"mon_02_lv":3}])");
  const TableFile areas("DataStage_AreaBase", R"([{"area_index":1,"mode":1,"start_stage_vol":10},
      {"area_index":2,"mode":1,"start_stage_vol":-1},{"area_index":3,"mode":2,"start_stage_vol":5},
      {"area_index":4,"mode":1,"start_stage_vol":12}])");
  const TableFile older("ItemData_GameMapStage", R"([{"MapID":3,"HeroIDX1":8,"HeroLV1":2,"HeroIDX4":9},{"MapID":2}])");
  EXPECT_EQ(ItemData_GameMapStage::Instance()->GetLastLevel(), 3);
  EXPECT_EQ(ItemData_GameMapStage::Instance()->GetResource(3)->listHeroStage.size(), 2u);

  const auto stage = DataStage_StageBase::Instance()->GetResource(5);
  EXPECT_EQ(stage->eStageClearType, StageClearType::BOSS_WAR);
  EXPECT_EQ(stage->lStageStarRank[1].eStageStarRankType, StageStarRankType::CHECK_REMAIN_TURN);
  EXPECT_EQ(stage->lStageStarRank[1].nStageStarRankParam, 12);
  EXPECT_THAT(stage->lStageRewardID, ElementsAre(7, 0, 0, 0, 9));

  DataStage_Roundgroup& table = *DataStage_Roundgroup::Instance();
  EXPECT_EQ(table.GetResource(42, 0)->excelData.map_id, 1) << "there is no round 0";
  EXPECT_EQ(table.GetResource(42, 12)->IndexKey(), "000042_12");
  EXPECT_TRUE(table.GetResource("1234567_03"));
  EXPECT_EQ(DataStage_StageMonsterGroupBase::Instance()->GetResource(1)->listStageMonsterInfo[1].nAddLevel, 3);
  EXPECT_EQ(DataStage_AreaBase::Instance()->GetStageCount(AreaModeType::Explore), 22);
  EXPECT_EQ(DataStage_AreaBase::Instance()->GetStageCount(AreaModeType::ALL), 0);
}

TEST_F(StageTables, ReadColoursAndPieces) {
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
  EXPECT_THAT(theme->listMapSideC, ElementsAre(ElementsAre("a", "b", "c"), ElementsAre("d"), IsEmpty(), IsEmpty()));
  EXPECT_THAT(theme->listMapTopS, ElementsAre(IsEmpty(), IsEmpty(), IsEmpty(), ElementsAre("e")));
  const auto bare = DataTheme_MapTheme::Instance()->GetResource(2);
  EXPECT_EQ(bare->mapAmbientColor, Colors::white);
  EXPECT_THAT(bare->listMapSideS, IsEmpty()) << "without the first corner there are no edges at all";
}

TEST_F(StageTables, FindMapAndLookOfAStage) {
  const TableFile stages("DataStage_StageBase", R"([{"Index":5,"roundgroup_id":10,"roundgroup_vol":2},
      {"Index":700100,"roundgroup_id":10,"roundgroup_vol":1},{"Index":6,"roundgroup_id":99}])");
  const TableFile rounds("DataStage_Roundgroup",
                         R"([{"roundgroup_Index":10,"roundgroup_round":1,"map_id":1,"map_theme":1},
      {"roundgroup_Index":10,"roundgroup_round":2,"map_id":2,"map_theme":2},
      {"roundgroup_Index":20,"roundgroup_round":2,"map_id":3,"map_theme":3},
      {"roundgroup_Index":20,"roundgroup_round":3,"map_id":4,"map_theme":4}])");
  const TableFile themes("DataTheme_MapTheme", R"([{"Index":1},{"Index":2},{"Index":3},{"Index":4},{"Index":6}])");
  struct Case {
    const char* what;
    int stage, map, theme;  // as the caller sets them
    int chosenGroup, round, guildTheme;
    bool found;
    int foundMap, foundTheme;
  };
  const Case cases[] = {
      {"the stage's last round", 5, -1, -1, 0, 0, 0, true, 2, 2},
      {"a chosen group, outside of a battle", 5, -1, -1, 20, 0, 0, true, 3, 3},
      {"a chosen group in its third round", 5, -1, -1, 20, 3, 0, true, 4, 4},
      {"the round of a battle without a choice", 5, -1, -1, 0, 1, 0, true, 2, 2},
      {"a map that the caller knows", 5, 40, 0, 0, 0, 0, true, 40, 2},
      {"a guild war with a look of its own", 700100, -1, 1, 0, 0, 6, true, 1, 6},
      {"the look of a guild war elsewhere", 5, -1, -1, 0, 0, 6, true, 2, 2},
      {"no rounds", 6, -1, -1, 0, 0, 0, false, -1, -1},
      {"no stage, but a map", 77, 8, -1, 0, 0, 0, true, 8, -1},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.what);
    Upward().ChosenRoundGroup = [&] { return c.chosenGroup; };
    Upward().CurrentRound = [&] { return c.round; };
    Upward().GuildWarMapTheme = [&] { return c.guildTheme; };
    ItemData_StageItem& map = *Object::Create("Map")->Add<ItemData_StageItem>();
    map.stageIndex = c.stage;
    map.stageMapId = c.map;
    map.stageMapTheme = c.theme;
    EXPECT_EQ(map.FindStageTable(c.stage), c.found);
    EXPECT_EQ(map.stageMapId, c.foundMap);
    EXPECT_EQ(map.stageMapTheme, c.foundTheme);
    EXPECT_EQ(map.tableMapTheme != nullptr, c.foundTheme > 0);
  }
}

TEST_F(StageTables, ReadMapsAndHaveTheirBoardsBuilt) {
  const TableFile file("MapItemData_0007",
                       R"([{"posx":3,"posy":5,"tiletype":1,"objecttype":"enemy","objecttype_param":"3"},
      {"objecttype":"player","objecttype_param":"x"},{"posx":2,"posy":4,"objecttype":"Enemy","objecttype_param":"5"},
      {"posx":2,"posy":4,"objecttype":"deco"}])");
  Object* const stage = Object::Create("Stage");
  ItemData_StageItem& map = *stage->Add<ItemData_StageItem>();
  const ItemData_StageItem& second = *Object::Create("Other")->Add<ItemData_StageItem>();
  map.stageIndex = 12;
  map.stageMapId = 7;
  map.FindStageData(true);
  EXPECT_EQ(map.listMapItemData.size(), 4u);
  EXPECT_EQ(map.GetResource(3, 5)->mapObjType, eMapObjType::enemy);
  EXPECT_EQ(map.GetResource(3, 5)->slotnumber, 3);
  EXPECT_EQ(map.GetResource(0, 0)->mapObjType, eMapObjType::player);
  EXPECT_EQ(map.GetResource(0, 0)->slotnumber, 0);
  EXPECT_EQ(map.GetResource(2, 4)->mapObjType, eMapObjType::used) << "the first of two, and letter case counts";
  EXPECT_TRUE(app.Logged("duplicate [3] IndexKey=204"));
  EXPECT_FALSE(map.GetResource(5, 3));
  ASSERT_TRUE(stage->Find("MapStage_0012"));
  EXPECT_EQ(stage->Find<InGameMapHurdle>()->cells, 4u);

  map.stageMapId = 8;
  map.FindStageData(true);
  EXPECT_TRUE(app.Logged("userarray is null, mapItemId=8"));
  EXPECT_EQ(stage->Find<InGameMapHurdle>()->cells, 0u) << "also an empty board is built";
  EXPECT_TRUE(second.object->Exists()) << "two stages can be looked at side by side";
}
