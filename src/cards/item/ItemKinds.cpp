/*
 * Predicates over an inventory entry or an item row, and the text that describes an item. The
 * entry tests check the row or rune pointer before reading it, so an entry lacking it answers
 * false.
 */
#include "cards/item/ItemKinds.h"

#include <cstdint>

#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Item_Amplify_SubOp.h"
#include "data/item/DataItem_Item_Convert_SubOp.h"
#include "data/rows/ItemRows.h"

bool IsItemType(const InventoryData& entry, _tagITEMTYPE type) {
  return entry.itemBaseData && entry.itemBaseData->excelData.type == static_cast<std::int32_t>(type);
}

bool IsLockedRune(const InventoryData& entry) { return entry.sRuneData && entry.sRuneData->RuneLock > 0; }

bool IsListedItem(const InventoryData& entry) {
  // The comparison is strict: SILVER itself and the ids below it are not listed, even when there
  // is some of them.
  return entry.Amount > 0 && entry.itemBaseData &&
         entry.itemBaseData->excelData.index > static_cast<std::int32_t>(_tagITEMID::SILVER);
}

bool IsWorkStone(const InventoryData& entry) {
  if (!IsListedItem(entry) || !IsItemType(entry, _tagITEMTYPE::NORMAL)) return false;
  // IsListedItem above has ruled out a null row, so that test has to stay ahead of this reference.
  const stDataItem_Item& item = entry.itemBaseData->excelData;
  return item.setIndex > 0 && item.system_efx_param[1] > 0 && IsRuneStone(item);
}

bool IsStaminaItem(const stDataItem_Item& item) {
  return item.system_efx == "Cash_resource" && item.system_efx_param[2] == static_cast<std::int32_t>(_tagITEMID::AP);
}

std::string StoneRangeText(const stDataItem_Item& item) {
  const std::int32_t option = item.system_efx_param[1], level = item.system_efx_param[2];
  if (item.system_efx == "Cash_rune_amplify")
    return DataItem_Item_Amplify_SubOp::Instance()->GetSubOpDesc(option, level);
  if (item.system_efx == "Cash_rune_convert")
    return DataItem_Item_Convert_SubOp::Instance()->GetSubOpDesc(option, level);
  return {};
}

std::string ItemDescription(const stDataItem_Item& item) {
  // An empty range is the signal that the item is no such stone, or that its table had no text,
  // and the row's own text is used.
  const std::string range = StoneRangeText(item);
  return range.empty() ? item.desc : range;
}
