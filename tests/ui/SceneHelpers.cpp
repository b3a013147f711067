/*
 * Checks components that place, fade or light objects in the scene. Each test builds a layout
 * through InScene, lets frames pass and compares positions, colours or orders with values worked
 * out from the numbers in the markup. The light test also compares a picture.
 */
#include <gtest/gtest.h>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Rendering.h"
#include "support/MotionTest.h"
#include "ui/effects/KX_VFXDecalCloudSystem.h"
#include "ui/effects/LightmapsSwap.h"

namespace {
class SceneHelpers : public MotionTest, public testing::Test {
 protected:
  Object* InScene(std::string_view xml) {
    Object* root = Show(xml);
    // Without a parent, and with local values kept, the positions in the markup are world
    // positions, which the checks rely on.
    root->SetParent(nullptr, Keep::LocalValues);
    return root;
  }
};
}  // namespace

TEST_F(SceneHelpers, ObjectsFollowOthers) {
  Object* root = InScene(
      "<Object><Object name='Group' scale='2'><Object name='Leader' position='1,2,3' rotation='0,90,0' "
      "scale='3'/></Object>"
      "<Object name='Same'><With is='ConstraintTransform' m_target='/Leader' scaleMode='1'/></Object>"
      "<Object name='Behind'><With is='KX_FollowObject' TargetObject='/Leader' followDistance='5' followHeight='2' "
      "useFixedLookDirection='1' fixedLookDirection='1,0,0'/></Object>"
      "<SpriteRenderer name='Front' sprite='icon_raid'><With is='SetRenderingLayer' sortingLayer='Unit' "
      "sortingOrder='3'/>"
      "</SpriteRenderer></Object>");
  Frames(1);
  const Object *same = root->Find("Same"), *behind = root->Find("Behind");
  // The group's scale of 2 applies to the leader's place and size: (1,2,3) becomes (2,4,6), and
  // scale 3 becomes 6.
  EXPECT_EQ(same->Position(), Vec3(2, 4, 6));
  EXPECT_NEAR(same->Angles().y, 90, 0.01f);
  EXPECT_NEAR(same->LocalScale().x, 6, 0.001f);
  // From the leader at (2,4,6), 5 back along the fixed direction (1,0,0) and 2 up gives (-3,6,6).
  // The look at the leader from there is (5,-2,0).
  EXPECT_EQ(behind->Position(), Vec3(-3, 6, 6));
  EXPECT_NEAR(Dot(behind->Forward(), Vec3(5, -2, 0).Normalized()), 1, 0.001f);
  // Layer and order share one number: the layer counts in thousands, so the order within it adds
  // 3.
  EXPECT_EQ(root->Find<SpriteRenderer>()->sortingOrder, Layers::Find("Unit") * 1000 + 3);
}

TEST_F(SceneHelpers, CloudsComeBack) {
  Object* root = InScene(
      "<Object><SpriteRenderer name='Cloud' sprite='disc' color='black/50'/><Object name='From' position='0,0,0'/>"
      "<Object name='To' position='10,0,5'/><Object name='Sky' is='KX_VFXDecalCloudSystem' CloudObj='/Cloud' "
      "CloudStart='/From' CloudEnd='/To' AnimationRange='5'/></Object>");
  const SpriteRenderer* cloud = root->Find<SpriteRenderer>();
  Frames(16);
  // After 16 frames of 0.125 s, 2 of the 5 seconds are over: 2/5 of the way to (10,0,5) is
  // (4,0,2).
  EXPECT_NEAR(cloud->object->Position().x, 4, 0.3f);
  EXPECT_NEAR(cloud->object->Position().z, 2, 0.2f);
  float farthest = 0, faintest = 1;
  for (int i = 0; i < 60; ++i) {
    Step(frame);
    farthest = std::max(farthest, cloud->object->Position().x);
    faintest = std::min(faintest, cloud->color.a);
  }
  // The cloud drifts on past its end point while it fades, and then starts over with its own alpha
  // of 0.5.
  EXPECT_GT(farthest, 10);
  EXPECT_NEAR(faintest, 0, 0.06f);
  EXPECT_LT(cloud->object->Position().x, 9) << "it drifts from its start again";
  EXPECT_NEAR(cloud->color.a, 0.5f, 0.06f);
}

TEST_F(SceneHelpers, BakedLightLiesOnTheGround) {
  Object* root = InScene(
      "<Object><Object name='Eye' tag='MainCamera' with='Camera' position='0,5,0' rotation='90,0,0'/>"
      "<MeshRenderer name='Ground'/>"
      "<Object with='SceneAssetBundleLightmaps' m_RendererInfo.0.renderer='/Ground'"
      " m_RendererInfo.0.lightmapIndex='0' m_RendererInfo.0.lightmapOffsetScale.scale='0.5,1'"
      " m_RendererInfo.0.lightmapOffsetScale.offset='0.5,0'/></Object>");
  // Two pixels, dark on the left and brighter on the right. Scale 0.5 with offset 0.5 maps u from
  // 0..1 to 0.5..1, the right one.
  const std::uint8_t pixels[] = {32, 32, 64, 255, 128, 128, 128, 255};
  const Ref<Texture> light = Texture::Create(2, 1, pixels);
  MeshRenderer* ground = root->Find<MeshRenderer>();
  ground->mesh = Mesh::Plane(6, 4);
  ground->SetSharedMaterial(Material::Create("Unlit"));
  Lighting::SetLightmaps({{light, nullptr}});
  root->Add<LightmapsSwap>()->SwapLightmaps(0);
  EXPECT_EQ(Lighting::Lightmaps().size(), 1u) << "one without textures changes nothing";
  EXPECT_EQ(ground->lightmap, 0);
  Picture("BakedLight");  // the brighter half of the light map
  // The light maps are global and would otherwise reach into later tests.
  Lighting::SetLightmaps({});
}
