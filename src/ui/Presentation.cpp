/*
 * Builds timed motions as coroutines and measures how long effects play. Most motions hand Animate
 * a `begin` function, which reads the starting value after the wait and returns a step and a
 * finish. Animate drives the steps by frame time and gives up once the target is gone. Ambient
 * light, the HP gauge and the time scale have loops of their own, because they have no target,
 * another step order or another clock.
 */
#include "ui/Presentation.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <utility>

#include "core/log/Trace.h"
#include "engine/base/Clock.h"
#include "engine/drawing/Rendering.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Particles.h"
#include "engine/motion/Tween.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"
#include "ui/UnitLooks.h"

namespace {
// Always passes through the wait even at 0 seconds; OnlyIfAbove0 skips it, so the first step can
// happen within the starting call.
enum class StartWait { Always, OnlyIfAbove0 };

struct Timing {
  float start, duration;
  StartWait wait = StartWait::Always;
};

/// What a motion does once its start wait is over; without a step it has nothing to do.
struct Motion {
  std::function<void(float t)> step;  // seconds since its begin
  std::function<void()> finish;
};

/// The first step shows the begin, at 0 seconds. `begin` runs when the start wait is over and keeps what it finds.
Routine Animate(Timing timing, Ref<Thing> target, std::function<Motion()> begin) {
  if (timing.wait == StartWait::Always || timing.start > 0) co_await Seconds(timing.start);
  // The target is tested after every wait, so begin, step and finish may use it without a test of
  // their own.
  if (!target) co_return;
  const Motion motion = begin();
  for (float t = 0; motion.step && t < timing.duration;) {
    motion.step(t);
    t += Clock::DeltaTime();
    co_await NextFrame();
    if (!target) co_return;
  }
  if (motion.finish) motion.finish();
}

/// Any alpha over time: the graphic's colour may change meanwhile.
Routine Fade(float startTime, float duration, Ref<Graphic> graphic, std::function<float(float k)> alpha,
             std::function<void()> finish) {
  return Animate({startTime, duration}, graphic,
                 [=] { return Motion{[=](float t) { graphic->SetAlpha(alpha(Clamp01(t / duration))); }, finish}; });
}

float Rising(float k) { return k; }

// Only red, green and blue are blended; the alpha written is always 0, whatever either colour
// holds.
Color BlendRgb(Color from, Color to, float k) { return Lerp(from, to, k).WithAlpha(0); }
}  // namespace

namespace UtilFunction {
RoutineHandle CheckEnableStartCoroutine(Component* host, Routine routine) {
  return Component::StartOn(host, std::move(routine));
}

// Has no finish, so the alpha stays at the last step's value, 0.75 in steps of a quarter, and a
// duration of 0 leaves it unchanged.
Routine FadeInRoutine(float startTime, float AniDuration, Ref<Text> objectColor) {
  return Fade(startTime, AniDuration, objectColor, Rising, {});
}
Routine FadeInRoutine(float startTime, float AniDuration, Ref<Image> objectColor) {
  return Fade(startTime, AniDuration, objectColor, Rising, {});
}
Routine FadeInToRoutine(float startTime, float AniDuration, Ref<Image> objectColor, float nAlpha) {
  // Unlike the plain fade-in, the finish sets nAlpha exactly, even with a duration of 0.
  return Fade(
      startTime, AniDuration, objectColor, [=](float k) { return nAlpha * k; }, [=] { objectColor->SetAlpha(nAlpha); });
}
Routine FadeOutRoutine(float startTime, float AniDuration, Ref<Text> objectColor) {
  // Starts from full alpha whatever the text has, so a half transparent one jumps to 1 first.
  return Fade(startTime, AniDuration, objectColor, [](float k) { return 1 - k; }, [=] { objectColor->SetAlpha(0); });
}
Routine FadeOutRoutine(float startTime, float AniDuration, Ref<Image> objectColor) {
  // The smaller of the falling line and the present alpha wins: a picture at 0.4 stays there until
  // k passes 0.6, and at 0.75 it has 0.25.
  return Fade(
      startTime, AniDuration, objectColor, [=](float k) { return std::min(1 - k, objectColor->GetColor().a); },
      [=] { objectColor->SetAlpha(0); });
}
Routine FadeOutRoutine(float startTime, float AniDuration, Ref<CanvasGroup> objectColor) {
  return Animate({startTime, AniDuration}, objectColor, [=] {
    return Motion{[=](float t) { objectColor->SetAlpha(1 - Clamp01(t / AniDuration)); },
                  [=] { objectColor->SetAlpha(0); }};
  });
}

// The light is global, so there is no target to watch. The start colour is read after the wait, so
// that changes made meanwhile are taken in.
Routine AmbientLightColorRoutine(float startTime, float AniDuration, Color ChangeColor) {
  co_await Seconds(startTime);
  const Color from = Lighting::Ambient();
  if (from == ChangeColor) co_return;
  for (float t = 0; t < AniDuration;) {
    Lighting::SetAmbient(BlendRgb(from, ChangeColor, t / AniDuration));
    t += Clock::DeltaTime();
    co_await NextFrame();
  }
  // The loop stops short of the full share, so the final colour is written once more at 1.
  Lighting::SetAmbient(BlendRgb(from, ChangeColor, 1));
}

Routine UnitAmbientLightColorRoutine(Ref<Material> sMaterial, float startTime, float AniDuration, Ref<UnitLooks> sUnit,
                                     Color ChangeColor) {
  return Animate({startTime, AniDuration}, sUnit, [=]() -> Motion {
    const Color from = UnitLooks::GetMaterialColor(sMaterial);
    // An empty Motion ends the routine at once, as there is nothing to blend.
    if (from == ChangeColor) return {};
    const auto show = [=](float k) { UnitLooks::SetMaterialColor(sMaterial, BlendRgb(from, ChangeColor, k)); };
    return {[=](float t) { show(t / AniDuration); }, [=] { show(1); }};
  });
}
Routine RimPowerRoutine(Ref<Material> sMaterial, float startTime, float AniDuration, Ref<UnitLooks> sUnit,
                        float nChangePower) {
  return Animate({startTime, AniDuration}, sUnit, [=]() -> Motion {
    const float from = UnitLooks::GetDamageMaterialPower(sMaterial);
    if (from == nChangePower) return {};
    // Without a finish the power keeps the last step's value: from 0 to 4 in quarter steps it ends
    // at 3.
    return {[=](float t) { UnitLooks::SetDamageMaterialPower(sMaterial, Lerp(from, nChangePower, t / AniDuration)); },
            {}};
  });
}

Routine UnitHPGaugeRoutine(float startTime, float AniDuration, Ref<Slider> sSlider, float nGagueValue) {
  co_await Seconds(startTime);
  if (!sSlider) co_return;
  const float from = sSlider->Value();
  if (from == nGagueValue) co_return;
  for (float t = 0; t < AniDuration;) {
    // Time is added before the value is set, so the gauge moves in its first frame: from 1 to 0.5
    // over one second, a frame of 0.25 shows 0.875 at once. The last step can overshoot the
    // duration, and the line after the loop puts the exact value.
    t += Clock::DeltaTime();
    sSlider->SetValue(Lerp(from, nGagueValue, t / AniDuration));
    co_await EndOfFrame();
    if (!sSlider) co_return;
  }
  sSlider->SetValue(nGagueValue);
}

Routine ActiveRoutine(float startTime, bool bisActive, Ref<Object> sObject) {
  co_await Seconds(startTime);
  if (sObject) sObject->SetActive(bisActive);
}

Routine ScaleRoutine(float startTime, float AniDuration, float Scale, Ref<Object> textT) {
  return Animate({startTime, AniDuration, StartWait::OnlyIfAbove0}, textT, [=] {
    // The x scale stands for all three axes: an element with unequal scales becomes uniform with
    // the first step.
    const float from = textT->LocalScale().x;
    return Motion{[=](float t) { textT->SetLocalScale(from + t * (Scale - from) / AniDuration); },
                  [=] { textT->SetLocalScale(Scale); }};
  });
}

Routine MoveRoutine(float startTime, float AniDuration, Ref<Object> sTransform, float OffSetX, float OffSetY,
                    float StartOffSetX, float StartOffSetY) {
  // `by` is a distance, not a destination: a start of 10 and an offset of 100 end at 110.
  const Vec2 from{StartOffSetX, StartOffSetY}, by{OffSetX, OffSetY};
  return Animate({startTime, AniDuration, StartWait::OnlyIfAbove0}, sTransform, [=] {
    return Motion{[=](float t) { sTransform->SetAnchoredPosition(from + by * (t / AniDuration)); },
                  [=] { sTransform->SetAnchoredPosition(from + by); }};
  });
}
Routine MoveFromHereRoutine(float startTime, float AniDuration, Ref<Object> sTransform, float OffSetX, float OffSetY,
                            float StartOffSetX, float StartOffSetY) {
  const Vec3 offset{StartOffSetX, StartOffSetY}, by{OffSetX, OffSetY};
  return Animate({startTime, AniDuration, StartWait::OnlyIfAbove0}, sTransform, [=] {
    // Read after the start wait, so earlier moves count. With no finish the object rests where the
    // last step put it, a little short of the whole distance.
    const Vec3 from = sTransform->LocalPosition() + offset;
    return Motion{[=](float t) { sTransform->SetLocalPosition(from + by * (t / AniDuration)); }, {}};
  });
}
Routine TutorialMoveRoutine(float startTime, float AniDuration, Ref<Object> sTransform, float OffSetX, float OffSetY,
                            Ref<Animator> sPlayer) {
  const Vec3 by{OffSetX, OffSetY};
  const auto walk = [=](bool isWalking) {
    // The animator isn't the target that Animate watches, so it is tested here each time.
    if (sPlayer) sPlayer->SetBool("boolGo", isWalking);
  };
  return Animate({startTime, AniDuration}, sTransform, [=] {
    walk(true);
    const Vec3 from = sTransform->LocalPosition();
    return Motion{[=](float t) { sTransform->SetLocalPosition(from + by * (t / AniDuration)); }, [=] { walk(false); }};
  });
}

Routine PlayerScaleRoutine(float startTime, float AniDuration, float Scale, Ref<UnitLooks> sPlayerBase) {
  return Animate({startTime, AniDuration}, sPlayerBase, [=] {
    const float from = sPlayerBase->object->LocalScale().x;
    return Motion{[=](float t) {
                    const float scale = from + t * (Scale - from) / AniDuration;
                    // Only x carries the sign of a mirrored unit. Halfway from -1 to -1.5, x is
                    // -1.25 while y and z are 1.25. Scale must therefore come with the same sign,
                    // or x passes through 0.
                    sPlayerBase->object->SetLocalScale({scale, std::abs(scale), std::abs(scale)});
                  },
                  {}};
  });
}
Routine PlayerRotationRoutine(float startTime, float AniDuration, float rot, Ref<UnitLooks> sPlayerBase) {
  return Animate({startTime, AniDuration}, sPlayerBase, [=] {
    const Vec3 from = sPlayerBase->object->Angles();
    // For a rot of 0 from 90, the steps climb towards 270 and the finish then sets 0. The blend is
    // plain: from 350 to 10 it runs down through 180.
    const float heading = rot > 0 ? rot : 270;
    const auto turn = [=](float y) { sPlayerBase->object->SetAngles({from.x, y, from.z}); };
    return Motion{[=](float t) { turn(Lerp(from.y, heading, t / AniDuration)); }, [=] { turn(rot); }};
  });
}
Routine TurnRotationRoutine(float startTime, float AniDuration, float rot, Ref<Object> sTransform) {
  return Animate({startTime, AniDuration}, sTransform, [=] {
    const Vec3 rest{sTransform->Angles().x, sTransform->Angles().y, 0};
    // The tilt is cleared before the first step, so the turn starts at 0 and the finish returns to
    // this same rest.
    sTransform->SetAngles(rest);
    return Motion{[=](float t) { sTransform->SetAngles({rest.x, rest.y, rot * Clamp01(t / AniDuration)}); },
                  [=] { sTransform->SetAngles(rest); }};
  });
}

Routine TimeScaleRoutine(float startTime, float AniDuration, float start, float end) {
  // At a time scale of 0 game time stands still and the loops would never end, so real time is
  // counted instead.
  const auto passed = [] { return Clock::TimeScale() > 0 ? Clock::DeltaTime() : Clock::RealDeltaTime(); };
  float waited = 0;
  // Waits at least one frame, even for a startTime of 0. The wait is counted by `passed` because
  // Seconds runs on game time.
  do {
    co_await NextFrame();
    waited += passed();
  } while (waited < startTime);
  for (float t = 0; t < AniDuration;) {
    Clock::SetTimeScale(Lerp(start, end, t / AniDuration));
    co_await NextFrame();
    t += passed();
  }
  Clock::SetTimeScale(end);
}

// Delay and duration count together: 0.2 + 0.5 beside 0 + 0.6 gives 0.7. Without tweens the result
// is 0.
float SetUITween_ResetPlay(Object* target) {
  float longest = 0;
  for (Tween* tween : ListFindChildByComponent<Tween>(target)) {
    tween->ResetToStart();
    tween->PlayForward();
    longest = std::max(longest, tween->delay + tween->duration);
  }
  return longest;
}

float GetUI_EffectTime(Object* effetTrans) {
  // The animator goes first and the lengths aren't compared: a state of 0.5 seconds beside
  // particles of 2 gives 0.5. A state without length passes the question on to the particles.
  if (const Animator* animator = FindChildByComponent<Animator>(effetTrans))
    if (const float length = animator->StateLength(); length > 0) {
      Trace(" ---> DebugLoadTime, name=UtilFunction::GetUI_EffectTime() #1, AnimatorTime={0}", length);
      return length;
    }
  const Particles* particles = FindChildByComponent<Particles>(effetTrans);
  if (!particles || particles->duration <= 0) return 0;
  Trace(" ---> DebugLoadTime, name=UtilFunction::GetUI_EffectTime() #2, ParticleTime={0}", particles->duration);
  return particles->duration;
}
}  // namespace UtilFunction
