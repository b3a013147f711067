#pragma once

#include <string>

#include "engine/base/Curve.h"
#include "engine/objects/Component.h"

class Renderer;

/// Drives one value of its material along a curve, from when it is shown.
class KX_VFX_Material_Blank : public Component {
 public:
  void setPositionCurve(float inVal);
  void OnEnable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  std::string blankName = "_Blank";
  Ref<Renderer> rend;
  Curve matAlpha;
  float aniTime = 0, initBlankValue = 0;
};
