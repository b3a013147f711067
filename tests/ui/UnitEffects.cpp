/*
 * Checks effects on units: figures that play clips on several tracks, materials that change with
 * time, after-images, slow motion and outlined text. The tests build figures in code or scenes
 * through InScene, then step the clock by hand, so that results at a given moment can be worked
 * out. Playing turns a figure's tracks into one text, which the tests of figures compare before
 * and after a call.
 */
#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Rendering.h"
#include "engine/motion/Figure.h"
#include "support/MotionTest.h"
#include "ui/effects/KX_Skelo_Animation.h"
#include "ui/effects/KX_Skelo_Emotion.h"
#include "ui/effects/KX_Skelo_UnitMotion.h"
#include "ui/effects/KX_VFX_TextOutline.h"
#include "ui/effects/KX_VFX_TimeScaleAnim.h"
#include "ui/effects/KX_VFX_UnitMotionGhosting.h"

namespace {
/// Frames of 0.125 s.
class UnitEffects : public MotionTest, public testing::Test {
 protected:
  /// The things of a layout, in the scene.
  Object* InScene(std::string_view xml) {
    Object* root = Show(xml);
    // Taken out of its parent with local values kept, so that the numbers in the markup are world
    // positions.
    root->SetParent(nullptr, Keep::LocalValues);
    return root;
  }
  /// A figure that knows these animations.
  static Figure* MakeFigure(const std::vector<std::string>& names) {
    Figure* figure = Object::Create("Figure")->Add<Figure>();
    std::vector<Ref<Clip>> clips;
    // The clips are all alike, 1 second long and looping; the tests tell them apart by name.
    for (const std::string& name : names) clips.push_back(ReadClip("<Clip length='1' loops='true'/>", name));
    figure->SetAnimations(clips);
    return figure;
  }
  /// What plays on the three tracks; * repeats.
  static std::string Playing(const Figure* figure) {
    std::string text;
    for (int track = 0; track < 3; ++track) {
      const Figure::Entry* entry = figure->Current(track);
      // A dash stands for an empty track, so the text also shows that a track was cleared. The
      // star comes from the entry and not from the clip, which loops in any case.
      text += entry ? entry->clip->Name() + (entry->loops ? "* " : " ") : "- ";
    }
    return text;
  }
};
}  // namespace

TEST_F(UnitEffects, FiguresStandShowTheirSkillAndStandAgain) {
  Figure* figure = MakeFigure({"Pose_idle", "Eye_idle", "Skill01"});
  KX_Skelo_UnitMotion* motion = figure->object->Add<KX_Skelo_UnitMotion>();
  motion->skeletonanimation = figure;
  motion->UnitMotionIdle();
  EXPECT_EQ(Playing(figure), "Pose_idle* Eye_idle* - ");
  // The skill plays once on track 0 and clears the eyes from track 1.
  motion->Skill01Animaion();
  EXPECT_EQ(Playing(figure), "Skill01 - - ");
  for (int i = 0; i < 24; ++i) Step(frame);
  // The second call comes after 3 seconds and starts the wait of 4 anew. 3 seconds later the skill
  // still plays, though 6 have passed since the first call; 1.25 more bring the idle pose back.
  motion->Skill01Animaion();
  for (int i = 0; i < 24; ++i) Step(frame);
  EXPECT_EQ(Playing(figure), "Skill01 - - ") << "four seconds from the last time on";
  for (int i = 0; i < 10; ++i) Step(frame);
  EXPECT_EQ(Playing(figure), "Pose_idle* Eye_idle* - ");
}

TEST_F(UnitEffects, TalkersHaveFiveMoods) {
  using Mood = KX_Skelo_Emotion::SP_AnimationSetup;
  struct Case {
    Mood mood;
    const char *shown, *talking;
  };
  // Body, face and mouth have tracks 0, 1 and 2. Joke has just a mouth of its own and borrows body
  // and face from the normal mood.
  const Case cases[] = {{Mood::Normal, "Motion_idle* Face_normal* Talk_normal_idle ", "Talk_normal"},
                        {Mood::Happy, "Motion_happy* Face_happy* Talk_happy_idle ", "Talk_happy"},
                        {Mood::Sad, "Motion_sad* Face_sad* Talk_sad_idle ", "Talk_sad"},
                        {Mood::Angry, "Motion_angry* Face_angry* Talk_angry_idle ", "Talk_angry"},
                        {Mood::Joke, "Motion_idle* Face_normal* Talk_joke_idle ", "Talk_joke"}};
  std::vector<std::string> names;
  // Makes all 36 combinations, more than the moods use, which is simpler than listing the names.
  for (const char* mood : {"idle", "normal", "happy", "sad", "angry", "joke"})
    for (const char* kind : {"Motion_", "Face_", "Talk_"}) {
      names.push_back(std::string(kind) + mood);
      names.push_back(std::string(kind) + mood + "_idle");
    }
  // The animations have to be known before the component is added, because it starts the normal
  // mood at once.
  Figure* figure = MakeFigure(names);
  KX_Skelo_Emotion* talker = figure->object->Add<KX_Skelo_Emotion>();
  EXPECT_EQ(Playing(figure), cases[0].shown);
  for (const Case& c : cases) {
    talker->sp_animation = c.mood;
    talker->SpUnit_AniSetting();
    EXPECT_EQ(Playing(figure), c.shown);
    talker->SpUnit_TalkSetting();
    // Talking replaces the resting mouth on track 2.
    EXPECT_EQ(figure->Current(2)->clip->Name(), c.talking);
  }

  Figure* other = MakeFigure({"Idle", "Throw"});
  KX_Skelo_Animation* thrower = other->object->Add<KX_Skelo_Animation>();
  EXPECT_EQ(Playing(other), "Idle* - - ");
  thrower->UnitMotionSetup("Idle", "Throw");
  EXPECT_EQ(Playing(other), "Throw - - ");
}

TEST_F(UnitEffects, FiguresFollowTheStatesOfAnAnimator) {
  Object* root = InScene(
      "<Object><With is='Animator' controller='token'/><Object><With is='Figure' animations='token_idle,token_attack'/>"
      "</Object><Object><With is='SkeloAnimationBehavior' state='Idle' motion='token_idle'/></Object><Object>"
      "<With is='SkeloAnimationBehavior' state='Atk' motion='token_attack' layer='1' timeScale='2'/></Object>"
      "<Object><With is='SkeloAnimationBehavior' state='Guard' motion='token_guard'/></Object></Object>");
  const Figure* figure = root->Find<Figure>();
  Animator* animator = root->Get<Animator>();
  // The first frame lets the animator enter its starting state, which sets the figure going.
  Step(frame);
  EXPECT_EQ(Playing(figure), "token_idle* - - ");
  animator->SetTrigger("triggerAttack1");
  Step(frame);
  // The attack belongs to layer 1, so it plays on track 1 and leaves the idle motion on track 0
  // alone.
  EXPECT_EQ(Playing(figure), "token_idle* token_attack - ");
  EXPECT_EQ(figure->Current(1)->timeScale, 2);
  animator->SetBool("boolGuard", true);
  // A second for the change of state. The motion of that state is not among the figure's
  // animations, so it is logged and track 0 keeps what it had.
  Frames(8);
  EXPECT_TRUE(Logged("token_guard")) << "the figure doesn't know it";
  EXPECT_EQ(figure->Current(0)->clip->Name(), "token_idle");
}

TEST_F(UnitEffects, PartsGlowComeAndGo) {
  Object* root = InScene(
      "<Object><MeshRenderer name='Glow'><With is='KX_VFX_UnitEmissive_Blank'/></MeshRenderer>"
      "<MeshRenderer name='Curve'><With is='KX_VFX_Material_Blank' blankName='_opacity' "
      "matAlpha='straight 0:0 1:1'/></MeshRenderer><Object name='Short'><Object name='Late'/><With is='KX_VFXDeActive' "
      "VFXActiveSubObj='Late'/></Object><Object name='Never'><With is='KX_VFXRandomActive' "
      "ActivePercent='-1'/></Object>"
      "<Object name='Always'><With is='KX_VFXRandomActive' ActivePercent='100'/></Object></Object>");
  for (const char* name : {"Glow", "Curve"}) root->Find<MeshRenderer>(name)->SetSharedMaterial(Material::Create("Lit"));
  // The effects run on a copy because it starts with its materials in place; those of the first
  // scene were added after it was shown.
  Object* again = Object::Copy(root);  // with materials
  Object::DestroyNow(root);
  const auto value = [&](const char* part, const char* name) {
    return again->Find<MeshRenderer>(part)->OwnMaterial()->GetFloat(name);
  };
  // Chances of -1 and 100 leave nothing to luck, so both results are certain.
  EXPECT_FALSE(again->Find("Never")->Active());
  EXPECT_TRUE(again->Find("Always")->Active());
  EXPECT_FALSE(again->Find("Late")->Active());
  // 11 steps of 0.05 make 0.55 seconds, and the straight curve from 0 to 1 has the same value
  // there.
  for (int i = 0; i < 11; ++i) Step(0.05f);
  EXPECT_NEAR(value("Glow", "_EmsPow"), 1, 0.1f);
  EXPECT_NEAR(value("Curve", "_opacity"), 0.55f, 0.06f);
  EXPECT_TRUE(again->Find("Late")->Active());
  EXPECT_TRUE(again->Find("Short")->Active());
  // Now 2.3 seconds in all: the glow has sunk again, and the short-lived object has switched
  // itself off.
  for (int i = 0; i < 35; ++i) Step(0.05f);
  EXPECT_NEAR(value("Glow", "_EmsPow"), 0.2f, 0.1f);
  EXPECT_FALSE(again->Find("Short")->Active());
}

TEST_F(UnitEffects, UnitsLeaveAfterImages) {
  Object* root = InScene(
      "<Object><Object name='Unit'><MeshRenderer name='Body' position='0,1,0'/></Object>"
      "<Object name='Ghost' active='0' with='MeshRenderer KX_VFX_UnitGhostTrail'/><Object name='Trail' "
      "is='KX_VFX_UnitMotionGhosting' skinnedMeshRenderer='/Unit' skinTransform='/Unit' "
      "unitGhostTrail='/Ghost'/></Object>");
  Object* unit = root->Find("Unit");
  root->Find<MeshRenderer>("Body")->mesh = Mesh::Card(1, 1);
  KX_VFX_UnitMotionGhosting* trail = root->Find<KX_VFX_UnitMotionGhosting>();
  const auto ghosts = [&] {
    int count = 0;
    // The comma adds to the count and then returns true, so that the walk goes on. The ghost in
    // the layout is inactive and therefore not counted.
    WalkScenes(Search::ActiveOnly, [&](Object* at) { return count += at->Name() == "Ghost", true; });
    return count;
  };
  trail->ghostOnOff(true);
  Step(0.1f);
  EXPECT_EQ(ghosts(), 0) << "who stands still leaves none";
  // A move of 2 units in a single step still leaves one image, and standing still afterwards adds
  // none.
  unit->SetPosition({2, 0, 0});
  Step(0.1f);
  EXPECT_EQ(ghosts(), 1) << "one for each move, however far";
  Step(0.1f);
  EXPECT_EQ(ghosts(), 1);
  for (int i = 0; i < 5; ++i) Step(0.1f);
  EXPECT_EQ(ghosts(), 0) << "gone after half a second";

  // This kind stays until it is removed, unlike the trail above, which fades by itself.
  trail->unitGhostAdd();
  const Object* lasting = trail->Lasting().at(0);
  EXPECT_EQ(lasting->Position(), Vec3(2, 0, 0));
  // The body hangs 1 above the unit and the card's middle is 0.5 above its own origin. The ghost
  // stands at the unit's place, so its mesh has to contain both: 1.5.
  EXPECT_NEAR(lasting->Get<MeshRenderer>()->mesh->Middle().y, 1.5f, 0.01f) << "in the pose of that moment";
  trail->unitGhostAllDestroy();
  // The frame lets the removal take effect before the search.
  Step();
  EXPECT_FALSE(FindObject("VFX_UnitGhost"));
}

TEST_F(UnitEffects, TheSpeedOfTheGameComesBack) {
  Clock::SetTimeScale(1.5f);
  KX_VFX_TimeScaleAnim* slow = Object::Create("Slow")->Add<KX_VFX_TimeScaleAnim>();
  // Set after the component was added: the speed to return to is the one at the moment of slowing
  // down, 2, and not the 1.5 from its start.
  Clock::SetTimeScale(2);
  slow->SetTimeScale(0.2f);
  EXPECT_EQ(Clock::TimeScale(), 0.2f);
  slow->ResetTimeScale();
  EXPECT_EQ(Clock::TimeScale(), 2);
  Clock::SetTimeScale(1);
}

TEST_F(UnitEffects, TextsInTheSceneHaveOutlines) {
  Object* root = InScene(
      "<Object><Object name='Eye' tag='MainCamera' with='Camera' position='0,0,-5'/>"
      "<WorldText name='Amount' text='+150' color='gold/50'><With is='KX_VFX_TextOutline' "
      "pixelSize='3'/></WorldText></Object>");
  Step();
  Object* amount = root->Find("Amount");
  const Camera* camera = root->Find<Camera>();
  // Stops the test here if the eight copies around the text are missing, as the next line reaches
  // for one of them.
  ASSERT_EQ(amount->ChildCount(), 8);
  const WorldText* right = amount->Child(2)->Get<WorldText>();
  EXPECT_EQ(right->text, "+150");
  // A copy has half the alpha of the text: 0.5 becomes 0.25.
  EXPECT_NEAR(right->color.a, 0.25f, 0.01f);
  // The distance is given in pixels, so both places go through the camera before they are
  // compared.
  EXPECT_NEAR(camera->WorldToScreen(right->object->Position()).x - camera->WorldToScreen(amount->Position()).x, 3,
              0.01f);
  root->Find<Camera>()->SetBackground({0.4f, 0.6f, 0.5f});
  Picture("TextOutline");
  amount->Get<KX_VFX_TextOutline>()->dead();
  Step();
  EXPECT_EQ(amount->ChildCount(), 0);
  amount->SetActive(false);
  // Switching the text on builds the copies again at once, without a frame in between.
  amount->SetActive(true);
  EXPECT_EQ(amount->ChildCount(), 8);
}
