/*
 * Shows and hides a set of tooltip parts after a delay. A pointer change goes through ShowToolTip
 * to a delayed show or hide, while StartToolTip and EndToolTip switch the parts and fade their
 * animators. When the component's object goes inactive, the tooltip is hidden without a wait.
 */
#include "ui/GameToolTip.h"

#include "engine/Animator.h"
#include "engine/Fields.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(GameToolTip);

void GameToolTip::FindObjects() {
  // Runs once, before the first show or hide. A missing part leaves a null animator, which keeps
  // both lists in step.
  if (std::exchange(isFindObjects, true)) return;
  listTooltipAnimator.clear();
  for (Object* part : listTooltipObject) {
    listTooltipAnimator.emplace_back(part ? part->Get<Animator>() : nullptr);
    UtilFunction::SetUI_ActiveSelf(part, false);
  }
}

void GameToolTip::ShowToolTip(bool b, float wait) {
  FindObjects();
  b ? ShowLater(wait) : HideLater(wait);
}

void GameToolTip::StartToolTip() {
  for (Object* part : listTooltipObject) UtilFunction::SetUI_ActiveSelf(part, true);
  for (Animator* animator : listTooltipAnimator) Fade(animator, m_Show);
}

void GameToolTip::EndToolTip() {
  m_Show = false;
  for (Animator* animator : listTooltipAnimator) Fade(animator, false);
  for (Object* part : listTooltipObject) UtilFunction::SetUI_ActiveSelf(part, false);
}

void GameToolTip::PointerUpdate_ToolTip(bool isShow) {
  // Repeated reports of the same state don't start the wait anew. moveMousePosition blocks showing
  // only, so hiding still gets through.
  if (isShow == isShown_ || (isShow && moveMousePosition)) return;
  isShown_ = isShow;
  ShowToolTip(isShow, isShow ? WaitForShow : WaitForHide);
}

void GameToolTip::OnFrame() {
  if (isShown_ && !object->ActiveInHierarchy()) HideNow();
}
void GameToolTip::OnDisable() {
  if (isShown_) HideNow();
}
void GameToolTip::HideNow() {
  // Cleared first, so that OnFrame and OnDisable don't both hide the same tooltip.
  isShown_ = false;
  ShowToolTip(false, 0);
}

void GameToolTip::Describe(Fields& f) {
  f("listTooltipObject", listTooltipObject)("WaitForShow", WaitForShow)("WaitForHide", WaitForHide);
  f("FadeSpeed", FadeSpeed)("moveMousePosition", moveMousePosition);
}
