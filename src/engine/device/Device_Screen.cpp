/*
 * Answers Device's screen questions by passing them on to the window, and keeps the quality level
 * in memory.
 */
#include <SDL.h>

#include "engine/base/Files.h"
#include "engine/device/Device.h"
#include "engine/device/Window.h"

namespace {
constexpr int qualityLevels = 6;
int quality = 3;
}  // namespace

int Device::ScreenWidth() { return Window::Width(); }
int Device::ScreenHeight() { return Window::Height(); }
void Device::SetScreenSize(int width, int height) { Window::Resize(width, height); }

float Device::Dpi() {
  // Without a display, and where it reports nonsense, the usual value of a desktop.
  float dpi = 0;
  // SDL returns 0 on success. A reading of 0 or 2000 lies outside the limits and gives 96.
  if (!Window::IsHeadless() && SDL_GetDisplayDPI(0, nullptr, &dpi, nullptr) == 0 && dpi > 30 && dpi < 1000) return dpi;
  return 96;
}

Vec2 Device::ScreenSize() { return {static_cast<float>(ScreenWidth()), static_cast<float>(ScreenHeight())}; }

void Device::SetFullScreen(bool on) { Window::SetFullScreen(on); }

int Device::QualityLevel() { return quality; }
void Device::SetQualityLevel(int level) {
  // Levels 0 to 5 are taken; -1 or 6 leaves the old one in place.
  if (level >= 0 && level < qualityLevels) quality = level;
}
