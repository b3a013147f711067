/*
 * Checks how a stage finds its map and its look, and how the map's entries become a board. Small
 * tables written by the tests stand in for the game's own while they are in scope, so every
 * expected number can be traced to a row. The lookup also depends on a global stage selection and
 * on the round of the current battle, which the cases set before each call.
 */
#include <gmock/gmock.h>

#include "battle/model/GameManager.h"
#include "battle/model/ItemData_StageItem.h"
#include "battle/model/StageHurdle.h"
#include "core/Upward.h"
#include "net/session/PreLocalStatus.h"
#include "support/Harness.h"
#include "support/TableFile.h"

namespace {
class StageMaps : public testing::Test {
 protected:
  ~StageMaps() override {
    // The selection and the upward calls are global and would leak into later tests. This body
    // runs before the members are destroyed, so the saved calls are still there to put back.
    PreLocalStatus::g_SelectStageInfo = {};
    Upward() = before;
  }
  Harness app;
  // Has to stay below the harness: members are initialised in this order, so the calls are saved
  // as they are once the harness stands.
  const UpwardCalls before = Upward();
};
}  // namespace

TEST_F(StageMaps, FindMapAndLookOfAStage) {
  // Stage 5 uses round 2 of group 10, and the guild war stage uses round 1. Stage 6 names a group
  // without rounds, and the stage 77 used below has no row at all.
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
  // Stage 5 leads to group 10, round 2 and so to map 2 with theme 2, even in round 1 of a battle.
  // The current round counts only with a chosen group: group 20 in round 3 gives map 4. A map set
  // by the caller is kept, but its theme of 0 is filled in from the table. Theme 6 replaces the
  // stage's own in the guild war stage alone.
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
  GameManager& battle = *Object::Create("Battle")->Add<GameManager>();
  for (const Case& c : cases) {
    SCOPED_TRACE(c.what);
    PreLocalStatus::g_SelectStageInfo.choice_RoundId = c.chosenGroup;
    PreLocalStatus::g_SelectStageInfo.nGuildWarMapThemeIndex = c.guildTheme;
    battle.m_nCurrentRoundStage = c.round;
    // The search writes its findings into the component, so each case starts with a fresh one.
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

TEST_F(StageMaps, ReadMapsAndHaveTheirBoardsBuilt) {
  // Missing positions count as 0, and a parameter that is no number gives slot 0. The last two
  // entries share tile 2,4 on purpose.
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
  // The key is the first position times 100 plus the second: 2 × 100 + 4 = 204. The 3 is the index
  // of the fourth entry, which stays in the list although the lookup keeps the first.
  EXPECT_TRUE(app.Logged("duplicate [3] IndexKey=204"));
  // Swapping the two positions of an existing entry must find nothing.
  EXPECT_FALSE(map.GetResource(5, 3));
  ASSERT_TRUE(stage->Find("MapStage_0012"));
  EXPECT_EQ(stage->Find<StageHurdle>()->gameStageItem->listMapItemData.size(), 4u);

  // There is no table for map 8. The second call has to empty the list and replace the board, or
  // the four entries of map 7 would still be found.
  map.stageMapId = 8;
  map.FindStageData(true);
  EXPECT_TRUE(app.Logged("userarray is null, mapItemId=8"));
  EXPECT_EQ(stage->Find<StageHurdle>()->gameStageItem->listMapItemData.size(), 0u) << "also an empty board is built";
  EXPECT_TRUE(app.Logged("cellname=DB_BaseHexagon")) << "there are no templates here";
  EXPECT_TRUE(app.Logged("Make_MapBlock() #2, stageIndex=12")) << "nor is there a theme";
  EXPECT_TRUE(second.object->Exists()) << "two stages can be looked at side by side";
}
