/*
 * Adds up real time from the moment the popup is enabled and lets the close button work once more
 * than 1.5 seconds have passed.
 */
#include "modes/versus/HeldPopup.h"

#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"

void HeldPopup::Describe(Fields& f) {
  RvController::Describe(f);
  CALLS(f, OnButtonClose);
}

void HeldPopup::OnButtonClose() {
  if (TakeClose()) CloseThis();
}

void HeldPopup::OnEnable() {
  RvController::OnEnable();
  m_nDeltaTime = 0;
}

void HeldPopup::OnFrame() { m_nDeltaTime += Clock::RealDeltaTime(); }

bool HeldPopup::TakeClose() {
  constexpr float held = 1.5f;
  if (m_nDeltaTime <= held) return false;
  m_nDeltaTime = 0;
  return true;
}
