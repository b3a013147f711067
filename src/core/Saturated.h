#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>

/// Values from the server are reckoned with in 64 bits; a result stops at the ends of what 32 hold.
inline std::int32_t Saturated(std::int64_t value) {
  using Limits = std::numeric_limits<std::int32_t>;
  return static_cast<std::int32_t>(std::clamp<std::int64_t>(value, Limits::min(), Limits::max()));
}
