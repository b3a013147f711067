#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "engine/base/Bounds.h"

struct Shown;

/// Tells what only breathes from all other movement: figures that wait, clouds, glows. They move all the time and by so
/// little that a third of the pictures serves. Whatever begins to move, comes, goes or makes a larger step is none of
/// them.
class Breath {
 public:
  /// Whether a picture of this is to be drawn. One that comes early isn't, if nothing else would be new in it. `time`
  /// in seconds.
  bool IsPictureDue(const std::vector<Shown>& now, double time, bool isEarly);

 private:
  bool IsAllThatMoves(const std::vector<Shown>& now, double time) const;
  void Follow(const std::vector<Shown>& drawn, double time);
  struct Past {
    std::uint64_t looks;
    Bounds bounds;
    Vec2 corner;
    double movesSince, movedAt;
    int seen;  // in which picture
  };
  std::unordered_map<const void*, Past> things_;
  std::size_t count_ = ~std::size_t{0};  // of what was drawn last; the first picture is always due
  int pictures_ = 0;
};
