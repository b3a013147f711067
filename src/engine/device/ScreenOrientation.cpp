/*
 * Derives the orientation from the shape of the window and turns it by swapping width and height.
 */
#include "engine/device/ScreenOrientation.h"

#include "engine/device/Device.h"

static bool canTurn = true;

const char* NameOf(ScreenOrientation orientation) {
  switch (orientation) {
    case ScreenOrientation::Portrait: return "Portrait";
    case ScreenOrientation::PortraitUpsideDown: return "PortraitUpsideDown";
    case ScreenOrientation::LandscapeLeft: return "LandscapeLeft";
    case ScreenOrientation::LandscapeRight: return "LandscapeRight";
  }
  return "Unknown";
}

ScreenOrientation Device::Orientation() {
  // A square counts as landscape.
  return ScreenWidth() >= ScreenHeight() ? ScreenOrientation::LandscapeLeft : ScreenOrientation::Portrait;
}

void Device::SetOrientation(ScreenOrientation wanted) {
  const bool isWide = wanted == ScreenOrientation::LandscapeLeft || wanted == ScreenOrientation::LandscapeRight;
  // Swaps only when the shape differs: 1280 x 720 asked for either portrait becomes 720 x 1280,
  // while a request for the other landscape changes nothing.
  if (canTurn && isWide != (ScreenWidth() >= ScreenHeight())) SetScreenSize(ScreenHeight(), ScreenWidth());
}

ScreenOrientation Device::HeldOrientation() { return Orientation(); }
void Device::SetTurning(bool turns) { canTurn = turns; }
