#pragma once

#include "engine/App.h"
#include "engine/Math.h"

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
/// Switches the system's input methods on. Their list of candidates opens beside the area (screen pixels from the lower
/// left), which may be told anew while the caret moves.
void BeginTextInput(Rect area);
void EndTextInput();
/// Waits for the display when v-sync is on and shows what was drawn.
void Present();
bool IsHeadless();
}  // namespace Window
