/*
 * Runs delayed show and hide requests for tooltips and turns pointer events into such requests.
 * Both delays go through Do, which keeps a single waiting routine. The trigger holds back an enter
 * event without movement until AwaitMove sees the pointer leave that spot.
 */
#include "ui/overlays/TooltipFade.h"

#include "engine/base/Clock.h"
#include "engine/device/Input.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Object.h"

namespace {
constexpr float secondsToFade = 0.15f;
}

void TooltipFade::ShowLater(float wait) {
  m_Show = true;
  Do(wait, &TooltipFade::StartToolTip);
}

void TooltipFade::HideLater(float wait) {
  // Nothing is hidden that was never asked for.
  if (m_Show) Do(wait, &TooltipFade::EndToolTip);
}

void TooltipFade::Do(float wait, void (TooltipFade::*call)()) {
  CancelWaiting();
  // With no wait, or on an inactive component, the call happens at once instead of in a routine.
  if (wait > 0 && ActiveAndEnabled())
    waiting_ = Start(After(wait, call));
  else
    (this->*call)();
}

Routine TooltipFade::After(float wait, void (TooltipFade::*call)()) {
  const double end = Clock::RealTime() + wait;
  co_await Until([end] { return Clock::RealTime() >= end; });
  (this->*call)();
}

void TooltipFade::Fade(Object* part, bool isShown) const {
  // A higher FadeSpeed shortens the fade: at 2 it takes 0.075 seconds.
  if (part) TweenAlpha::Begin(part, secondsToFade / FadeSpeed, isShown ? 1 : 0);
}

void TooltipTrigger::OnPointerEnter(PointerEvent& e) {
  if (e.delta == Vec2())
    restsAt_ = e.position;
  else
    PointerUpdate_ToolTip(true);
}

void TooltipTrigger::OnPointerExit(PointerEvent&) {
  restsAt_.reset();
  PointerUpdate_ToolTip(false);
}

void TooltipTrigger::AwaitMove() {
  if (!restsAt_ || *restsAt_ == Input::PointerPosition()) return;
  restsAt_.reset();
  PointerUpdate_ToolTip(true);
}
