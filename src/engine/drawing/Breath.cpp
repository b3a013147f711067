/*
 * Decides whether a new picture is due, or whether only small, habitual movement would be missed.
 * Follow remembers how each thing looked, but only when a picture is due. Steps are thus measured
 * from the last such picture, and slow movement adds up until it passes one pixel.
 */
#include "engine/drawing/Breath.h"

#include <algorithm>
#include <cmath>

#include "engine/drawing/FrameParts.h"

/// How far it has moved, in pixels. What turns keeps its edges where they are, but not its corners.
static float Step(const Bounds& from, Vec2 corner, const Shown& to) {
  const Bounds& now = to.bounds;
  return std::max({std::abs(now.left - from.left), std::abs(now.right - from.right), std::abs(now.bottom - from.bottom),
                   std::abs(now.top - from.top), (to.corner - corner).Length()});
}

constexpr static double rest = 1;  // seconds. Who breathes pauses between in and out; later on it is a new movement

bool Breath::IsAllThatMoves(const std::vector<Shown>& now, double time) const {
  constexpr double habit = 2;  // seconds
  constexpr float visible = 1;
  // With equal counts and each thing known, none has come or gone.
  if (now.size() != count_) return false;
  for (const Shown& one : now) {
    const auto at = things_.find(one.thing);
    if (at == things_.end()) return false;
    const Past& past = at->second;
    if (past.looks == one.looks) continue;
    // Moving since 10 and last at 12.5, a thing passes at 13, but not at 11.5 or 13.6.
    if (time > past.movedAt + rest || time < past.movesSince + habit) return false;
    if (Step(past.bounds, past.corner, one) > visible) return false;
  }
  return true;
}

void Breath::Follow(const std::vector<Shown>& drawn, double time) {
  ++pictures_;
  count_ = drawn.size();
  for (const Shown& one : drawn) {
    const auto [at, isNew] = things_.try_emplace(one.thing, Past{one.looks, one.bounds, one.corner, time, -rest, 0});
    Past& past = at->second;
    if (!isNew && past.looks != one.looks) {
      // A longer pause starts a new movement, which must first become a habit again.
      if (time > past.movedAt + rest) past.movesSince = time;
      past.movedAt = time;
    }
    past.looks = one.looks;
    past.bounds = one.bounds;
    past.corner = one.corner;
    past.seen = pictures_;
  }
  // Forgets what this picture did not contain.
  std::erase_if(things_, [this](const auto& one) { return one.second.seen != pictures_; });
}

bool Breath::IsPictureDue(const std::vector<Shown>& now, double time, bool isEarly) {
  if (isEarly && IsAllThatMoves(now, time)) return false;
  Follow(now, time);
  return true;
}
