#include "engine/drawing/Breath.h"

#include <algorithm>
#include <cmath>

#include "engine/drawing/FrameParts.h"

/// How far its edges have moved, in pixels.
static float Step(const Bounds& from, const Bounds& to) {
  return std::max({std::abs(to.left - from.left), std::abs(to.right - from.right), std::abs(to.bottom - from.bottom),
                   std::abs(to.top - from.top)});
}

constexpr static double rest = 1;  // seconds. Who breathes pauses between in and out; later on it is a new movement

bool Breath::IsAllThatMoves(const std::vector<Shown>& now, double time) const {
  constexpr double habit = 2;  // seconds
  constexpr float visible = 1;
  if (now.size() != count_) return false;
  for (const Shown& one : now) {
    const auto at = things_.find(one.thing);
    if (at == things_.end()) return false;
    const Past& past = at->second;
    if (past.looks == one.looks) continue;
    if (time > past.movedAt + rest || time < past.movesSince + habit) return false;
    if (Step(past.bounds, one.bounds) > visible) return false;
  }
  return true;
}

void Breath::Follow(const std::vector<Shown>& drawn, double time) {
  ++pictures_;
  count_ = drawn.size();
  for (const Shown& one : drawn) {
    const auto [at, isNew] = things_.try_emplace(one.thing, Past{one.looks, one.bounds, time, -rest, 0});
    Past& past = at->second;
    if (!isNew && past.looks != one.looks) {
      if (time > past.movedAt + rest) past.movesSince = time;
      past.movedAt = time;
    }
    past.looks = one.looks;
    past.bounds = one.bounds;
    past.seen = pictures_;
  }
  std::erase_if(things_, [this](const auto& one) { return one.second.seen != pictures_; });
}

bool Breath::IsPictureDue(const std::vector<Shown>& now, double time, bool isEarly) {
  if (isEarly && IsAllThatMoves(now, time)) return false;
  Follow(now, time);
  return true;
}
