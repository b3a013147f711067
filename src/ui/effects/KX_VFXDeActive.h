#pragma once

#include "engine/objects/Component.h"

/// Hides its object some time after it is shown. A part of it may come later.
class KX_VFXDeActive : public Component {
 public:
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  Routine HideLater();
  Routine ShowPartLater();
  float VFXDeActiveTime = 1, VFXSubOBJActiveTime = 0.5f;
  Ref<Object> VFXActiveSubObj;
};
