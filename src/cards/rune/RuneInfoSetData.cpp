/*
 * Fills a list of lines with rune sets each time the component is enabled. A line takes the set of
 * its own number, or else the next one from the table, and is hidden if there is none.
 */
#include "cards/rune/RuneInfoSetData.h"

#include "data/item/DataItem_Item_SetData.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_ImageEnabled;
using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(RuneInfoSetData);

void RuneInfoSetData::OnEnable() {
  const auto& sets = DataItem_Item_SetData::Instance()->GetResEnumerator();
  auto next = sets.begin();
  for (const setRuneInfo& line : listRuneInfo) {
    auto set = DataItem_Item_SetData::Instance()->GetResource(line.set_index);
    if (line.set_index == 0 && next != sets.end()) set = (next++)->second;
    SetUI_ActiveSelf(line.rune_Panel, set != nullptr);
    if (!set) continue;
    SetUI_ImageEnabled(line.rune_image, ResManager::GetResSprite(set->excelData.set_image));
    SetUI_Text(line.rune_name, set->strRuneSetName);
    SetUI_Text(line.rune_desc, line.rune_desc_msgNo > 0
                                   ? ResManagerMessage::GetMsg(line.rune_desc_msgNo, set->excelData.set_piece_required,
                                                               set->strRuneSetDesc)
                                   : set->strRuneSetDesc);
  }
}

void RuneInfoSetData::setRuneInfo::Describe(Fields& f) {
  FIELDS(f, set_index, rune_desc_msgNo, rune_Panel, rune_image, rune_desc);
  f.optional("rune_name", rune_name);
}

void RuneInfoSetData::Describe(Fields& f) { FIELDS(f, listRuneInfo); }
