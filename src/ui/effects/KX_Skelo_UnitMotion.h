#pragma once

#include <string>

#include "engine/objects/Component.h"

class Figure;

/// A hero's figure in the interface: stands and blinks, and may show its skill for a while.
class KX_Skelo_UnitMotion : public Component {
 public:
  Ref<Figure> skeletonanimation;  // to freeze or tint it
  void UnitMotionIdle();
  void Skill01Animaion();
  void ReloadMotionIdle();
  Routine ReloadShader();

  void OnFirstFrame() override { UnitMotionIdle(); }
  void OnEnable() override { UnitMotionIdle(); }
  void Describe(Fields& f) override;

 private:
  void Clear();
  Routine BackToIdle();
  std::string poseDefault = "Pose_idle", eyeDefault = "Eye_idle", skill01Default = "Skill01";
  float skill01Time = 4;
  RoutineHandle return_;
};

/// Names that mean no animation: none, and "<None>".
bool IsAnimationNamed(const std::string& animation);
