#pragma once

#include <vector>

#include "engine/base/Bounds.h"
#include "engine/objects/App.h"

/// The window, or the headless surface that stands in for it: real drawing either way.
namespace Window {
bool Open(const App::Options& options);
void Close();
int Width();
int Height();
void Resize(int width, int height);
bool IsFullScreen();
void SetFullScreen(bool on);
void SetIcon(const std::string& pictureFile);
/// Waits for the display when v-sync is on and shows what was drawn, which differs there from the last time; an
/// unchanged frame only if the window has lost it.
void Present(const std::vector<Bounds>& changed);
bool IsHeadless();
}  // namespace Window
