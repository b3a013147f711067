#include "ui/motions/UIScreenSlider.h"

#include "engine/Clock.h"
#include "engine/Fields.h"
#include "engine/Object.h"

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
  StopAllRoutines();
  Start(Slide(_inStartX, _inEndX));
}
void UIScreenSlider::SlideOut() {
  StopAllRoutines();
  Start(Slide(_outStartX, _outEndX));
}

Routine UIScreenSlider::Slide(float from, float to) {
  SetX(from);
  co_await EndOfFrame();
  const double start = Clock::RealTime(), end = start + _slideTime;
  while (Clock::RealTime() <= end) {
    SetX(_slideTime > 0 ? Lerp(from, to, static_cast<float>(Clock::RealTime() - start) / _slideTime) : to);
    co_await EndOfFrame();
  }
  SetX(to);
}

void UIScreenSlider::Describe(Fields& f) {
  f("_inStartX", _inStartX)("_inEndX", _inEndX)("_outStartX", _outStartX)("_outEndX", _outEndX);
  f("_slideTime", _slideTime);
  f.call("SlideIn", &UIScreenSlider::SlideIn).call("SlideOut", &UIScreenSlider::SlideOut);
}
