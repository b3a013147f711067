/*
 * Asks the device for landscape and waits in a routine until it has turned or the tries are used
 * up, then raises isLandscape and calls the action. Other code can wait on either.
 */
#include "boot/title/ForceLandscape.h"

#include "core/log/Log.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/device/Device.h"
#include "engine/device/ScreenOrientation.h"

REGISTER_COMPONENT(ForceLandscape);

using namespace UtilFunction;

namespace {
bool IsLandscape(ScreenOrientation orientation) {
  return orientation == ScreenOrientation::LandscapeLeft || orientation == ScreenOrientation::LandscapeRight;
}
}  // namespace

Routine ForceLandscape::ForceAndFixLandscape(std::function<void()> action) {
  ScreenOrientation before = Device::Orientation();
  Log(Format("ForceAndFixLandscape() #0, ScreenOrientation={0}, deviceOrientation={1}, Screen height={2} , width={3}",
             NameOf(before), NameOf(Device::HeldOrientation()), Device::ScreenHeight(), Device::ScreenWidth()));
  // The numbers only label the log lines. A screen that is landscape already leaves at once,
  // without any delay.
  for (const int step : {1, 3}) {
    if (IsLandscape(before)) break;
    LogWarning(Format("ForceAndFixLandscape() #{0}, ScreenOrientation={1}", step, NameOf(before)));
    Device::SetOrientation(ScreenOrientation::LandscapeLeft);
    const double deadline = Clock::RealTime() + 0.5;
    // A change to any other orientation ends the wait early; whether it is landscape is decided by
    // the test at the top of the next round.
    co_await Until([=] { return Device::Orientation() != before || Clock::RealTime() > deadline; });
    co_await Seconds(0.5f);
    before = Device::Orientation();
  }
  isLandscape = true;
  if (action) action();
}

void ForceLandscape::ForceLandscapeLeft(std::function<void()> action) {
  Start(ForceAndFixLandscape(std::move(action)));
}

bool ForceLandscape::FixWrongInitialOrientation() {
  const ScreenOrientation held = Device::HeldOrientation();
  // A picture 1080 wide and 1920 high on a device held LandscapeRight is turned to LandscapeRight;
  // one that is 1920 by 1080, or square, is left alone.
  if (Device::ScreenWidth() >= Device::ScreenHeight() || !IsLandscape(held)) return false;
  LogWarning(Format("Fixing wrong screen orientation ({0}) to right device orientation: {1}",
                    NameOf(Device::Orientation()), NameOf(held)));
  Device::SetOrientation(held);
  return true;
}
