#pragma once

#include "engine/objects/Component.h"

/// Slides its element sideways in its parent, in and out; real time.
class UIScreenSlider : public Component {
 public:
  void InitPos(float inStartX, float inEndX, float outStartX, float outEndX);
  void SlideIn();
  void SlideOut();
  void Describe(Fields& f) override;

 private:
  Routine Slide(float from, float to);
  void SetX(float x);
  float _inStartX = 0, _inEndX = 0, _outStartX = 0, _outEndX = 0, _slideTime = 0.25f;
};
