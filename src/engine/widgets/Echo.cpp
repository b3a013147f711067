#include "engine/widgets/Echo.h"

#include "engine/base/Clock.h"
#include "engine/device/Window.h"

namespace {
constexpr double echoSeconds = 0.5;
constexpr float samePlace = 0.07f;  // of the screen's height: a finger doesn't hit the same point twice

Vec2 lastPress{-1e6f, -1e6f};
double pictureSince = 0;  // real time
}  // namespace

void Echo::PictureChanges() { pictureSince = Clock::RealTime(); }

bool Echo::IsAt(Vec2 screenPoint) {
  return Clock::RealTime() < pictureSince + echoSeconds &&
         (screenPoint - lastPress).Length() < samePlace * static_cast<float>(Window::Height());
}

void Echo::Note(Vec2 screenPoint) { lastPress = screenPoint; }
