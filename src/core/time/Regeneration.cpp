/*
 * Works out from timestamps, without a timer, how many points have come back; Update moves the
 * caller's count and start time together, and Countdown only reads them.
 */
#include "core/time/Regeneration.h"

#include <algorithm>

#include "engine/base/Format.h"

bool Regeneration::Update(std::int32_t now, std::int32_t& points, std::int32_t& genTime) const {
  const std::int64_t elapsed = std::int64_t{now} - genTime;
  if (elapsed < 1 || elapsed < interval) return false;
  // Moving the start to now makes a point spent later wait a full interval.
  if (points >= cap) {
    genTime = now;
    return false;
  }
  // Guards the divisions below.
  if (interval < 1) return false;
  // With interval 300, start 1000 and now 1700, two points come back and the start becomes 1600,
  // which keeps the 100 seconds already run.
  genTime = static_cast<std::int32_t>(now - elapsed % interval);
  points = static_cast<std::int32_t>(std::clamp<std::int64_t>(points + elapsed / interval, 0, cap));
  return true;
}

std::string Regeneration::Countdown(std::int32_t now, std::int32_t points, std::int32_t genTime) const {
  if (points >= cap) return {};
  const std::int64_t left = std::max<std::int64_t>(0, interval - (std::int64_t{now} - genTime));
  return Format("{0:00}:{1:00}", left / 60 % 60, left % 60);
}
