/*
 * Tries the camera effects in small scenes: shakes, a rig that follows and zooms, a cut scene
 * around a unit and a fade of the whole picture. Each test builds its objects, starts an effect
 * and passes time with Step, so what it expects depends on the number and length of the steps. The
 * shakers are also found through static lookups, which is why their test destroys what it made and
 * checks that the lookups forget it.
 */
#include <gtest/gtest.h>

#include "core/Upward.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Rendering.h"
#include "engine/motion/Animator.h"
#include "engine/widgets/Image.h"
#include "support/MotionTest.h"
#include "ui/UnitLooks.h"
#include "ui/effects/KX_CameraFollow.h"
#include "ui/effects/KX_SkillCamera_Controll.h"
#include "ui/effects/KX_VFX_CameraFade.h"
#include "ui/effects/KX_VFX_CameraShaker.h"
#include "ui/effects/KX_VFX_SkillCamera.h"

using namespace KX_CameraShaker;

namespace {
class Cameras : public MotionTest, public testing::Test {
 protected:
  /// The things of a layout, in the scene.
  Object* InScene(std::string_view xml) {
    Object* root = Show(xml);
    // Takes the layout out of the parent it was shown under. Keeping the local values means that
    // positions written in the layout now count from the scene itself.
    root->SetParent(nullptr, Keep::LocalValues);
    return root;
  }
};
class Unit : public UnitLooks {};
}  // namespace

TEST_F(Cameras, ShakesAddUpAndEnd) {
  Object* joint = Object::Create("Joint");
  KX_VFX_CameraShaker* shaker = joint->Add<KX_VFX_CameraShaker>();
  EXPECT_EQ(KX_VFX_CameraShaker::Instance(), shaker);
  EXPECT_EQ(KX_VFX_CameraShaker::GetInstance("Joint"), shaker);
  // Moved by hand to show that the shaker writes the position at each step: with no shake running,
  // the joint goes back to zero.
  joint->SetLocalPosition({5, 5, 5});
  Step(0.02f);
  EXPECT_EQ(joint->LocalPosition(), Vec3()) << "it rests at its origin";

  shaker->Shake(KX_CameraShakePresets::Normal());
  const auto silent = shaker->ShakeOnce(1, 10, 0, 0);
  const auto lasting = shaker->StartShake(1, 10, 0);
  float farthest = 0;
  int frames = 0;
  // Three shakes start together. The silent one must be gone after the second step, when frames is
  // 1, which leaves two. The loop ends once only the lasting one remains, or after 100 steps if
  // the preset never ends.
  for (; shaker->ShakeInstances().size() > 1 && frames < 100; ++frames) {
    Step(0.02f);
    farthest = std::max(farthest, joint->LocalPosition().Length());
    if (frames == 1) EXPECT_EQ(shaker->ShakeInstances().size(), 2u) << "one without any length is over at once";
  }
  // The tolerance allows 8 to 12 steps of 0.02, that is 0.16 to 0.24.
  EXPECT_NEAR(static_cast<float>(frames) * 0.02f, 0.2f, 0.05f) << "told lengths are twice as long as real ones";
  EXPECT_GT(farthest, 0.01f);
  Step(0.5f);
  EXPECT_EQ(lasting->CurrentState(), KXCameraShakeState::Sustained);
  // A sustained shake stays in the list until it is told to fade. With a fade of 0 the next step
  // removes it, and the joint is back at its origin.
  lasting->StartFadeOut(0);
  Step(0.02f);
  EXPECT_TRUE(shaker->ShakeInstances().empty());
  EXPECT_EQ(joint->LocalPosition(), Vec3());

  const auto slow = shaker->Shake(KX_CameraShakePresets::Shaker_Grade04());
  EXPECT_EQ(slow->CurrentState(), KXCameraShakeState::FadingIn);
  const auto waiting = shaker->Shake(::Make<KX_CameraShakeInstance>(1.0f, 5.0f));
  // Fifty steps of 0.02 make one second, enough for the slow preset to fade in and out and leave
  // the list. The other instance was made without fade times and stays.
  for (int i = 0; i < 50; ++i) Step(0.02f);
  EXPECT_EQ(shaker->ShakeInstances(), std::vector{waiting}) << "a lasting one waits for its fade-in";

  // A second one of that name is the one in use, but the first keeps the name.
  KX_VFX_CameraShaker* second = Object::Create("Joint")->Add<KX_VFX_CameraShaker>();
  EXPECT_TRUE(Logged("there is already one named Joint"));
  EXPECT_EQ(KX_VFX_CameraShaker::Instance(), second);
  // Destroying the one in use leaves Instance empty; it does not fall back to the first, which can
  // still be found by its name.
  Object::DestroyNow(second->object);
  EXPECT_EQ(KX_VFX_CameraShaker::Instance(), nullptr);
  EXPECT_EQ(KX_VFX_CameraShaker::GetInstance("Joint"), shaker);
  Object::DestroyNow(joint);
  EXPECT_EQ(KX_VFX_CameraShaker::GetInstance("Joint"), nullptr);
  EXPECT_TRUE(Logged("KX_VFX_CameraShake Joint not found!"));
}

TEST_F(Cameras, RigsFollowZoomAndStartEffects) {
  Object* root = InScene(
      "<Object><Object name='cameraBase'><Object name='CameraPosition' position='1,2,-10'/>"
      "<Object name='cameraPosBase' position='0,0,-10'/><Object name='cameraPosTarget' position='0,0,-4'/></Object>"
      "<Object name='camTarget' position='5,0,0'/><Object name='Sparks'/><With is='KX_CameraFollow' autoZoom='1' "
      "autoFallow='1' "
      "cameraBase='cameraBase' CameraPosition='CameraPosition' cameraPosBase='cameraPosBase' "
      "cameraPosTarget='cameraPosTarget' camTarget='camTarget' cameraVFX.0._vfxObj='Sparks' cameraVFX.0.vfxTime='0.3'/>"
      "</Object>");
  KX_CameraFollow* rig = root->Find<KX_CameraFollow>();
  const Object *camera = root->Find("CameraPosition"), *sparks = root->Find("Sparks");
  // Nothing in the layout turns Sparks off, so it is the rig that hides its effects until they are
  // called.
  EXPECT_FALSE(sparks->Active());
  rig->SetCamZoomPosition();
  for (int i = 0; i < 100; ++i) Step(0.02f);
  // The zoom takes z from -10 to the -4 of cameraPosTarget and leaves x at 1, while the base, a
  // separate object, moves to the target's x of 5.
  EXPECT_NEAR(camera->LocalPosition().z, -4, 0.1f);
  EXPECT_EQ(camera->LocalPosition().x, 1);
  EXPECT_NEAR(root->Find("cameraBase")->Position().x, 5, 0.1f);
  // The rig has a single effect, at index 0, so these two lie just outside the list on either
  // side.
  for (const int none : {-1, 1}) rig->CallCameraVfx(none);
  EXPECT_FALSE(sparks->Active());
  rig->CallCameraVfx(0);
  EXPECT_TRUE(sparks->Active());
  // The effect is given 0.3: it is still on after 0.2 and off after 0.4.
  Step(0.2f);
  EXPECT_TRUE(sparks->Active());
  Step(0.2f);
  EXPECT_FALSE(sparks->Active());
}

TEST_F(Cameras, CutScenesFlyAroundTheUnit) {
  Object::Copy(Assets::Load<Object>("ResManager"));
  Object* root = InScene(
      "<Object><Object name='Rig' is='KX_VFX_SkillCamera'><Object name='KX_SkillCamera' "
      "with='Camera Animator KX_SkillCamera_Controll'/></Object></Object>");
  KX_VFX_SkillCamera* rig = root->Find<KX_VFX_SkillCamera>();
  const Camera* camera = root->Find<Camera>();
  EXPECT_EQ(camera->FieldOfView(), 45);
  // Ends a cut scene that was never begun, which the rig has to bear.
  rig->EndSkillCamera();
  Unit* unit = Object::Create("Unit")->Add<Unit>();
  unit->object->SetPosition({3, 0, 1});
  // A scale of -1 mirrors the unit, and the rig has to take over the mirroring along with the
  // position.
  unit->object->SetLocalScale({-1, 1, 1});

  // Without a unit, or with a motion that cannot be found, the call reports false and the rig
  // stays inactive.
  EXPECT_FALSE(rig->SetSkillCamera(nullptr, "token"));
  EXPECT_FALSE(rig->SetSkillCamera(unit, "no such motion"));
  EXPECT_FALSE(rig->object->Active());
  // The second round plays the same motion with the unit at -2, 0, 4. The backdrop made in the
  // first round is used again and moved there, so the root keeps two children: the rig and one
  // backdrop.
  for (int i = 0; i < 2; ++i) {
    EXPECT_TRUE(rig->SetSkillCamera(unit, "token"));
    EXPECT_TRUE(rig->object->Active());
    EXPECT_EQ(rig->object->Position(), unit->object->Position());
    EXPECT_EQ(rig->object->LocalScale().x, -1);
    EXPECT_EQ(root->Find<Animator>()->Controller()->Name(), "token");
    ASSERT_EQ(root->ChildCount(), 2) << "one backdrop for each name";
    EXPECT_EQ(root->Child(1)->Position(), unit->object->Position());
    EXPECT_TRUE(root->Child(1)->Active());
    rig->EndSkillCamera();
    EXPECT_FALSE(root->Child(1)->Active());
    unit->object->SetPosition({-2, 0, 4});
  }
  KX_SkillCamera_Controll* control = root->Find<KX_SkillCamera_Controll>();
  // The first choice draws three named layers; the third draws none, which is a mask of 0.
  control->cameraMaskSelectLayer1();
  EXPECT_EQ(camera->LayerMask(), Layers::Mask({"Default", "SkillEffect", "Unit"}));
  control->cameraMaskSelectLayer3();
  EXPECT_EQ(camera->LayerMask(), 0u);
}

TEST_F(Cameras, PicturesFade) {
  Object* root = InScene(
      "<Object><Object name='Eye' tag='MainCamera' with='Camera KX_VFX_CameraFade' position='0,0,-5'/>"
      "<SpriteRenderer name='Thing' sprite='icon_raid'/></Object>");
  KX_VFX_CameraFade* fade = root->Find<KX_VFX_CameraFade>();
  struct Case {
    bool in;
    // after is how long to step before the opacity is read, not the length of the fade, which is
    // told as 1.
    float after, opacity;
  };
  // The cases build on each other, as they share one fade: half way out leaves 1 - 0.5 = 0.5, the
  // whole way leaves 0, and fading in brings back 1.
  for (const Case& c : {Case{false, 0.5f, 0.5f}, {false, 1, 0}, {true, 1, 1}}) {
    c.in ? fade->FadeIn(1) : fade->FadeOut(1);
    // Asks for a second fade out while the first is running; the picture must still end at 0.
    if (!c.in && c.after == 1) fade->FadeOut(0.5f);
    for (float t = 0; t < c.after; t += frame) Step(frame);
    EXPECT_NEAR(fade->Opacity(), c.opacity, 0.001f);
    if (c.after < 1) Picture("CameraFade");
  }
  EXPECT_FALSE(fade->IsFading());
  // After a finished fade in the cover is switched off, not just left transparent.
  EXPECT_FALSE(root->Find("Cover")->Active());
}
