/*
 * Puts up a black cover at once and takes it away by a tween. SetBlind() shows it; FadeOutBlind()
 * starts a routine that waits for the list to come to rest and then plays the tween, whose end
 * hides the cover.
 */
#include "ui/motions/UIBlind.h"

#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Graphic.h"
#include "ui/lists/Ringscroll.h"

REGISTER_COMPONENT(UIBlind);

void UIBlind::SetRingscroll(Ringscroll* view) { m_scrollView = view; }

void UIBlind::SetBlind() {
  // A FadeOut() still waiting would otherwise uncover the screen again.
  StopAllRoutines();
  if (!m_TweenAlpha) return;
  Object* cover = m_TweenAlpha->object;
  cover->SetActive(false);
  // A tween left running would go on changing the alpha of the black set below.
  m_TweenAlpha->SetEnabled(false);
  cover->SetActive(true);
  if (Graphic* black = cover->Get<Graphic>()) black->SetColor(Colors::black);
}

/// The routine that would uncover it ends with the screen.
void UIBlind::OnDisable() {
  if (m_TweenAlpha) m_TweenAlpha->object->SetActive(false);
}

void UIBlind::FadeOutBlind() { Start(FadeOut()); }

Routine UIBlind::FadeOut() {
  while (m_scrollView && m_scrollView->IsMoving()) co_await EndOfFrame();
  co_await Seconds(delaytime);
  // Clears the handlers added elsewhere too; without it, each call would leave one more behind.
  m_TweenAlpha->onFinished.RemoveAll();
  m_TweenAlpha->onFinished.Add(this, [this] { m_TweenAlpha->object->SetActive(false); });
  m_TweenAlpha->ResetToStart();
  m_TweenAlpha->PlayForward();
}

void UIBlind::Describe(Fields& f) {
  FIELDS(f, m_TweenAlpha);
  OPTIONAL_FIELDS(f, m_scrollView);
  FIELDS(f, delaytime);
  CALLS(f, SetBlind, FadeOutBlind);
}
