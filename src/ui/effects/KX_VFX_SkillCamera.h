#pragma once

#include <string>
#include <vector>

#include "engine/objects/Component.h"

class Animator;
class AnimatorController;
class Camera;
class KX_CameraLookAt;
class UnitLooks;

/// The camera of a skill's cut-scene: it flies around the unit by a motion of its own, before a backdrop. It is hidden
/// between cut-scenes; who starts one switches the battle's camera off, unless the answer is false.
class KX_VFX_SkillCamera : public Component {
 public:
  /// False: no unit, or no motion of that name; nothing has changed.
  bool SetSkillCamera(UnitLooks* sTargetUnit, const std::string& sAnimationKey);
  void EndSkillCamera();

  void OnCreate() override;
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  struct SKillCameraBGData {
    std::string sName;
    Ref<Object> backdrop;
  };
  void ShowBackdrop(const std::string& name, const Object& unit);
  void HideBackdrops();
  Ref<Object> skillCamera;
  Ref<Camera> cutscneCamera;
  Ref<Animator> cameraAnimator;
  Ref<AnimatorController> CameraCutscenController;
  float CameraFOV = 45;
  std::vector<SKillCameraBGData> m_lResouceSkillEffectBGManager;
};
