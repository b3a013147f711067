/*
 * Takes the text of a report and sends it with the reported player's CSN. OnSet stores the CSN,
 * UpdateContentField keeps the counter and the Send button in step with the text, and OnOkButton
 * sends and closes.
 */
#include "community/profile/KxGamePopup_Report_User.h"

#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Text.h"
#include "net/requests/Account.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"

REGISTER_COMPONENT(KxGamePopup_Report_User);

void KxGamePopup_Report_User::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_Content, m_ContentLength, Send);
  CALLS(f, UpdateContentField, OnOkButton, OnCloseButton);
}

void KxGamePopup_Report_User::OnSet(const Value& data) {
  RvController::OnSet(data);
  // Cleared first, so that a payload without a CSN leaves 0, which OnOkButton refuses, and not the
  // player of an earlier opening.
  m_nReportedCSN = 0;
  PayloadReader(this, data)(m_nReportedCSN);
  UpdateContentField();
}

void KxGamePopup_Report_User::UpdateContentField() {
  constexpr int longest = 60;
  UtilFunction::SetUI_Text(m_ContentLength, Format("{0}/{1}", Utf16Length(m_Content->GetText()), longest));
  UtilFunction::SetUI_ButtonInteractable(Send, !m_Content->GetText().empty());
}

void KxGamePopup_Report_User::OnOkButton() {
  if (m_Content->GetText().empty() || m_nReportedCSN <= 0) return;
  Net::SendPacket_ReportHackUser(m_nReportedCSN, m_Content->GetText());
  CloseThis();
}
