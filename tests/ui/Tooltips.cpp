/*
 * Checks two kinds of tooltip: one panel shared by many widgets, and a widget that shows an object
 * of its own from the layout. The fixture puts buttons at the edges and in the middle of the
 * screen. The tests press, hold or release them, let time pass for delay and fading, and then look
 * at the panel's place, its alpha and what the item reports.
 */
#include <gtest/gtest.h>

#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/device/Input.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Text.h"
#include "support/Harness.h"
#include "ui/overlays/bl_ToolTip.h"

namespace {
/// Widgets in the corners and in the middle of the screen.
class TooltipTest : public testing::Test {
 protected:
  TooltipTest() {
    app.Show(R"(<Panel style="backdrop">
      <Button name="Middle" text="Middle" anchor="center"><With is="bl_ToolTipItem" m_Text="Strikes all enemies in a row and sets them on fire for two turns. Burning units lose health at the start of each turn."/></Button>
      <Button name="Short" text="Short" anchor="bottomleft"><With is="bl_ToolTipItem" m_Text="Fire"/></Button>
      <Button name="Icon" text="Icon" anchor="left"><With is="bl_ToolTipItem" m_Text="Crystals buy what silver can't." m_Icon="icon_gem" placeSide="0"/></Button>
      <Button name="Right" text="Right" anchor="right"><With is="bl_ToolTipItem" m_Text="On the left side, since there is no room on the right." placeSide="0"/></Button>
      <Button name="Top" text="Top" anchor="topright"><With is="bl_ToolTipItem" m_Text="Below the widget, since there is no room above."/></Button>
      <Button name="Silent" text="Silent" anchor="bottom" with="bl_ToolTipItem"/>
    </Panel>)");
  }
  /// Where the panel stands, in pixels.
  static Rect PanelArea() {
    // The panel is a static member shared by all items, so this gives the place for the widget
    // shown last. Corners 0 and 2 lie opposite each other, which is enough for a rectangle.
    Vec3 corners[4];
    bl_ToolTipItem::UITooltipObject->WorldCorners(corners);
    return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
  }
  Harness app;
};
}  // namespace

TEST_F(TooltipTest, StandsBesideItsWidgetWithinTheScreen) {
  for (const char* name : {"Middle", "Short", "Icon", "Right", "Top"}) {
    SCOPED_TRACE(name);
    app.Press(name);
    // Long enough for both the delay and the fade, as the alpha is expected to be exactly 1 below.
    app.Run(0.4f);
    const Rect panel = PanelArea();
    // The harness has a screen of 1138 by 640 pixels, and no part of the panel may pass its edge.
    EXPECT_TRUE(panel.x >= 0 && panel.y >= 0 && panel.Right() <= 1138 && panel.Top() <= 640)
        << panel.x << " " << panel.y << " " << panel.width << " " << panel.height;
    // Moving the panel back into the screen must not push it over the middle of the widget it
    // explains.
    EXPECT_FALSE(panel.Contains(Harness::ScreenPoint(app.At(name))));
    EXPECT_TRUE(app.At<bl_ToolTipItem>(name)->IsShowToolTip());
    EXPECT_EQ(app.At<CanvasGroup>("bl_ToolTip/m_Rect")->Alpha(), 1);
    app.Release();
    app.Run(0.2f);
    EXPECT_EQ(PanelArea(), panel) << "shown a second time it has neither moved nor shrunk";
    app.Picture(std::string("bl_ToolTip_") + name);  // last: in other shapes the pointer is over other things
  }
}

TEST_F(TooltipTest, GoesWithItsWidget) {
  app.Press("Middle");
  app.Run(0.4f);
  // The widget goes while it is still held, without a release, so the panel has to notice its
  // absence by itself.
  app.At("Middle")->SetActive(false);
  app.Run(0.4f);
  EXPECT_EQ(app.At<CanvasGroup>("bl_ToolTip/m_Rect")->Alpha(), 0);
}

TEST_F(TooltipTest, UnderARestingPointerWaitsForItsMove) {
  Object* const widget = app.At("Middle");
  // Taken while the widget is still active, then used to put the pointer there before the widget
  // returns.
  const Vec2 point = Harness::ScreenPoint(widget);
  widget->SetActive(false);
  Input::FeedPointer(point, false);
  app.Run(0.1f);
  widget->SetActive(true);
  app.Run(0.4f);
  EXPECT_FALSE(widget->Get<bl_ToolTipItem>()->IsShowToolTip());
  // Two pixels are enough to count as a move; the pointer is still over the widget.
  Input::FeedPointer(point + Vec2(2, 0), false);
  app.Run(0.1f);
  EXPECT_TRUE(widget->Get<bl_ToolTipItem>()->IsShowToolTip());
}

TEST_F(TooltipTest, WithoutWordsOnlyTellsItsOwner) {
  std::string heard;
  bl_ToolTipItem* item = app.At<bl_ToolTipItem>("Silent");
  // The owner hears of the press although the item has no text and shows nothing. Other calls may
  // follow, hence the check of just the beginning.
  item->tooltipEventHandler = [&](bool isShow) { heard += isShow ? "show " : "hide "; };
  app.Press("Silent");
  EXPECT_FALSE(item->IsShowToolTip());
  EXPECT_TRUE(heard.starts_with("show "));
}

TEST(GameToolTip, ShowsItsOwnPartsAlsoInAPause) {
  Harness app;
  // With the game's time stopped, the delays can pass only in real time.
  Clock::SetTimeScale(0);
  const Object* page = app.Show(R"(<Panel><Button name="Help" text="?" anchor="center">
      <With is="GameToolTip" listTooltipObject="/Hint" WaitForShow="0.3"/></Button>
    <Panel name="Hint" style="tooltip" anchor="top" size="200,60"/></Panel>)");
  const Object* hint = page->Find("Hint");
  app.Press("Help");
  // 0.2 seconds is less than WaitForShow of 0.3, so the release cancels what was waiting, and a
  // further second brings nothing.
  app.Run(0.2f);
  app.Release();
  app.Run(1);
  EXPECT_FALSE(hint->Active()) << "let go before it came";
  app.Press("Help");
  app.Run(0.4f);
  EXPECT_TRUE(hint->Active());
  app.Release();
  // After the release the hint lingers: still there at 0.4 seconds, gone at 0.6.
  app.Run(0.4f);
  EXPECT_TRUE(hint->Active());
  app.Run(0.2f);
  EXPECT_FALSE(hint->Active());
  // The time scale is global, so it is put back for the tests that follow.
  Clock::SetTimeScale(1);
}
