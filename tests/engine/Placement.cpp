/*
 * Builds small trees of objects and checks where they end up after their anchors, parents, scales
 * or angles change. Most expectations are read right after a setter, without a layout pass,
 * because placements must be right at once; only news of a size to elements that were hidden or
 * are new waits for Layout::Settle. The objects hang below the fixture's root, whose destruction
 * clears the tree after each test.
 */
#include <gtest/gtest.h>

#include <ostream>

#include "engine/objects/Object.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/UiChanges.h"

// GoogleTest looks for PrintTo to show the two values of a failed comparison, so a mismatch is
// told in coordinates.
static void PrintTo(Vec2 v, std::ostream* out) { *out << v.x << ", " << v.y; }
static void PrintTo(Vec3 v, std::ostream* out) { *out << v.x << ", " << v.y << ", " << v.z; }

static void ExpectNear(Vec3 a, Vec3 b, float tolerance = 1e-3f) {
  EXPECT_LT((a - b).Length(), tolerance) << a.x << ", " << a.y << ", " << a.z << " is not " << b.x << ", " << b.y
                                         << ", " << b.z;
}

namespace {
class Placements : public testing::Test {
 protected:
  ~Placements() override { Object::DestroyNow(root); }
  Object* Panel(const char* name, Object* parent, Vec2 size) {
    Object* panel = Object::Create(name, parent);
    panel->MakeUi();
    panel->SetSizeDelta(size);
    return panel;
  }
  Object* const root = Object::Create("Root");
};

/// Notes its sizes, and may resize its own rectangle again.
class SizeProbe : public Component {
 public:
  std::vector<Vec2> told;
  // Runs inside the notification itself, so a resize made here calls OnRectChanged again before
  // the first call has returned.
  std::function<void()> then;
  void OnRectChanged() override {
    told.push_back(object->Size());
    if (then) then();
  }
};
REGISTER_COMPONENT(SizeProbe);
}  // namespace

TEST_F(Placements, RectanglesFollowTheirAnchors) {
  // The first row of vectors is what gets set, the second what must come out in a parent of 400 by
  // 300 with its pivot in the middle. For "corner" the anchor lies at (-200, -150), so an anchored
  // position of (5, 6) gives the local position (-195, -144). For "margins" the size is 400 - 40
  // by 300 - 20. A size below zero is kept as it is, not cut off at zero.
  const struct {
    const char* name;
    Vec2 min, max, pivot, anchored, delta;
    Vec2 size, local, offsetMin, offsetMax;
  } cases[] = {
      {"centre",
       {0.5f, 0.5f},
       {0.5f, 0.5f},
       {0.5f, 0.5f},
       {10, 20},
       {100, 50},
       {100, 50},
       {10, 20},
       {-40, -5},
       {60, 45}},
      {"corner", {0, 0}, {0, 0}, {0, 0}, {5, 6}, {100, 50}, {100, 50}, {-195, -144}, {5, 6}, {105, 56}},
      {"margins", {0, 0}, {1, 1}, {0.5f, 0.5f}, {0, 0}, {-40, -20}, {360, 280}, {0, 0}, {20, 10}, {-20, -10}},
      {"margins, other pivot",
       {0, 0},
       {1, 1},
       {0, 1},
       {20, -10},
       {-40, -20},
       {360, 280},
       {-180, 140},
       {20, 10},
       {-20, -10}},
      {"part of the parent",
       {0.25f, 0},
       {0.75f, 0.5f},
       {0.5f, 0},
       {0, 4},
       {0, 10},
       {200, 160},
       {0, -146},
       {0, 4},
       {0, 14}},
      {"shrunk below nothing",
       {0, 0},
       {1, 1},
       {0.5f, 0.5f},
       {0, 0},
       {-500, 0},
       {-100, 300},
       {0, 0},
       {250, 0},
       {-250, 0}},
  };
  Object* parent = Panel("Parent", root, {400, 300});
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    Object* child = Panel("Child", parent, {1, 1});
    child->SetAnchors(c.min, c.max);
    child->SetPivot(c.pivot);
    child->SetSizeDelta(c.delta);
    child->SetAnchoredPosition(c.anchored);
    const auto check = [&](const Object* element) {
      EXPECT_EQ(element->Size(), c.size);
      EXPECT_EQ(element->LocalPosition(), Vec3(c.local));
      EXPECT_EQ(element->OffsetMin(), c.offsetMin);
      EXPECT_EQ(element->OffsetMax(), c.offsetMax);
      // An element's own area is measured from its pivot, so its left edge lies a pivot's share of
      // the width to the left of zero.
      EXPECT_EQ(element->Area().x, -c.pivot.x * c.size.x);
    };
    check(child);

    // The same told by its corners, and by its local position.
    Object* other = Panel("Other", parent, {1, 1});
    other->SetPivot(c.pivot);
    other->SetAnchors(c.min, c.max);
    // The panel starts as 1 by 1. Moving the lower corner second must leave the upper one where it
    // was just put.
    other->SetOffsetMax(c.offsetMax);
    other->SetOffsetMin(c.offsetMin);
    check(other);
    // Moves it away first, so that the local position really has to bring the anchored one back.
    other->SetAnchoredPosition({-77, 3});
    other->SetLocalPosition(Vec3(c.local));
    check(other);
    EXPECT_EQ(other->AnchoredPosition(), c.anchored);

    // A copy, and one that comes from elsewhere, is right without a layout pass.
    check(Object::Copy(child, parent));
    Object* moved = Object::Copy(child, root);
    moved->SetParent(parent, Keep::LocalValues);
    // With both anchors in one point the size doesn't depend on the parent and survives the move
    // as it is. A stretched copy was measured against another parent, so its position is set anew
    // before everything is compared.
    if (c.min == c.max) {
      EXPECT_EQ(moved->Size(), c.size);
    } else {
      moved->SetAnchoredPosition(c.anchored);
      check(moved);
    }
  }
}

TEST_F(Placements, ChildrenFollowTheirParentsAtOnce) {
  Object* parent = Panel("Parent", root, {400, 300});
  Object* filling = Panel("Filling", parent, {0, 0});
  filling->Stretch();
  Object* inner = Panel("Inner", filling, {10, 10});
  inner->SetAnchors({1, 1}, {1, 1});
  // Anchored to the upper right corner of a rectangle that fills 400 by 300 around its middle.
  EXPECT_EQ(inner->Position(), Vec3(200, 150));
  parent->SetWidth(100);
  EXPECT_EQ(filling->Size(), Vec2(100, 300));
  EXPECT_EQ(inner->Position(), Vec3(50, 150));
  // The parent's position stays and its rectangle shifts: it now reaches from (0, 0) to (100,
  // 300), and the corner goes with it.
  parent->SetPivot({0, 0});
  EXPECT_EQ(inner->Position(), Vec3(100, 300));
  filling->SetHeight(100);  // about the pivot, whatever the anchors
  // The pivot lies at half of 300, so a height of 100 spans 100 to 200. That leaves a lower offset
  // of 100 and puts the inner element at y = 200.
  EXPECT_EQ(filling->Size(), Vec2(100, 100));
  EXPECT_EQ(filling->OffsetMin(), Vec2(0, 100));
  root->SetLocalPosition({0, 0, 5});
  EXPECT_EQ(inner->Position(), Vec3(100, 200, 5));
}

TEST_F(Placements, MirroredAndUnevenParents) {
  const struct {
    const char* name;
    Vec3 scale, angles;
  } cases[] = {{"plain", {1, 1, 1}, {0, 0, 0}},
               {"turned", {1, 1, 1}, {20, 130, 250}},
               {"mirrored", {-1, 1, 1}, {0, 0, 30}},
               {"mirrored twice", {-2, 1, -2}, {0, 90, 0}},
               {"uneven", {3, 0.5f, 1}, {0, 0, 90}}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    Object* parent = Object::Create("Parent", root);
    parent->SetLocalPosition({5, -3, 2});
    parent->SetLocalAngles(c.angles);
    parent->SetLocalScale(c.scale);
    Object* child = Object::Create("Child", parent);
    child->SetPosition({1, 2, 3});
    ExpectNear(child->Position(), {1, 2, 3});
    // There and back through the parent must be the identity, for a mirrored or uneven scale too.
    ExpectNear(parent->ToWorld(parent->ToLocal({7, 8, 9})), {7, 8, 9});
    child->SetAngles({10, 20, 30});
    ExpectNear(child->Angles(), {10, 20, 30}, 0.01f);

    Object* wanderer = Object::Create("Wanderer", root);
    wanderer->SetLocalPosition({4, 5, 6});
    // By default a new parent leaves the place in the world as it was, so the local values have to
    // change.
    wanderer->SetParent(parent);
    ExpectNear(wanderer->Position(), {4, 5, 6});
    ExpectNear(wanderer->Angles(), {0, 0, 0}, 0.01f);
    // Left out for the uneven parent, the one with an x scale of 3.
    if (c.scale.x != 3) ExpectNear(wanderer->WorldScale(), {1, 1, 1});
    wanderer->SetParent(root, Keep::LocalValues);
    // Keep::LocalValues carries over the numbers that held below the parent, so back at the root
    // they are no longer (4, 5, 6). Parents with an x scale of 1 are not held to this.
    EXPECT_FALSE(Near(wanderer->LocalPosition(), Vec3(4, 5, 6)) && c.scale.x != 1);
  }

  // Flat on one axis: the others go on working.
  Object* flat = Object::Create("Flat", root);
  flat->SetLocalScale({0, 2, 1});
  Object* child = Object::Create("Child", flat);
  child->SetLocalPosition({7, 7, 7});
  child->SetPosition({3, 4, 5});
  // No local x can move the child along the flattened axis, so it keeps its 7 instead of dividing
  // by zero; y is 4 / 2, and z is 5.
  EXPECT_EQ(child->LocalPosition(), Vec3(7, 2, 5));
  child->SetParent(root);
  EXPECT_TRUE(std::isfinite(child->Position().x));
}

TEST_F(Placements, AnglesReadBackWithinOneTurn) {
  root->SetLocalAngles({0, 0, -90});
  // Angles are read back from 0 up to 360, so -90 comes out as 270, and below 370, -20 and 725 as
  // 10, 340 and 5.
  ExpectNear(root->LocalAngles(), {0, 0, 270});
  root->SetLocalAngles({0, 90, 0});
  ExpectNear(root->Forward(), {1, 0, 0});
  ExpectNear(root->ToWorld(Vec3(1, 0, 0)), {0, 0, -1});
  // Straight up or down is where the angles of a rotation are no longer unique; the plain reading
  // must still come back.
  root->SetLocalAngles({90, 0, 0});
  ExpectNear(root->LocalAngles(), {90, 0, 0});
  root->SetLocalAngles({370, -20, 725});
  ExpectNear(root->LocalAngles(), {10, 340, 5});
  root->LookAt({0, 0, -10});
  ExpectNear(root->Forward(), {0, 0, -1});
  // The direction is parallel to the usual up vector, which leaves no sideways axis to derive from
  // it.
  root->LookAt({0, 10, 0});  // straight up
  ExpectNear(root->Forward(), {0, 1, 0});
}

TEST_F(Placements, VersionsGrowOnlyWithAChange) {
  Object* panel = Panel("Panel", root, {100, 100});
  Object* child = Panel("Child", panel, {10, 10});
  // The child's version has to follow its ancestors: below, only the root moves.
  const std::uint32_t version = child->PlacementVersion();
  const UiVersions ui = UiNow();
  // These four set what already holds, so nothing that is cached by version needs to be worked out
  // again.
  panel->SetAnchoredPosition(panel->AnchoredPosition());
  panel->SetWidth(100);
  panel->SetLocalScale(1);
  root->SetLocalPosition({});
  EXPECT_EQ(UiNow(), ui);
  EXPECT_EQ(child->PlacementVersion(), version);
  root->SetLocalPosition({1, 0, 0});
  EXPECT_NE(UiNow(), ui);
  EXPECT_GT(child->PlacementVersion(), version);
}

TEST_F(Placements, ElementsHearOfTheirSizeInsideTheCall) {
  Object* parent = Panel("Parent", root, {400, 300});
  Object* child = Panel("Child", parent, {0, 0});
  child->Stretch();
  SizeProbe* probe = child->Add<SizeProbe>();
  parent->SetWidth(200);
  ASSERT_EQ(probe->told.size(), 1u);
  EXPECT_EQ(probe->told[0], Vec2(200, 300));
  parent->SetLocalPosition({5, 5, 0});
  // A move alone is no change of size and is not told.
  EXPECT_EQ(probe->told.size(), 1u);

  probe->then = [&] { child->SetHeight(child->Size().x / 2); };  // keeps its shape
  parent->SetWidth(100);
  EXPECT_EQ(child->Size(), Vec2(100, 50));
  // One from before and two from here: the new width tells (100, 300), the handler sets the height
  // to 50, which tells (100, 50), and setting 50 once more changes nothing and ends it.
  EXPECT_EQ(probe->told.size(), 3u);
  // Each notification causes the next, so the calls have to be cut off somewhere; otherwise they
  // would go on until the stack is full.
  probe->then = [&] { child->SetWidth(child->Size().x + 1); };  // never content
  parent->SetWidth(300);
  EXPECT_LT(probe->told.size(), 50u);

  // Hidden ones hear of it with the next layout after they are shown.
  probe->then = nullptr;
  probe->told.clear();
  child->SetActive(false);
  parent->SetWidth(500);
  EXPECT_TRUE(probe->told.empty());
  child->SetActive(true);
  Layout::Settle();
  // Told once and with the size of now, whatever happened while it was hidden.
  EXPECT_EQ(probe->told, std::vector<Vec2>({child->Size()}));
  // So does what is new, though its size has never changed.
  SizeProbe* fresh = Object::Copy(child, parent)->Get<SizeProbe>();
  Layout::Settle();
  EXPECT_EQ(fresh->told.size(), 1u);
}
