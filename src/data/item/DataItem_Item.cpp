/*
 * Prepares the texts of item rows as they load and tells items apart by the effect named in
 * system_efx, taking the text for rune scrolls from the amplify and convert tables.
 */
#include "data/item/DataItem_Item.h"

#include "data/item/DataItem_Item_Amplify_SubOp.h"
#include "data/item/DataItem_Item_Convert_SubOp.h"
#include "data/resources/ResManagerMessage.h"

void DataItem_ItemRow::Init_Editor_LoadRow() {
  // Has to come first, because the descriptions of Cash_craft and Cash_hero quote the name.
  ReadText(excelData.name);
  const std::string& use = excelData.system_efx;
  const std::int32_t value1 = excelData.system_efx_param[1], value2 = excelData.system_efx_param[2];
  std::vector<FormatArg> arguments;
  if (use == "Cash_craft" || use == "Cash_hero")
    arguments = {excelData.name, value2};
  else if (use == "Cash_rune_amplify")
    arguments = {DataItem_Item_Amplify_SubOp::Instance()->GetSubOpDesc(value1, value2, true)};
  else if (use == "Cash_rune_convert")
    arguments = {DataItem_Item_Convert_SubOp::Instance()->GetSubOpDesc(value1, value2)};
  // Other effects pass no arguments. The message key in desc is overwritten by its text here.
  excelData.desc = ResManagerMessage::GetMsg(excelData.desc, arguments);
}

bool IsRuneStone(const stDataItem_Item& item) {
  return item.system_efx == "Cash_rune_amplify" || item.system_efx == "Cash_rune_convert";
}

// Goes through the table on each call and gives the first match.
std::int32_t UtilFunction::GetCashHeroItembyHeroID(std::int32_t HeroID) {
  for (const auto& [index, item] : DataItem_Item::Instance()->GetResEnumerator())
    if (item->excelData.system_efx == "Cash_hero" && item->excelData.system_efx_param[1] == HeroID) return index;
  return 0;
}
