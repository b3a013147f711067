/*
 * Gives the picture white at its first alpha when enabled, waits m_nStartTime seconds, then moves
 * the alpha to the other end over m_duration. A RawImage is taken before an Image.
 */
#include "ui/motions/UIImageAnimationFade.h"

#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"

REGISTER_COMPONENT(UIImageAnimationFade);

void UIImageAnimationFade::OnEnable() {
  if (RawImage* raw = object->Get<RawImage>())
    m_sTarget = raw;
  else
    m_sTarget = object->Get<Image>();
  if (!m_sTarget) return;
  // Set before the wait, so that a picture that fades in doesn't show during it.
  m_sTarget->SetColor(Colors::white.WithAlpha(m_bFadeIn ? 0 : 1));
  Start(Fade());
}

Routine UIImageAnimationFade::Fade() {
  co_await Seconds(m_nStartTime);
  for (float elapsed = 0; elapsed < m_duration;) {
    co_await EndOfFrame();
    elapsed += Clock::DeltaTime();
    // The last frame mostly overshoots: 1.02 of 1 second still counts as 1.
    const float part = Clamp01(elapsed / m_duration);
    m_sTarget->SetColor(Colors::white.WithAlpha(m_bFadeIn ? part : 1 - part));
  }
}

void UIImageAnimationFade::Describe(Fields& f) { FIELDS(f, m_bFadeIn, m_duration, m_nStartTime); }
