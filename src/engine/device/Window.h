#pragma once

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
/// Waits for the display when v-sync is on and shows what was drawn; an unchanged frame only if the window has lost it.
void Present(bool isChanged);
bool IsHeadless();
}  // namespace Window
