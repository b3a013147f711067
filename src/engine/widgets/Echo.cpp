#include "engine/widgets/Echo.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/device/Window.h"
#include "engine/widgets/Pointer.h"

namespace {
constexpr double echoSeconds = 0.5;
constexpr double rowSeconds = 0.3;  // who takes one row after the other is not much slower than a double tap
constexpr float samePlace = 0.07f;  // of the screen's height: a finger doesn't hit the same point twice

Vec2 lastPress{-1e6f, -1e6f};
double echoUntil = 0;  // real time

/// The last press that counted.
struct {
  const Object* clickable = nullptr;  // only compared: it may be gone
  Vec2 point;
  double time = 0;
} last;
}  // namespace

void Echo::PictureChanges() { echoUntil = Clock::RealTime() + echoSeconds; }

void Echo::RowsChange() { echoUntil = std::max(echoUntil, Clock::RealTime() + rowSeconds); }

bool Echo::IsAt(Vec2 screenPoint) {
  const double now = Clock::RealTime();
  if ((screenPoint - lastPress).Length() >= samePlace * static_cast<float>(Window::Height())) return false;
  return now < echoUntil ||
         (last.clickable && now < last.time + echoSeconds && Pointers::ClickableAt(last.point) != last.clickable);
}

void Echo::Note(Vec2 screenPoint, const Object* clickable) {
  if (!IsAt(screenPoint)) last = {clickable, screenPoint, Clock::RealTime()};
  lastPress = screenPoint;
}
