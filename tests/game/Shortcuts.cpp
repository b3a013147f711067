// Shortcuts in the whole game: they open real screens, some behind an answer, and leave a way home.
#include "cards/rules/Shortcuts.h"

#include "support/GameHarness.h"
#include "ui/overlays/UILoadScene.h"
#include "ui/stack/Screens.h"

namespace {
struct ShortcutWay {
  const char* text;
  std::int32_t value;
  const char* arrival = text;
};
constexpr ShortcutWay shortcutWays[] = {
    {"KxGameScreen02", 0},
    {"KxGameScreen_Option", 1},
    {"KxGameScreen_Shop", 3},
    {"KxGameScreen_Gacha", 1},
    {"KxGameScreen_HeroList", 0},
    {"KxGameScreen_HeroInfo", 2},
    {"Shortcut_LevelRune", 0, "KxGameScreen_HeroInfo"},
    {"KxGameScreen_Friend", 1},
    {"KxGameScreen_RiftDungeon", 0, "KxGameScreen_DungeonList"},
    {"KxGameScreen_DungeonList", 40000},
    {"KxGamePopup_Select_ExploreStage", 102},
    {"KxGamePopup_HeroBook", 1},
    {"KxGamePopup_Event", 2},
    {"KxGamePopup_Package", 4},
    {"KxGameScreen_TowerStageList", 0, "KxGamePopup_TowerStageMode"},  // the answer lets the player choose the tower
    {"KxGameScreen_TowerStageList", 0},                                // what it told is still fresh
    {"KxGameScreen_Arena_DefenseLobby", 0},
    {"KxGameScreen_Arena_DefenseLobby", 0},  // without asking again
};

bool IsCoveredByWaiter() { return UILoadScene::Existing() && UILoadScene::Existing()->IsShowWaiter(); }

void FollowShortcuts(const char* from) {
  GameHarness game;
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  for (const ShortcutWay& way : shortcutWays) {
    SCOPED_TRACE(way.text);
    Screens::CheckAddScreen(from);
    game.Settle();
    Net::MoveShortcut(way.text, way.value);
    game.Settle();
    EXPECT_TRUE(game.Await([] { return !IsCoveredByWaiter(); }, 2)) << "only its patience ends the waiter";
    EXPECT_TRUE(game.IsOpen(way.arrival)) << game.Top();  // it may have news of its own above it
    ASSERT_TRUE(game.BackToLobby()) << game.Top();
  }
}
}  // namespace

TEST(Shortcuts, LeadFromHomeToTheirScreenAndBack) { FollowShortcuts(GameHarness::lobby); }
// The main quest's page can be opened there, and many shortcuts open the map themselves.
TEST(Shortcuts, LeadFromTheWorldMapToTheirScreenAndBack) { FollowShortcuts("KxGameScreen_Area"); }
