#pragma once

#include "engine/objects/Component.h"

/// Tells a sprite's renderer about shadows, and may turn it once like the main camera.
class SpriteShadowBillboard : public Component {
 public:
  bool _caseShadows = true, _receiveShadows = false, _billboard = false;

  bool isBillboard() const { return _billboard; }  // uncalled
  void OnFirstFrame() override;
  void Describe(Fields& f) override;
};
