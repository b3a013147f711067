/*
 * Counts aniTime up to tweenTime and feeds the share that has passed into curves, which place the
 * element and, where switched on, turn and scale it. The way to go and the reciprocal of the time
 * are derived once, in OnCreate(), and OnFrame() relies on both.
 */
#include "ui/motions/UIFX_TweenTransform.h"

#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(UIFX_TweenTransform);

void UIFX_TweenTransform::Place(Vec2 position) { object->SetLocalPosition(position); }

void UIFX_TweenTransform::OnCreate() {
  posValue = TargetPosition - StartPosition;
  aniTime = 0;
  // A tweenTime of 0 or less would make no sense as a divisor; OnFrame() then returns before it
  // moves anything.
  timeValue = tweenTime > 0 ? 1 / tweenTime : 0;
  editorPlay = false;
}

void UIFX_TweenTransform::OnEnable() {
  editorPlay = false;
  // Without resetStart a pass goes on from where it was left, and a finished single pass stays
  // finished.
  if (!resetStart) return;
  Place(StartPosition);
  aniTime = 0;
  curveReverse = false;
}

void UIFX_TweenTransform::OnFrame() {
  // A single pass comes to rest here, as its aniTime stays at the end; the other ways of playing
  // set it back to 0 below.
  if (aniTime >= tweenTime) return;
  // Kept from before the turn below, so that the last frame of a pass is still drawn in its own
  // direction.
  const bool isBackwards = curveReverse;
  const float time = aniTime += Clock::DeltaTime();
  if (time >= tweenTime && motionPlay != AnyPlayType::Once) {
    aniTime = 0;
    if (motionPlay == AnyPlayType::PingPong) curveReverse = !curveReverse;
  }
  // With a tweenTime of 2, after 0.5 seconds t is 0.25 forwards and 0.75 backwards.
  const float t = isBackwards ? 1 - time * timeValue : time * timeValue;
  const Curve& curveY = useYcurve ? positionCurveY : positionCurveX;
  // A curve's value is the share of the way: 0.5 between 100 and 300 gives 200. Without useYcurve,
  // both axes share the X curve.
  Place(StartPosition + Vec2(positionCurveX.At(t), curveY.At(t)) * posValue);
  if (useRotation) object->SetLocalAngles({0, 0, rotationCurve.At(t) * ratationAngle});
  if (useScale) object->SetLocalScale({scaleCurveX.At(t), scaleCurveY.At(t), 1});
}

void UIFX_TweenTransform::editSetPosition(const std::string& setST) {
  const Vec2 now = object->LocalPosition().XY();
  if (setST == "startPos") StartPosition = now;
  if (setST == "targetPos") TargetPosition = now;
}
void UIFX_TweenTransform::settingPosition(const std::string& setST) {
  if (setST == "startPos") Place(StartPosition);
  if (setST == "targetPos") Place(TargetPosition);
}
void UIFX_TweenTransform::resetTransform() {
  Place({});
  object->SetLocalRotation({});
  object->SetLocalScale(1);
}

void UIFX_TweenTransform::Describe(Fields& f) {
  FIELDS(f, StartPosition, TargetPosition, tweenTime, positionCurveX, positionCurveY, useYcurve, rotationCurve,
         useRotation, ratationAngle, scaleCurveX, scaleCurveY, useScale, motionPlay, loopDelayTime, resetStart);
  CALLS(f, editSetPosition, settingPosition, resetTransform, editPlaySimulation);
}
