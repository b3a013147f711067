/*
 * Plays taps, drags and idle seconds against one overlay that draws sparks at touches and darkens
 * the screen after a long rest, then reads back names, texts, frame rate and volume. The fixture
 * loads the menu before the screen and fetches the overlay last; its tests then move time on by
 * hand, since sparks, fades and texts change with it. The last test does without the fixture and
 * drives the dark panel by itself.
 */
#include <gmock/gmock.h>

#include "cards/UISleepBlack.h"
#include "cards/UITouchEffect.h"
#include "core/Upward.h"
#include "core/settings/PlayerPrefManager.h"
#include "data/general/DataMain_Config.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Particles.h"
#include "engine/objects/App.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "net/session/PreLocalStatus.h"
#include "support/ScreenHarness.h"
#include "support/TestScenes.h"
#include "ui/stack/UISettingLogic.h"

namespace {
/// A screen and a lobby menu: only with one does the screen sleep.
class TouchTest : public testing::Test {
 protected:
  TouchTest() {
    app.Stack().LoadMenu("TestMenu");
    app.Rest();
    app.Stack().Screen("KxGameScreen_Area");
    app.Rest();
    overlay = UITouchEffect::Instance();
    overlay->Set_SleepMode();
  }
  void Idle(int seconds) {
    for (int i = 0; i < seconds; ++i) app.Step(1);
  }
  // False as second argument asks for the gradual change, and 1.1 seconds outlast it; with true it
  // happens at once.
  void Sleep() {
    overlay->SetBlackScreen(true, false);
    app.Run(1.1f);
  }

  ScreenHarness app;
  // Takes its folder from app, so it has to be declared after it: members are built in this order.
  TestScenes scenes{
      app.Home(),
      {{"TestMenu", "<Screen name='TestMenu' is='RvController'/>"},
       {"KxGameScreen_Area",
        "<Screen name='KxGameScreen_Area' is='RvController'><Panel name='Ground' style='backdrop' "
        "touch='1'/></Screen>"},
       {"KxGamePlay02", "<Screen name='KxGamePlay02' is='RvController'/>"},
       {"KxGamePopup_BattleResult", "<Popup name='KxGamePopup_BattleResult' is='RvController'/>"},
       {"KxGamePopup_RepeatWarRewardList", "<Popup name='KxGamePopup_RepeatWarRewardList' is='RvController'/>"}}};
  UITouchEffect* overlay = nullptr;
};
}  // namespace

TEST_F(TouchTest, SparksArePooled) {
  // Joins the names of the active copies, a blank after each, so an empty string means that no
  // spark shows.
  const auto sparks = [&] {
    std::string names;
    for (const Particles* copy : overlay->object->FindAll<Particles>(Search::ActiveOnly))
      names += copy->object->Name() + " ";
    return names;
  };
  for (int i = 0; i < 3; ++i) {
    app.Tap("Ground");
    app.Run(0.05f);
  }
  EXPECT_EQ(sparks(), "_particle_0 _particle_1 _particle_2 ");
  app.Picture("Touches");
  app.Run(1);
  EXPECT_EQ(sparks(), "");
  // The three have run out by now, and the tap takes _particle_0 again instead of making a
  // _particle_3.
  app.Tap("Ground");
  EXPECT_EQ(sparks(), "_particle_0 ");

  overlay->HideTouch();
  EXPECT_EQ(sparks(), "");
  app.Tap("Ground");
  EXPECT_EQ(sparks(), "_particle_1 ") << "what was hidden is used again";

  app.Run(1);
  app.Stack().AddWaitSceneCoroutine("someone");
  app.Tap("Ground");
  EXPECT_EQ(sparks(), "") << "the screens wait for something";
}

TEST_F(TouchTest, FallsAsleepAndWakesBySliding) {
  App::SetTargetFrameRate(60);
  Idle(100);
  app.Tap("Ground");
  // That makes 279 seconds since the start but 179 since the tap, so the screen stays awake only
  // if the tap began the count anew; three more make 182 and pass 180.
  Idle(179);
  EXPECT_FALSE(overlay->IsShowingWaiter()) << "three minutes from the last touch on";
  Idle(3);
  EXPECT_TRUE(overlay->IsShowingWaiter());
  EXPECT_TRUE(Upward().IsSleepScreenShowing());
  app.Run(1.1f);
  const std::int32_t slow = DataMain_Config::GetConfigInt("c_power_saving_framerate");
  EXPECT_EQ(App::TargetFrameRate(), slow);
  UISettingLogic::Instance()->ApplyFrameRate();  // as every new battle does
  EXPECT_EQ(App::TargetFrameRate(), slow);
  EXPECT_EQ(Sound::GlobalVolume(), 0);
  app.Picture("UITouchEffect_Sleep");

  const Slider* slider = app.At<Slider>("uiSleepBlack/Slider");
  // A drag of 100 falls short and the slider returns to 0; 290 is far enough to wake the screen.
  app.Drag("uiSleepBlack/Slider/Handle", {100, 0});
  EXPECT_EQ(slider->Value(), 0) << "let go too early";
  EXPECT_TRUE(overlay->IsShowingWaiter());
  app.Drag("uiSleepBlack/Slider/Handle", {290, 0});
  app.Run(1.1f);
  EXPECT_FALSE(overlay->IsShowingWaiter());
  EXPECT_EQ(App::TargetFrameRate(), 60);
  EXPECT_EQ(Sound::GlobalVolume(), 1);
}

TEST_F(TouchTest, SleepsAsTheSettingsSay) {
  PlayerPrefManager* prefs = PlayerPrefManager::Instance();
  // Changed settings are handed over by calling Set_SleepMode again. Type 0 turns sleeping off,
  // while a time of 0 under type 1 still brings sleep, within 62 seconds.
  prefs->Setting_SleepMode_Type = 0;
  overlay->Set_SleepMode();
  Idle(2000);
  EXPECT_FALSE(overlay->IsShowingWaiter());
  prefs->Setting_SleepMode_Type = 1;
  prefs->Setting_SleepMode_Time = 0;
  overlay->Set_SleepMode();
  Idle(62);
  EXPECT_TRUE(overlay->IsShowingWaiter());
  overlay->SetBlackScreen(false, true);
  EXPECT_FALSE(overlay->IsShowingWaiter()) << "at once";
  Sleep();
  Upward().EndSleepScreen();  // the game begins anew
  app.Run(1.1f);
  EXPECT_FALSE(overlay->IsShowingWaiter());
}

TEST_F(TouchTest, TellsWhatGoesOnInABattle) {
  PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
  // A reference into the shared selection, so assigning to left changes what the sleeping screen
  // tells, without waking it.
  std::int32_t& left = selected.sRepeatWarSettingData.nRemainRepeatWarCount;
  selected.nStageIndex(100102);
  selected.sRepeatWarSettingData.nAutoWarStatus = _tagREPEATWAR_STATUS_TYPE::AUTO;
  left = 3;
  app.Stack().AddScreen("KxGamePlay02");
  app.Rest();
  Sleep();
  const Text *battle = app.At<Text>("screenText"), *repeats = app.At<Text>("repeatText");
  app.Picture("SleepInBattle");
  EXPECT_THAT(battle->GetText(), testing::HasSubstr(selected.tableStageBase->excelData.stagename));
  EXPECT_EQ(repeats->GetText(), ResManagerMessage::GetMsg(22402, left));

  left = 1;
  app.Run(2.1f);
  EXPECT_EQ(repeats->GetText(), ResManagerMessage::GetMsg(22402, left));
  left = 0;
  app.Stack().PopUp("KxGamePopup_BattleResult");
  app.Rest();
  app.Stack().PopUp("KxGamePopup_RepeatWarRewardList");
  app.Rest();
  app.Run(2.1f);
  EXPECT_EQ(battle->GetText(), ResManagerMessage::GetMsg(22434)) << "it was the last one";
  EXPECT_FALSE(repeats->object->Active());
  // The selection is static and would carry this stage into later tests.
  selected = {};
}

TEST(SleepScreen, MayComeAndGoByAnAnimator) {
  Harness app;
  app.Show(R"(<Panel is="UISleepBlack" m_AniRectTrans="blackPanel" animator_sleep="blackPanel">
      <Panel name="blackPanel"><With is="Animator" controller="token"/></Panel></Panel>)");
  auto* const screen = FindInScenes<UISleepBlack>();
  const Animator* const motion = app.At<Animator>("blackPanel");
  // Waking starts from the sleep that the first pass left. At 0.5 seconds the panel shows in both
  // directions; after 1.2 seconds the animator is off and the panel remains just for sleep.
  for (const bool sleeps : {true, false}) {
    screen->SetBlackScreen(sleeps, false);
    app.Run(0.5f);
    EXPECT_TRUE(screen->IsShowingWaiter() && motion->Enabled());
    app.Run(0.7f);
    EXPECT_FALSE(motion->Enabled());
    EXPECT_EQ(screen->IsShowingWaiter(), sleeps);
  }
}
