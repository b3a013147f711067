#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class TweenPosition;

/// Lets several things fly in from their places outside, each with its own delay.
class UITweenObject : public Component {
 public:
  struct st_UiTween {
    Ref<TweenPosition> uiTween;
    Vec3 fromPosition, toPosition;
    float duration = 0.3f, delay = 0;
    void Describe(Fields& f);
  };
  void FindObjects();  // plays them
  void OnCreate() override;
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  std::vector<st_UiTween> listTween;
  bool isFindObjects = false;
};
