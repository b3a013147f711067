/*
 * Has the player type a confirmation word before the resign request is sent. OnFrame compares the
 * text with message 20717, ignoring case, and unlocks the OK button only while they match.
 */
#include "boot/KxGamePopup_Resign.h"

#include "data/ResManagerMessage.h"
#include "engine/Button.h"
#include "engine/Fields.h"
#include "engine/Format.h"
#include "engine/InputField.h"
#include "net/requests/Account.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGamePopup_Resign);

void KxGamePopup_Resign::Describe(Fields& f) {
  RvController::Describe(f);
  f("m_InputField", m_InputField)("m_OkButton", m_OkButton);
  f.call("OnButtonClose", &KxGamePopup_Resign::OnButtonClose).call("OnButtonOk", &KxGamePopup_Resign::OnButtonOk);
}

void KxGamePopup_Resign::OnFrame() {
  constexpr std::int32_t word = 20717;
  const bool isTyped = ToLower(ResManagerMessage::GetMsg(word)) == ToLower(m_InputField->GetText());
  UtilFunction::SetUI_ButtonInteractable(m_OkButton, isTyped);
}

void KxGamePopup_Resign::OnButtonOk() {
  // An empty field sends nothing and leaves the popup open.
  if (m_InputField->GetText().empty()) return;
  Net::SendPacket_Resign();
  CloseThis();
}
