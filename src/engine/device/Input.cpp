#include "engine/device/Input.h"

#include <algorithm>
#include <bitset>
#include <deque>
#include <utility>

#include "engine/objects/App.h"

namespace {
constexpr int mouse = 0;  // the finger that the left button counts as

struct Fed {
  enum Kind { Pointer, Finger, Wheel, Button, Text, Composing, FocusLost } kind;
  int finger = 0;
  Vec2 position = {};
  bool held = false;
  float wheel = 0;
  ::Key key = ::Key::Escape;
  std::string text = {};
};

struct InputState {
  std::deque<Fed> queue;
  std::vector<Touch> touches;
  int primary = mouse;  // the finger that PointerDown and its like tell about
  bool down = false, held = false, up = false, multiTouch = true;
  Vec2 position{-1, -1}, movement;  // outside until the pointer first comes
  float wheel = 0;
  std::bitset<32> keysDown, keysHeld;
  std::vector<Keystroke> typed;
  std::string composing;
  bool wantsText = false;
  bool hasLeftWord = false;  // a field, while its last word was still being composed
  Rect textArea;
};
}  // namespace

static InputState& Inputs() {
  static InputState state;
  return state;
}

static bool IsOver(const Touch& touch) {
  return touch.phase == Touch::Phase::Ended || touch.phase == Touch::Phase::Cancelled;
}

/// A finger or the left button at a place. False when this frame already shows it going down or up: then the rest
/// waits for the next frame, so that the quickest tap is seen as a press and a release.
static bool TakeTouch(InputState& now, int finger, Vec2 position, bool held) {
  const auto touch =
      std::find_if(now.touches.begin(), now.touches.end(), [&](const Touch& t) { return t.finger == finger; });
  if (touch == now.touches.end()) {
    if (!held) return true;
    const bool first = now.touches.empty();
    if (!first && !now.multiTouch) return true;
    now.touches.push_back({finger, position, {}, Touch::Phase::Began});
    if (first) {
      now.primary = finger;
      now.position = position;
      now.down = now.held = true;
    }
    return true;
  }
  if (IsOver(*touch)) return !held;
  if (!held && touch->phase == Touch::Phase::Began) return false;
  const Vec2 moved = position - touch->position;
  touch->position = position;
  touch->delta += moved;
  if (finger == now.primary) now.position = position;
  if (!held) {
    touch->phase = Touch::Phase::Ended;
    if (finger == now.primary) {
      now.held = false;
      now.up = true;
    }
  } else if (moved != Vec2() && touch->phase == Touch::Phase::Stationary) {
    touch->phase = Touch::Phase::Moved;
  }
  return true;
}

static bool Take(InputState& now, const Fed& fed) {
  switch (fed.kind) {
    case Fed::Pointer: {
      const Vec2 before = now.position;
      if (!TakeTouch(now, mouse, fed.position, fed.held)) return false;
      now.movement += fed.position - before;
      if (now.touches.empty() || now.primary == mouse) now.position = fed.position;
      return true;
    }
    case Fed::Finger: return TakeTouch(now, fed.finger, fed.position, fed.held);
    case Fed::Wheel: now.wheel += fed.wheel; return true;
    case Fed::Button: {
      const std::size_t key = static_cast<std::size_t>(fed.key);
      if (fed.held) {
        if (!now.keysHeld[key]) now.keysDown[key] = true;
        const auto isHeld = [&](Key k) { return bool(now.keysHeld[static_cast<std::size_t>(k)]); };
        now.typed.push_back({{}, fed.key, isHeld(Key::Shift), isHeld(Key::Control)});
      }
      now.keysHeld[key] = fed.held;
      return true;
    }
    case Fed::Text:
      now.composing.clear();
      now.typed.push_back({fed.text, {}, false, false});
      return true;
    case Fed::Composing: now.composing = fed.text; return true;
    case Fed::FocusLost:
      for (Touch& touch : now.touches)
        if (!IsOver(touch)) touch.phase = Touch::Phase::Cancelled;
      now.up = now.up || now.held;
      now.held = false;
      now.keysHeld.reset();
      now.composing.clear();
      return true;
  }
  return true;
}

/// Begins the frame's input: what was fed since the last one becomes the state that everybody reads.
static void BeginFrame() {
  InputState& now = Inputs();
  std::erase_if(now.touches, IsOver);
  for (Touch& touch : now.touches) {
    touch.delta = {};
    touch.phase = Touch::Phase::Stationary;
  }
  now.down = now.up = false;
  now.wheel = 0;
  now.movement = {};
  now.keysDown.reset();
  now.typed.clear();
  now.hasLeftWord = false;
  while (!now.queue.empty() && Take(now, now.queue.front())) now.queue.pop_front();
}
static const AtPhase beginFrame(Phase::Input, 100, BeginFrame);  // after the window has fed its events

namespace Input {
bool PointerDown() { return Inputs().down; }
bool PointerHeld() { return Inputs().held; }
bool PointerUp() { return Inputs().up; }
Vec2 PointerPosition() { return Inputs().position; }
const std::vector<Touch>& Touches() { return Inputs().touches; }
void SetMultiTouch(bool on) { Inputs().multiTouch = on; }
float Wheel() { return Inputs().wheel; }
Vec2 MouseMovement() { return Inputs().movement; }
bool KeyDown(Key key) { return Inputs().keysDown[static_cast<std::size_t>(key)]; }
bool KeyHeld(Key key) { return Inputs().keysHeld[static_cast<std::size_t>(key)]; }
const std::vector<Keystroke>& Typed() { return Inputs().typed; }
const std::string& Composing() { return Inputs().composing; }

void WantText(Rect area) {
  Inputs().wantsText = true;
  Inputs().textArea = area;
}
void WantNoText() {
  Inputs().wantsText = false;
  // The word stays there: the next field may want text at once, and would go on with it.
  if (!std::exchange(Inputs().composing, {}).empty()) Inputs().hasLeftWord = true;
}
bool TextWanted() { return Inputs().wantsText && !Inputs().hasLeftWord; }
Rect TextArea() { return Inputs().textArea; }

void FeedPointer(Vec2 position, bool held) { Inputs().queue.push_back({Fed::Pointer, mouse, position, held}); }
void FeedTouch(int finger, Vec2 position, bool held) {
  Inputs().queue.push_back({Fed::Finger, finger, position, held});
}
void FeedWheel(float steps) {
  Fed fed{Fed::Wheel};
  fed.wheel = steps;
  Inputs().queue.push_back(std::move(fed));
}
void FeedKey(Key key, bool held) {
  Fed fed{Fed::Button};
  fed.key = key;
  fed.held = held;
  Inputs().queue.push_back(std::move(fed));
}
void FeedText(std::string_view utf8) {
  Fed fed{Fed::Text};
  fed.text = utf8;
  Inputs().queue.push_back(std::move(fed));
}
void FeedComposing(std::string_view utf8) {
  Fed fed{Fed::Composing};
  fed.text = utf8;
  Inputs().queue.push_back(std::move(fed));
}
void FeedFocusLost() { Inputs().queue.push_back({Fed::FocusLost}); }
void Reset() { Inputs() = {}; }
}  // namespace Input
