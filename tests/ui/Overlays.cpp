/*
 * Tests what lies above the pages: notices, the waiters for network, scene and loading, and the
 * line that moves out of the way of other elements. Instance creates an overlay on first use, and
 * the notice and waiter screens hang below GameUI_Notice, so they live and die with it. The tests
 * show an overlay, let time run and check its state, its alpha and whether taps reach the page
 * beneath. Several set the time scale to 0, because overlays have to work in a pause; they set it
 * back to 1 since it is shared.
 */
#include <gtest/gtest.h>

#include "core/Upward.h"
#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "engine/base/Clock.h"
#include "engine/objects/Scenes.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Pointer.h"
#include "engine/widgets/Text.h"
#include "support/Harness.h"
#include "ui/overlays/Dialogs.h"
#include "ui/overlays/GameUI_Notice.h"
#include "ui/overlays/NoticeLine.h"
#include "ui/overlays/UILoadScene.h"
#include "ui/overlays/UILoading.h"
#include "ui/overlays/UISceneAnimWaiter.h"
#include "ui/overlays/UIWaiter.h"

namespace {
/// A page to see the overlays on, with a button that counts what reaches it.
class OverlayTest : public testing::Test {
 protected:
  OverlayTest() { app.Open("Gallery"); }
  Harness app;
};

float AlphaOf(const Harness& app, std::string_view path) { return app.At<Image>(path)->GetColor().a; }
}  // namespace

TEST_F(OverlayTest, StandOnceAndOutliveTheScenes) {
  GameUI_Notice* notice = GameUI_Notice::Instance();
  EXPECT_EQ(notice, GameUI_Notice::Instance());
  UIWaiter* waiter = UIWaiter::Instance();
  EXPECT_TRUE(waiter->object->IsBelow(notice->screenFullView));
  EXPECT_TRUE(UIToastMsg::Instance()->object->IsBelow(notice->screenNotice));

  Object::Copy(notice->object);
  // The copy needs a frame to notice that another one exists and to go.
  app.Step();
  EXPECT_EQ(FindAllInScenes<GameUI_Notice>(Search::All).size(), 1u) << "a second one removes itself";
  EXPECT_EQ(FindAllInScenes<UIWaiter>(Search::All).size(), 1u);
  app.Open("Gallery");
  // The same pointer as before the scene was opened again: the overlay was carried over, not
  // rebuilt.
  EXPECT_EQ(UIWaiter::Existing(), waiter);

  // Takes the waiter below it along. Existing then reports none instead of creating one, while
  // Instance rebuilds both, with the waiter in its usual place.
  Object::DestroyNow(notice->object);
  EXPECT_FALSE(UIWaiter::Existing());
  EXPECT_TRUE(UIWaiter::Instance()->object->IsBelow(GameUI_Notice::Instance()->screenFullView));
}

TEST_F(OverlayTest, NoticeFadesInAndOut) {
  UIToastMsg* toast = UIToastMsg::Instance();
  const auto alpha = [&] { return app.At<CanvasGroup>("UIToastMsg/_BG")->Alpha(); };
  toast->ShowToolTip("You don't have enough silver.", 2);
  app.Run(0.25f);
  // Half visible after 0.25 s, so the notice fades in over about half a second.
  EXPECT_NEAR(alpha(), 0.5f, 0.05f);
  app.Run(0.75f);
  EXPECT_EQ(alpha(), 1);
  app.Picture("UIToastMsg");
  const Object* const hit = Pointers::HitAt(Harness::ScreenPoint(app.At("UIToastMsg/_text")));
  EXPECT_FALSE(hit && hit->IsBelow(toast->object)) << "what lies beneath it can be tapped";
  toast->ShowToolTip(
      "The mission is complete. A second notice takes the place of the first, and a long one breaks into "
      "lines instead of leaving the screen.",
      2);
  // The first notice has been up for 1 s, so 1.2 s more would end its two seconds. That one is
  // still showing proves that the second call restarted the time; at 2.1 s it is over.
  app.Run(1.2f);
  EXPECT_TRUE(toast->IsShowingToolTip()) << "it has its own two seconds";
  app.Picture("UIToastMsg_Long");
  app.Run(0.9f);
  EXPECT_FALSE(toast->IsShowingToolTip());

  // The doubled backslash puts a literal \n of two characters into the text, which the notice has
  // to turn into a real line break.
  UIGMMsg::Instance()->ShowToolTip("The servers will rest from 14:00 on.\\nPlease finish your battles in time.", 5,
                                   185);
  app.Run(2);
  app.Picture("UIGMMsg");
  EXPECT_TRUE(app.TextOf("UIGMMsg/_text").find("on.\nPlease") != std::string::npos);
  Dialogs::HideGMNotice();
  EXPECT_FALSE(UIGMMsg::Instance()->IsShowingToolTip());
}

TEST_F(OverlayTest, NetworkWaiterBlocksAtOnceAndShowsLate) {
  UIWaiter* waiter = UIWaiter::Instance();
  waiter->ShowWaiter(true, "NetworkManager_CI_Shop");
  app.Run(0.3f);
  EXPECT_EQ(AlphaOf(app, "UIWaiter/_AniImage"), 0);
  // Tap throws when something else lies over the button: the waiter blocks from the start,
  // although its image is still transparent.
  EXPECT_THROW(app.Tap("Primary"), std::exception);
  waiter->ShowWaiter(false, "");
  app.Run(0.05f);
  waiter->ShowWaiter(true, "NetworkManager_CI_Mail", "Loading");  // sent by the handler of the answer
  app.Run(0.4f);
  EXPECT_TRUE(waiter->IsShowingWaiter()) << "a new wait begins although the last one is still going away";
  app.Run(0.3f);
  EXPECT_EQ(AlphaOf(app, "UIWaiter/_AniImage"), 1);
  app.Picture("UIWaiter");

  // Nobody ends this wait, so the waiter gives up by itself, logs the name it was given and then
  // goes away.
  app.Run(10);
  EXPECT_TRUE(app.Logged("TimeOver #0, SceneDesc=NetworkManager_CI_Mail"));
  app.Run(0.2f);
  EXPECT_FALSE(waiter->IsShowingWaiter());

  // With the game clock stopped the waiter still has to disappear, or it would block the page for
  // the whole pause.
  Clock::SetTimeScale(0);
  waiter->ShowWaiter(true, "NetworkManager_CI_Options");
  waiter->ShowWaiter(false, "");
  app.Run(0.2f);
  app.Tap("Primary");  // also in a pause
  Clock::SetTimeScale(1);
}

TEST_F(OverlayTest, SceneWaiterStaysWhileAnyoneHoldsIt) {
  UISceneAnimWaiter* waiter = UISceneAnimWaiter::Instance();
  waiter->ShowSceneAnimWaiter(true, "A");
  // Holds are kept by name and not counted: one release of A undoes both, and releasing an unknown
  // name changes nothing. B alone keeps the waiter up.
  waiter->ShowSceneAnimWaiter(true, "A");
  waiter->ShowSceneAnimWaiter(true, "B");
  waiter->ShowSceneAnimWaiter(false, "A");
  waiter->ShowSceneAnimWaiter(false, "never");
  app.Run(1);
  EXPECT_TRUE(waiter->IsShowingWaiter());
  app.Picture("UISceneAnimWaiter");
  waiter->ShowSceneAnimWaiter(false, "B");
  EXPECT_FALSE(waiter->IsShowingWaiter());

  waiter->ShowSceneAnimWaiter(true, "A");
  app.Run(8);
  waiter->ShowSceneAnimWaiter(true, "B");
  // 17 s after A but 9 s after B. The limit lies at 10 s from the newest hold, so the 1.1 s below
  // end it.
  app.Run(9);
  EXPECT_TRUE(waiter->IsShowingWaiter()) << "time counts from the last hold";
  app.Run(1.1f);
  EXPECT_FALSE(waiter->IsShowingWaiter());
}

TEST_F(OverlayTest, LoadWaiterCoversUntilAllScreensStand) {
  UILoadScene* waiter = UILoadScene::Instance();
  UtilEventManager* hub = UtilEventManager::Instance();
  waiter->ShowWaiter("KxGameScreen02");
  // A second wait joins the first, and the cover stays until both names have been reported.
  waiter->ShowWaiter("KxGameScreen_Area", "To the front");
  app.Run(0.3f);
  app.Picture("UILoadScene");
  hub->hitCheckSceneLoad("KxGameScreen02");
  // A screen nobody waits for must not end the wait.
  hub->hitCheckSceneLoad("SomeOther");
  app.Run(2);
  EXPECT_TRUE(waiter->IsShowWaiter());
  hub->hitCheckSceneLoad("KxGameScreen_Area");
  app.Run(0.5f);
  waiter->ShowWaiter("KxGameScreen02");  // while it fades
  app.Run(2);
  // The new wait has to stop the fade that was under way and bring the cover back to full.
  EXPECT_EQ(AlphaOf(app, "UILoadScene/_bgImage"), 1);

  Clock::SetTimeScale(0);
  // The limit runs on real time: these seconds count although the game clock stands still.
  app.Run(5);
  EXPECT_FALSE(waiter->IsShowWaiter()) << "nobody waits for ever";
  Clock::SetTimeScale(1);
  app.Tap("Primary");

  UILoading::Instance()->ShowLoading(true);
  app.Run(0.5f);
  EXPECT_TRUE(Dialogs::IsLoadingShowing());
  app.Picture("UILoading");
}

TEST(PassingLine, MakesWayForAllThatIsReadOrTouched) {
  Harness app;
  // The four elements lie over the line's own place and start hidden, so each can be shown alone.
  app.Show(R"(<Panel name="Page">
    <Panel name="Line" style="passing"><Panel/></Panel>
    <Text name="Title" text="A new land lies open" anchor="top" at="-147,-6" size="343,34" active="0"/>
    <Button name="Close" anchor="top" at="-147,-6" size="90,34" active="0"/>
    <Bar name="Boss" anchor="top" at="-147,-6" size="343,34" active="0"/>
    <Panel name="Picture" color="gold" anchor="top" at="-147,-6" size="343,34" active="0"/>
  </Panel>)");
  // Corner 0 is the lower left and corner 2 the upper right. The comparisons are strict, so
  // elements that only touch at an edge don't overlap.
  const auto overlap = [&](const char* one, const char* other) {
    Vec3 a[4], b[4];
    app.At(one)->WorldCorners(a);
    app.At(other)->WorldCorners(b);
    return a[0].x < b[2].x && b[0].x < a[2].x && a[0].y < b[2].y && b[0].y < a[2].y;
  };
  app.Step();
  const Vec2 usual = app.At("Line")->AnchoredPosition();
  for (const char* below : {"Title", "Close", "Boss"}) {
    app.At("Page")->Find(below)->SetActive(true);
    // Makes sure that the element is in the way at first; without this the check after the run
    // could pass for nothing.
    EXPECT_TRUE(overlap("Line", below));
    app.Run(0.3f);
    EXPECT_FALSE(overlap("Line", below)) << below;
    app.At(below)->SetActive(false);
    // Hiding and showing the line puts it back in its usual place.
    app.At("Line")->SetActive(false);
    app.At("Page")->Find("Line")->SetActive(true);
    app.Step();
    EXPECT_EQ(app.At("Line")->AnchoredPosition(), usual) << "the next line begins anew";
  }
  // A plain coloured panel is neither read nor touched, so the line stays where it is.
  app.At("Page")->Find("Picture")->SetActive(true);
  app.Run(0.3f);
  EXPECT_EQ(app.At("Line")->AnchoredPosition(), usual);
}
