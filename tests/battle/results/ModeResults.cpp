/*
 * Fights one battle per game mode to each of its three ends and follows the result to the screen
 * it must leave for. A table of modes feeds one parameterised test, which drives a single
 * ResultGame through entering, deciding and tapping on. Two further tests stand apart: one hands
 * payloads straight to the popups, without a battle, and checks both the text shown and whether
 * OnSet was logged; the other opens the clear statistics from a won rune stage and picks another
 * floor there.
 */
#include "battle/results/ResultTest.h"
#include "cards/stage/StageRules.h"

namespace {
constexpr std::int32_t raidStage = 120101;

struct ResultCase {
  const char* name;
  std::int32_t stage;
  const char *popup, *leadsTo;
  const char* button = nullptr;  // where the popup doesn't leave by itself
};
class EveryResult : public testing::TestWithParam<ResultCase> {};
}  // namespace

TEST_P(EveryResult, LeadsOnWonLostAndGivenUp) {
  using enum ResultGame::End;
  const ResultCase& mode = GetParam();
  const std::string name = mode.name;
  ResultGame game;
  game.account.sTowerStageData->nTowerNormalFloor = 0;  // a floor that is fought again has no result
  game.Start();
  // The victory comes last because it raises the tower's floor; after that the same stage would
  // count as fought again and show no result.
  for (const ResultGame::End end : {GivenUp, Lost, Won}) {
    SCOPED_TRACE(static_cast<int>(end));
    game.Enter(mode.stage);
    // Raid and Practice share stage, popup and goal, and only this flag parts them. It is written
    // on each pass, so it is false for the other modes.
    PreLocalStatus::g_SelectStageInfo.bPracticeGame = name == "Practice";
    // Decide would end the battle in its first turn, with hardly any damage to report, so six
    // turns are played first. The arrangement's start button is tapped on the way whenever it can
    // be reached.
    if (end == Won && (mode.stage == raidStage || name == "GuildWar"))  // their results and reports tell of damage
      ASSERT_TRUE(game.PlayUntil([&] {
        if (Object* const arranged = ResultGame::Reachable("ArrangementManager/StartBtn")) game.Tap(arranged);
        return GameManager::GetInstance()->m_sBattleResultData->nMyUseTurnCount >= 6;
      }));
    game.Decide(end);
    ASSERT_TRUE(game.GoOnTo(mode.popup)) << game.Top();
    // Modes that share the general result popup need their own picture names: Story gives
    // KxGamePopup_BattleResult_Story. Practice gets a suffix too, since Raid takes the plain name
    // of their common popup. The std::string makes this a comparison of text, not of pointers.
    if (end == Won)
      game.Look(mode.popup + (mode.popup == std::string(game.result) || name == "Practice" ? "_" + name : ""), 4);
    if (end == Won && name == "GuildDungeon") EXPECT_EQ(game.TextOf("ClearRoundText"), "30") << "the last one too";
    if (end == Won && name == "GuildWar") {
      game.Touch("Report");
      game.Look("KxGamePopup_BattleReport_TypeB", 1);
    }
    if (mode.button) {
      ASSERT_TRUE(game.GoOnTo(mode.button)) << game.Top();
      if (end == Won) game.Look("Retry_" + name, 0);
      game.Touch(mode.button);
    }
    EXPECT_TRUE(game.GoOnTo(mode.leadsTo)) << game.Top();
    // Reaching the next screen is not enough: the battle must also be gone within three seconds.
    EXPECT_TRUE(game.PlayUntil([] { return !GameManager::GetInstance(); }, 3));
  }
}

// The names serve as suffixes of both tests and pictures, so they must be unique and hold nothing
// but letters, digits or underscores.
INSTANTIATE_TEST_SUITE_P(
    Battle, EveryResult,
    testing::Values(
        ResultCase{"Story", 100102, ResultGame::result, "KxGameScreen_Area", "World"},
        ResultCase{"Runes", 200101, ResultGame::result, "KxGameScreen_DungeonList", "StageList"},
        ResultCase{"Rift", 310101, ResultGame::result, "KxGameScreen_Area", "World"},
        ResultCase{"Special", 900101, ResultGame::result, "KxGameScreen_Area", "World"},
        ResultCase{"Tower", 500101, ResultGame::result, "KxGameScreen_TowerStageList"},
        ResultCase{"Training", 999999999, ResultGame::result, ResultGame::lobby},
        ResultCase{"Arena", 600100, "KxGamePopup_Arena_Point_Result", "KxGameScreen_Arena_ExploreStage"},
        ResultCase{"GuildDungeon", 800101, "KxGamePopup_Guild_Dungeon_BattleResult", "KxGameScreen_Guild_Dungeon"},
        ResultCase{"GuildWar", 700100, "KxGamePopup_GuildPVP_Result", "KxGameScreen_GuildPVP_Lobby"},
        ResultCase{"Raid", raidStage, "KxGamePopup_BossRaid_BattleResult", "KxGameScreen_BossRaid_Dungeon"},
        ResultCase{"Practice", raidStage, "KxGamePopup_BossRaid_BattleResult", "KxGameScreen_BossRaid_Dungeon"}),
    [](const auto& one) { return one.param.name; });

TEST(ResultPayloads, CountAsFarAsTheyFit) {
  constexpr auto lost = _tagGAME_RESULT_TYPE::LOSE;
  constexpr const char *raid = "KxGamePopup_BossRaid_BattleResult", *guild = "KxGamePopup_Guild_Dungeon_BattleResult",
                       *war = "KxGamePopup_GuildPVP_Result";
  const auto run = Make<BattleResultData>();
  run->nStageIndex = raidStage;
  run->eResult = lost;
  // Lost in round 7, so the guild popup counts 7 - 1 = 6 cleared rounds.
  run->nRound = 7;
  const struct {
    const char* popup;
    Value payload;
    const char *shows, *text;
    // False where OnSet must appear in the log. The popup still shows something then, such as 0
    // rounds when the run stands second in the list instead of first.
    bool fits = true;
  } cases[] = {{ResultGame::result, {}, "aniResultWin/Word", "Victory"},
               {ResultGame::result, lost, "aniResultLose/Defeat", "Defeat"},
               {ResultGame::result, Value::List{run, Value()}, "aniResultLose/Defeat", "Defeat", false},
               {ResultGame::result, Value::List{Value()}, "aniResultWin/Word", "Victory", false},
               {raid, run, "StageNameText", "Gloam of water"},
               {guild, Value::List{run}, "ClearRoundText", "6"},
               {guild, Value::List{Value(), run}, "ClearRoundText", "0", false},
               {war, Value::List{lost, 5, 6, "rewards"}, "ResultAni/Defeat", "Defeat", false}};
  ResultGame game;
  game.Start();
  for (const auto& one : cases) {
    SCOPED_TRACE(one.popup + one.payload.Print());
    game.Stack().PopUp(one.popup, one.payload);
    game.Run(2);
    EXPECT_EQ(game.Harness::TextOf(one.shows), one.text);
    EXPECT_EQ(game.Logged("::OnSet()"), !one.fits);
    // Without this, the entry of a payload that does not fit would be held against the next one
    // that does.
    game.ForgetLog();
    game.Stack().CloseAllPopUp();
    game.Settle();
  }
}

TEST(ClearStatistics, FollowTheChosenFloor) {
  ResultGame game;
  game.Start();
  // The battle is begun directly and not from the map, so the root of the area is set by hand.
  PreLocalStatus::g_SelectStageInfo.nAreaRootIndex = AreaIndex::rune;
  game.Fight(200101);
  ASSERT_TRUE(game.GoOnTo("StageList"));
  game.Touch({"StageList", "KxGameScreen_DungeonList/Info"});
  ASSERT_EQ(game.Top(), "KxGamePopup_StageClearHeroDeckStats");
  game.Look("KxGamePopup_StageClearHeroDeckStats", 0);
  EXPECT_EQ(game.TextOf("PecentText"), "43.9%") << "100 of 228";
  game.Touch("dropDownList/MainButton");
  // Choosing child 2 of the list must move the statistics to 200103, although 200101 was the stage
  // fought.
  game.Tap(FindObject("dropDownList")->Find("Items")->Child(2));
  game.Settle();
  EXPECT_EQ(PreLocalStatus::g_SelectStageInfo.nStatsStageIndex, 200103);
}
