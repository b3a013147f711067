#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Log.h"
#include "engine/device/Input.h"
#include "engine/objects/Object.h"

/// The client in a test: real frames without a display, a data folder of its own, a clock stepped by hand. Only frames
/// that a picture is asked of are drawn.
///
///   Harness app;
///   app.Open("Gallery");
///   app.Tap("Buttons/Send");
///   EXPECT_EQ(app.TextOf("Status"), "Sent");
///
/// Elements are named by a path whose names are looked for anywhere below the last hit. What isn't there, is hidden or
/// is covered ends the test with a message. So do errors in the log that the test didn't ask for with Logged.
class Harness {
 public:
  explicit Harness(int width = 1138, int height = 640);
  ~Harness();
  Harness(const Harness&) = delete;
  Harness& operator=(const Harness&) = delete;

  /// The player ends the client and starts it again: everything is gone but the data folder.
  void StartAgain();

  // --- Time
  static constexpr float frame = 1.0f / 60;
  void Step(float seconds = frame);  // one frame of that length
  void Run(float seconds);           // as many usual frames
  /// Runs until the condition holds; false when it does not within that time.
  bool RunUntil(const std::function<bool()>& holds, float seconds = 10);

  /// From now on every frame is drawn, and so held against the same frame drawn as a whole (FrameProof.cpp).
  void DrawFrames() { drawsFrames_ = true; }

  // --- Things to look at
  /// Loads a scene of the content, by name, in place of all others. Its root.
  Object* Open(std::string_view scene);
  /// Shows a layout told in the test, on a canvas over the screen. Its root.
  Object* Show(std::string_view xml);
  Object* At(std::string_view path) const;
  template <class T>
  T* At(std::string_view path) const {
    T* found = At(path)->template Get<T>();
    if (!found) Missing(path, typeid(T).name());
    return found;
  }
  const std::string& TextOf(std::string_view path) const;  // of the element or the first text below it

  // --- Hands: through the real hit test
  void Tap(std::string_view path) { Tap(At(path)); }
  void Tap(Object* element);
  void Press(std::string_view path);
  void Release();
  /// Presses the element, moves by so many screen pixels within a few frames, and lets go.
  void Drag(std::string_view path, Vec2 by);
  void Wheel(std::string_view path, float steps);
  void Type(std::string_view text);
  void Type(Key key);
  static Vec2 ScreenPoint(const Object* element);  // its middle

  // --- Results
  /// Draws what stands there now and saves it as pictures/NAME.png in the build folder; its path.
  std::string Picture(const std::string& name);
  /// Whether a line with this part was logged. Such lines are then expected, errors included.
  bool Logged(std::string_view part);
  /// For those who judge the log themselves: nothing that was logged so far is held against the test.
  void ForgetLog() { lines_.clear(); }
  const std::string& Home() const { return home_; }

 private:
  struct Line {
    std::string text;
    LogLevel level;
    bool expected = false;
  };
  bool StartApp();
  [[noreturn]] static void Missing(std::string_view path, const char* what);
  void PressAt(Object* element);
  std::string home_;
  int width_, height_;
  std::vector<Line> lines_;
  Vec2 pointer_;
  int receiver_ = 0;
  bool drawsFrames_ = false;
};
