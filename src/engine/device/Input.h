#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

enum class Key {
  Escape,
  BackQuote,
  Enter,
  Backspace,
  Delete,
  Left,
  Right,
  Up,
  Down,
  Home,
  End,
  Tab,
  Space,
  A,
  C,
  R,
  V,
  X,
  Shift,
  Control
};

struct Touch {
  enum class Phase { Began, Moved, Stationary, Ended, Cancelled };
  int finger = 0;
  Vec2 position;  // pixels from the lower left
  Vec2 delta;     // since the last frame
  Phase phase = Phase::Began;
};

/// One thing the keyboard did to a text: letters that arrived, or a key with its repeats.
struct Keystroke {
  std::string text;  // empty: `key` was pressed
  Key key = Key::Escape;
  bool shift = false, control = false;
};

/// State of this frame. The left mouse button also counts as one touch.
namespace Input {
bool PointerDown();  // went down in this frame: mouse button 0 or first touch
bool PointerHeld();
bool PointerUp();
Vec2 PointerPosition();
const std::vector<Touch>& Touches();
void SetMultiTouch(bool on);
float Wheel();
Vec2 MouseMovement();
bool KeyDown(Key key);  // went down in this frame; Escape is the back key
bool KeyHeld(Key key);
/// What was typed in this frame, in order.
const std::vector<Keystroke>& Typed();
/// What an input method is still composing; not part of any text yet.
const std::string& Composing();

/// The focused field asks for text and says where it is written (screen pixels), so that the window can open the input
/// method there.
void WantText(Rect area);
void WantNoText();
bool TextWanted();
Rect TextArea();

/// What the window, the harness and a replay feed in. It takes effect in the next frame.
void FeedPointer(Vec2 position, bool held);
void FeedTouch(int finger, Vec2 position, bool held);
void FeedWheel(float steps);
void FeedKey(Key key, bool held);
void FeedText(std::string_view utf8);
void FeedComposing(std::string_view utf8);  // empty: the composition ended
/// The window lost the focus: everything held is let go, and no click comes of it.
void FeedFocusLost();
void Reset();  // the window has closed: nothing is held or waits any more
}  // namespace Input
