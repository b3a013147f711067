/*
 * Waits _LoopDuration seconds, then rewinds and plays the object's tween, until the object is gone
 * or inactive.
 */
#include "ui/motions/UITweenLoop.h"

#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"

REGISTER_COMPONENT(UITweenLoop);

Routine UITweenLoop::Repeat() {
  while (_TweenObj && _TweenObj->Active()) {
    co_await Seconds(_LoopDuration);
    // Looked up after the wait, during which the object may have been hidden or destroyed.
    Tween* tween = _TweenObj && _TweenObj->Active() ? _TweenObj->Get<Tween>() : nullptr;
    if (!tween) continue;
    tween->ResetToStart();
    tween->PlayForward();
  }
}

void UITweenLoop::Describe(Fields& f) { FIELDS(f, _LoopDuration, _TweenObj); }
