#pragma once

enum class ScreenOrientation { Portrait = 1, PortraitUpsideDown = 2, LandscapeLeft = 3, LandscapeRight = 4 };
const char* NameOf(ScreenOrientation orientation);

namespace Device {
/// How the picture stands on the screen. A window stands as it is shaped.
ScreenOrientation Orientation();
/// Asks for it; it may come later, or never. A window swaps its sides.
void SetOrientation(ScreenOrientation wanted);
/// How the player holds the device. A window is held as it stands.
ScreenOrientation HeldOrientation();
void SetTurning(bool turns);  // tests: false keeps the screen as it is
}  // namespace Device
