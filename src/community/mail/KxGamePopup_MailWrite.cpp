/*
 * Writes a mail or an answer to one. OnSet fills in the receiver when a mail is being answered,
 * UpdateContentField keeps the length display current, and OnOkButton checks the input before it
 * sends anything. A check that fails leaves the popup open.
 */
#include "community/mail/KxGamePopup_MailWrite.h"

#include "data/general/DataMain_Forbiddenmsg.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Text.h"
#include "net/records/Account.h"
#include "net/records/Mail.h"
#include "net/requests/Mail.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"

REGISTER_COMPONENT(KxGamePopup_MailWrite);

void KxGamePopup_MailWrite::OnSet(const Value& data) {
  RvController::OnSet(data);
  // Without a MailData as payload both input fields keep the text they have; only the length is
  // shown again.
  m_MailData = data.Is<MailData>() ? data.As<MailData>() : nullptr;
  if (m_MailData) {
    m_MailName->SetText(m_MailData->SenderName);
    m_MailContent->SetText("");
  }
  UpdateContentField();
}

void KxGamePopup_MailWrite::UpdateContentField() {
  constexpr std::int32_t longest = 120;
  // Length is counted in UTF-16 units, so a character outside the basic plane, such as most emoji,
  // counts as two.
  UtilFunction::SetUI_Text(m_MailContentLength, Format("{0}/{1}", Utf16Length(m_MailContent->GetText()), longest));
}

void KxGamePopup_MailWrite::OnOkButton() {
  constexpr std::int32_t isOneself = 20209, forbiddenWord = 20546;
  const std::string name = m_MailName->GetText(), text = m_MailContent->GetText();
  if (name.empty() || text.empty()) return;
  if (name == NetworkModule::UserData::sCharacterData->Name) return Dialogs::ShowMessage(isOneself);
  // A text of nothing but spaces is cleared without a message.
  if (text.find_first_not_of(' ') == std::string::npos) return m_MailContent->SetText("");
  // The lookup returns the word it objects to, which the message then names; an empty result lets
  // the mail go out.
  if (const std::string word = DataMain_Forbiddenmsg::Instance()->GetForbiddenid(text); !word.empty())
    return Dialogs::ShowMessage(ResManagerMessage::GetMsg(forbiddenWord, word));
  Net::SendPacket_MailWrite(name, text);  // which closes the popup when it has been accepted
}

void KxGamePopup_MailWrite::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_MailName, m_MailContent, m_MailContentLength);
  CALLS(f, UpdateContentField, OnOkButton, OnCloseButton);
}
