#include "engine/base/RandomSource.h"

#include <random>

RandomSource& RandomSource::General() {
  static RandomSource general([] {
    std::random_device device;
    return std::uint64_t(device()) << 32 | device();
  }());
  return general;
}

void RandomSource::Seed(std::uint64_t seed) { state_ = seed; }

/// SplitMix64: every state gives a full period, so any seed will do.
std::uint64_t RandomSource::Next() {
  std::uint64_t z = state_ += 0x9e3779b97f4a7c15;
  z = (z ^ z >> 30) * 0xbf58476d1ce4e5b9;
  z = (z ^ z >> 27) * 0x94d049bb133111eb;
  return z ^ z >> 31;
}

int RandomSource::Range(int min, int maxExclusive) {
  if (maxExclusive <= min) return min;
  const auto span = static_cast<std::uint64_t>(std::int64_t(maxExclusive) - min);
  // The high half of a 32 × 32 bit product: no value is favoured noticeably.
  return static_cast<int>(min + static_cast<std::int64_t>((Next() >> 32) * span >> 32));
}

float RandomSource::Value() {
  constexpr std::uint64_t top = (1u << 24) - 1;  // every step is a float of its own, 0 and 1 included
  return static_cast<float>(Next() >> 40) / static_cast<float>(top);
}

float RandomSource::Range(float min, float max) { return min + (max - min) * Value(); }
