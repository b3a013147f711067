#pragma once

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

/// Stays behind and above a target and looks at it.
class KX_FollowObject : public Component {
 public:
  void fallowUp();
  void OnFrame() override { fallowUp(); }
  void Describe(Fields& f) override;

 private:
  Ref<Object> TargetObject;
  float followDistance = 5, followHeight = 2, smoothSpeed = 5;
  bool smoothedFollow = false;
  bool useFixedLookDirection = false;  // from where it looks, instead of from where it is
  Vec3 fixedLookDirection{1, 1, 1};
};
