#pragma once

#include <optional>
#include <string>

#include "engine/base/Math.h"
#include "engine/base/Thing.h"

class GameManager;
class RandomSource;

/// The walker in a battle. He plays most of them only for a few steps; then one side is left with a last point of
/// health, and the battle ends by its own rules.
class Fighter {
 public:
  explicit Fighter(RandomSource& chance) : chance_(chance) {}

  /// Once in each step. Whether a battle is on top that has not ended yet.
  bool Follow();
  void LosePatience() { patience_ = 0; }
  void MeanToWin() {
    patience_ = 0;
    isToBeLost_ = false;
  }
  /// Whether it is being cut short and needs nothing but time.
  bool IsOnlyWatching() const;
  /// Mostly an enemy's tile, or one that the acting unit can go to.
  std::optional<Vec2> PointOnBoard();
  /// All that a tap on a tile may change, as text; empty outside of a battle.
  static std::string Board();
  /// The same, but empty also while the battle goes on by itself.
  static std::string WaitingBoard();

 private:
  void CutShort() const;

  RandomSource& chance_;
  Ref<GameManager> battle_;
  int steps_ = 0, patience_ = 0;
  bool isToBeLost_ = false;
};
