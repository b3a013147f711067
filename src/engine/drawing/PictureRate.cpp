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

/// Of a picture that changed much, as the one before it did, of a touch, and of any picture.
static double lastLargeMovement = 0, lastTouch = 0, lastPicture = 0;
static constexpr double earliness = 0.004;  // frames don't come on the dot

void PictureRate::NoteChange(float share) {
  constexpr float large = 0.4f;
  constexpr double inARow = 0.12;  // seconds. A single one is a step of something slow.
  static double lastLargeChange = 0;
  const double now = lastPicture = Clock::Stopwatch();
  if (share <= large) return;
  if (now < lastLargeChange + inARow) lastLargeMovement = now;
  lastLargeChange = now;
}

/// After a touch, lists roll on for a while.
static bool IsCalm(double now) {
  constexpr double calmAfter = 0.5, rollsOut = 1.5;  // seconds
  if (Window::IsHeadless() || !Surface::IsDrawnInSoftware()) return false;
  if (Input::PointerHeld() || Input::Wheel() != 0) lastTouch = now;
  return now > lastLargeMovement + calmAfter && now > lastTouch + rollsOut;
}

bool PictureRate::IsPictureDueBehindShade() {
  constexpr double pause = 0.12;  // seconds
  static double drawnAt = 0;
  const double now = Clock::Stopwatch();
  if (IsCalm(now) && now < drawnAt + pause) return false;
  drawnAt = now;
  return true;
}

bool PictureRate::IsTooSoonForBreath() {
  constexpr int mostOfBreath = 10;
  const double now = Clock::Stopwatch();
  return IsCalm(now) && now - lastPicture < 1.0 / mostOfBreath - earliness;
}

bool PictureRate::IsPictureDue() {
  constexpr int mostWhileCalm = 30;
  static double drawnAt = 0;
  const double now = Clock::Stopwatch();
  if (!Window::IsHeadless() && Surface::IsDrawnInSoftware()) {
    int most = IsCalm(now) ? mostWhileCalm : 0;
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
