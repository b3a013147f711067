/*
 * Moves a fed pointer over colliders in the world and compares the events they tell, in order. A
 * press goes to the nearest collider unless an element of the interface takes it, and its release
 * goes back to the collider where it began. The second test feeds points around a hexagonal tile.
 */
#include "engine/widgets/Collider.h"

#include <gtest/gtest.h>

#include "Stage.h"
#include "engine/drawing/Camera.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Pointer.h"

TEST(ColliderTest, GetsThePressesThatNoElementTakes) {
  Stage stage;
  Camera* camera = Object::Create("Camera")->Add<Camera>();
  // From here the camera sees "near" at z = 0 in front of "far" at z = 3.
  camera->object->SetPosition({0, 0, -10});
  std::string told;
  const auto tile = [&](const char* name, Vec3 position) {
    Collider* collider = Object::Create(name)->Add<Collider>();
    collider->object->SetPosition(position);
    collider->onPressed.Add([&told, name] { told += std::string(name) + ".pressed "; });
    collider->onReleased.Add([&told, name] { told += std::string(name) + ".released "; });
    collider->onEntered.Add([&told, name] { told += std::string(name) + ".entered "; });
    collider->onLeft.Add([&told, name] { told += std::string(name) + ".left "; });
    return collider;
  };
  Collider* near = tile("near", {0, 0, 0});
  tile("far", {0, 0, 3});
  Collider* side = tile("side", {4, 0, 0});
  const Ref<Object> cover = stage.Put<Image>("cover", {0, 0, 800, 600})->object;

  const auto at = [&](Vec3 world, bool held) {
    Input::FeedPointer(camera->WorldToScreen(world).XY(), held);
    stage.Step();
    // Hands out what this step told and empties it for the next.
    return std::exchange(told, {});
  };
  EXPECT_EQ(at({0, 0, 0}, false), "near.entered ");
  EXPECT_EQ(at({0, 0, 0}, true), "");
  EXPECT_EQ(at({0, 0, 0}, false), "");
  // Closes the cover during the press itself; neither that press nor its release may fall through
  // to the tile behind.
  struct ClosesByAPress : Component, HandlesDown {
    void OnPointerDown(PointerEvent&) override { object->SetActive(false); }
  };
  cover->Add<ClosesByAPress>();
  EXPECT_EQ(at({0, 0, 0}, true), "");
  EXPECT_EQ(at({0, 0, 0}, false), "");
  EXPECT_EQ(at({0, 0, 0}, true), "near.pressed ");
  EXPECT_EQ(at({4, 0, 0}, true), "near.left side.entered ");
  EXPECT_EQ(at({4, 0, 0}, false), "near.released ");  // the press began on it
  near->object->SetActive(false);
  EXPECT_EQ(at({0, 0, 0}, true), "side.left far.entered far.pressed ");
  EXPECT_EQ(at({9, 9, 0}, false), "far.left far.released ");
  EXPECT_EQ(at({0, 0, 0}, true), "far.entered far.pressed ");
  // Losing the focus ends the press without a release, so only "left" follows.
  Input::FeedFocusLost();
  EXPECT_EQ(at({9, 9, 0}, false), "far.left ");
  EXPECT_EQ(at({4, 0, 0}, true), "side.entered side.pressed ");
  // A collider switched off while pressed hears neither "left" nor "released".
  side->object->SetActive(false);
  EXPECT_EQ(at({4, 0, 0}, false), "");
}

TEST(ColliderTest, AHexagonLeavesTheCornersOfItsBoxToItsNeighbours) {
  Stage stage;
  Camera* camera = Object::Create("Camera")->Add<Camera>();
  camera->object->SetPosition({0, 8, -8});
  camera->object->LookAt({});
  Collider* tile = Object::Create("Tile")->Add<Collider>();
  tile->hexagonal = true;
  tile->size = {1.7f, 0.02f, 1.96f};
  bool isOver = false;
  tile->onEntered.Add([&] { isOver = true; });
  tile->onLeft.Add([&] { isOver = false; });
  const struct {
    float x, z;
    bool isInside;
  } cases[] = {{0, 0.9f, true}, {0.6f, 0.8f, false}, {0.8f, 0.45f, true}, {-0.6f, -0.8f, false}, {0.9f, 0, false}};
  for (const auto& c : cases) {
    Input::FeedPointer(camera->WorldToScreen({c.x, 0, c.z}).XY(), false);
    stage.Step();
    EXPECT_EQ(isOver, c.isInside) << c.x << ", " << c.z;
  }
}
