#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Math.h"

/// An account may have any of them; the device tells only those that the game is made in.
enum class SystemLanguage {
  Danish = 8,
  Dutch = 9,
  English = 10,
  Estonian = 11,
  French = 14,
  German = 15,
  Italian = 21,
  Japanese = 22,
  Korean = 23,
  Norwegian = 26,
  Polish = 27,
  Portuguese = 28,
  Russian = 30,
  Spanish = 34,
  Swedish = 35,
  Turkish = 37,
  ChineseSimplified = 40,
  ChineseTraditional = 41,
  Unknown = 42
};
enum class Reachability { None = 0, Mobile = 1, Lan = 2 };

/// Where the game runs. On the desktop the screen is the window.
namespace Device {
int ScreenWidth();
int ScreenHeight();
Vec2 ScreenSize();
void SetScreenSize(int width, int height);
float Dpi();  // never 0
void SetFullScreen(bool on);
void SetNeverSleep(bool on);
float Battery();                              // 0..1
bool Charging();                              // or full, or without a battery
void SetBattery(float level, bool charging);  // tests
std::string Clipboard();
void SetClipboard(std::string_view text);
void Vibrate();  // nothing on the desktop
/// What shaking the device feels like, in multiples of gravity; the desktop stands still.
Vec3 Acceleration();
void SetAcceleration(Vec3 acceleration);  // for devices that can tell, and for tests

/// What this build calls itself. Addresses and reports are made of it.
const std::string& ProductName();
const std::string& Version();
/// The platform that is told to servers and used in addresses: "Android" by setting.
const std::string& ReportedPlatform();
std::string SystemText();  // operating system and its version
std::string Id();          // secret: it alone logs a guest in. Never into a log
std::string Name();
std::string Model();
SystemLanguage Language();
std::string LanguageName();
void SetLanguage(SystemLanguage language);  // tests
Reachability Network();
void SetNetwork(Reachability state);  // tests

int QualityLevel();
void SetQualityLevel(int level);

/// Opens http, https, mailto and store addresses in the system's browser, handed over as one argument without a shell.
/// False for anything else, and without a browser.
bool OpenBrowser(std::string_view address);
void SetBrowser(std::function<void(const std::string&)> open);  // tests

/// Pause means minimised or suspended, never mere loss of focus.
bool Paused();
void SetPaused(bool paused);  // for the window and for tests: runs the hooks
}  // namespace Device
