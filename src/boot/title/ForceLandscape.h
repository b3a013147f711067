#pragma once

#include <functional>

#include "engine/objects/Component.h"

/// Turns the screen to landscape while the game starts.
class ForceLandscape : public Component {
 public:
  bool isLandscape = false;  // once an attempt has ended, whatever came of it

  /// Asks twice at most; a device that doesn't turn delays the start by two seconds, not more.
  Routine ForceAndFixLandscape(std::function<void()> action);
  void ForceLandscapeLeft(std::function<void()> action);
  /// A portrait picture on a device that is held in landscape follows the device. True when it had to.
  static bool FixWrongInitialOrientation();  // uncalled
};
