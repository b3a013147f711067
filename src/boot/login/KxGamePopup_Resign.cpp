/*
 * Compares the typed text with the expected word on each frame to enable the OK button, which then
 * sends the resign request and closes the popup.
 */
#include "boot/login/KxGamePopup_Resign.h"

#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "net/requests/Account.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGamePopup_Resign);

void KxGamePopup_Resign::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_InputField, m_OkButton);
  CALLS(f, OnButtonClose, OnButtonOk);
}

void KxGamePopup_Resign::OnFrame() {
  constexpr std::int32_t word = 20717;
  // Both sides are lowered, so capitals don't matter, but a stray space keeps the button off.
  const bool isTyped = ToLower(ResManagerMessage::GetMsg(word)) == ToLower(m_InputField->GetText());
  UtilFunction::SetUI_ButtonInteractable(m_OkButton, isTyped);
}

void KxGamePopup_Resign::OnButtonOk() {
  if (m_InputField->GetText().empty()) return;
  Net::SendPacket_Resign();
  CloseThis();
}
