/*
 * Plays a skill's cut-scene around a unit. SetSkillCamera looks up the motion, shows this object
 * at the unit's place and turn, and brings up the skill's backdrop; EndSkillCamera hides both
 * again. Backdrops are kept by name after their first use and only switched on and off from then
 * on.
 */
#include "ui/effects/KX_VFX_SkillCamera.h"

#include <algorithm>

#include "data/hero/DataHero_SkillBase.h"
#include "data/resources/ResManager.h"
#include "engine/drawing/Camera.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "ui/UiSetters.h"
#include "ui/UnitLooks.h"
#include "ui/effects/KX_CameraLookAt.h"

REGISTER_COMPONENT(KX_VFX_SkillCamera);

void KX_VFX_SkillCamera::OnCreate() {
  // A camera set in the fields goes before the search by name.
  if (!skillCamera) skillCamera = UtilFunction::FindChildByName(object, "KX_SkillCamera");
  if (!skillCamera) return;
  cutscneCamera = skillCamera->Get<Camera>();
  cameraAnimator = skillCamera->Get<Animator>();
  if (KX_CameraLookAt* lookAt = skillCamera->Get<KX_CameraLookAt>()) lookAt->SetEnabled(false);
  if (cutscneCamera) cutscneCamera->SetFieldOfView(CameraFOV);
}

void KX_VFX_SkillCamera::OnEnable() {
  if (CameraCutscenController && cameraAnimator) cameraAnimator->SetController(CameraCutscenController);
}

bool KX_VFX_SkillCamera::SetSkillCamera(UnitLooks* sTargetUnit, const std::string& sAnimationKey) {
  if (!sTargetUnit) return false;
  AnimatorController* const motion = ResManager::GetResAnimator(sAnimationKey);
  if (!motion) return false;
  // Stored before the object is activated, because OnEnable is what passes it to the animator.
  CameraCutscenController = motion;
  if (cutscneCamera) cutscneCamera->SetEnabled(true);
  UtilFunction::SetActiveObject(object, true);
  const Object& unit = *sTargetUnit->object;
  object->SetPosition(unit.Position());
  object->SetRotation(unit.Rotation());
  const Vec3 scale = object->LocalScale();
  // Only x comes from the unit: with a unit at -1 and an own scale of {1, 1, 1} this gives {-1, 1,
  // 1}.
  object->SetLocalScale({unit.LocalScale().x, scale.y, scale.z});  // a mirrored unit mirrors the scene

  const auto skill = DataHero_SkillBase::Instance()->GetResource(sTargetUnit->m_nSelectSkillID);
  const std::string backdrop = skill ? skill->excelData.background_cutscene : std::string();
  // The common backdrop stands in both for a skill that is not found and for one that names none.
  ShowBackdrop(backdrop.empty() ? "VFX_SkillCamera_BG_Common" : backdrop, unit);
  return true;
}

void KX_VFX_SkillCamera::ShowBackdrop(const std::string& name, const Object& unit) {
  // Hiding all of them first leaves at most one backdrop visible.
  HideBackdrops();
  auto known = std::ranges::find(m_lResouceSkillEffectBGManager, name, &SKillCameraBGData::sName);
  if (known == m_lResouceSkillEffectBGManager.end()) {
    const Object* const backdrop = ResManager::GetResPrefab(name);
    if (!backdrop) return;
    // Made beside this object and not below it, so that the mirrored scale above does not reach
    // the backdrop.
    m_lResouceSkillEffectBGManager.push_back({name, UtilFunction::AddChild(object->Parent(), backdrop)});
    // Adding to the vector may move its elements and makes the earlier iterator invalid, so it is
    // taken anew.
    known = m_lResouceSkillEffectBGManager.end() - 1;
  }
  if (!known->backdrop) return;
  known->backdrop->SetPosition(unit.Position());
  known->backdrop->SetActive(true);
}
void KX_VFX_SkillCamera::HideBackdrops() {
  for (const SKillCameraBGData& made : m_lResouceSkillEffectBGManager)
    UtilFunction::SetActiveObject(made.backdrop.Get(), false);
}

void KX_VFX_SkillCamera::EndSkillCamera() {
  UtilFunction::SetActiveObject(object, false);
  HideBackdrops();
}

void KX_VFX_SkillCamera::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, skillCamera);
  FIELDS(f, CameraFOV);
}
