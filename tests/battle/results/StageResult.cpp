/*
 * Plays battles in a test game through to the result screen and checks where its buttons lead and
 * what is stored on the way. A test sets up game.account first, then calls Start, so that the game
 * opens with that state; later steps read or change ResultGame::UserData, g_SelectStageInfo and
 * the preferences. Fight takes a stage to its end, Reaches waits for a scene, and GoOnTo moves
 * through the pages between until the wanted button can be used. Waits stand under ASSERT because
 * the touches that follow need the scene they waited for.
 */
#include <algorithm>

#include "battle/results/ResultTest.h"
#include "cards/UITouchEffect.h"
#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/stage/StageRules.h"
#include "core/settings/UserPrefs.h"
#include "data/general/DataMain_PlayerLv.h"
#include "engine/device/Sound.h"
#include "net/records/Tutorials.h"
#include "net/session/Selection.h"
#include "support/TableFile.h"

namespace {
constexpr const char* startPopup = "KxGamePopup_Start_Explore";
}

TEST(StageResult, ShowsStarsLevelAndRewardsInTurn) {
  ResultGame game(true);
  game.account.lTutorialCompleteDatas->SetData(50001);  // no welcome leads him to another stage
  // One point short of the value in row 2, so that whatever experience the fight pays lifts the
  // player to level 2, which lv_text must show below.
  game.account.sCharacterData->PlayerExp = DataMain_PlayerLv::Instance()->GetResource(2)->excelData.Exp - 1;
  game.Start();
  game.Fight(100101);
  ASSERT_TRUE(game.Reaches("KxGamePopup_ClearStageMission"));
  game.Look("KxGamePopup_ClearStageMission", 1.5f);
  ASSERT_TRUE(game.Reaches(game.result));
  // This tap comes the moment the result is up. It must not bring the level-up forward: that page
  // is looked at only after the second Continue.
  game.Tap(FindObject("Continue"));
  EXPECT_FALSE(FindObject("objLevelUp")) << "the banner takes no tap";
  game.Look("KxGamePopup_BattleResult");

  game.Touch("Continue");
  game.Look("KxGamePopup_BattleResult_LevelUp", 3);
  EXPECT_EQ(game.TextOf("lv_text"), "2");
  // The pages have a fixed order: closing the level-up uncovers the rewards, and only after those
  // does GoOnTo arrive at the buttons of the won page.
  game.Touch("LvUpTourch");
  EXPECT_EQ(game.Top(), "KxGamePopup_GetItems");
  ASSERT_TRUE(game.GoOnTo("WinNextButton"));
  game.Look("KxGamePopup_BattleResult_Won", 0);
  game.Touch("Home");
  EXPECT_TRUE(game.IsOpen(game.lobby));
  // Leaving by Home stores the stage just played, here 100101, under the lobby's key.
  EXPECT_EQ(GameUserData::UserPrefs::PreGetInt("UserPrefs_Lobby_StageAgain"), 100101);
}

TEST(StageResult, AFoundRiftLeadsToTheListOfThem) {
  constexpr const char* found = "KxGamePopup_OpenRiftDungeon";
  ResultGame game;
  game.Start();
  game.Fight(100102);
  ASSERT_TRUE(game.Reaches(game.result));
  // The rift is made once the result is up but before GoOnTo moves through the pages, since its
  // popup has to turn up among them. The id is kept to compare with the selection at the end.
  const std::int32_t rift = game.FindRift();
  ASSERT_TRUE(game.GoOnTo(found)) << game.Top();
  game.Touch("KxGamePopup_OpenRiftDungeon/MoveBtn");
  EXPECT_TRUE(game.Reaches("KxGameScreen_DungeonList")) << game.Top();
  EXPECT_EQ(PreLocalStatus::g_SelectStageInfo.nRID, rift);
}

TEST(StageResult, AWonStageStartsAgainAtOnceAndALostOneAsksForTheTeam) {
  ResultGame game;
  game.Start();
  game.Fight(100106);
  ASSERT_TRUE(game.GoOnTo("WinReDryButton"));
  // The reference turns empty when the first battle's manager is destroyed. Without waiting for
  // that, the check for Play after it could be met by the old battle.
  const Ref<GameManager> first = GameManager::GetInstance();
  game.Touch("WinReDryButton");
  ASSERT_TRUE(game.PlayUntil([&] { return !first; }, 20)) << game.Top();
  ASSERT_TRUE(game.PlayUntil([] { return BattleHarness::Battle().GetGamePlayerStatus() == GamePlayStutas::Play; }));
  // No turn is left while the heroes live, so the defeat has to be explained by the turns. This
  // must be set before Decide ends the battle.
  TurnManager::GetInstance()->m_nRemainTurn = 0;
  game.Decide(ResultGame::End::Lost);
  ASSERT_TRUE(game.GoOnTo("LoseRetryButton"));
  EXPECT_TRUE(FindObject("m_OutOfTurnsText")) << "heroes still stand";
  game.Look("KxGamePopup_BattleResult_Lost", 0);
  EXPECT_TRUE(FindObject("RESULT_lose"));
  // Darkens the screen and lights it again while the defeat is showing; the order true, false
  // matters, as the second call is the waking.
  for (const bool sleeps : {true, false}) UITouchEffect::Instance()->SetBlackScreen(sleeps, true);
  EXPECT_FALSE(Sound::Music()) << "waking brought the battle's music back";
  game.Touch("LoseRetryButton");
  EXPECT_TRUE(game.Reaches(startPopup)) << game.Top();
  EXPECT_FALSE(FindObject("RESULT_lose")) << "the defeat's tune over the next music";
  EXPECT_EQ(PreLocalStatus::g_SelectStageInfo.nStageIndex(), 100106);
}

TEST(StageResult, RepeatingIsOpenFromTheStartWhereNoStageOpensIt) {
  ResultGame game;
  // Stands before Start so that the game already opens with 0 as the stage that unlocks repeating.
  // The button must then be usable after the very first fight.
  const ConfigValues config({{"c_button_repeat_battle_open", 0}});
  game.Start();
  game.Fight(100102);
  ASSERT_TRUE(game.GoOnTo("WinReDryButton"));
  EXPECT_TRUE(game.Reachable("m_sRepeatBtn"));
}

TEST(StageResult, LeadsToTheStagesAndToTheHeroThatCanGrow) {
  ResultGame game;
  for (const auto& [hsn, hero] : game.account.dHeroDatas->Datas) {  // only runes can help them
    // Level and experience are both at their limits for each hero in the account, so the lost
    // fight below cannot point to a hero who merely needs levels.
    hero->Level = hero->GetMaxLevel();
    hero->Exp = hero->GetMaxExp();
  }
  game.Start();
  // Both stages are fought in one game, so the second fight starts from wherever the first list
  // left the player. A story stage returns to the stage selection, 200101 to the dungeon list.
  for (const auto& [stage, list] :
       {std::pair{100203, "KxGamePopup_Select_ExploreStage"}, {200101, "KxGameScreen_DungeonList"}}) {
    game.Fight(stage);
    ASSERT_TRUE(game.GoOnTo("StageList"));
    game.Touch("StageList");
    EXPECT_TRUE(game.PlayUntil([&] { return game.IsOpen(list); }, 5)) << game.Top();
  }
  game.Fight(100203, ResultGame::End::Lost);
  ASSERT_TRUE(game.GoOnTo("m_LoseUpgradeButton"));
  game.Touch("m_LoseUpgradeButton");
  // It is enough that the hero's page lies in one of the stacks; the check after it makes sure
  // that the chosen hero is one the player owns.
  EXPECT_TRUE(game.PlayUntil([&] { return game.Stack().IsSceneInAnyStack("KxGameScreen_HeroInfo"); }, 5)) << game.Top();
  EXPECT_TRUE(ResultGame::UserData::dHeroDatas->GetData(Selection::GetSelectHeroHSN()));
}

TEST(StageResult, TheMainRoadByPointerAlone) {
  constexpr std::int32_t stage = 100104;
  ResultGame game;
  // Without its grade 100104 counts as not yet won, which makes it the stage that the map offers
  // next.
  game.account.dStageClearGrades->Datas.Remove(stage);
  game.Start();
  game.Touch({"Adventure", "Story1/AreaButton"});
  game.Touch("Stage4/SelectButton");  // the next one is selected already
  ASSERT_TRUE(game.Reaches(startPopup)) << game.Top();
  game.Touch({"HelpersTab", "Helpers/HeroItem_000/Pick", "StartBtn"});
  while (game.Top() == "OpTypedPopup") game.Touch("OpTypedPopup/Yes");
  // The scene alone is not enough: PassBtn must be reachable too before AutoBtn is touched.
  ASSERT_TRUE(game.PlayUntil([&] { return game.Top() == "KxGamePlay02" && game.Reachable("PassBtn"); })) << game.Top();
  EXPECT_TRUE(PreLocalStatus::g_SelectStageInfo.bUseFriend);
  game.Touch("AutoBtn");
  ASSERT_TRUE(game.Reaches(game.result, 600)) << game.Top();

  game.Touch("m_BattleReportButton");
  game.Look("KxGamePopup_BattleReport_TypeA", 1);
  EXPECT_TRUE(std::ranges::any_of(game.At("KxGamePopup_BattleReport_TypeA")->FindAll<SlotHeroCard>(), [](auto* card) {
    return card->heroShowData && HeroDisplay::IsAnothers(*card->heroShowData);
  })) << "the lent hero as lent";
  game.Touch({"Heal", "Damage", "Details"});
  game.Look("KxGamePopup_BattleReport_TypeA_Details", 1);
  game.Touch("KxGamePopup_BattleReport_TypeA/Close");
  ASSERT_TRUE(game.GoOnTo("WinNextButton"));
  // Counted while the first session still runs, then compared after the second Start at the end,
  // so that stars which were only shown and not kept would be noticed.
  const std::int32_t stars = StageRules::StarCount(stage);
  EXPECT_GT(stars, 0);
  game.Touch("WinNextButton");
  ASSERT_TRUE(game.Reaches(startPopup)) << game.Top();
  game.Touch("StartBtn");
  while (game.Top() == "OpTypedPopup") game.Touch("OpTypedPopup/Yes");
  ASSERT_TRUE(game.Reaches("KxGamePlay02")) << game.Top();
  EXPECT_EQ(GameManager::GetInstance()->StageIndex(), stage + 1);

  game.Start();
  EXPECT_EQ(StageRules::StarCount(stage), stars);
}

TEST(StageResult, TheNextAreaOfAHarderLevelWaitsForItsStars) {
  ResultGame game;
  const Ptr<StageClearGrade> needed = game.account.dStageClearGrades->GetData(100304);
  // Two stars, one short of the three that open the way. The fight is at 101206 and the next stage
  // would be 101301, yet the popup asks for Area III, to which this grade belongs.
  needed->nTotalStar = 2;
  game.Start();
  game.Fight(101206);
  ASSERT_TRUE(game.GoOnTo("WinNextButton"));
  game.Touch("WinNextButton");
  ASSERT_EQ(game.Top(), "OpTypedPopup");
  EXPECT_THAT(game.Harness::TextOf("OpTypedPopup/Message/Message"), testing::StartsWith("Win all stars in Area III"));
  game.Back();
  // The game is running by now, so the third star goes into the player's data that it reads and
  // not into the account. The same button then leads on.
  ResultGame::UserData::dStageClearGrades->GetData(needed->nStageIndex)->nTotalStar = 3;
  game.Touch("WinNextButton");
  ASSERT_TRUE(game.Reaches(startPopup)) << game.Top();
  EXPECT_EQ(PreLocalStatus::g_SelectStageInfo.nStageIndex(), 101301);
}

TEST(FirstStageReward, IsShownOnceForAnArea) {
  ResultGame game;
  // Takes away the grades 100701 to 100706, so that area 7 looks as if nobody had fought there and
  // its popup is due.
  for (std::int32_t stage = 100701; stage <= 100706; ++stage) game.account.dStageClearGrades->Datas.Remove(stage);
  game.Start();
  game.Touch({"Adventure", "Story7/AreaButton"});
  ASSERT_EQ(game.Top(), "KxGamePopup_FirstStageReward");
  game.Look("KxGamePopup_FirstStageReward", 1);
  game.Touch("KxGamePopup_FirstStageReward/Continue");
  game.Back();
  // The second visit follows in the same session with still no stage won, so only having seen the
  // popup can keep it away.
  game.Touch("Story7/AreaButton");
  EXPECT_EQ(game.Top(), "KxGamePopup_Select_ExploreStage");
}
