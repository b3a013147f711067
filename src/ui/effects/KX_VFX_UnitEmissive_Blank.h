#pragma once

#include <cstdint>

#include "engine/objects/Component.h"

class Renderer;

/// Lets the unit's material glow up and down, for ever.
class KX_VFX_UnitEmissive_Blank : public Component {
 public:
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Routine UnitBlank();
  void Glow(float power);
  Ref<Renderer> rend;
  float MaxEmissive = 1, LowEmissive = 0.2f;
  float BlankFaidInTime = 0.5f, BlankHighWaitTime = 1, BlankFaidOutTime = 0.5f, BlankLowWaitTime = 0.5f;
  float FPS = 20;  // steps a second
  std::int32_t FIFrame = 0, FOFrame = 0;
  float CEms = 0, FiEmsRange = 0, FoEmsRange = 0, FWaitTime = 0.05f;
};
