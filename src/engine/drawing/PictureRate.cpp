#include "engine/drawing/PictureRate.h"

#include <vector>

#include "engine/base/Clock.h"
#include "engine/device/Input.h"
#include "engine/device/Window.h"
#include "engine/drawing/Surface.h"
#include "engine/objects/Fields.h"

REGISTER_COMPONENT(PictureRate);

static std::vector<const PictureRate*>& ShownRates() {
  static std::vector<const PictureRate*> rates;
  return rates;
}

/// Of a picture that changed much, of a touch, and of a movement behind a popup.
static double lastLargeChange = 0, lastTouch = 0, lastBehind = 0;

void PictureRate::NoteChange(float share, bool isBehindVeil) {
  constexpr float large = 0.4f;
  if (share > large) lastLargeChange = Clock::Stopwatch();
  if (isBehindVeil) lastBehind = Clock::Stopwatch();
}

/// What little moves needs fewer pictures, and behind a popup fewer still. After a touch, lists roll on for a while.
static int MostWhileCalm(double now) {
  constexpr double calmAfter = 0.5, rollsOut = 1.5;  // seconds
  constexpr int usual = 30, behindPopup = 15;
  if (Input::PointerHeld() || Input::Wheel() != 0) lastTouch = now;
  if (now < lastLargeChange + calmAfter || now < lastTouch + rollsOut) return 0;
  return now < lastBehind + calmAfter ? behindPopup : usual;
}

bool PictureRate::IsPictureDue() {
  constexpr double earliness = 0.004;  // frames don't come on the dot
  static double drawnAt = 0;
  const double now = Clock::Stopwatch();
  if (!Window::IsHeadless() && Surface::IsDrawnInSoftware()) {
    int most = MostWhileCalm(now);
    for (const PictureRate* rate : ShownRates())
      if (rate->most > 0 && (most == 0 || rate->most < most)) most = rate->most;
    if (most > 0 && now - drawnAt < 1.0 / most - earliness) return false;
  }
  drawnAt = now;
  return true;
}

void PictureRate::OnEnable() { ShownRates().push_back(this); }
void PictureRate::OnDisable() { std::erase(ShownRates(), this); }
void PictureRate::Describe(Fields& f) { FIELDS(f, most); }
