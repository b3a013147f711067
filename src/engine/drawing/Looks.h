#pragma once

#include <algorithm>
#include <bit>
#include <cstdint>

#include "engine/base/Math.h"

/// Tells pictures apart, but not by moves that nobody can see: slow clouds are not drawn anew in every frame.
class LooksOf {
 public:
  void Add(std::uint64_t value) {
    looks_ = (looks_ ^ value) * 0x9e3779b97f4a7c15u;
    looks_ ^= looks_ >> 32;
  }
  void Add(float a, float b) {
    Add(std::uint64_t(std::bit_cast<std::uint32_t>(a)) << 32 | std::bit_cast<std::uint32_t>(b));
  }
  void Add(Color c) {
    Add(c.r, c.g);
    Add(c.b, c.a);
  }
  void Add(const void* thing) { Add(reinterpret_cast<std::uintptr_t>(thing)); }
  /// A point on the screen, in pixels.
  void AddPlace(Vec3 point) { Add(std::uint64_t(Quarter(point.x)) << 32 | Quarter(point.y)); }
  std::uint64_t Value() const { return looks_; }

 private:
  /// Quarters of a pixel, after the rounding of graphics cards: an edge that gets to the next pixel is seen.
  static std::uint32_t Quarter(float at) {
    return static_cast<std::uint32_t>(static_cast<std::int32_t>(std::clamp(at * 256 + 0.5f, -1e9f, 1e9f)) >> 6);
  }
  std::uint64_t looks_ = 0;
};
