#pragma once

#include "support/Harness.h"

/// The second tap comes so many seconds after the first, and falls on whatever lies there by then.
inline void TapTwice(Harness& app, std::string_view path, float seconds) {
  app.Tap(path);
  app.Run(seconds - 2 * Harness::frame);
  for (const bool isHeld : {true, false}) {
    Input::FeedPointer(Input::PointerPosition(), isHeld);
    app.Step();
  }
}
