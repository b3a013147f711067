/*
 * Turns a shape's name into an outline and tells how far a point lies from it. Make picks a kind
 * and, for outlines made of points, copies the points from a table. They span about -1 to 1, and
 * Distance stretches them to the half size it is given, so one Shape serves boxes of different
 * sizes. Polygons and strokes are measured against their segments, rounded boxes and ellipses by
 * formula.
 */
#include "Shape.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {
constexpr float pi = 3.14159265f;

// Angle 0 is the top and corners go clockwise, as y runs down. Odd corners take innerRadius, so 10
// corners with 0.48 give a star of five points.
std::vector<Vec2> Corners(int count, float firstAngle, float innerRadius = 1) {
  std::vector<Vec2> points;
  for (int i = 0; i < count; ++i) {
    const float angle = firstAngle + 2 * pi * float(i) / float(count), r = i % 2 ? innerRadius : 1;
    points.push_back({r * std::sin(angle), -r * std::cos(angle)});
  }
  return points;
}

/// Bends a straight-sided outline along quarter circles, for the few shapes that need it.
std::vector<Vec2> Heart() {
  std::vector<Vec2> points;
  for (int i = 0; i < 48; ++i) {
    const float t = 2 * pi * float(i) / 48, s = std::sin(t);
    // Here y runs up; the next line flips and fits it. At i = 0 y is 5, which gives the notch at
    // -0.51; at i = 24 it is -17, the tip at 0.99.
    const float y = 13 * std::cos(t) - 5 * std::cos(2 * t) - 2 * std::cos(3 * t) - std::cos(4 * t);
    points.push_back({s * s * s, -(y + 2.5f) / 14.6f});
  }
  return points;
}

std::vector<Vec2> Shield() {
  std::vector<Vec2> points{{0, -1}, {0.85f, -0.78f}};
  for (int i = 0; i <= 12; ++i) {
    const float t = float(i) / 12;
    points.push_back({0.85f * std::cos(t * pi / 2) * (1 - 0.15f * t), -0.1f + 1.1f * std::sin(t * pi / 2)});
  }
  // The test lowers i first, so this begins at 11 and the tip at i = 12 is not doubled.
  for (int i = 12; i-- > 0;) {
    const float t = float(i) / 12;
    points.push_back({-0.85f * std::cos(t * pi / 2) * (1 - 0.15f * t), -0.1f + 1.1f * std::sin(t * pi / 2)});
  }
  points.push_back({-0.85f, -0.78f});
  return points;
}

float ToSegment(Vec2 p, Vec2 a, Vec2 b) {
  const Vec2 along = b - a, from = p - a;
  const float length = along.x * along.x + along.y * along.y;
  // Clamping makes the nearest end count for a point beyond the segment; a segment of no length
  // counts as its point a.
  const float t = length > 0 ? Clamp01((from.x * along.x + from.y * along.y) / length) : 0;
  return (from - along * t).Length();
}
}  // namespace

Shape Shape::Polygon(std::vector<Vec2> points) {
  Shape shape;
  shape.kind_ = Kind::Polygon;
  shape.points_ = std::move(points);
  return shape;
}

bool Shape::Make(std::string_view name, Shape& shape) {
  shape = {};
  if (name == "round") return true;
  if (name == "circle") {
    shape.kind_ = Kind::Ellipse;
    return true;
  }
  struct Named {
    const char* name;
    std::vector<Vec2> points;
    bool stroke;
  };
  // Built at the first call. A stroke is one unbroken line, so the cross goes back to the middle
  // before it draws its second bar.
  static const Named named[] = {
      {"hex", Corners(6, 0), false},
      {"hexflat", Corners(6, pi / 6), false},
      {"diamond", {{0, -1}, {1, 0}, {0, 1}, {-1, 0}}, false},
      {"star", Corners(10, 0, 0.48f), false},
      {"burst", Corners(24, 0, 0.82f), false},
      {"triangle", {{0, -1}, {1, 1}, {-1, 1}}, false},
      {"down", {{-1, -1}, {1, -1}, {0, 1}}, false},
      {"left", {{1, -1}, {1, 1}, {-1, 0}}, false},
      {"right", {{-1, -1}, {1, 0}, {-1, 1}}, false},
      {"ribbon", {{-1, -1}, {1, -1}, {0.94f, 0}, {1, 1}, {-1, 1}, {-0.94f, 0}}, false},
      {"shield", Shield(), false},
      {"heart", Heart(), false},
      {"check", {{-0.8f, 0.05f}, {-0.25f, 0.65f}, {0.85f, -0.65f}}, true},
      {"cross", {{-1, -1}, {1, 1}, {0, 0}, {1, -1}, {-1, 1}}, true},
      {"plus", {{0, -1}, {0, 1}, {0, 0}, {-1, 0}, {1, 0}}, true},
      {"minus", {{-1, 0}, {1, 0}}, true},
      {"back", {{0.5f, -1}, {-0.5f, 0}, {0.5f, 1}}, true},
      {"next", {{-0.5f, -1}, {0.5f, 0}, {-0.5f, 1}}, true},
      {"more", {{-1, -0.5f}, {0, 0.5f}, {1, -0.5f}}, true},
      {"menu", {{-1, -0.8f}, {1, -0.8f}, {-1, -0.8f}, {-1, 0}, {1, 0}, {-1, 0}, {-1, 0.8f}, {1, 0.8f}}, true},
  };
  for (const Named& known : named)
    if (name == known.name) {
      shape.kind_ = known.stroke ? Kind::Stroke : Kind::Polygon;
      shape.points_ = known.points;
      return true;
    }
  return false;
}

float Shape::Distance(Vec2 p, Vec2 half, float radius) const {
  switch (kind_) {
    case Kind::Round: {
      // A corner cannot be rounder than half the shorter side: half 10 by 4 with radius 6 uses 4.
      radius = std::min({radius, half.x, half.y});
      const Vec2 q{std::abs(p.x) - half.x + radius, std::abs(p.y) - half.y + radius};
      return Vec2(std::max(q.x, 0.0f), std::max(q.y, 0.0f)).Length() + std::min(std::max(q.x, q.y), 0.0f) - radius;
    }
    case Kind::Ellipse: {
      if (half.x == half.y) return p.Length() - half.x;
      const float scaled = Vec2(p.x / half.x, p.y / half.y).Length();
      const float slope = Vec2(p.x / (half.x * half.x), p.y / (half.y * half.y)).Length();
      // An estimate, zero on the rim: for half 20 by 10 and p (30, 0) it is 1.5 * 0.5 / 0.075 =
      // 10. The slope is zero in the middle, where the nearer rim is taken instead.
      return slope > 0 ? scaled * (scaled - 1) / slope : -std::min(half.x, half.y);
    }
    case Kind::Polygon: {
      // The corners move in by the radius and the result is lowered by it again, which rounds
      // them.
      const Vec2 inner{std::max(half.x - radius, 0.0f), std::max(half.y - radius, 0.0f)};
      float distance = std::numeric_limits<float>::max();
      bool inside = false;
      for (std::size_t i = 0, j = points_.size() - 1; i < points_.size(); j = i++) {
        const Vec2 a = points_[i] * inner, b = points_[j] * inner;
        distance = std::min(distance, ToSegment(p, a, b));
        // Counts the edges to the right of p; an odd count is inside. The first test also keeps
        // level edges away from the division.
        if ((a.y > p.y) != (b.y > p.y) && p.x < (b.x - a.x) * (p.y - a.y) / (b.y - a.y) + a.x) inside = !inside;
      }
      return (inside ? -distance : distance) - radius;
    }
    case Kind::Stroke: {
      // The path stays open and has no inside, so this is not below zero; the caller takes off
      // half the line's width.
      float distance = std::numeric_limits<float>::max();
      for (std::size_t i = 1; i < points_.size(); ++i)
        distance = std::min(distance, ToSegment(p, points_[i - 1] * half, points_[i] * half));
      return distance;
    }
  }
  return 0;
}
