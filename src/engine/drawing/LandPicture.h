#pragma once

#include <cstdint>

#include "engine/base/Math.h"

/// What stands still in a scene, drawn once with its depth: as long as the camera rests, frames begin with it and add
/// only what moves.
class LandPicture {
 public:
  /// Lets drawing go there, over its whole size.
  void Begin(Color background);
  /// Draws it into the picture that is bound, within what lets drawing through.
  void Draw() const;

 private:
  std::uint32_t target_ = 0, colors_ = 0, depth_ = 0;
  int width_ = 0, height_ = 0;
};
