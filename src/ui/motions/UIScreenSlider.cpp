/*
 * Moves the element's local x along one of two ways, one for sliding in and one for sliding out,
 * in a routine on the real-time clock. A slide begins at its own starting x, wherever the element
 * stands.
 */
#include "ui/motions/UIScreenSlider.h"

#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(UIScreenSlider);

void UIScreenSlider::SetX(float x) {
  const Vec3 now = object->LocalPosition();
  object->SetLocalPosition({x, now.y, now.z});
}

void UIScreenSlider::InitPos(float inStartX, float inEndX, float outStartX, float outEndX) {
  _inStartX = inStartX;
  _inEndX = inEndX;
  _outStartX = outStartX;
  _outEndX = outEndX;
  SetX(inStartX);
}

void UIScreenSlider::SlideIn() {
  // Two slides at once would both set x.
  StopAllRoutines();
  Start(Slide(_inStartX, _inEndX));
}
void UIScreenSlider::SlideOut() {
  StopAllRoutines();
  Start(Slide(_outStartX, _outEndX));
}

Routine UIScreenSlider::Slide(float from, float to) {
  SetX(from);
  // The clock is read after this wait, so that the opening frame doesn't use up part of the slide.
  co_await EndOfFrame();
  const double start = Clock::RealTime(), end = start + _slideTime;
  while (Clock::RealTime() <= end) {
    // From -800 to 0 in 0.25 seconds, x is -400 after 0.125.
    SetX(_slideTime > 0 ? Lerp(from, to, static_cast<float>(Clock::RealTime() - start) / _slideTime) : to);
    co_await EndOfFrame();
  }
  // The last step in the loop may fall short of the end.
  SetX(to);
}

void UIScreenSlider::Describe(Fields& f) {
  FIELDS(f, _inStartX, _inEndX, _outStartX, _outEndX, _slideTime);
  CALLS(f, SlideIn, SlideOut);
}
