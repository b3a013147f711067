#pragma once

#include <cstdint>

/// A stream of chance of its own, for what must come out the same whatever else draws numbers meanwhile.
class RandomSource {
 public:
  explicit RandomSource(std::uint64_t seed) { Seed(seed); }
  /// The one that the functions of Random draw from.
  static RandomSource& General();

  void Seed(std::uint64_t seed);
  std::uint64_t Next();
  int Range(int min, int maxExclusive);  // min when the range is empty
  float Range(float min, float max);     // both ends possible
  float Value();                         // 0..1

 private:
  std::uint64_t state_ = 0;
};
