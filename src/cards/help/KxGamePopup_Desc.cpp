/*
 * Fills a help popup with a title and a text, and holds the scroll view at position 1 on each
 * frame until IsAnimEnded is set.
 */
#include "cards/help/KxGamePopup_Desc.h"

#include "engine/objects/Fields.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_Desc);

void KxGamePopup_Desc::OnSet(const Value& data) {
  RvController::OnSet(data);
  // A payload that isn't a list counts as an empty one, and missing items become empty texts.
  const Value::List texts = data.IsList() ? data.Items() : Value::List();
  SetUI_Text(m_TitleText, texts.size() > 0 ? texts[0].Text() : "");
  SetUI_Text(m_DescText, texts.size() > 1 ? texts[1].Text() : "");
}

void KxGamePopup_Desc::OnFrame() {
  if (!IsAnimEnded) m_ScrollRect->SetVerticalPosition(1);
}

void KxGamePopup_Desc::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_ScrollRect, m_TitleText, m_DescText);
  CALLS(f, OnButtonClose);
}
