#pragma once

#include "engine/objects/Component.h"

/// Plays an object's tween anew every few seconds, as long as the object is shown.
class UITweenLoop : public Component {
 public:
  void OnEnable() override { Start(Repeat()); }
  void Describe(Fields& f) override;

 private:
  Routine Repeat();
  float _LoopDuration = 1;
  Ref<Object> _TweenObj;
};
