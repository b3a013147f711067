#pragma once

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

/// Follows the moves of another object, but less far: layers of a picture seem to lie behind each other.
class KX_UIFX_ObjParallaxMove : public Component {
 public:
  void OnCreate() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  float ParallaxFactor = 4;  // 0: stays in its place
  bool TopDownHold = false;  // only sideways
  Ref<Object> TargetObject;
  Vec3 prevTargetTransform;
  Vec2 OriginalPos;
};
