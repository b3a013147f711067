/*
 * Checks the routines that change a value over time, such as alpha, place, scale, angle, gauge,
 * material or clock, and the helpers that reset effects and tell their length. The fixture shows a
 * small page and keeps one of its components as the host on which routines run. Watch starts a
 * routine there, steps frame by frame and returns the values seen, so each expected list shows
 * where a routine begins, how it steps and whether it lands on its target. Other tests start
 * routines themselves and look at single moments.
 */
#include "ui/Presentation.h"

#include <gtest/gtest.h>

#include "core/Upward.h"
#include "engine/base/Clock.h"
#include "engine/drawing/Rendering.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Particles.h"
#include "engine/motion/Tween.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "support/MotionTest.h"
#include "ui/UnitLooks.h"

using namespace UtilFunction;

namespace {
/// Frames of 0.125 s. Each routine lasts four of them unless a case says otherwise.
class Presentation : public MotionTest, public testing::Test {
 protected:
  Presentation() {
    root = Show(
        "<Panel with='LayoutElement'><Image name='Picture'/><Text name='Words' text='x'/>"
        "<Panel name='Group' with='CanvasGroup'/><Slider name='Gauge'/></Panel>");
    host = root->Find<LayoutElement>();
    Step(frame);
  }
  /// What a value is in each frame from the one after the start on, as long as the routine runs, and then once more.
  std::vector<float> Watch(Routine routine, const std::function<float()>& value) {
    // The routine's first part may run within this call, before the first value is noted.
    const RoutineHandle running = CheckEnableStartCoroutine(host, std::move(routine));
    std::vector<float> seen;
    // Reads once more after the step in which the routine ends, to catch a last write. The limit
    // of 50 frames keeps a routine that doesn't end from hanging the test.
    do {
      Step(frame);
      seen.push_back(value());
    } while (running.Running() && seen.size() < 50);
    return seen;
  }
  float Alpha(const char* path) const { return At<Graphic>(path)->GetColor().a; }

  static constexpr float duration = 0.5f;
  Object* root = nullptr;
  Component* host = nullptr;
};
using Values = std::vector<float>;

class LitUnit : public UnitLooks {};
}  // namespace

TEST_F(Presentation, Fades) {
  Text* words = At<Text>("Words");
  Image* picture = At<Image>("Picture");
  CanvasGroup* group = At<CanvasGroup>("Group");
  const auto ofWords = [&] { return words->GetColor().a; };
  const auto ofPicture = [&] { return picture->GetColor().a; };

  // The first frame still shows the start, then each adds 0.125 / 0.5 = 0.25. Fading in stops at
  // 0.75 without a final write, while fading out below does reach 0.
  EXPECT_EQ(Watch(FadeInRoutine(0, duration, words), ofWords), Values({0, 0.25f, 0.5f, 0.75f, 0.75f}))
      << "ends with its last step";
  EXPECT_EQ(Watch(FadeOutRoutine(0, duration, words), ofWords), Values({1, 0.75f, 0.5f, 0.25f, 0}));
  EXPECT_EQ(Watch(FadeOutRoutine(0, duration, group), [&] { return group->Alpha(); }),
            Values({1, 0.75f, 0.5f, 0.25f, 0}));
  EXPECT_EQ(Watch(FadeInToRoutine(0, duration, picture, 0.5f), ofPicture), Values({0, 0.125f, 0.25f, 0.375f, 0.5f}));
  // The picture stands at 0.5 from the fade before. The fade still counts down from 1, but the
  // lower value wins, so 1 and 0.75 leave it at 0.5 until the count falls below.
  EXPECT_EQ(Watch(FadeOutRoutine(0, duration, picture), ofPicture), Values({0.5f, 0.5f, 0.5f, 0.25f, 0}))
      << "never brighter than it was";
  EXPECT_EQ(Watch(FadeInRoutine(0, 0, picture), ofPicture), Values({0})) << "without a duration it changes nothing";
  words->SetColor(Colors::red);
  // Unlike fading in, fading out without a duration does write its end value.
  EXPECT_EQ(Watch(FadeOutRoutine(0, 0, words), ofWords), Values({0}));
  // Only alpha may change; the red has to survive.
  EXPECT_EQ(words->GetColor(), Colors::red.WithAlpha(0));
}

TEST_F(Presentation, PlacesSizesAndTurns) {
  Object* picture = At("Picture");
  const auto x = [&] { return picture->AnchoredPosition().x; };
  picture->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  picture->SetAnchoredPosition({1000, 0});
  // The move starts from 0, not from the 1000 where the picture stands, and goes to 264 in four
  // steps of 66.
  CheckEnableStartCoroutine(host, MoveRoutine(0, duration, picture, 264, 0));
  EXPECT_EQ(x(), 0) << "without a start wait it begins within the call";
  Values seen;
  for (int i = 0; i < 4; ++i) Step(frame), seen.push_back(x());
  EXPECT_EQ(seen, Values({66, 132, 198, 264}));

  CheckEnableStartCoroutine(host, MoveFromHereRoutine(0, duration, picture, 100, 0, 10, 0));
  for (int i = 0; i < 6; ++i) Step(frame);
  // Starts 10 to the right of where the picture stands and then covers 100 in steps of 25. The
  // routine ends after the third, at 75, without a jump to the full distance.
  EXPECT_EQ(x(), 264 + 10 + 75);

  // The start wait of 0.1 s is over within the first frame, which still shows 1; four steps of 0.5
  // then lead to 3.
  EXPECT_EQ(Watch(ScaleRoutine(0.1f, duration, 3, picture), [&] { return picture->LocalScale().y; }),
            Values({1, 1.5f, 2, 2.5f, 3}));
  // Turns by 45 a frame and goes back to 0 at the end instead of staying at 180.
  EXPECT_EQ(Watch(TurnRotationRoutine(0, duration, 180, picture), [&] { return std::round(picture->Angles().z); }),
            Values({0, 45, 90, 135, 0}));

  LitUnit* unit = Object::Create("Unit")->Add<LitUnit>();
  // A negative x mirrors the unit. The routine has to shrink the size and keep that sign for x
  // alone.
  unit->object->SetLocalScale({-1, 1, 1});
  EXPECT_EQ(Watch(PlayerScaleRoutine(0, duration, 0, unit), [&] { return unit->object->LocalScale().x; }),
            Values({-1, -0.75f, -0.5f, -0.25f, -0.25f}));
  EXPECT_EQ(unit->object->LocalScale().y, 0.25f) << "a mirrored unit is never upside down";
  unit->object->SetAngles({0, 90, 0});
  // -90 is the same angle as 270, reached from 90 in four turns of 45.
  EXPECT_EQ(Watch(PlayerRotationRoutine(0, duration, -90, unit), [&] { return std::round(unit->object->Angles().y); }),
            Values({90, 135, 180, 225, 270}));
}

TEST_F(Presentation, GaugesAndSwitches) {
  Slider* gauge = At<Slider>("Gauge");
  gauge->SetValue(0);
  int changes = 0;
  // Added after the value is set to 0, so the count covers just what the routine does.
  gauge->onChanged.Add([&](float) { ++changes; });
  Watch(UnitHPGaugeRoutine(0, duration, gauge, 1), [&] { return gauge->Value(); });
  EXPECT_EQ(gauge->Value(), 1);
  EXPECT_EQ(changes, 4);
  Watch(UnitHPGaugeRoutine(0, duration, gauge, 1), [&] { return gauge->Value(); });
  EXPECT_EQ(changes, 4) << "it stands there already";

  Object* picture = At("Picture");
  // 0.2 s lie between the first frame at 0.125 s and the second at 0.25 s.
  CheckEnableStartCoroutine(host, ActiveRoutine(0.2f, false, picture));
  Step(frame);
  EXPECT_TRUE(picture->Active());
  Step(frame);
  EXPECT_FALSE(picture->Active());

  // A routine can't run on a hidden host or on none; both calls must return a handle that isn't
  // running.
  root->SetActive(false);
  EXPECT_FALSE(CheckEnableStartCoroutine(host, ActiveRoutine(0, true, picture)).Running());
  EXPECT_FALSE(CheckEnableStartCoroutine(nullptr, ActiveRoutine(0, true, picture)).Running());
  root->SetActive(true);
  // The fade would last 5 s, so being over after two frames shows that the empty target ended it.
  const RoutineHandle lost = CheckEnableStartCoroutine(host, FadeOutRoutine(0, 5, Ref<Image>()));
  Frames(2);
  EXPECT_FALSE(lost.Running()) << "without a target it ends quietly";
}

TEST_F(Presentation, Materials) {
  LitUnit* unit = Object::Create("Unit")->Add<LitUnit>();
  const Ref<Material> material = Material::Create("Lit");
  material->SetFloat("_RimPower", 0);
  // Goes up by 0.25 a frame like fading in, and also stops at 0.75.
  EXPECT_EQ(Watch(RimPowerRoutine(material, 0, duration, unit, 1), [&] { return material->GetFloat("_RimPower"); }),
            Values({0, 0.25f, 0.5f, 0.75f, 0.75f}));
  EXPECT_EQ(UnitLooks::GetMaterialColor(nullptr), Colors::white);
}

TEST_F(Presentation, TheClockMayStandStill) {
  Watch(TimeScaleRoutine(0, 0.25f, 1, 2), [] { return Clock::TimeScale(); });
  EXPECT_EQ(Clock::TimeScale(), 2);
  Clock::SetTimeScale(0);
  // Wait and duration have to run on unscaled time. On the stopped game clock the wait would not
  // end, and Watch would give up after 50 frames with 0 as the last value.
  EXPECT_EQ(Watch(TimeScaleRoutine(0.2f, 0.25f, 0, 1), [] { return Clock::TimeScale(); }).back(), 1)
      << "a game that stands still starts again";
  Clock::SetTimeScale(1);
}

TEST_F(Presentation, EffectsTellHowLongTheyLast) {
  Object* effect = Show(
      "<Panel><Image><With is='TweenScale' delay='0.2' duration='0.5'/></Image>"
      "<Image active='0'><With is='TweenAlpha' from='0.5' to='1' duration='0.6'/></Image></Panel>");
  // The longest effect counts, its delay included: 0.2 + 0.5 = 0.7 against 0.6.
  EXPECT_FLOAT_EQ(SetUITween_ResetPlay(effect), 0.7f);
  EXPECT_EQ(effect->Find<TweenAlpha>()->object->Get<Image>()->GetColor().a, 0.5f) << "hidden ones go back too";
  EXPECT_EQ(SetUITween_ResetPlay(nullptr), 0);

  // Tweens don't count here; particles and animator clips do.
  EXPECT_EQ(GetUI_EffectTime(effect), 0);
  effect->Add<Particles>()->duration = 1.5f;
  Animator* animator = effect->Add<Animator>();
  EXPECT_EQ(GetUI_EffectTime(effect), 1.5f) << "an animator without a clip does not count";
  const Ref<AnimatorController> controller = ReadController("<Controller><State name='Play'/></Controller>");
  controller->states[0].clip = ReadClip("<Clip length='2'/>");
  animator->SetController(controller);
  // The longer of the two counts, the clip of 2 s against the particles of 1.5 s, not their sum.
  EXPECT_EQ(GetUI_EffectTime(effect), 2);
  EXPECT_EQ(GetUI_EffectTime(nullptr), 0);
}
