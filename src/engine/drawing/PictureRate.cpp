#include "engine/drawing/PictureRate.h"

#include <vector>

#include "engine/base/Clock.h"
#include "engine/device/Window.h"
#include "engine/drawing/Surface.h"
#include "engine/objects/Fields.h"

REGISTER_COMPONENT(PictureRate);

static std::vector<const PictureRate*>& ShownRates() {
  static std::vector<const PictureRate*> rates;
  return rates;
}

bool PictureRate::IsPictureDue() {
  constexpr double earliness = 0.004;  // frames don't come on the dot
  static double drawnAt = 0;
  const double now = Clock::Stopwatch();
  if (!Window::IsHeadless() && Surface::IsDrawnInSoftware())
    for (const PictureRate* rate : ShownRates())
      if (rate->most > 0 && now - drawnAt < 1.0 / rate->most - earliness) return false;
  drawnAt = now;
  return true;
}

void PictureRate::OnEnable() { ShownRates().push_back(this); }
void PictureRate::OnDisable() { std::erase(ShownRates(), this); }
void PictureRate::Describe(Fields& f) { FIELDS(f, most); }
