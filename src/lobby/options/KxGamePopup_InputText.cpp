/*
 * Fills the dialog from its payload list and hands the typed text to the callback when OK is
 * pressed. Closing by the other button leaves the callback uncalled.
 */
#include "lobby/options/KxGamePopup_InputText.h"

#include "engine/device/Device.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGamePopup_InputText);

using namespace UtilFunction;

void KxGamePopup_InputText::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_TitleText, m_DescText, m_InputField, m_PasteButton);
  CALLS(f, OnButtonPaste, OnButtonOk, OnButtonClose);
}

void KxGamePopup_InputText::OnSet(const Value& data) {
  RvController::OnSet(data);
  Value::List given = data.Items();
  // Callers may leave off trailing entries. The missing ones become empty values, so a list of six
  // gets Kind::Any.
  given.resize(7);
  SetUI_Text(m_TitleText, given[0].Text());
  SetUI_Text(m_DescText, given[1].Text());
  m_InputField->SetLimit(given[3].Int());
  m_InputField->SetKind(given[6].Enum(InputField::Kind::Any));
  m_InputField->SetText(given[2].Text());
  SetUI_ActiveSelf(m_PasteButton, given[4].Flag());
  m_CallbackHandler = given[5];
}

/// What is typed lands in it at once.
void KxGamePopup_InputText::OnAnimEnded(const std::string& curSn, const std::string& openType) {
  RvController::OnAnimEnded(curSn, openType);
  m_InputField->Focus();
}

void KxGamePopup_InputText::OnButtonPaste() { m_InputField->SetText(Device::Clipboard()); }

void KxGamePopup_InputText::OnButtonOk() {
  const std::string typed = m_InputField->GetText();
  // Without text the dialog stays open and the callback isn't called, so callbacks never receive
  // an empty string from here.
  if (typed.empty()) return;
  m_CallbackHandler(typed);
  CloseThis();
}
