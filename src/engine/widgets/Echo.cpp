#include "engine/widgets/Echo.h"

#include "engine/base/Clock.h"
#include "engine/device/Window.h"
#include "engine/widgets/Pointer.h"

namespace {
constexpr double echoSeconds = 0.5;
constexpr float samePlace = 0.07f;  // of the screen's height: a finger doesn't hit the same point twice

Vec2 lastPress{-1e6f, -1e6f};
double pictureSince = 0, lastPressSince = 0;  // real time
bool repeatsPlace = false;

/// The last press that counted.
struct {
  const Object* clickable = nullptr;  // only compared: it may be gone
  Vec2 point;
  double time = 0;
} last;
}  // namespace

void Echo::PictureChanges() { pictureSince = Clock::RealTime(); }

static bool IsLastPlace(Vec2 screenPoint) {
  return (screenPoint - lastPress).Length() < samePlace * static_cast<float>(Window::Height());
}

bool Echo::IsAt(Vec2 screenPoint) {
  const double now = Clock::RealTime();
  if (!IsLastPlace(screenPoint)) return false;
  return now < pictureSince + echoSeconds ||
         (last.clickable && now < last.time + echoSeconds && Pointers::ClickableAt(last.point) != last.clickable);
}

void Echo::Note(Vec2 screenPoint, const Object* clickable) {
  if (!IsAt(screenPoint)) last = {clickable, screenPoint, Clock::RealTime()};
  repeatsPlace = IsLastPlace(screenPoint);
  lastPress = screenPoint;
  lastPressSince = Clock::RealTime();
}

bool Echo::IsOvertaken() { return repeatsPlace && pictureSince >= lastPressSince; }
