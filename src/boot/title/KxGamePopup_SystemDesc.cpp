/*
 * Fills a popup from a positional list, then closes on either button, with OK first calling the
 * handler that came with the list.
 */
#include "boot/title/KxGamePopup_SystemDesc.h"

#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGamePopup_SystemDesc);

void KxGamePopup_SystemDesc::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_TitleText, m_DescText);
  CALLS(f, OnButtonOk, OnButtonClose);
}

void KxGamePopup_SystemDesc::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Value::List& items = data.Items();
  if (items.size() > 0) m_sTitle = items[0].Text();
  if (items.size() > 1) m_sDesc = items[1].Text();
  // Emptied when there is no third item, so that OK can't call the handler of an earlier payload.
  m_CallbackHandler = items.size() > 2 ? items[2] : Value();
  UtilFunction::SetUI_Text(m_TitleText, m_sTitle);
  UtilFunction::SetUI_Text(m_DescText, m_sDesc);
}

void KxGamePopup_SystemDesc::OnButtonOk() {
  if (!m_CallbackHandler.IsNone()) m_CallbackHandler();
  CloseThis();
}
