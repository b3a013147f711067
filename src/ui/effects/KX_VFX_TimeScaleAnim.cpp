/*
 * Notes the game's time scale when enabled, lets a motion's marks change it, and writes the noted
 * value back on reset; enabling therefore has to come before the first change.
 */
#include "ui/effects/KX_VFX_TimeScaleAnim.h"

#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"

REGISTER_COMPONENT(KX_VFX_TimeScaleAnim);

void KX_VFX_TimeScaleAnim::OnEnable() { refTimescale = Clock::TimeScale(); }
void KX_VFX_TimeScaleAnim::SetTimeScale(float range) {
  if (refTimescale > baseTimeScale) refTimescale = Clock::TimeScale();
  Clock::SetTimeScale(range);
}
void KX_VFX_TimeScaleAnim::ResetTimeScale() { Clock::SetTimeScale(refTimescale); }
void KX_VFX_TimeScaleAnim::Describe(Fields& f) {
  FIELDS(f, baseTimeScale);
  CALLS(f, SetTimeScale, ResetTimeScale);
}
