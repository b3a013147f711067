/*
 * Fades the listed parts in and out as one tooltip when the pointer comes or goes.
 * PointerUpdate_ToolTip drops repeated states and passes the rest to ShowToolTip with a delay,
 * StartToolTip and EndToolTip switch the parts, and a widget that is disabled while its tooltip
 * shows hides it without delay.
 */
#include "ui/overlays/GameToolTip.h"

#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(GameToolTip);

void GameToolTip::FindObjects() {
  if (std::exchange(isFindObjects, true)) return;
  for (Object* part : listTooltipObject) {
    if (!part) continue;
    // EndToolTip uses this CanvasGroup without a check, so each part has to get one here.
    part->GetOrAdd<CanvasGroup>()->SetAlpha(0);
    part->SetActive(false);
  }
}

void GameToolTip::ShowToolTip(bool b, float wait, Sprite*, const std::string&) {
  FindObjects();
  b ? ShowLater(wait) : HideLater(wait);
}

void GameToolTip::StartToolTip() {
  for (Object* part : listTooltipObject) {
    UtilFunction::SetUI_ActiveSelf(part, true);
    Fade(part, true);
  }
}

void GameToolTip::EndToolTip() {
  m_Show = false;
  for (Object* part : listTooltipObject) {
    if (!part) continue;
    part->SetActive(false);
    part->Get<CanvasGroup>()->SetAlpha(0);
  }
}

void GameToolTip::PointerUpdate_ToolTip(bool isShow) {
  if (isShow == isShown_ || (isShow && moveMousePosition)) return;
  isShown_ = isShow;
  ShowToolTip(isShow, isShow ? WaitForShow : WaitForHide);
}

void GameToolTip::OnFrame() {
  AwaitMove();
  if (isShown_ && !object->ActiveInHierarchy()) HideNow();
}
void GameToolTip::OnDisable() {
  restsAt_.reset();
  if (isShown_) HideNow();
}
void GameToolTip::HideNow() {
  // Cleared here too, or PointerUpdate_ToolTip would drop the next show as no change.
  isShown_ = false;
  ShowToolTip(false, 0);
}

void GameToolTip::Describe(Fields& f) {
  FIELDS(f, listTooltipObject, WaitForShow, WaitForHide, FadeSpeed, moveMousePosition);
}
