/*
 * Plays a looping pose on track 0 and looping eyes on track 1, and can swap them for a skill that
 * returns to idle by a timer.
 */
#include "ui/effects/KX_Skelo_UnitMotion.h"

#include "engine/motion/Figure.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KX_Skelo_UnitMotion);

bool IsAnimationNamed(const std::string& animation) { return !animation.empty() && animation != "<None>"; }

void KX_Skelo_UnitMotion::UnitMotionIdle() {
  if (!skeletonanimation) return;
  if (IsAnimationNamed(poseDefault)) skeletonanimation->Set(0, poseDefault, true);
  if (IsAnimationNamed(eyeDefault)) skeletonanimation->Set(1, eyeDefault, true);
}

void KX_Skelo_UnitMotion::Clear() {
  // A return still pending from an earlier skill would otherwise cut the next one short. The
  // callers check the figure before coming here.
  return_.Stop();
  skeletonanimation->Clear(0);
  skeletonanimation->Clear(1);
}

void KX_Skelo_UnitMotion::Skill01Animaion() {
  if (!skeletonanimation || !IsAnimationNamed(skill01Default)) return;
  Clear();
  skeletonanimation->Set(0, skill01Default, false);
  return_ = Start(BackToIdle());
}
Routine KX_Skelo_UnitMotion::BackToIdle() {
  // The clock decides, not the end of the animation, so skill01Time has to suit its length.
  co_await Seconds(skill01Time);
  UnitMotionIdle();
}

void KX_Skelo_UnitMotion::ReloadMotionIdle() {
  if (!skeletonanimation) return;
  Clear();
  UnitMotionIdle();
}

Routine KX_Skelo_UnitMotion::ReloadShader() {
  co_await EndOfFrame();
  UtilFunction::RestoreShader(object);
}

void KX_Skelo_UnitMotion::Describe(Fields& f) {
  FIELDS(f, skeletonanimation, poseDefault, eyeDefault, skill01Default, skill01Time);
  CALLS(f, UnitMotionIdle, Skill01Animaion, ReloadMotionIdle, ReloadShader);
}
