#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>

namespace Records {
/// For amounts that come from the server: the total stops at the ends of its range.
inline void Add(std::int32_t& total, std::int64_t amount) {
  using Limits = std::numeric_limits<std::int32_t>;
  total = static_cast<std::int32_t>(std::clamp<std::int64_t>(total + amount, Limits::min(), Limits::max()));
}
}  // namespace Records
