/*
 * Feeds pointer input to a stage of elements and checks which of them is hit and what it is told.
 * Small components write each event they receive into one shared string, so a test compares the
 * whole order of events at once. Input fed takes effect with the next Step of the stage, which is
 * why feeding and stepping alternate throughout. Rectangles given to Put are x, y, width and
 * height in the same coordinates as the pointer.
 */
#include "engine/widgets/Pointer.h"

#include <gtest/gtest.h>

#include "Stage.h"
#include "engine/base/Clock.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Echo.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"

namespace {
std::string told;  // what the elements were told, in order

// Adds "name.event", with a space only between entries, so that the string compares without a
// trailing one.
void Tell(const Component* who, const char* what) {
  if (!told.empty()) told += ' ';
  told += who->object->Name() + "." + what;
}

struct Touched : Component, HandlesDown, HandlesUp, HandlesClick {
  void OnPointerDown(PointerEvent&) override { Tell(this, "down"); }
  void OnPointerUp(PointerEvent&) override { Tell(this, "up"); }
  void OnPointerClick(PointerEvent&) override { Tell(this, "click"); }
};
struct Dragged : Component, HandlesBeginDrag, HandlesDrag, HandlesEndDrag {
  void OnBeginDrag(PointerEvent&) override { Tell(this, "begin"); }
  void OnDrag(PointerEvent&) override {
    // Moves in a row count as one "drag", because their number depends on the steps taken. After
    // another event a drag is written again.
    if (!told.ends_with("drag")) Tell(this, "drag");
  }
  void OnEndDrag(PointerEvent&) override { Tell(this, "end"); }
};
struct DropZone : Component, HandlesDrop, HandlesEnter, HandlesExit {
  void OnDrop(PointerEvent& e) override { Tell(this, ("drop:" + e.dragged->Name()).c_str()); }
  void OnPointerEnter(PointerEvent&) override { Tell(this, "enter"); }
  void OnPointerExit(PointerEvent&) override { Tell(this, "exit"); }
};
struct LeftHalf : Component, FiltersHits {
  bool IsHit(Vec2 screenPoint) const override { return screenPoint.x < 150; }
};
REGISTER_COMPONENT(Touched);
REGISTER_COMPONENT(Dragged);
REGISTER_COMPONENT(DropZone);
REGISTER_COMPONENT(LeftHalf);

class PointerTest : public testing::Test {
 protected:
  // The string is global and outlives a test, so each one has to start with it empty.
  PointerTest() { told.clear(); }
  std::string HitAt(Vec2 point) {
    // A step first, so that the hit is tested against the changes just made.
    stage.Step();
    Object* hit = Pointers::HitAt(point);
    return hit ? hit->Name() : "";
  }
  Stage stage;
};
}  // namespace

TEST_F(PointerTest, FrontmostThatTakesTouchesIsHit) {
  Image* back = stage.Put<Image>("back", {100, 100, 100, 100});
  Image* front = stage.Put<Image>("front", {100, 100, 100, 100});
  EXPECT_EQ(HitAt({150, 150}), "front");
  // One unit to the left of the rectangle, which begins at 100.
  EXPECT_EQ(HitAt({99, 150}), "");
  front->SetTakesTouches(false);
  EXPECT_EQ(HitAt({150, 150}), "back");
  front->SetTakesTouches(true);
  // The first sibling is drawn first and so lies behind the others.
  front->object->SetAsFirstSibling();
  EXPECT_EQ(HitAt({150, 150}), "back");
  back->SetEnabled(false);
  EXPECT_EQ(HitAt({150, 150}), "front");
  front->object->SetActive(false);
  EXPECT_EQ(HitAt({150, 150}), "");

  // Mirrored and turned elements are hit where they are seen; one squeezed to nothing is not.
  back->SetEnabled(true);
  back->object->SetLocalScale({-1, 1, 0});
  // Mirrored about its pivot at x = 100, the image now covers 0 to 100 instead of 100 to 200. The
  // z scale of 0 must not matter, since the element is flat anyway.
  EXPECT_EQ(HitAt({50, 150}), "back");
  EXPECT_EQ(HitAt({150, 150}), "");
  back->object->SetLocalScale({0, 1, 1});
  EXPECT_EQ(HitAt({100, 150}), "");

  // A canvas with a higher order lies in front, wherever it stands in the tree.
  back->object->SetLocalScale(1);
  Object* over = Object::Create("over");
  // By its place in the tree it would lie behind everything, so only the sorting order can bring
  // it to the front.
  over->SetSiblingIndex(0);
  over->MakeUi();
  over->Add<Canvas>()->SetSortingOrder(5);
  stage.Put<Image>("popup", {100, 100, 50, 100}, over);
  EXPECT_EQ(HitAt({120, 150}), "popup");
  over->Get<Canvas>()->SetSortingOrder(-5);
  EXPECT_EQ(HitAt({120, 150}), "back");
}

TEST_F(PointerTest, GroupsMasksAndFiltersLetTouchesThrough) {
  stage.Put<Image>("back", {0, 0, 400, 400});
  Object* panel = stage.Put("panel", {100, 100, 100, 100});
  // The card reaches from 100 to 300 and its panel only to 200; the point at 250 is therefore on
  // the card but outside the panel.
  Object* card = stage.Put<Image>("card", {100, 100, 200, 100}, panel)->object;
  EXPECT_EQ(HitAt({250, 150}), "card");
  RectMask* mask = panel->Add<RectMask>();
  EXPECT_EQ(HitAt({250, 150}), "back");  // the mask hides this part
  EXPECT_EQ(HitAt({180, 150}), "card");
  card->Add<LeftHalf>();
  // The filter refuses points from x = 150 on, and the touch passes on to what lies behind instead
  // of getting lost.
  EXPECT_EQ(HitAt({180, 150}), "back");
  EXPECT_EQ(HitAt({120, 150}), "card");
  mask->SetEnabled(false);
  CanvasGroup* group = panel->Add<CanvasGroup>();
  // A group speaks for all that is below it, so the card is skipped although it takes touches
  // itself.
  group->SetBlocksTouches(false);
  EXPECT_EQ(HitAt({120, 150}), "back");
}

TEST_F(PointerTest, TapsGoToTheNearestThatHandles) {
  Object* card = stage.Put<Image>("card", {100, 100, 100, 100})->object;
  card->Add<Touched>();
  // The icon is hit but handles nothing, so the events climb to the card.
  stage.Put<Image>("icon", {120, 120, 20, 20}, card);
  stage.Tap("icon");
  EXPECT_EQ(told, "card.down card.up card.click");
  told.clear();
  stage.Press("icon");
  // The press stays with the card while the pointer moves away; the card hears of the release, but
  // it is no click because the pointer is no longer over it.
  Input::FeedPointer({500, 500}, true);
  stage.Step();
  Input::FeedPointer({500, 500}, false);
  stage.Step();
  EXPECT_EQ(told, "card.down card.up");  // released elsewhere
  told.clear();
  stage.Press("icon");
  // The release would never arrive here, so the press has to be ended without it, and without a
  // click.
  Input::FeedFocusLost();
  stage.Step();
  EXPECT_EQ(told, "card.down card.up");  // the window has lost the focus
}

TEST_F(PointerTest, QuickestTapIsSeenAsPressAndRelease) {
  Button* button = stage.Put<Image>("button", {100, 100, 100, 100})->object->Add<Button>();
  int clicks = 0;
  button->onClick.Add(button, [&] { ++clicks; });
  stage.Step();
  // Both arrive between two steps. Taken as they are, the button would be up again before anyone
  // saw it down, so the release is held back for the step after.
  Input::FeedPointer({150, 150}, true);
  Input::FeedPointer({150, 150}, false);
  stage.Step();
  EXPECT_TRUE(Input::PointerDown());
  ASSERT_EQ(Input::Touches().size(), 1u);
  EXPECT_EQ(Input::Touches()[0].phase, Touch::Phase::Began);
  // The press was seen in the first step; the second shows the release and makes the click, and
  // the third shows nothing.
  stage.Step();
  EXPECT_TRUE(Input::PointerUp());
  EXPECT_FALSE(Input::PointerDown());
  EXPECT_EQ(clicks, 1);
  stage.Step();
  EXPECT_FALSE(Input::PointerUp());
  EXPECT_TRUE(Input::Touches().empty());
}

TEST_F(PointerTest, TapsThatRepeatTheLastClickNothingInANewPicture) {
  // A second tap is swallowed if the picture has just changed and it falls near the first: 0.3
  // seconds is too soon and 0.55 long enough, (25, -25) is still the same place and 100 to the
  // side is not.
  const struct {
    const char* name;
    float seconds;  // from the first tap and the change to the second
    Vec2 aside;
    bool counts;
  } cases[] = {{"at once", 0, {}, false},
               {"a double tap", 0.3f, {}, false},
               {"of a finger, that never hits the same point", 0.3f, {25, -25}, false},
               {"looked first", 0.55f, {}, true},
               {"went elsewhere", 0, {100, 0}, true}};
  Object* board = stage.Put<Image>("board", {0, 0, 600, 400})->object;
  board->Add<Touched>();
  const auto tap = [&](Vec2 point) {
    for (const bool isHeld : {true, false}) {
      Input::FeedPointer(point, isHeld);
      stage.Step();
    }
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    // A second of rest, so that the taps of the previous case have no part in this one.
    stage.Run(1);
    tap({200, 200});
    Echo::PictureChanges();
    stage.Run(c.seconds);
    told.clear();
    tap(Vec2(200, 200) + c.aside);
    EXPECT_EQ(told, c.counts ? "board.down board.up board.click" : "");
    // A swallowed press must still count as taken, or whatever asks for free presses would react
    // to it.
    EXPECT_TRUE(Pointers::IsPressTaken()) << "nothing behind it is touched either";
  }

  // Another button in the same place changes the picture by itself; two that lie close together don't.
  Object* const change = stage.Put<Image>("change", {180, 180, 40, 40})->object;
  Object* const neighbour = stage.Put<Image>("neighbour", {220, 180, 40, 40})->object;
  for (Object* const button : {change, neighbour}) button->Add<Touched>();
  struct {
    const char* name;
    bool changes;
    float seconds;
    Vec2 second;
    const char* expected;
  } buttons[] = {{"changed at once", true, 0.1f, {200, 200}, ""},
                 {"by a double tap", true, 0.35f, {200, 200}, ""},
                 {"looked first", true, 0.55f, {200, 200}, "board.down board.up board.click"},
                 {"the next one", false, 0.1f, {225, 200}, "neighbour.down neighbour.up neighbour.click"}};
  for (const auto& c : buttons) {
    SCOPED_TRACE(c.name);
    change->SetActive(true);
    stage.Run(1);
    tap({200, 200});
    // Hiding the button uncovers the board at the same point, which is the change of picture meant
    // here. In the last case it stays visible, and the second tap counts at once.
    change->SetActive(!c.changes);
    stage.Run(c.seconds);
    told.clear();
    tap(c.second);
    EXPECT_EQ(told, c.expected);
  }
  for (Object* const button : {change, neighbour}) button->SetActive(false);

  told.clear();
  stage.Run(1);
  // Without a change of picture even immediate repeats are clicks.
  for (int i = 0; i < 3; ++i) tap({200, 200});
  // The three entries are joined by spaces and the last has none after it, hence the one less.
  EXPECT_EQ(told.size(), 3 * std::string("board.down board.up board.click ").size() - 1) << "as quick as one likes";

  // A drag is no tap: it may begin where the last tap was.
  board->Add<Dragged>();
  Echo::PictureChanges();
  told.clear();
  // This press lies where the last tap was, right after a change, so no "down" is told. Moving on
  // by 80 still makes a drag of it, and "board.begin" comes first.
  for (const float x : {200, 240, 280}) {
    Input::FeedPointer({x, 200}, true);
    stage.Step();
  }
  Input::FeedPointer({280, 200}, false);
  stage.Step();
  EXPECT_TRUE(told.starts_with("board.begin")) << told;
}

TEST_F(PointerTest, DragTakesThePressAway) {
  Object* list = stage.Put<Image>("list", {100, 100, 200, 200})->object;
  list->Add<Dragged>();
  stage.Put<Image>("row", {100, 100, 200, 40}, list)->object->Add<Touched>();
  stage.Put<Image>("zone", {400, 100, 200, 200})->object->Add<DropZone>();
  // Below 10 units the press remains a tap, so 6 still clicks; 300 is a drag.
  Pointers::SetDragThreshold(10);
  stage.Drag("row", {6, 0});
  EXPECT_EQ(told, "row.down row.up row.click");
  told.clear();
  stage.Drag("row", {300, 0});
  // Once the drag begins, the row gets its release without a click and the list takes over. The
  // zone hears that the pointer enters and gets the drop before the list hears the end, so the
  // drop still finds the drag going on.
  EXPECT_EQ(told, "row.down row.up list.begin list.drag zone.enter list.drag zone.drop:list list.end");
}

TEST_F(PointerTest, PressOnARowHoldsTheGlidingList) {
  Object* list = stage.Put<Image>("list", {100, 100, 200, 200})->object;
  ScrollView* view = list->Add<ScrollView>();
  // The content is ten times as high as the list and ends level with it at 300, so it has room to
  // move when dragged by 80.
  Object* content = stage.Put("content", {100, -1700, 200, 2000}, list);
  view->SetContent(content);
  stage.Put<Image>("row", {100, -1700, 200, 2000}, content)->object->Add<Button>();
  stage.Drag("list", {0, 80});
  EXPECT_GT(view->Velocity().y, 0);
  Input::FeedPointer({200, 200}, true);
  stage.Step();
  // The press lands on the button inside, not on the list itself, and must stop the gliding all
  // the same.
  EXPECT_EQ(view->Velocity(), Vec2());
  Input::FeedPointer({200, 200}, false);
  stage.Step();
}

TEST_F(PointerTest, HandlersMayDestroyWhatRunsThem) {
  Object* panel = stage.Put("panel", {0, 0, 400, 400});
  Button* button = stage.Put<Image>("button", {100, 100, 100, 100}, panel)->object->Add<Button>();
  int after = 0;
  // Takes away the button while its own click list is being run. The second handler must still be
  // called, so the list may not depend on the button being alive.
  button->onClick.Add([&, panel] { Object::DestroyNow(panel); });
  button->onClick.Add([&] { ++after; });
  stage.Tap("button");
  EXPECT_EQ(after, 1);
  EXPECT_EQ(HitAt({150, 150}), "");
}

TEST_F(PointerTest, LongPressEndsWithoutClick) {
  Object* card = stage.Put<Image>("card", {100, 100, 100, 100})->object;
  int clicks = 0, holds = 0;
  card->Add<Button>()->onClick.Add([&] { ++clicks; });
  card->Add<LongPress>()->onLongPress.Add([&] { ++holds; });
  // With the time scale at 0 only unscaled time passes, so a long press measured in game time
  // would never come.
  Clock::SetTimeScale(0);  // popups are held while the game stands still
  stage.Press("card");
  stage.Run(0.4f);
  EXPECT_EQ(holds, 0);
  // 0.4 seconds are too short and 0.6 in all are enough; the hold comes while the finger is still
  // down, before the release.
  stage.Run(0.2f);
  EXPECT_EQ(holds, 1);
  stage.Release();
  // The hold has used up the press. The quick tap that follows shows that this lasts for one press
  // only.
  EXPECT_EQ(clicks, 0);
  stage.Tap("card");
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(holds, 1);
  // The scale is shared by the whole program and would hold up later tests.
  Clock::SetTimeScale(1);
}

TEST_F(PointerTest, DisabledButtonsStayQuietButShield) {
  int clicks = 0;
  stage.Put<Image>("under", {100, 100, 100, 100})->object->Add<Button>()->onClick.Add([&] { ++clicks; });
  Object* panel = stage.Put("panel", {0, 0, 400, 400});
  Button* button = stage.Put<Image>("button", {100, 100, 100, 100}, panel)->object->Add<Button>();
  // Adds 10 where the button behind adds 1, so the sum tells which of them was clicked.
  button->onClick.Add([&] { clicks += 10; });
  button->SetInteractable(false);
  stage.Tap("button");
  // Zero means that the disabled button neither clicked nor let the tap through to the one behind
  // it.
  EXPECT_EQ(clicks, 0);
  button->SetInteractable(true);
  // The button itself is enabled again, so now the group alone keeps it quiet, and it still
  // shields what lies behind.
  panel->Add<CanvasGroup>()->SetInteractable(false);
  stage.Tap("button");
  EXPECT_EQ(clicks, 0);
  panel->Get<CanvasGroup>()->SetInteractable(true);
  stage.Tap("button");
  EXPECT_EQ(clicks, 10);
}
