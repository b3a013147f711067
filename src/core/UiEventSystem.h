#pragma once

#include "engine/objects/Component.h"

/// Settings of touch input. The event hub owns the one that counts.
class UiEventSystem : public Component {
 public:
  /// Pixels that a press must move to become a drag.
  int PixelDragThreshold() const;
  void SetPixelDragThreshold(int pixels);
};
