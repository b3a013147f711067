/*
 * Checks the arithmetic of UI layout: how rows, columns and grids place and size their children,
 * how a fitted group takes the size of its contents, and how a canvas gets its size from the
 * screen or a camera. The first tests build a small tree below the fixture's root, call
 * Layout::Settle or Layout::Rebuild and read the outcome through PlaceOf. The tests on screen go
 * through a Harness instead, whose Step runs the frame that brings sizes up to date.
 */
#include <gtest/gtest.h>

#include "engine/device/Device.h"
#include "engine/drawing/Camera.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/UiChanges.h"
#include "support/Harness.h"

/// Counted from the upper left of the parent, y downwards.
static Rect PlaceOf(const Object* element) {
  // Area is measured from the pivot of its own element and LocalPosition from the pivot of the
  // parent, so both are needed to get from one rectangle to the other. Rotation and scale are not
  // considered, and the element must have a parent.
  const Rect own = element->Area(), parent = element->Parent()->Area();
  const Vec3 at = element->LocalPosition();
  // The vertical axis turns round here: the upper edge lies at at.y + own.Top() in the parent's
  // space, and its distance below parent.Top() becomes y.
  return {at.x + own.x - parent.x, parent.Top() - at.y - own.Top(), own.width, own.height};
}

namespace {
// Each test gets a fresh root from the member initializer, and the destructor destroys it at once,
// so elements made below it cannot reach the next test.
class LayoutGroups : public testing::Test {
 protected:
  ~LayoutGroups() override { Object::DestroyNow(root); }
  Object* Element(Object* parent, Vec2 size) {
    Object* element = Object::Create("Element", parent);
    element->MakeUi();
    element->SetSizeDelta(size);
    return element;
  }
  Object* const root = Object::Create("Root");
};
}  // namespace

// Runs each case as a row and again as a column with the axes swapped, so both must follow the
// same arithmetic. The children are 7 x 7 by themselves; no expected size is 7, so the sizes must
// come from the LayoutElement.
TEST_F(LayoutGroups, RoomIsSharedAlongALine) {
  struct Child {
    // -1 leaves a wish unset, which is not the same as 0.
    float min, preferred, flexible;
    float start, size;
  };
  // Room left over moves the children by the alignment: 300 - (50 + 10 + 80) leaves 160, so the
  // middle starts at 80. A flexible child takes that room first, and nothing remains to align: 300
  // - 5 - 5 - 10 - 50 gives 230. Several share it by weight on top of their preferred sizes: of
  // the 80 left in "shares", a quarter makes 10 + 20 and three quarters make 10 + 60.
  const struct {
    const char* name;
    float length;
    int before, after;  // padding
    float spacing;
    TextAnchor alignment;
    // In a line too short for the preferred sizes, children go the same fraction of the way from
    // minimum to preferred. In "too narrow" the minima take 120 of 150 and the wishes ask for 80
    // more, so the first gets 20 + 30 / 80 * 80 = 50. If even the minima do not fit, they are kept
    // and run past the end.
    std::vector<Child> children;
  } cases[] = {
      {"preferred sizes", 300, 0, 0, 10, TextAnchor::UpperLeft, {{-1, 50, -1, 0, 50}, {-1, 80, -1, 60, 80}}},
      {"in the middle", 300, 0, 0, 10, TextAnchor::MiddleCenter, {{-1, 50, -1, 80, 50}, {-1, 80, -1, 140, 80}}},
      {"at the end", 300, 20, 10, 10, TextAnchor::LowerRight, {{-1, 50, -1, 150, 50}, {-1, 80, -1, 210, 80}}},
      {"the flexible one fills", 300, 5, 5, 10, TextAnchor::LowerRight, {{-1, 50, -1, 5, 50}, {-1, 0, 1, 65, 230}}},
      {"shares", 100, 0, 0, 0, TextAnchor::UpperLeft, {{-1, 10, 1, 0, 30}, {-1, 10, 3, 30, 70}}},
      {"too narrow", 150, 0, 0, 0, TextAnchor::UpperLeft, {{20, 100, -1, 0, 50}, {100, 100, -1, 50, 100}}},
      {"far too narrow", 150, 0, 0, 0, TextAnchor::UpperLeft, {{100, 100, 1, 0, 100}, {100, 100, -1, 100, 100}}},
      {"0 is a size", 100, 0, 0, 10, TextAnchor::UpperLeft, {{-1, 0, -1, 0, 0}, {-1, 20, -1, 10, 20}}},
  };
  for (const auto& c : cases) {
    for (const bool vertical : {false, true}) {
      SCOPED_TRACE(std::string(c.name) + (vertical ? ", column" : ", row"));
      Object* line = Element(root, vertical ? Vec2(60, c.length) : Vec2(c.length, 60));
      // The cast gives both branches one type, the base class through which the rest of the loop
      // sets up the line.
      LineLayout* layout = vertical ? static_cast<LineLayout*>(line->Add<ColumnLayout>()) : line->Add<RowLayout>();
      // Padding counts left, right, top, bottom, so for a column the two values along the line
      // change places with the zeros.
      layout->SetPadding(vertical ? Padding{0, 0, c.before, c.after} : Padding{c.before, c.after, 0, 0});
      layout->SetSpacing(c.spacing);
      layout->SetAlignment(c.alignment);
      for (const Child& child : c.children) {
        LayoutElement* wish = Element(line, {7, 7})->Add<LayoutElement>();
        (vertical ? wish->minHeight : wish->minWidth) = child.min;
        (vertical ? wish->preferredHeight : wish->preferredWidth) = child.preferred;
        (vertical ? wish->flexibleHeight : wish->flexibleWidth) = child.flexible;
      }
      Layout::Settle();
      for (std::size_t i = 0; i < c.children.size(); ++i) {
        const Rect place = PlaceOf(line->Child(static_cast<int>(i)));
        EXPECT_FLOAT_EQ(vertical ? place.y : place.x, c.children[i].start) << "child " << i;
        EXPECT_FLOAT_EQ(vertical ? place.height : place.width, c.children[i].size) << "child " << i;
      }
    }
  }
}

// Without spacing each position is the sum of the widths of the shown siblings before it. The free
// child would start at 100 if it took part.
TEST_F(LayoutGroups, OnlyShownChildrenAreArranged) {
  Object* row = Element(root, {300, 50});
  row->Add<RowLayout>();
  Object* a = Element(row, {50, 20});
  Object* b = Element(row, {30, 20});
  Object* c = Element(row, {20, 20});
  Object* free = Element(row, {300, 50});
  free->Add<LayoutElement>()->ignoresLayout = true;
  Layout::Settle();
  EXPECT_EQ(PlaceOf(c).x, 80);
  EXPECT_EQ(PlaceOf(free).x, 0);
  a->SetActive(false);
  Layout::Settle();
  EXPECT_EQ(PlaceOf(b).x, 0);
  EXPECT_EQ(PlaceOf(c).x, 30);
  c->SetAsFirstSibling();
  a->SetActive(true);
  Layout::Settle();
  EXPECT_EQ(PlaceOf(c).x, 0);
  EXPECT_EQ(PlaceOf(a).x, 20);
  Object::Destroy(a);  // no child any more from here on
  // Rebuild arranges the row within the call, without a Settle. With a gone, b follows directly on
  // c, which is 20 wide.
  Layout::Rebuild(row);
  EXPECT_EQ(PlaceOf(b).x, 20);
  // A group that is switched off leaves its children alone, so the position given by hand must
  // outlast the next Settle.
  row->Get<RowLayout>()->SetEnabled(false);
  b->SetAnchoredPosition({0, 0});
  Layout::Settle();
  EXPECT_EQ(b->AnchoredPosition(), Vec2(0, 0));
}

TEST_F(LayoutGroups, GridsBreakTheirLines) {
  Object* grid = Element(root, {160, 500});
  GridLayout* layout = grid->Add<GridLayout>();
  layout->SetPadding({10, 10, 10, 10});
  layout->SetCellSize({40, 30});
  layout->SetSpacing({10, 5});
  for (int i = 0; i < 5; ++i) Element(grid, {1, 1});
  Layout::Settle();
  // Inside the padding 140 remain, and 3 * 40 + 2 * 10 fits exactly. Child 2 therefore ends the
  // first line, and child 3 opens the second at 10 + 30 + 5.
  EXPECT_EQ(PlaceOf(grid->Child(2)), Rect(110, 10, 40, 30));
  EXPECT_EQ(PlaceOf(grid->Child(3)), Rect(10, 45, 40, 30));
  EXPECT_EQ(layout->PreferredSize().y, 85);
  // A fixed number of columns replaces the one worked out from the width. Five cells now need
  // three lines: 10 + 3 * 30 + 2 * 5 + 10 = 120.
  layout->SetColumns(2);
  Layout::Settle();
  EXPECT_EQ(PlaceOf(grid->Child(4)), Rect(10, 80, 40, 30));
  EXPECT_EQ(layout->PreferredSize(), Vec2(110, 120));
  // With 0 columns the width decides again. It has no room for even one cell, but a line still
  // takes one, so child 4 is on the fifth line.
  grid->SetWidth(1);
  layout->SetColumns(0);
  Layout::Settle();
  EXPECT_EQ(PlaceOf(grid->Child(4)).y, 10 + 4 * 35);
}

TEST_F(LayoutGroups, AFittedColumnGrowsWithItsRows) {
  Object* column = Element(root, {200, 10});
  column->SetPivot({0.5f, 1});
  column->Add<ColumnLayout>()->SetSpacing(4);
  column->Add<ContentFitter>();
  // A row is as high as its highest child plus 2 above and 2 below: addRow(16) gives 20, and the
  // child of height 5 has no say.
  const auto addRow = [&](float height) {
    Object* row = Element(column, {0, 0});
    row->Add<RowLayout>()->SetPadding({2, 2, 2, 2});
    Element(row, {20, height});
    Element(row, {20, 5});
    return row;
  };
  addRow(16);
  Object* second = addRow(26);
  Layout::Settle();
  // The width stays at 200: the fitter, as added here, changes only the height.
  EXPECT_EQ(column->Size(), Vec2(200, 20 + 4 + 30));
  EXPECT_EQ(PlaceOf(second).y, 24);

  // On demand, within the same call, also for what was never shown.
  column->SetActive(false);
  addRow(6);
  Layout::Rebuild(column);
  EXPECT_EQ(column->Size().y, 20 + 4 + 30 + 4 + 10);
  EXPECT_EQ(Layout::PreferredSizeOf(second), Vec2(44, 30));
  second->Child(0)->SetHeight(40);
  column->SetActive(true);
  Layout::Settle();
  EXPECT_EQ(column->Size().y, 20 + 4 + 44 + 4 + 10);

  // The column is shown and settled by now, so the new height of a grandchild must by itself reach
  // the column through the row between them.
  second->Child(0)->SetHeight(50);
  Layout::Settle();
  EXPECT_EQ(column->Size().y, 20 + 4 + 54 + 4 + 10);

  // Taken before both calls, so a pass that counts unchanged sizes as changes would show here.
  const UiVersions before = UiNow();
  Canvas::UpdateAll();
  Layout::Rebuild(column);
  EXPECT_EQ(UiNow(), before) << "nothing has changed, so nothing may be drawn anew";
}

namespace {
// Keeps the size its object has when OnCreate runs, for the test below to compare.
class SizeAtCreation : public Component {
 public:
  Vec2 size;
  void OnCreate() override { size = object->Size(); }
};
REGISTER_COMPONENT(SizeAtCreation);
}  // namespace

TEST(LayoutGroupsOnScreen, WhatFollowsFromAnchorsIsRightInTheFirstHook) {
  Harness app(1000, 500);
  app.Show(R"(<Screen><Panel name="Half" anchor="0,0,0.5,1" with="SizeAtCreation"/></Screen>)");
  const Vec2 canvas = app.At("Half")->Parent()->Size();
  EXPECT_FLOAT_EQ(canvas.x / canvas.y, 2);
  EXPECT_EQ(app.At<SizeAtCreation>("Half")->size, Vec2(canvas.x / 2, canvas.y));
}

// A wrapped text has a height only once its width is known: the row must first give it what the
// icon leaves, then take over its height, and the column must follow.
TEST(LayoutGroupsOnScreen, TextsWrapInNestedGroups) {
  Harness app;
  Object* root = app.Show(R"(
    <Panel size="300,400">
      <Column name="List" anchor="top" width="300" pad="10" gap="5">
        <Row name="First" gap="10">
          <Image name="Icon" size="40,40" color="#ffffff"/>
          <Text name="Long" flex="1" size="20" text="A sentence that is much too long for the narrow room beside the icon."/>
        </Row>
        <Text name="Below" size="20" text="One line"/>
      </Column>
    </Panel>)");
  app.Step();
  const Object *list = root->Find("List"), *first = root->Find("First"), *below = root->Find("Below");
  const Text* text = app.At<Text>("Long");
  EXPECT_EQ(text->object->Size().x, 280 - 50);
  EXPECT_GT(text->PreferredHeight(), 3 * text->Size());
  EXPECT_FLOAT_EQ(first->Size().y, std::max(40.0f, text->PreferredHeight()));
  EXPECT_FLOAT_EQ(PlaceOf(below).y, 10 + first->Size().y + 5);
  EXPECT_FLOAT_EQ(list->Size().y, 10 + first->Size().y + 5 + below->Size().y + 10);

  app.At<Text>("Long")->SetText("Short");
  app.Step();
  EXPECT_FLOAT_EQ(PlaceOf(below).y, 10 + 40 + 5);
}

TEST(LayoutGroupsOnScreen, TheScalerMatchesBetweenWidthAndHeight) {
  Harness app;
  Object* root = Object::Create("Canvas");
  root->MakeUi();
  Canvas* canvas = root->Add<Canvas>();
  CanvasScaler* scaler = root->Add<CanvasScaler>();
  scaler->SetReferenceResolution({1000, 500});
  // At 2000 x 500 the width is twice the reference and the height equals it, so match 0 gives 2
  // and match 1 gives 1. Half way is the geometric mean: 4000 x 500 has the factors 4 and 1, which
  // gives 2 and not 2.5.
  const struct {
    int width, height;
    float match, scale;
  } cases[] = {{1000, 500, 0.3f, 1}, {2000, 500, 0, 2},    {2000, 500, 1, 1},
               {4000, 500, 0.5f, 2}, {500, 1000, 0.5f, 1}, {500, 1000, 1, 0.5f}};
  for (const auto& c : cases) {
    SCOPED_TRACE(std::to_string(c.width) + " x " + std::to_string(c.height));
    Device::SetScreenSize(c.width, c.height);
    scaler->SetMatch(c.match);
    app.Step();
    EXPECT_NEAR(canvas->ScaleFactor(), c.scale, 1e-5f);
    EXPECT_NEAR(canvas->Size().x, float(c.width) / c.scale, 1e-2f);
    EXPECT_NEAR(canvas->Size().y, float(c.height) / c.scale, 1e-2f);
    Vec3 corners[4];
    root->WorldCorners(corners);  // world = pixels
    EXPECT_LT((corners[0] - Vec3()).Length(), 0.01f);
    EXPECT_LT((corners[2] - Vec3(float(c.width), float(c.height))).Length(), 0.01f);
  }
}

TEST(LayoutGroupsOnScreen, ACanvasFillsTheViewOfItsCamera) {
  Harness app;
  // Moved and scaled on purpose: the canvas has to cancel what it inherits, or its corners would
  // miss those of the view.
  Object* holder = Object::Create("Holder");  // whatever stands above the canvas
  holder->SetLocalPosition({3, 4, 5});
  holder->SetLocalScale({2, 2, 2});
  Camera* camera = Object::Create("Camera")->Add<Camera>();
  Object* root = Object::Create("Canvas", holder);
  root->MakeUi();
  Canvas* canvas = root->Add<Canvas>();
  canvas->SetMode(Canvas::Mode::ThroughCamera);
  canvas->SetCamera(camera);
  for (const bool orthographic : {false, true}) {
    SCOPED_TRACE(orthographic);
    camera->SetOrthographic(orthographic);
    camera->object->SetLocalPosition({10, -2, 7});
    camera->object->SetLocalAngles({20, 130, 5});
    app.Step();
    // Without a scaler one unit is one pixel of the harness's screen.
    EXPECT_EQ(canvas->Size(), Vec2(1138, 640));
    Vec3 corners[4];
    root->WorldCorners(corners);
    EXPECT_LT((camera->WorldToScreen(corners[0]).XY() - Vec2(0, 0)).Length(), 0.1f);
    EXPECT_LT((camera->WorldToScreen(corners[2]).XY() - Vec2(1138, 640)).Length(), 0.1f);
    EXPECT_NEAR(camera->WorldToScreen(corners[0]).z, canvas->PlaneDistance(), 0.01f);
  }
}
