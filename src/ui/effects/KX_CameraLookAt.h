#pragma once

#include "engine/objects/Component.h"

/// Keeps its object turned towards a target.
class KX_CameraLookAt : public Component {
 public:
  Ref<Object> LookAtTarget;
  bool LookAt = true;
  void TartgetLoock();
  void OnCreate() override;
  void OnFrame() override;
  void Describe(Fields& f) override;
};
