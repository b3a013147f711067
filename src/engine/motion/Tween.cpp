/*
 * Moves a factor between 0 and 1 over time and turns it, through a curve or an easing, into a
 * property of an object. Tween keeps the timing: Play starts a run, OnMotion advances the factor,
 * and Eased gives the value with which the Apply of each kind blends `from` and `to`. The static
 * Begin functions reuse the object's tween of that kind, take the present value as `from` and only
 * then start, since starting applies a value at once.
 */
#include "engine/motion/Tween.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Clock.h"
#include "engine/device/Window.h"
#include "engine/drawing/Rendering.h"
#include "engine/drawing/Surface.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/Slider.h"

REGISTER_COMPONENT(TweenPosition);
REGISTER_COMPONENT(TweenRotation);
REGISTER_COMPONENT(TweenScale);
REGISTER_COMPONENT(TweenColor);
REGISTER_COMPONENT(TweenAlpha);
REGISTER_COMPONENT(TweenSlider);

/// Four arcs of a parabola, each lower than the one before.
static float Bounce(float t) {
  // strength is width squared, so neighbouring arcs meet at 1: at t = 2 / width the second gives
  // 0.5² + 0.75 and the third 0.25² + 0.9375.
  constexpr float strength = 7.5625f, width = 2.75f;
  const auto arc = [t](float middle, float lowest) {
    const float off = t - middle / width;
    return strength * off * off + lowest;
  };
  if (t < 1 / width) return arc(0, 0);
  if (t < 2 / width) return arc(1.5f, 0.75f);
  return t < 2.5f / width ? arc(2.25f, 0.9375f) : arc(2.625f, 0.984375f);
}

float Tween::Eased(float t) const {
  if (!curve.Empty()) return curve.At(t * curve.Length());
  switch (ease) {
    case Ease::Linear: return t;
    case Ease::In: return t * t;
    case Ease::Out: return t * (2 - t);
    case Ease::InOut: return t * t * (3 - 2 * t);
    case Ease::BackOut: {
      // Passes 1 at about t = 0.37, peaks near 1.1 and comes back to exactly 1 at the end.
      constexpr float beyond = 1.70158f;
      const float left = t - 1;
      return left * left * ((beyond + 1) * left + beyond) + 1;
    }
    case Ease::BounceOut: return Bounce(t);
    case Ease::ElasticOut:
      // At t = 1 the formula would still be off by about 0.0005, so the ends are returned as they
      // are.
      if (t <= 0 || t >= 1) return t;
      return std::exp2(-10 * t) * std::sin((t - 0.075f) * 2 * std::numbers::pi_v<float> / 0.3f) + 1;
  }
  return t;
}

// Keeps time_, so a change of direction goes on from the present place, but the delay counts anew.
// A Once tween already at its end finishes again on its next step unless ResetToStart comes first.
void Tween::Play(bool forward) {
  forward_ = forward;
  running_ = begun_ = true;
  waited_ = 0;
  SetEnabled(true);
}

void Tween::ResetToStart() {
  forward_ = true;
  time_ = waited_ = 0;
  Apply(Eased(0));
}

// Listeners are dropped here, so callers add theirs after Begin. With no duration the target shows
// at once, yet onFinished waits for OnMotion.
void Tween::Begin(float seconds) {
  onFinished.RemoveAll();
  delay = 0;
  duration = seconds;
  style = Style::Once;
  ease = Ease::Linear;
  curve = Curve();
  time_ = 0;
  Play();
  Apply(seconds > 0 ? 0 : 1);
}

void Tween::OnEnable() {
  // Only the first enabling starts it by itself; an earlier Play has set begun_ and decides
  // instead.
  if (automatic_ && !begun_) running_ = true;
  begun_ = true;
}

void Tween::OnMotion() {
  if (!running_) return;
  float left = onGameTime ? Clock::DeltaTime() : Clock::RealDeltaTime();
  if (waited_ < delay) {
    waited_ += left;
    if (waited_ < delay) return;
    // What the frame has beyond the delay counts as movement: a delay of 0.5 and two frames of 0.3
    // leave 0.1.
    left = waited_ - delay;
  }
  constexpr float rounding = 1e-5f;  // sums of frame times end a hair before or after the whole
  const float before = time_;
  float moved = duration > 0 ? left / duration : 1;
  bool finished = false;
  if (style == Style::Once) {
    time_ += forward_ ? moved : -moved;
    finished = forward_ ? time_ >= 1 - rounding : time_ <= rounding;
    if (finished) time_ = forward_ ? 1 : 0;
  } else if (style == Style::Loop) {
    time_ += forward_ ? moved : -moved;
    // Forward 1.25 becomes 0.25, backward -0.25 becomes 0.75. Exactly 1 stays, so the end value is
    // shown before the wrap.
    if (time_ > 1 + rounding || time_ < -rounding) time_ -= std::floor(time_);
  } else {
    // Along a line of length 2 that is folded in the middle.
    moved = std::fmod((forward_ ? time_ : 2 - time_) + moved, 2.0f);
    // Forward from 0.9 by 0.3 gives 1.2 on the line: the tween now runs backward at 0.8.
    forward_ = moved < 1;
    time_ = forward_ ? moved : 2 - moved;
  }
  if (time_ != before || finished) Apply(Eased(time_));
  if (!finished) return;
  // Cleared before the listeners run, so one that calls Play keeps the tween running.
  running_ = false;
  onFinished();
}

void Tween::Describe(Fields& f) {
  FIELDS(f, delay, duration, style, ease, curve, onGameTime);
  f("automatic", automatic_);
  FIELDS(f, onFinished);
  f.call("Play", &Tween::PlayForward);
  CALLS(f, PlayBackward, ResetToStart);
}

// --- The kinds. Between the two values and beyond them: an easing may overshoot.

template <class V>
static V Between(V from, V to, float t) {
  return from + (to - from) * t;
}

static Vec3 PositionOf(const Object& object) {
  return object.IsUi() ? object.AnchoredPosition3D() : object.LocalPosition();
}

TweenPosition* TweenPosition::Begin(Object* object, float duration, Vec3 to) {
  if (!object) return nullptr;
  TweenPosition* tween = object->GetOrAdd<TweenPosition>();
  tween->from = PositionOf(*object);
  tween->to = to;
  tween->Tween::Begin(duration);
  return tween;
}

void TweenPosition::Apply(float t) {
  const Vec3 position = Between(from, to, t);
  object->IsUi() ? object->SetAnchoredPosition3D(position) : object->SetLocalPosition(position);
}

void TweenPosition::Describe(Fields& f) {
  Tween::Describe(f);
  FIELDS(f, from, to);
}

/// Rays behind a hero turn slowly and fill half the screen. In a window without a graphics card they turn in steps, for
/// each is a picture of all that lies there.
static float InStepsWhereSlow(float t, float duration) {
  constexpr float slow = 20, stepsASecond = 6;
  if (duration < slow || Window::IsHeadless() || !Surface::IsOpen() || !Surface::IsDrawnInSoftware()) return t;
  // A duration of 20 has 120 steps: t = 0.51 becomes 61 / 120, and the angle changes six times a
  // second.
  return std::floor(t * duration * stepsASecond) / (duration * stepsASecond);
}

void TweenRotation::Apply(float t) { object->SetLocalAngles(Between(from, to, InStepsWhereSlow(t, duration))); }

void TweenRotation::Describe(Fields& f) {
  Tween::Describe(f);
  FIELDS(f, from, to);
}

TweenScale* TweenScale::Begin(Object* object, float duration, Vec3 to) {
  if (!object) return nullptr;
  TweenScale* tween = object->GetOrAdd<TweenScale>();
  tween->from = object->LocalScale();
  tween->to = to;
  tween->Tween::Begin(duration);
  return tween;
}

void TweenScale::Apply(float t) { object->SetLocalScale(Between(from, to, t)); }

void TweenScale::Describe(Fields& f) {
  Tween::Describe(f);
  FIELDS(f, from, to);
}

/// What bears a colour on an object: a graphic of the UI, else a sprite or text of the scene.
static Color ColorOf(const Object& object) {
  if (const Graphic* graphic = object.Get<Graphic>()) return graphic->GetColor();
  if (const SpriteRenderer* sprite = object.Get<SpriteRenderer>()) return sprite->color;
  if (const WorldText* text = object.Get<WorldText>()) return text->color;
  return {};
}

// Looks in the same order as ColorOf, so what was read is what gets written. Without any of the
// three nothing happens.
static void SetColorOf(const Object& object, Color color) {
  if (Graphic* graphic = object.Get<Graphic>())
    graphic->SetColor(color);
  else if (SpriteRenderer* sprite = object.Get<SpriteRenderer>())
    sprite->color = color;
  else if (WorldText* text = object.Get<WorldText>())
    text->color = color;
}

void TweenColor::Apply(float t) {
  const auto channel = [t](float a, float b) { return Clamp01(Between(a, b, t)); };
  SetColorOf(*object, {channel(from.r, to.r), channel(from.g, to.g), channel(from.b, to.b), channel(from.a, to.a)});
}

void TweenColor::Describe(Fields& f) {
  Tween::Describe(f);
  FIELDS(f, from, to);
}

TweenAlpha* TweenAlpha::Begin(Object* object, float duration, float to) {
  if (!object) return nullptr;
  TweenAlpha* tween = object->GetOrAdd<TweenAlpha>();
  const CanvasGroup* group = object->Get<CanvasGroup>();
  tween->from = group ? group->Alpha() : ColorOf(*object).a;
  tween->to = to;
  tween->Tween::Begin(duration);
  return tween;
}

void TweenAlpha::Apply(float t) {
  const float alpha = Clamp01(Between(from, to, t));
  // Without a group the colour is read anew each time, so changes to its other channels in the
  // meantime survive.
  if (CanvasGroup* group = object->Get<CanvasGroup>())
    group->SetAlpha(alpha);
  else
    SetColorOf(*object, ColorOf(*object).WithAlpha(alpha));
}

void TweenAlpha::Describe(Fields& f) {
  Tween::Describe(f);
  FIELDS(f, from, to);
}

void TweenSlider::Apply(float t) {
  if (Slider* slider = object->Get<Slider>()) slider->SetValue(Between(from, to, t));
}

void TweenSlider::Describe(Fields& f) {
  Tween::Describe(f);
  FIELDS(f, from, to);
}
