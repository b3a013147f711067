/*
 * Lets the player pick one rune set and hands its number to a callback from the payload. OnCreate
 * ties the toggles to the sets once, and each toggle leads to Choose, which updates the text and
 * the OK button. OnButtonOk calls back and closes.
 */
#include "items/bag/KxGamePopup_SelectRuneType.h"

#include <utility>

#include "cards/rune/RuneTexts.h"
#include "data/item/DataItem_Item_SetData.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "items/common/Arguments.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_ButtonInteractable;
using UtilFunction::SetUI_ImageEnabled;
using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_SelectRuneType);

void KxGamePopup_SelectRuneType::OnCreate() {
  RvController::OnCreate();
  const auto& sets = DataItem_Item_SetData::Instance()->GetResEnumerator();
  auto next = sets.begin();
  for (Toggle* toggle : m_Panel) {
    toggle->object->SetName(Format("Toggle{0}", toggle->object->SiblingIndex()));
    // Toggles and sets are paired in order: with 5 toggles and 3 sets, the last 2 are hidden. Sets
    // beyond the number of toggles are not offered.
    SetUI_ActiveSelf(toggle, next != sets.end());
    if (next == sets.end()) continue;
    const auto& set = (next++)->second;
    const std::int32_t index = set->excelData.set_index;
    SetUI_Text(toggle->object->Find<Text>("Label"), set->strRuneSetName);
    SetUI_ImageEnabled(toggle->object->Find<Image>("Icon"), RuneSetSprite(index));
    toggle->onChanged.Add(this, [this, index](bool isOn) {
      // The toggle being switched off is ignored; otherwise it could undo the choice just made.
      if (isOn) Choose(index);
    });
  }
}

void KxGamePopup_SelectRuneType::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Arguments arguments(this, data);
  // Has to come before the texts, because Choose also writes m_DescText and would replace the text
  // from the payload.
  Choose(0);
  SetUI_Text(m_TitleText, arguments.String(0));
  SetUI_Text(m_DescText, arguments.String(1));
  m_CallbackHandler = arguments[2];
}

void KxGamePopup_SelectRuneType::Choose(std::int32_t nSetIndex) {
  m_nSetIndex = nSetIndex;
  SetUI_Text(m_DescText, RuneSetEffectText(nSetIndex));
  SetUI_ButtonInteractable(m_OkButton, nSetIndex != 0);
}

void KxGamePopup_SelectRuneType::OnButtonOk() {
  if (m_nSetIndex == 0) return;
  // The number is back at 0 before the callback runs, so another press returns above and the
  // callback is not called twice.
  m_CallbackHandler(std::exchange(m_nSetIndex, 0));
  CloseThis();
}

void KxGamePopup_SelectRuneType::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_Panel, m_OkButton, m_TitleText, m_DescText);
  CALLS(f, OnButtonOk, OnButtonClose);
}
