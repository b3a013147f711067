#pragma once

#include "engine/base/RandomSource.h"

namespace World {
/// The servers' own dice: what they draw doesn't depend on how often a client in the same program has drawn, which
/// changes with its frames. A new Account seeds them from the general source.
inline RandomSource& Luck() {
  static RandomSource dice(0);
  return dice;
}
}  // namespace World
