// Places where the walker once was left with nothing to touch, or with an error.
#include "battle/results/ResultTest.h"
#include "data/hero/DataHero_HeroBase.h"
#include "engine/device/Device.h"
#include "heroes/arrival/SummonResult.h"
#include "net/records/HeroShowData.h"
#include "net/records/Tutorials.h"
#include "tutorial/Newcomer.h"
#include "ui/stack/Restart.h"
#include "ui/stack/SceneHold.h"
#include "ui/stack/Screens.h"

namespace {
/// Whether the lobby can be got to, and takes touches.
bool GetsHome(GameHarness& game) { return game.BackToLobby() && game.Reachable("Adventure"); }

// The manager may be missing while the game restarts, so it is asked for before its scene is.
bool IsOnTitle() { return RvSceneManager::Instance() && RvSceneManager::Instance()->IsSceneActive("KxGameLoadData"); }

// The clock moves between pause and return, so the game finds three hours gone at the moment it
// comes back.
void MinimiseForHours() {
  Device::SetPaused(true);
  Clock::SetUtc(Clock::UtcSeconds() + 3 * 3600);
  Device::SetPaused(false);
}
}  // namespace

// Follows one restart through three states: the old lobby going down, the title, and the new
// lobby. At no point before the last may a button of the old or the new one take a touch.
TEST(DeadEnds, NothingTakesATouchFromARestartUntilTheLobbyIsBack) {
  GameHarness game;
  game.Start();
  ASSERT_TRUE(GetsHome(game));
  UtilFunction::GameReStart();
  EXPECT_FALSE(game.Reachable("Adventure")) << "its screen would arrive when the managers are gone";
  for (; UtilFunction::IsRestarting(); game.Step())
    MinimiseForHours();  // its question would stop the clock, and go down with the old screens
  ASSERT_TRUE(game.Await(IsOnTitle));
  // A question that stopped the clock and vanished with its screen would leave the scale at 0
  // here.
  EXPECT_EQ(Clock::TimeScale(), 1);

  // Counts the frames in which the button exists. Without it the test would also pass if the
  // button never appeared, and being out of reach would prove nothing.
  int framesWithMenu = 0;
  ASSERT_TRUE(game.Await([&] {
    if (game.Top() == game.lobby) return true;
    framesWithMenu += FindObject("_ButtonOption") != nullptr;
    EXPECT_FALSE(game.Reachable("_ButtonOption")) << "its screen would lie over the title, and end the start";
    if (Object* const start = game.Reachable("m_ButtonTouchLogin")) game.Tap(start);
    // Ends the wait at the first failed expectation, which would otherwise be repeated in each
    // frame.
    return HasFailure();
  })) << game.Top();
  EXPECT_GT(framesWithMenu, 0);
}

TEST(DeadEnds, ATutorialEndsWhenItsButtonStaysHidden) {
  constexpr std::int32_t beforeSummon = 50201, atSummon = 50202;
  Newcomer game;
  game.account.lTutorialCompleteDatas->SetData(beforeSummon);
  game.Start();
  ASSERT_TRUE(game.FollowTo(atSummon));
  // Hides what the tutorial points at. After 1 second it must still be shown, and within 3 more it
  // must have given up.
  game.Director().CurrentTarget()->SetActive(false);
  game.Run(1);
  EXPECT_EQ(game.Shown(), atSummon) << "a screen may only be redrawing";
  EXPECT_TRUE(game.Await([&] { return game.Shown() == 0; }, 3));
}

TEST(DeadEnds, AResultLeadsOutOfItsBattleWhateverIsOpenedFromIt) {
  ResultGame game;
  game.Start();
  game.Fight(100102);
  ASSERT_TRUE(game.GoOnTo("WinReDryButton"));

  const auto& heroes = DataHero_HeroBase::Instance()->GetResEnumerator();
  // The book's button for getting a hero needs one with a place to be found at, so the first such
  // hero in the table is taken.
  const auto found =
      std::ranges::find_if(heroes, [](const auto& hero) { return !hero.second->listLocation_id.empty(); });
  Screens::PopUp("KxGamePopup_HeroBook_Detail", Make<HeroShowData>(game.account.AddHero(found->first, 3)));
  game.Settle();
  ASSERT_TRUE(FindObject("ButtonHeroTake"));
  EXPECT_FALSE(game.Reachable("ButtonHeroTake"));
  // Backs out of what was opened, one layer at a time, and stops at the result so that no further
  // step back leaves it.
  for (int tries = 0; tries < 4 && game.Top() != game.result; ++tries) game.Back();
  game.Run(5);
  ASSERT_EQ(game.Top(), game.result);

  // As joining a guild from the chat does, before it asks for the hall; which the server may refuse.
  Screens::CloseAllPopUp();
  EXPECT_TRUE(game.Reaches(game.lobby, 6)) << game.Top();
  game.Settle();
  EXPECT_TRUE(GetsHome(game));
}

TEST(DeadEnds, ASummonAboveTheListOfAnotherLeavesNoBlackScreen) {
  GameHarness game;
  game.account.Give(_tagITEMID::GEM, 1000);
  game.account.sCharacterData->HeroInventorySlotLimitCount = 100;
  game.Start();
  ASSERT_TRUE(GetsHome(game));
  game.Touch({"Summon", "m_GachaButton10", "OpTypedPopup/Yes", "KxGameScreen_GetHero/Skip", "Crystal/More"});
  // A second result made by hand from two heroes whom he already owns. It is put above the list
  // that the first summon left open, without asking the server.
  SummonResult bought;
  for (int i = 0; i < 2; ++i) {
    const auto& [hsn, hero] = NetworkModule::UserData::dHeroDatas->Datas.At(i);
    bought.heroes->Datas.Set(hsn, hero);
  }
  Screens::AddScreen("KxGameScreen_GetHero", bought.Payload());
  game.Touch("KxGameScreen_GetHero/Skip");
  EXPECT_FALSE(FindObject("screenBlackBG"));
  EXPECT_TRUE(GetsHome(game));
}

TEST(DeadEnds, TheMapMayBeCoveredWhileItsStarFlies) {
  GameHarness game;
  game.Start();
  ASSERT_TRUE(GetsHome(game));
  // Both are set before the map opens, so that it has a star to let fly. The wait for a hold below
  // shows that the flight has begun.
  PreLocalStatus::g_SelectStageInfo.Open_Clear_All_Stage_AreaId = 1;
  PreLocalStatus::g_SelectStageInfo.Open_Clear_All_Stage_Star = 1;
  game.Touch("Adventure");
  ASSERT_TRUE(game.Await(SceneHold::IsAnyTaken));
  Screens::AddScreen("KxGameScreen_Option");  // as one that was asked for just before
  game.Settle();
  // A hold that outlived the covered map would keep the screens from taking touches.
  EXPECT_FALSE(SceneHold::IsAnyTaken());
  EXPECT_TRUE(GetsHome(game));
}
