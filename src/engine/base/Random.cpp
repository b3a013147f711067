#include <cstdio>
#include <random>

#include "engine/base/Clock.h"

namespace {
std::uint64_t state = [] {
  std::random_device device;
  return std::uint64_t(device()) << 32 | device();
}();

/// SplitMix64: every state gives a full period, so any seed will do.
std::uint64_t Next() {
  std::uint64_t z = state += 0x9e3779b97f4a7c15;
  z = (z ^ z >> 30) * 0xbf58476d1ce4e5b9;
  z = (z ^ z >> 27) * 0x94d049bb133111eb;
  return z ^ z >> 31;
}
}  // namespace

void Random::Seed(std::uint64_t seed) { state = seed; }

int Random::Range(int min, int maxExclusive) {
  if (maxExclusive <= min) return min;
  const auto span = static_cast<std::uint64_t>(std::int64_t(maxExclusive) - min);
  // The high half of a 32 × 32 bit product: no value is favoured noticeably.
  return static_cast<int>(min + static_cast<std::int64_t>((Next() >> 32) * span >> 32));
}

float Random::Value() {
  constexpr std::uint64_t top = (1u << 24) - 1;  // every step is a float of its own, 0 and 1 included
  return static_cast<float>(Next() >> 40) / static_cast<float>(top);
}

float Random::Range(float min, float max) { return min + (max - min) * Value(); }

std::string Random::Guid() {
  const std::uint64_t a = (Next() & ~0xf000ull) | 0x4000;
  const std::uint64_t b = (Next() & ~(3ull << 62)) | 2ull << 62;
  char text[37];
  std::snprintf(text, sizeof text, "%08x-%04x-%04x-%04x-%012llx", unsigned(a >> 32), unsigned(a >> 16 & 0xffff),
                unsigned(a & 0xffff), unsigned(b >> 48), static_cast<unsigned long long>(b & 0xffffffffffff));
  return text;
}
