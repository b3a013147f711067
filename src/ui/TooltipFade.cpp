/*
 * Starts and ends a tooltip after a delay. Both requests cancel the two waiting calls by name
 * before adding their own, so a late start can't follow a newer wish to hide.
 */
#include "ui/TooltipFade.h"

#include "engine/Animator.h"

void TooltipFade::CancelWaiting() {
  CancelLater("StartToolTip");
  CancelLater("EndToolTip");
}

void TooltipFade::ShowLater(float wait) {
  CancelWaiting();
  m_Show = true;
  CallLater("StartToolTip", wait, [this] { StartToolTip(); });
}

void TooltipFade::HideLater(float wait) {
  // With m_Show false nothing is cancelled or added.
  if (!m_Show) return;
  CancelWaiting();
  CallLater("EndToolTip", wait, [this] { EndToolTip(); });
}

void TooltipFade::Fade(Animator* animator, bool isShown) const {
  if (!animator) return;
  animator->SetSpeed(FadeSpeed);
  animator->SetBool("Fade", isShown);
}
