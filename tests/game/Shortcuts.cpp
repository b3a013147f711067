// Shortcuts in the whole game: they open real screens, some behind an answer, and leave a way home.
#include "cards/rules/Shortcuts.h"

#include <ranges>
#include <set>

#include "cards/rules/GameRules.h"
#include "core/JsonHelper.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/DataQuest_MainQuest.h"
#include "data/quest/DataQuest_Tutorial.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/widgets/Text.h"
#include "net/records/Inventory.h"
#include "net/records/StageProgress.h"
#include "net/records/Tutorials.h"
#include "support/GameHarness.h"
#include "ui/overlays/UILoadScene.h"
#include "ui/stack/Screens.h"

namespace {
// A shortcut and the screen where it should end. `arrival` takes over `text` unless a row names
// another, which works because `text` is declared, and so initialised, before it.
struct ShortcutWay {
  const char* text;
  std::int32_t value;
  const char* arrival = text;
};
// The order counts, as one game follows them all. The tower list leads to the choice of mode the
// first time and to the list itself the second, and the repeated arena row relies on the one
// before it.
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
    {"KxGameScreen_Guild_Lobby", 0, "KxGameScreen_GuildJoin"},
    {"KxGameScreen_BossRaid_Area", 0},
    {"KxGamePopup_Package", 4},
    {"KxGameScreen_TowerStageList", 0, "KxGamePopup_TowerStageMode"},  // the answer lets the player choose the tower
    {"KxGameScreen_TowerStageList", 0},                                // what it told is still fresh
    {"KxGameScreen_Arena_DefenseLobby", 0},
    {"KxGameScreen_Arena_DefenseLobby", 0},  // without asking again
};

// Asks for the existing overlay only, and takes a missing one as not covering.
bool IsCoveredByWaiter() { return UILoadScene::Existing() && UILoadScene::Existing()->IsShowWaiter(); }

// Follows each row from the given screen within a single game, going home after each. The text of
// the row is added to a failure's message, since the loop has one set of checks for them all.
void FollowShortcuts(const char* from) {
  GameHarness game;
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  for (const ShortcutWay& way : shortcutWays) {
    SCOPED_TRACE(way.text);
    // The row before ended in the lobby, so the screen to start from is opened anew each time.
    Screens::CheckAddScreen(from);
    game.Settle();
    Net::MoveShortcut(way.text, way.value);
    game.Settle();
    // The waiter must go within 2 seconds of the screens having settled; one that goes by its own
    // time limit would take longer.
    EXPECT_TRUE(game.Await([] { return !IsCoveredByWaiter(); }, 2)) << "only its patience ends the waiter";
    EXPECT_TRUE(game.IsOpen(way.arrival)) << game.Top();  // it may have news of its own above it
    ASSERT_TRUE(game.BackToLobby()) << game.Top();
  }
}
}  // namespace

TEST(Shortcuts, LeadFromHomeToTheirScreenAndBack) { FollowShortcuts(GameHarness::lobby); }
// The main quest's page can be opened there, and many shortcuts open the map themselves.
TEST(Shortcuts, LeadFromTheWorldMapToTheirScreenAndBack) { FollowShortcuts("KxGameScreen_Area"); }

// He has three heroes, and neither runes nor a guild. A server's banner may invite him anywhere.
TEST(Shortcuts, LeaveABeginnerAWayHome) {
  GameHarness game(true);
  // Marks each tutorial as done and the first two stages as won, before the start, so that the
  // client logs in with them and no lesson stands in the way of a shortcut.
  for (const auto& [index, rows] : DataQuest_Tutorial::Instance()->GetResEnumerator())
    game.account.lTutorialCompleteDatas->SetData(index);
  for (const std::int32_t stage : {100100, 100101}) {
    const auto grade = Make<StageClearGrade>();
    grade->nStageIndex = stage;
    game.account.dStageClearGrades->Datas.Set(stage, grade);
  }
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  // A set, so that a shortcut listed in several places is tried once: the hero book with 1 stands
  // here and in the table above. It also fixes their order by text and value.
  std::set<std::pair<std::string, std::int32_t>> ways = {
      {"KxGamePopup_SilverStore", 0}, {"KxGamePopup_Request", 0},    {"KxGamePopup_DravelPass", 0},
      {"KxGamePopup_HeroRune", 0},    {"KxGamePopup_HeroBook", 1},   {"KxGameScreen_CostumeShop", 0},
      {"KxGameScreen_GuildJoin", 0},  {"KxGameScreen_InvenList", 0}, {"KxGameScreen_DungeonList", 90000}};
  // The arrival is left out, as here it only matters that he gets home.
  for (const ShortcutWay& way : shortcutWays) ways.emplace(way.text, way.value);
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator())
    if (!row->excelData.scene_shortcut.empty())
      ways.emplace(row->excelData.scene_shortcut, row->excelData.scene_shortcut_detail);
  for (const auto& [text, value] : ways) {
    SCOPED_TRACE(Format("{0} {1}", text, value));
    // A shortcut that isn't open to him is not followed, but the way home is checked all the same.
    if (Net::CheckShortcutEnable(text, value)) Net::MoveShortcut(text, value);
    game.Settle();
    EXPECT_TRUE(game.Await([] { return !IsCoveredByWaiter(); }, 2)) << "only its patience ends the waiter";
    ASSERT_TRUE(game.BackToLobby()) << game.Top();
    EXPECT_TRUE(game.Reachable("Adventure"));
  }
}

// Each when the player comes to it: the story is won up to the stage before, and his last battle was that one.
TEST(Shortcuts, OfTheMainQuestLeadToTheStageThatItNames) {
  using NetworkModule::UserData;
  // Categories of quests: the first names a stage to be won in `value[0]`, the second ends in the
  // list of dungeons instead of at its own shortcut.
  constexpr std::int32_t winStage = 201, wearRunes = 410;
  GameHarness game;
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  std::vector<DataQuest_Achievement::Row> quests;
  // A step holds several quests, and an index of 0 or less stands for none.
  for (const auto& [key, step] : DataQuest_MainQuest::Instance()->GetResEnumerator())
    for (const std::int32_t index : step->excelData.QuestIndex)
      if (index > 0) quests.push_back(DataQuest_Achievement::Instance()->GetResource(index));
  // Only the client's copy is emptied; the account on the server's side keeps its things.
  UserData::dInventoryDatas->Datas.Clear();
  // From the last quest to the first, because progress is only ever taken away here. A quest for
  // stage 100305 removes the wins from 100305 on, and an earlier one for 100202 then still finds
  // those before it.
  for (const auto& row : quests | std::views::reverse) {
    const stDataQuest_Achievement& quest = row->excelData;
    SCOPED_TRACE(quest.name);
    // Used only where the category is `winStage`.
    const auto stage = DataStage_StageBase::Instance()->GetResource(quest.value[0]);
    if (quest.category == winStage) {
      // A copy to walk through, since the loop removes entries from the original.
      const auto later = UserData::dStageClearGrades->Datas;
      for (const auto& [index, grade] : later)
        if (index >= quest.value[0]) UserData::dStageClearGrades->Datas.Remove(index);
      // The last stage won and the last one visited are both set to the one before, so that the
      // record of wins and the saved place agree on where he stands.
      UserData::sCharacterData->StageClear = stage->excelData.prev_stage;
      UtilFunction::SaveLocalValue("LastClearExploreStage", std::to_string(stage->excelData.prev_stage));
    }
    ASSERT_TRUE(Net::CheckShortcutEnable(quest.scene_shortcut, quest.scene_shortcut_detail));
    Net::MoveShortcut(quest.scene_shortcut, quest.scene_shortcut_detail);
    game.Settle();
    // A quest for a stage must show that very stage's name, as an open map alone could stand at
    // another one. For the others an open screen is enough.
    if (quest.category == winStage)
      EXPECT_EQ(FindObject("m_StageNameText")->Get<Text>()->GetText(), stage->excelData.stagename);
    else
      EXPECT_TRUE(game.IsOpen(quest.category == wearRunes ? "KxGameScreen_DungeonList" : quest.scene_shortcut))
          << "the quests before it must open this place";
    ASSERT_TRUE(game.BackToLobby()) << game.Top();
  }
}
