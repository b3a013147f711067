#include "ui/motions/UITweenLoop.h"

#include "engine/Fields.h"
#include "engine/Tween.h"

REGISTER_COMPONENT(UITweenLoop);

Routine UITweenLoop::Repeat() {
  while (_TweenObj && _TweenObj->Active()) {
    co_await Seconds(_LoopDuration);
    Tween* tween = _TweenObj && _TweenObj->Active() ? _TweenObj->Get<Tween>() : nullptr;
    if (!tween) continue;
    tween->ResetToStart();
    tween->PlayForward();
  }
}

void UITweenLoop::Describe(Fields& f) { f("_LoopDuration", _LoopDuration)("_TweenObj", _TweenObj); }
