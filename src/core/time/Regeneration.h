#pragma once

#include <cstdint>
#include <string>

/// Points that come back with time up to a cap: one in each interval of so many seconds. Server time.
struct Regeneration {
  std::int32_t interval = 0;  // 0: nothing comes back
  std::int32_t cap = 0;

  /// Adds what has come back since `genTime`, which then keeps the part of an interval that has run already. At the cap
  /// nothing is saved up. True: there are more points.
  bool Update(std::int32_t now, std::int32_t& points, std::int32_t& genTime) const;
  /// Until the next point, as "04:10"; whole hours aren't shown. Empty at the cap.
  std::string Countdown(std::int32_t now, std::int32_t points, std::int32_t genTime) const;
};
