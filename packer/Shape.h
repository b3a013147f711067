#pragma once

#include <string_view>
#include <vector>

#include "engine/base/Math.h"

/// An outline in a box, told as the distance to it: below zero is inside. One pixel of distance is one of softness.
class Shape {
 public:
  /// round circle hex hexflat diamond star triangle left right down shield ribbon heart; check cross plus minus are
  /// strokes. False when there is no such shape.
  static bool Make(std::string_view name, Shape& shape);
  static Shape Polygon(std::vector<Vec2> points);  // each -1..1 within the box, y down

  /// `p` from the middle of the box, `half` its half size, `radius` of the corners.
  float Distance(Vec2 p, Vec2 half, float radius) const;
  bool IsStroke() const { return kind_ == Kind::Stroke; }

 private:
  enum class Kind { Round, Ellipse, Polygon, Stroke } kind_ = Kind::Round;
  std::vector<Vec2> points_;
};
