/*
 * Readies the rows of status effects and finds them by number. While a row loads, its texts are
 * resolved and its raw columns are cast to enums; the search by number uses byNumber_, which is
 * filled during the same load.
 */
#include "data/general/DataMain_SystemEffect.h"

#include "data/resources/ResManagerMessage.h"

void DataMain_SystemEffectRow::Init_Editor_LoadRow() {
  for (std::string* text : {&excelData.buff_efx_desc, &excelData.buff_efx_desc_ingame}) {
    // A "0" stands for no text and is emptied first, so that ReadText does not take it for a
    // message.
    if (*text == "0") text->clear();
    ReadText(*text);
  }
  // The casts check nothing: a number without an enumerator is kept as it is.
  eBuffType = static_cast<SystemEffectBuffType>(excelData.buff_efx_type);
  eNodeType = static_cast<SystemEffectNodeType>(excelData.buff_vfx_location);
  eShowType = static_cast<SystemEffectAnimationShowType>(excelData.buff_vfx_show_type);
  eBuffIconShowType = static_cast<SystemEffectBuffIconShowType>(excelData.buff_efx_image_show);
  eEffectOverlapType = static_cast<SystemEffectOverlapType>(excelData.buff_repeat);
}

DataMain_SystemEffect::Row DataMain_SystemEffect::GetResource(std::int32_t nIndex) {
  Load();
  const Row* const row = byNumber_.Find(nIndex);
  return row ? *row : nullptr;
}

std::int32_t DataMain_SystemEffect::GetResourceIndex(std::string_view sKey) {
  const Row row = GetResource(sKey);
  return row ? row->excelData.index : 0;
}
