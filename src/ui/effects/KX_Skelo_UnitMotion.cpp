#include "ui/effects/KX_Skelo_UnitMotion.h"

#include "engine/Fields.h"
#include "engine/Figure.h"
#include "engine/Object.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KX_Skelo_UnitMotion);

bool IsAnimationNamed(const std::string& animation) { return !animation.empty() && animation != "<None>"; }

void KX_Skelo_UnitMotion::UnitMotionIdle() {
  if (!skeletonanimation) return;
  if (IsAnimationNamed(poseDefault)) skeletonanimation->Set(0, poseDefault, true);
  if (IsAnimationNamed(eyeDefault)) skeletonanimation->Set(1, eyeDefault, true);
}

void KX_Skelo_UnitMotion::Clear() {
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
  f("skeletonanimation", skeletonanimation)("poseDefault", poseDefault)("eyeDefault", eyeDefault);
  f("skill01Default", skill01Default)("skill01Time", skill01Time);
  f.call("UnitMotionIdle", &KX_Skelo_UnitMotion::UnitMotionIdle);
  f.call("Skill01Animaion", &KX_Skelo_UnitMotion::Skill01Animaion);
  f.call("ReloadMotionIdle", &KX_Skelo_UnitMotion::ReloadMotionIdle);
  f.call("ReloadShader", &KX_Skelo_UnitMotion::ReloadShader);
}
