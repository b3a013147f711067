/*
 * Fills one set of widgets with either a rune or some other item. Show turns the rune into an
 * ItemShowData, takes the item row and the rune copy from it and writes the texts; ShowThing
 * writes the same widgets from an item row alone. Both use ShowOptions for the option lines and
 * set both notes whenever they fill the block, because it may still hold what the other one left.
 */
#include "cards/rune/RuneBlock.h"

#include <cstdint>
#include <string>

#include "cards/item/ItemKinds.h"
#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "cards/rune/RuneTexts.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManagerMessage.h"
#include "data/rows/ItemRows.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "net/records/Runes.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_Text;

bool RuneBlock::Show(const Ptr<RuneData>& rune, Options options) {
  const Ptr<ItemShowData> shown = RuneShowData(rune);
  // Checked before any widget is touched, so that a false return leaves the block as it was.
  if (!shown->itemBaseData) return false;
  const RuneData& copy = *shown->sRuneData;
  slotItemCard->SetCardData(shown, false);
  SetUI_Text(uiItemName, copy.runeNameText());
  SetUI_Text(uiItemDesc, copy.runeMainEffectText());
  SetUI_Text(uiItemDescSub, copy.sRuneSubOptionData->EffectText());
  SetUI_Text(uiItemGrade, copy.runeGradeText());
  SetUI_Text(uiItemSetOp_0, RuneSetEffectText(shown->itemBaseData->excelData.setIndex));
  ShowOptions(copy, options);
  SetUI_ActiveSelf(noOptionsNote, copy.dRuneOptionDatas->Datas.Empty());
  SetUI_ActiveSelf(stoneNote, false);
  return true;
}

void RuneBlock::ShowOptions(const RuneData& rune, Options options) {
  constexpr std::int32_t amplifiedOption = 21696;
  const bool isMarked = options == Options::Marked;
  std::int32_t position = 0;
  for (const RuneOptionRow& row : listRuneItems) {
    const auto& all = rune.dRuneOptionDatas->Datas;
    // Rows past the last option get null and are hidden: with two options and four rows, the third
    // and fourth disappear.
    const Ptr<RuneOptionData> option = position < all.Count() ? all.At(position).second : nullptr;
    ++position;
    const bool isAmplified = isMarked && option && option->AmplifyValue > 0;
    const std::string text = option ? option->EffectText() : "";
    SetUI_ActiveSelf(row.rune_panel, option != nullptr);
    SetUI_ActiveSelf(row.rune_up, isAmplified);
    // position is already raised here, so RuneConvertSlot counts from 1: slot 1 marks the row of
    // option 0.
    SetUI_ActiveSelf(row.rune_refresh, isMarked && rune.RuneConvertSlot == position);
    SetUI_Text(row.rune_desc, isAmplified ? ResManagerMessage::GetMsg(amplifiedOption, text) : text);
  }
}

void RuneBlock::ShowThing(const Ptr<ItemShowData>& thing) {
  constexpr std::int32_t gradeNames = 20165, gradeFormats = 20197;  // of grade 0; the others follow
  const stDataItem_Item& item = thing->itemBaseData->excelData;
  // The grade is added to the message numbers: grade 3 takes the name 20168 and the format 20200.
  // A rune stone has its grade in FX_color.
  const std::int32_t grade = IsRuneStone(item) ? item.FX_color : item.rarity;
  slotItemCard->SetCardData(thing, false);
  SetUI_Text(uiItemName, ResManagerMessage::GetMsg(gradeFormats + grade, item.name));
  SetUI_Text(uiItemGrade,
             ResManagerMessage::GetMsg(gradeFormats + grade, ResManagerMessage::GetMsg(gradeNames + grade)));
  SetUI_Text(uiItemDesc, ItemDescription(item));
  SetUI_Text(uiItemDescSub, "");
  SetUI_Text(uiItemSetOp_0, "");
  // A rune without options hides the rows that an earlier Show left.
  ShowOptions(RuneData(), Options::Plain);
  SetUI_ActiveSelf(noOptionsNote, false);
  SetUI_ActiveSelf(stoneNote, IsRuneStone(item));
}

void RuneOptionRow::Describe(Fields& f) { FIELDS(f, rune_panel, rune_up, rune_refresh, rune_desc); }

void RuneBlock::Describe(Fields& f) {
  FIELDS(f, slotItemCard, uiItemName, uiItemDesc, uiItemDescSub, uiItemGrade);
  f.optional("uiItemSetOp_0", uiItemSetOp_0).optional("listRuneItems", listRuneItems);
  OPTIONAL_FIELDS(f, noOptionsNote, stoneNote);
}
