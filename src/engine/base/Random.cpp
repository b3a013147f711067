/*
 * Passes every draw on to the one general RandomSource, so numbers and Guids share a stream and a
 * seed makes both repeatable.
 */
#include <cstdio>

#include "engine/base/Clock.h"
#include "engine/base/RandomSource.h"

void Random::Seed(std::uint64_t seed) { RandomSource::General().Seed(seed); }
int Random::Range(int min, int maxExclusive) { return RandomSource::General().Range(min, maxExclusive); }
float Random::Range(float min, float max) { return RandomSource::General().Range(min, max); }
float Random::Value() { return RandomSource::General().Value(); }

std::string Random::Guid() {
  // Makes a version 4 UUID: the third group starts with 4, and the top bits 10 of b make the
  // fourth start with 8, 9, a or b.
  const std::uint64_t a = (RandomSource::General().Next() & ~0xf000ull) | 0x4000;
  const std::uint64_t b = (RandomSource::General().Next() & ~(3ull << 62)) | 2ull << 62;
  char text[37];
  std::snprintf(text, sizeof text, "%08x-%04x-%04x-%04x-%012llx", unsigned(a >> 32), unsigned(a >> 16 & 0xffff),
                unsigned(a & 0xffff), unsigned(b >> 48), static_cast<unsigned long long>(b & 0xffffffffffff));
  return text;
}
