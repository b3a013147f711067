#include "ui/motions/UIBlind.h"

#include "engine/Fields.h"
#include "engine/Graphic.h"
#include "engine/Object.h"
#include "engine/Tween.h"
#include "ui/Ringscroll.h"

REGISTER_COMPONENT(UIBlind);

void UIBlind::SetRingscroll(Ringscroll* view) { m_scrollView = view; }

void UIBlind::SetBlind() {
  StopAllRoutines();
  if (!m_TweenAlpha) return;
  Object* cover = m_TweenAlpha->object;
  cover->SetActive(false);
  m_TweenAlpha->SetEnabled(false);
  cover->SetActive(true);
  if (Graphic* black = cover->Get<Graphic>()) black->SetColor(Colors::black);
}

void UIBlind::FadeOutBlind() { Start(FadeOut()); }

Routine UIBlind::FadeOut() {
  while (m_scrollView && m_scrollView->IsMoving()) co_await EndOfFrame();
  co_await Seconds(delaytime);
  m_TweenAlpha->onFinished.RemoveAll();
  m_TweenAlpha->onFinished.Add(this, [this] { m_TweenAlpha->object->SetActive(false); });
  m_TweenAlpha->ResetToStart();
  m_TweenAlpha->PlayForward();
}

void UIBlind::Describe(Fields& f) {
  f("m_TweenAlpha", m_TweenAlpha).optional("m_scrollView", m_scrollView)("delaytime", delaytime);
  f.call("SetBlind", &UIBlind::SetBlind).call("FadeOutBlind", &UIBlind::FadeOutBlind);
}
