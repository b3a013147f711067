#pragma once

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

/// Tilting the device pushes the element away from its marker; then it swings back.
class KX_UIFX_ObjAccelerometer : public Component {
 public:
  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  float moveSpeed = 3000, AccAmount = 1, movSmoothTime = 5;
  Ref<Object> TargetPosition;
  Vec2 acVelocity;
  float nPosX = 0, nPosY = 0;
  Vec3 acsX, befAcc;
};
