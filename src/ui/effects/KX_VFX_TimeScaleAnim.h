#pragma once

#include "engine/objects/Component.h"

/// For marks in a motion: slows the game, and gives it back the speed that it had.
class KX_VFX_TimeScaleAnim : public Component {
 public:
  void SetTimeScale(float range);
  void ResetTimeScale();
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  float baseTimeScale = 1, refTimescale = 1;
};
