#pragma once

#include "engine/objects/Component.h"

/// Stays shown only with some chance, drawn each time it is shown.
class KX_VFXRandomActive : public Component {
 public:
  void SetActiveFX();
  void OnEnable() override { SetActiveFX(); }
  void Describe(Fields& f) override;

 private:
  float ActivePercent = 30;
};
