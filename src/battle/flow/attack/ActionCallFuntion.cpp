/*
 * Carries out what the marks in a model's clips ask for: it passes steps of an attack on to
 * PlayerManager, shakes the camera, plays sounds and switches the model's own effects. The methods
 * don't depend on each other's order; they share only unitVFX, whose index is the number in a
 * mark. Where a manager, shaker or effect is missing, the mark does nothing.
 */
#include "battle/flow/attack/ActionCallFuntion.h"

#include "battle/model/PlayerManager.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "ui/Presentation.h"
#include "ui/effects/KX_VFX_CameraShaker.h"

REGISTER_COMPONENT(ActionCallFuntion);

void ActionCallFuntion::UnitFXs::Describe(Fields& f) {
  FIELDS(f, _openStart, _fxLoop, vfxTime);
  // May be left empty, so each use of the object checks for it.
  OPTIONAL_FIELDS(f, _vfxObj);
}

void ActionCallFuntion::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, unitVFX);
  CALLS(f, CallActionEvent, event_startattack, event_camerashaker, event_Sound, CallUnitVfx, deActiveUnitVfx);
}

void ActionCallFuntion::OnCreate() {
  for (const UnitFXs& effect : unitVFX)
    if (effect._vfxObj) effect._vfxObj->SetActive(effect._openStart);
}

void ActionCallFuntion::CallActionEvent(std::int32_t nParam) {
  constexpr std::int32_t nextAction = 2;
  // Other numbers are ignored.
  if (nParam == nextAction && PlayerManager::Instance) PlayerManager::Instance->NextAction();
}

void ActionCallFuntion::event_startattack(std::int32_t) {
  if (PlayerManager::Instance) PlayerManager::Instance->event_startattack();
}

void ActionCallFuntion::event_camerashaker(std::int32_t nParam) {
  using Presets = KX_CameraShaker::KX_CameraShakePresets;
  constexpr std::int32_t firstGrade = 101;
  // Functions rather than finished shakes, so only the chosen one is made. 101 takes the first and
  // 105 the last; 106 would be index 5 and is ignored.
  constexpr Presets::Shake (*grades[])() = {Presets::Shaker_Grade01, Presets::Shaker_Grade02, Presets::Shaker_Grade03,
                                            Presets::Shaker_Grade04, Presets::Shaker_Grade05};
  auto* shaker = KX_CameraShaker::KX_VFX_CameraShaker::Instance();
  if (shaker && nParam >= firstGrade && nParam - firstGrade < std::ssize(grades))
    shaker->Shake(grades[nParam - firstGrade]());
}

// Models outside of a battle, where there is no shaker, keep silent.
void ActionCallFuntion::event_Sound(const std::string& sSoundName) {
  if (KX_CameraShaker::KX_VFX_CameraShaker::Instance()) Sound::Play(sSoundName);
}

// Null for an index out of range as well as for an empty entry, so callers have one check to make,
// after which unitVFX may be indexed with the same number.
Object* ActionCallFuntion::EffectAt(std::int32_t index) const {
  return index >= 0 && index < std::ssize(unitVFX) ? unitVFX[index]._vfxObj.Get() : nullptr;
}

void ActionCallFuntion::CallUnitVfx(std::int32_t nParam) {
  Object* effect = EffectAt(nParam);
  if (!effect) return;
  // Off first, so that an effect which is still on starts anew.
  effect->SetActive(false);
  effect->SetActive(true);
  // A loop has no end of its own and stays on until deActiveUnitVfx.
  if (unitVFX[nParam]._fxLoop == UnitFXs::FXsLoops::oneShot)
    Start(UtilFunction::ActiveRoutine(unitVFX[nParam].vfxTime, false, effect));
}

void ActionCallFuntion::deActiveUnitVfx(std::int32_t nParam) {
  if (Object* effect = EffectAt(nParam)) effect->SetActive(false);
}
