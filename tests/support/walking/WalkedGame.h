#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "support/GameHarness.h"

/// The whole game, in frames that are the same whatever the machine's load: what other threads and the network have
/// to do is done before the next frame begins.
class WalkedGame : public GameHarness {
 public:
  static constexpr float longFrame = 1.0f / 3;  // the longest that the frame loop makes

  explicit WalkedGame(bool isNewAccount);
  ~WalkedGame();

  /// The player starts the client, after ending it if it runs. Nothing is answered for him.
  void Launch();
  void Frame(float seconds);
  void Pass(float seconds);
  /// Until nothing moves and no answer is awaited, but not for long: the server may be silent.
  void Calm();

  // --- Hands
  void TapAt(Vec2 point, float heldSeconds = 0);
  void DragAlong(Vec2 from, Vec2 to);
  void PressKey(Key key);

  /// The uppermost screen or popup; a name of its own while there is no screen stack.
  static std::string Place();
  static bool IsBusy();

  /// The screens and popups of the game that no frame has shown so far.
  std::vector<std::string> NeverShown() const;

  struct Error {
    std::string line, stack;
  };
  /// What was logged as an error, and what the servers complain of, since the last call.
  std::vector<Error> TakeErrors();

  /// Runs each frame in place of the harness: for those who measure it.
  std::function<void(float seconds)> stepper;
  float longestFrame = longFrame;
  int pagesOpened = 0;  // in the browser

 private:
  void AwaitNetwork() const;
  void NoteShown();

  std::set<std::string> shown_;
  std::vector<Error> errors_;
  int receiver_, echo_;
};
