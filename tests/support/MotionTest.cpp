/*
 * Builds objects, clips and controllers for motion tests from names and text, and notes the marks
 * that a clip calls by method name.
 */
#include "support/MotionTest.h"

#include "engine/assets/Content.h"
#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"

REGISTER_COMPONENT(MarkListener);

// This is the 0.125 s frame, which hides the one of Harness.
MotionTest::MotionTest() { Step(frame); }

Object* MotionTest::Make(std::string name) {
  Object* object = Object::Create(std::move(name));
  Object::Create("Body", object);
  object->Add<MarkListener>();
  return object;
}

Ref<Clip> MotionTest::ReadClip(std::string_view xml, const std::string& name) {
  // The reader is looked up by this same type, which is what the cast relies on.
  return static_cast<Clip*>(Content::FindReader(typeid(Clip), "test.clip")(xml, name));
}

Ref<AnimatorController> MotionTest::ReadController(std::string_view xml) {
  return static_cast<AnimatorController*>(
      Content::FindReader(typeid(AnimatorController), "test.controller")(xml, "test.controller"));
}

void MarkListener::hit(int number) {
  heard.push_back("hit" + std::to_string(number));
  if (onHit) onHit();
}

void MarkListener::step(std::string text) { heard.push_back(text); }

void MarkListener::Describe(Fields& f) { CALLS(f, hit, step); }

std::string MarkListener::Take() {
  std::string line;
  // The exchange empties the list, so each mark is told once: hit(1) and step("left") give "hit1
  // left".
  for (const std::string& mark : std::exchange(heard, {})) line += (line.empty() ? "" : " ") + mark;
  return line;
}
