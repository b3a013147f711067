#pragma once

#include "support/GameHarness.h"

/// Touches once more where the last tap was, whatever lies there by now.
inline void TapAgain(Harness& app) {
  for (const bool isHeld : {true, false}) {
    Input::FeedPointer(Input::PointerPosition(), isHeld);
    app.Step();
  }
}

/// The second tap comes so many seconds after the first.
inline void TapTwice(Harness& app, std::string_view path, float seconds) {
  app.Tap(path);
  app.Run(seconds - 2 * Harness::frame);
  TapAgain(app);
}

/// The second tap comes so many seconds after the first one's request was answered, which changes what lies there.
inline void TapTwiceAroundTheAnswer(GameHarness& game, std::string_view path, float seconds) {
  game.Tap(path);
  game.Await([] { return !NetworkManager::m_clientSocket.IsAwaited(); });
  game.Run(seconds);
  TapAgain(game);
}
