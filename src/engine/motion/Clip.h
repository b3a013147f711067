#pragma once

#include <string>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/base/Curve.h"
#include "engine/base/Value.h"

/// Recorded motion of an object and what is below it, with marks that call described operations by name.
class Clip final : public Asset {
 public:
  enum class Target : std::uint8_t {
    PositionX,
    PositionY,
    PositionZ,
    AngleX,
    AngleY,
    AngleZ,
    ScaleX,
    ScaleY,
    ScaleZ,
    Red,
    Green,
    Blue,
    Alpha,
    Active,
    SpriteStep,
    Fill,
    GroupAlpha,
    Width,
    Height
  };
  struct Track {
    std::string path;  // below the animated object; empty: itself
    Target target;
    Curve curve;
    std::vector<Ref<Sprite>> sprites;  // of SpriteStep: the curve tells the index
  };
  struct Mark {
    float time = 0;
    std::string operation;
    Value argument;
  };
  float length = 0;
  bool loops = false;
  std::vector<Track> tracks;
  std::vector<Mark> marks;  // by time
};
