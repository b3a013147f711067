/*
 * Gathers points and rectangles into their common outline and compares such outlines, all as plain
 * values.
 */
#pragma once

#include <algorithm>
#include <limits>

#include "engine/base/Math.h"

/// An upright rectangle told by its edges, to which points and others are added. Empty at first.
struct Bounds {
  // Starts inside out, so the first point added, say (3, 4), sets all four edges: left and right
  // 3, bottom and top 4.
  float left = std::numeric_limits<float>::max(), bottom = left, right = -left, top = -left;
  void Add(Vec3 p) { Add({p.x, p.y, p.x, p.y}); }
  void Add(const Bounds& b) {
    left = std::min(left, b.left);
    right = std::max(right, b.right);
    bottom = std::min(bottom, b.bottom);
    top = std::max(top, b.top);
  }
  // Rectangles that lie apart give one inside out, which IsEmpty tells.
  Bounds Common(const Bounds& b) const {
    return {std::max(left, b.left), std::max(bottom, b.bottom), std::min(right, b.right), std::min(top, b.top)};
  }
  // Edges that only meet don't count: 0 to 2 and 2 to 4 don't touch.
  bool Touches(const Bounds& b) const { return left < b.right && b.left < right && bottom < b.top && b.bottom < top; }
  bool Within(const Bounds& b) const {
    return left >= b.left && right <= b.right && bottom >= b.bottom && top <= b.top;
  }
  bool IsEmpty() const { return left >= right || bottom >= top; }
  float Area() const { return IsEmpty() ? 0 : (right - left) * (top - bottom); }
};
