#pragma once

#include <string>

#include "engine/objects/Component.h"

class Figure;

/// A figure that repeats one motion, or plays one once.
class KX_Skelo_Animation : public Component {
 public:
  Ref<Figure> skeletonanimation;
  std::string motion_Idle = "Idle";
  /// The first repeats; a second one plays in its place, once.
  void UnitMotionSetup(const std::string& track0, const std::string& track1);
  void SpUnit_AniSetting(const std::string& str1, const std::string& str2) { UnitMotionSetup(str1, str2); }  // uncalled
  void OnCreate() override;
  void Describe(Fields& f) override;
};
