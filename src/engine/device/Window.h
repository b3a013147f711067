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
void SetTitle(const char* title);
/// Waits for the display when v-sync is on and shows what was drawn.
void Present();
bool IsHeadless();
}  // namespace Window
