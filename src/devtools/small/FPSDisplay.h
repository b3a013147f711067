#pragma once

#include "engine/objects/Component.h"

class Text;

/// Smoothed frame time and rate, written into the text of its own object.
class FPSDisplay : public Component {
 public:
  void OnFrame() override;

 private:
  float deltaTime = 0;
};
