/*
 * Tests a scroll view moved by code, by drags, by the wheel and by a slider bound to it. The
 * fixture builds a column of 20 rows, 400 high, in a view 100 high, which leaves 300 to scroll.
 * Positions are read in two ways: as the content's offset, 0 at the top and growing downwards to
 * 300, and normalized, 1 at the top and 0 at the bottom. A step of the app has to pass before
 * layout and notices are up to date.
 */
#include "engine/widgets/ScrollView.h"

#include <gtest/gtest.h>

#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/Slider.h"
#include "support/Harness.h"

namespace {
/// A view of 200 × 100 onto a column of rows, 20 high each.
class Scrolling : public testing::Test {
 protected:
  Scrolling() {
    Object* canvas = Object::Create("Canvas");
    canvas->MakeUi();
    canvas->Add<Canvas>();
    Object* frame = Object::Create("View", canvas);
    frame->MakeUi();
    frame->SetSizeDelta({200, 100});
    frame->Add<Image>();
    view = frame->Add<ScrollView>();
    content = Object::Create("Content", frame);
    content->MakeUi();
    // Pivot and anchors lie on the upper edge, so the content grows downwards and its anchored y
    // is the distance scrolled.
    content->SetPivot({0.5f, 1});
    content->SetAnchors({0, 1}, {1, 1});
    content->SetSizeDelta({0, 0});
    content->SetAnchoredPosition({0, 0});
    content->Add<ColumnLayout>();
    content->Add<ContentFitter>();
    view->SetContent(content);
    view->onChanged.Add([this](Vec2 position) { told.push_back(position.y); });
    AddRows(20);
    app.Step();
    // Forgets the notices that building the list brought about, so each test starts with none.
    told.clear();
  }
  void AddRows(int count) {
    for (int i = 0; i < count; ++i) {
      Object* row = Object::Create("Row", content);
      row->MakeUi();
      row->SetSizeDelta({200, 20});
    }
  }
  float Scrolled() const { return content->AnchoredPosition().y; }

  // Comes first among the members, so the app is there before the constructor's body creates
  // objects.
  Harness app;
  ScrollView* view = nullptr;
  Object* content = nullptr;
  std::vector<float> told;
};
}  // namespace

TEST_F(Scrolling, EveryChangeOfThePositionIsToldOnce) {
  EXPECT_EQ(content->Size(), Vec2(200, 400));
  EXPECT_EQ(view->NormalizedPosition(), Vec2(0, 1));
  app.Run(0.1f);
  EXPECT_TRUE(told.empty());

  view->SetVerticalPosition(0);
  EXPECT_EQ(Scrolled(), 300);
  app.Run(0.1f);
  EXPECT_EQ(told, std::vector<float>({0}));
  content->SetAnchoredPosition({0, 75});  // by code
  app.Run(0.1f);
  // Of 300 to scroll, 75 are done: 1 - 75 / 300 = 0.75.
  EXPECT_EQ(told, std::vector<float>({0, 0.75f}));
  AddRows(15);  // by layout
  app.Run(0.1f);
  EXPECT_EQ(Scrolled(), 75);
  // 35 rows are 700 high, which leaves 600 to scroll. The offset stays at 75, but the normalized
  // position becomes 1 - 75 / 600 = 0.875, and that change is told as well.
  EXPECT_EQ(told, std::vector<float>({0, 0.75f, 0.875f}));
  view->object->SetLocalPosition({50, 50, 0});  // the whole view moves: no scrolling
  app.Run(0.1f);
  EXPECT_EQ(told.size(), 3u);
}

TEST_F(Scrolling, DragsGlideOnAndStop) {
  app.Drag("View", {0, 40});
  const float released = Scrolled();
  EXPECT_GT(released, 20);
  EXPECT_TRUE(told.size() >= 1);
  app.Run(0.2f);
  EXPECT_GT(Scrolled(), released);
  // Long enough for the glide to run out; the velocity has to be exactly zero by then.
  app.Run(5);
  const float rest = Scrolled();
  EXPECT_LE(rest, 300);
  EXPECT_EQ(view->Velocity(), Vec2());

  view->SetInertia(false);
  app.Drag("View", {0, -20});
  const float still = Scrolled();
  EXPECT_LT(still, rest);
  // Without inertia the content stays where the drag left it.
  app.Run(0.5f);
  EXPECT_EQ(Scrolled(), still);
}

TEST_F(Scrolling, ADragThatBeginsOnAButtonScrollsAndCancelsTheClick) {
  // The third row lies 40 to 60 below the top, inside the visible 100.
  Object* row = content->Child(2);
  row->SetName("Buy");
  row->Add<Image>();
  int clicks = 0;
  row->Add<Button>()->onClick.Add([&] { ++clicks; });
  app.Step();
  app.Tap("Buy");
  EXPECT_EQ(clicks, 1);
  app.Drag("Buy", {0, 30});
  EXPECT_EQ(clicks, 1);
  EXPECT_GT(Scrolled(), 10);
}

TEST_F(Scrolling, BeyondTheEnds) {
  view->SetInertia(false);
  // pulledLow and pulledHigh bound the offset while the pointer holds the content 80 beyond its
  // start; rest is the offset some time after letting go.
  const struct {
    const char* name;
    ScrollView::Movement movement;
    float pulledLow, pulledHigh, rest;
  } cases[] = {{"elastic", ScrollView::Movement::Elastic, -50, -10, 0},
               {"clamped", ScrollView::Movement::Clamped, 0, 0, 0},
               {"free", ScrollView::Movement::Free, -80, -80, -80}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    view->SetMovement(c.movement);
    view->SetVerticalPosition(1);
    app.Step();
    app.Press("View");
    PointerEvent e;
    e.position = e.pressedAt = Harness::ScreenPoint(view->object);
    // The drag hooks are called directly, so the pull is exactly 80: free movement follows it in
    // full to -80, elastic gives way only in part, clamped not at all.
    view->OnBeginDrag(e);
    e.position.y -= 80;
    view->OnDrag(e);
    EXPECT_GE(Scrolled(), c.pulledLow - 0.01f);
    EXPECT_LE(Scrolled(), c.pulledHigh + 0.01f);
    view->OnEndDrag(e);
    app.Release();
    // Time for the elastic one to spring back to 0. Inertia is off, so the free one stays at -80.
    app.Run(2);
    EXPECT_NEAR(Scrolled(), c.rest, 0.01f);
  }
}

TEST_F(Scrolling, ShortContentRestsAtItsStart) {
  // Takes the first child each time, which relies on a destroyed row leaving the list at once.
  // Three rows remain, 60 high.
  for (int i = 0; i < 17; ++i) Object::Destroy(content->Child(0));
  app.Run(2);
  EXPECT_EQ(content->Size().y, 60);
  EXPECT_NEAR(Scrolled(), 0, 0.01f);
  EXPECT_EQ(view->NormalizedPosition(), Vec2(0, 1));
  // With 60 of content in a view of 100 there is nothing to scroll, so even the position of the
  // end leaves it at the start.
  view->SetVerticalPosition(0);
  EXPECT_NEAR(Scrolled(), 0, 0.01f);
}

TEST_F(Scrolling, TheWheelScrolls) {
  app.Wheel("View", -1);
  const float step = Scrolled();
  EXPECT_GT(step, 0);
  view->SetSensitivity(2);
  app.Wheel("View", -1);
  // One step from the first turn and two from the second, at double sensitivity.
  EXPECT_FLOAT_EQ(Scrolled(), 3 * step);
  app.Wheel("View", -100);
  EXPECT_FLOAT_EQ(Scrolled(), 300);
}

TEST(ScrollBars, FollowTheViewAndLeadIt) {
  Harness app;
  app.Show(R"(
    <Panel size="300,300">
      <Scroll name="View" size="200,100" verticalBar="/Bar">
        <Column name="Rows"> <Panel size="200,250"/> <Panel size="200,250"/> </Column>
      </Scroll>
      <Slider name="Bar" anchor="right" size="20,100" vertical="1"/>
    </Panel>)");
  ScrollView* view = app.At<ScrollView>("View");
  Slider* bar = app.At<Slider>("Bar");
  app.Step();
  EXPECT_EQ(bar->Value(), 1);
  view->SetVerticalPosition(0.25f);
  app.Step();
  EXPECT_FLOAT_EQ(bar->Value(), 0.25f);
  bar->SetValue(0.5f);
  // No step in between: the bar moves the view at once, while the view reaches the bar with the
  // next step.
  EXPECT_FLOAT_EQ(view->NormalizedPosition().y, 0.5f);
  // Pulled beyond its end, the content comes back by itself: the bar must not hold it.
  app.At("Rows")->SetAnchoredPosition({0, -30});
  app.Step();
  EXPECT_EQ(bar->Value(), 1);
  EXPECT_LT(app.At("Rows")->AnchoredPosition().y, -5);

  view->SetVerticalBar(nullptr);
  // With the bar still bound, 0 would send the content to its end, an offset of 400. Unbound, it
  // stays above its start.
  bar->SetValue(0);
  EXPECT_LT(app.At("Rows")->AnchoredPosition().y, 0);
  // Binding sets the bar from the view, not the view from the bar, which stands at 0.
  view->SetVerticalBar(bar);
  EXPECT_EQ(bar->Value(), 1);
}

TEST(ScrollBars, OfAListShowOnlyWhileItIsLongerThanItsView) {
  Harness app;
  app.Show(R"(
    <Scroll name="View" size="200,100" bar="1">
      <Column name="Rows"> <Panel size="200,60"/> <Panel name="Second" size="200,60"/> </Column>
    </Scroll>)");
  Object* const second = app.At("Second");
  // Both panels are 120 high together, more than the view's 100; one alone is 60. The third round
  // shows that the bar comes back.
  for (const bool isLong : {true, false, true}) {
    second->SetActive(isLong);
    app.Step();
    EXPECT_EQ(FindObject("ScrollBar") != nullptr, isLong);
  }
}
