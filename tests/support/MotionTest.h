#pragma once

#include <string>
#include <vector>

#include "engine/motion/Animator.h"
#include "engine/objects/Object.h"
#include "support/Harness.h"

/// What the tests of moving things share: frames of 0.125 s, clips told as text, and a component that hears marks.
class MotionTest : public Harness {
 public:
  static constexpr float frame = 0.125f;
  MotionTest();
  /// An object of the scene with a child "Body".
  static Object* Make(std::string name = "Token");
  static Ref<Clip> ReadClip(std::string_view xml, const std::string& name = "test");
  static Ref<AnimatorController> ReadController(std::string_view xml);
  void Frames(int count) {
    for (int i = 0; i < count; ++i) Step(frame);
  }
};

/// Hears the marks "hit" and "step" and writes down what they say.
class MarkListener : public Component {
 public:
  std::vector<std::string> heard;
  std::function<void()> onHit;
  void hit(int number);
  void step(std::string text);
  void Describe(Fields& f) override;
  std::string Take();  // what was heard since, with blanks between
};
