/*
 * Opens the loading screens and checks what they show and that they give way to the battle. The
 * battle is a bare scene under its real name, so a screen can open it without any of its content.
 * The usual path is Begin, which waits until the screen raises a shared flag, then the checks on
 * the screen, then EndsInTheBattle, which waits for the screen to go and the flag to fall. The
 * overlay and the opening film are started directly instead.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "boot/loading/KxGameLoadingTip.h"
#include "boot/loading/KxGameLoading_arena.h"
#include "boot/loading/UIGameLoadingTip.h"
#include "boot/loading/UIOpeningManager.h"
#include "engine/assets/Assets.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "support/ScreenHarness.h"
#include "support/TableFile.h"
#include "support/TestScenes.h"
#include "ui/stack/RvSceneManager.h"

using NetworkModule::UserData;

namespace {
constexpr const char* battle = "KxGamePlay02";

/// With a battle that can be opened, in whatever state the game's own is.
class BattleLoadingTest : public testing::Test {
 protected:
  BattleLoadingTest() { UserData::ClearUserKey(); }

  /// Runs until the loading screen has drawn itself; the battle below it is still being opened.
  void Begin(const std::string& screen, Value data = {}) {
    // A failed ASSERT leaves only this function, so the calling test still runs its next line.
    app.Stack().Screen(screen, std::move(data));
    ASSERT_TRUE(app.RunUntil([&] { return PreLocalStatus::g_SelectStageInfo.bGameLoadingTip; }));
  }
  void EndsInTheBattle(const std::string& screen) {
    // Both halves are needed: the battle can already be active while the loading screen still lies
    // above it.
    EXPECT_TRUE(app.RunUntil([&] { return app.Stack().IsSceneActive(battle) && !app.Stack().IsSceneActive(screen); }));
    // The flag must be down again, or the next Begin in the same test would return before its
    // screen has drawn itself.
    EXPECT_FALSE(PreLocalStatus::g_SelectStageInfo.bGameLoadingTip);
  }
  // The hsn ties the records together: the tests store the hero under the same number, and a
  // deck's slot names it. The id is independent of it.
  static Ptr<HeroData> Hero(std::int32_t hsn, std::int32_t id) {
    const auto hero = Make<HeroData>();
    hero->HSN = hsn;
    hero->HeroID = id;
    return hero;
  }

  ScreenHarness app;
  // Built from app.Home(), so it has to be declared after app.
  TestScenes scenes{app.Home(), {{battle, "<Screen name='KxGamePlay02' is='RvController'><Panel/></Screen>"}}};
};
}  // namespace

TEST_F(BattleLoadingTest, ShowsAHeroOfTheMode) {
  // A single row leaves no choice of hero or tip, which keeps the screen and its picture the same
  // from run to run.
  const TableFile tips("DataMain_Loading", R"([
    {"mode":1,"index":1,"HeroIndex":1001,"Probability":10000,"LoadingSpeech":"loading_1","LoadingSkill":"loading_tip_1"}])");
  PreLocalStatus::g_SelectStageInfo.nStageIndex(0);  // unknown: the story's
  Begin("KxGameLoadingTip");
  app.Run(0.8f);
  EXPECT_FALSE(app.TextOf("heroName").empty());
  EXPECT_TRUE(app.At<Image>("heroelement")->Enabled());
  app.Picture("KxGameLoadingTip");
  EndsInTheBattle("KxGameLoadingTip");
}

TEST_F(BattleLoadingTest, TakesThePicturesOfWhatCameBeforeItOutOfMemory) {
  const auto isLoaded = [] { return std::ranges::count(Assets::List(), "title_sky", &Assets::Loaded::name) > 0; };
  // The loaded object is not kept here, yet its picture stays in memory. That is the state the
  // loading screen has to clear up.
  ASSERT_TRUE(Assets::Load<Object>("TitleScene"));
  EXPECT_TRUE(isLoaded());
  Begin("KxGameLoadingTip");
  EndsInTheBattle("KxGameLoadingTip");
  EXPECT_FALSE(isLoaded());
}

TEST_F(BattleLoadingTest, TheOverlayStaysItsTimeAboveTheBattle) {
  UIGameLoadingTip& overlay = *UIGameLoadingTip::Instance();
  overlay.ShowGameLoading();
  // After 3 seconds the battle is open but the overlay still covers it; it must be gone within 3
  // more.
  app.Run(3);
  EXPECT_TRUE(app.Stack().IsSceneActive(battle));
  EXPECT_TRUE(overlay.IsShowing());
  app.Picture("UIGameLoadingTip");
  EXPECT_TRUE(app.RunUntil([&] { return !overlay.IsShowing(); }, 3));
}

// Needs no battle scene, so it does without the fixture and makes its own harness.
TEST(UIOpeningManager, PlaysItsFilmToTheEnd) {
  ScreenHarness app;
  UIOpeningManager& film = *UIOpeningManager::Instance();
  film.StartAni();
  EXPECT_FALSE(film.IsFinished());
  EXPECT_TRUE(app.RunUntil([&] { return film.IsFinished(); }));
  app.Picture("UIOpeningManager");
}

TEST_F(BattleLoadingTest, ShowsWhoMeetsWhomInTheArena) {
  CharacterData& me = *UserData::sCharacterData;
  me.Name = "Ari";
  const auto deck = Make<DeckData>();
  deck->nKey = 60000;
  // The screen has to pass over the empty slots 0 and 1 to find hero 7.
  deck->aSlotHero[2].nSlotHSN = 7;  // the first places are empty
  me.mStageDeckData->Datas.Set(deck->nKey, deck);
  UserData::dHeroDatas->Datas.Set(7, Hero(7, 1002));
  // Three wins and one loss make 3 of 4, the 75% expected below. In defence five losses stand
  // against no win, which gives 0%.
  UserData::sArenaData->nAttackSuccessCount = 3;
  UserData::sArenaData->nAttackFailCount = 1;
  UserData::sArenaData->nDefenseFailCount = 5;

  // A person has a record of attacks and no bot image; a bot has the image and no record.
  for (const int isNPC : {0, 1}) {
    SCOPED_TRACE(isNPC);
    const auto other = Make<ArenaMatchUserData>();
    other->sUserName = "Bo";
    other->nIsNPC = isNPC;
    other->nDefenderCSN = 1;
    other->mHeroDatas->Datas.Set(9, Hero(9, 1004));
    other->sDeckList->aSlotHero[0].nSlotHSN = 9;
    // The opponent travels as the only element of the list handed to the screen.
    Begin("KxGameLoading_arena", Value::List{other});
    app.Run(0.8f);
    EXPECT_TRUE(app.TextOf("heroName").ends_with("Ari"));
    EXPECT_EQ(app.TextOf("heroAttackPecent"), "Attack: 3 wins (75%)\nDefence: 0 wins (0%)");
    EXPECT_TRUE(app.TextOf("OtherheroName").ends_with("Bo"));
    EXPECT_EQ(FindObject("OtherBotImage") != nullptr, isNPC == 1);
    EXPECT_EQ(FindObject("OtherheroAttackPecent") != nullptr, isNPC == 0);
    app.Picture(isNPC ? "KxGameLoading_arena_bot" : "KxGameLoading_arena");
    EndsInTheBattle("KxGameLoading_arena");
  }

  // Nobody told against whom: the battle begins all the same.
  Begin("KxGameLoading_arena");
  app.Run(0.8f);
  EXPECT_EQ(app.TextOf("OtherheroName"), "");
  EXPECT_FALSE(FindObject("OtherBotImage"));
  EndsInTheBattle("KxGameLoading_arena");
}
