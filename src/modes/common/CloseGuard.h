#pragma once

#include "engine/base/Clock.h"

/// Keeps a popup open for its first moments, so that the tap that opened it doesn't close it unread.
class CloseGuard {
 public:
  void Begin() { shownAt_ = Clock::RealTime(); }
  /// True once, when the time is over.
  bool Allows() {
    constexpr double seconds = 1.5;
    if (Clock::RealTime() - shownAt_ <= seconds) return false;
    Begin();
    return true;
  }

 private:
  double shownAt_ = 0;
};
