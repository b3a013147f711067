/*
 * Checks two helpers of the scene: one turns a sprite along or against the view of a camera, the
 * other fits a collider to a mesh moved by its bones.
 */
#include <gtest/gtest.h>

#include "battle/view/scene/SpriteCameraFacing.h"
#include "battle/view/scene/helpers/SkinnedCollisionHelper.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Skinning.h"
#include "support/Harness.h"

TEST(DisplayHelpers, ASpriteLooksWithTheCameraOrAgainstIt) {
  Harness app;
  Object* eye = Object::Create("Eye");
  // A quarter turn makes the eye look along x, so the sign of x alone tells the two directions
  // apart.
  eye->SetRotation(Quat::Euler({0, 90, 0}));
  auto* facing = Object::Create("Sprite")->Add<SpriteCameraFacing>();
  facing->referenceCamera = eye->Add<Camera>();
  for (const bool isReversed : {false, true}) {
    facing->reverseFace = isReversed;
    app.Step();
    EXPECT_NEAR(facing->object->Forward().x, isReversed ? -1 : 1, 1e-4);
  }
}

TEST(DisplayHelpers, TheColliderFollowsTheBonesByTheirWeights) {
  Harness app;
  Object* body = Object::Create("Body");
  body->SetPosition({10, 0, 0});
  auto* skin = body->Add<SkinnedMeshRenderer>();
  skin->mesh = Mesh::Box({2, 2, 2});
  Object *hip = Object::Create("Hip", body), *arm = Object::Create("Arm", body);
  for (Object* bone : {hip, arm}) bone->SetLocalPosition({});
  skin->bones = {{hip, {}}, {arm, {}}};
  skin->weights.assign(skin->mesh->vertices.size(), {{{0, 0.75f}, {1, 0.25f}}});
  const auto* collider = body->Add<MeshCollider>();
  auto* helper = body->Add<SkinnedCollisionHelper>();
  app.Step();
  const Vec3 atRest = collider->center;

  arm->SetLocalPosition({4, 0, 0});
  helper->UpdateCollisionMesh();
  // The arm moves by 4 and has a weight of 0.25 on each vertex, so the box shifts by 1 and keeps
  // its size.
  EXPECT_TRUE(Near(collider->center - atRest, Vec3{1, 0, 0}));
  EXPECT_TRUE(Near(collider->size, Vec3{2, 2, 2}));

  // Without a skin to follow, the update only leaves a message in the log.
  Object::Create("Bare")->Add<SkinnedCollisionHelper>()->UpdateCollisionMesh();
  EXPECT_TRUE(app.Logged("Bare: SkinnedCollisionHelper"));
}
