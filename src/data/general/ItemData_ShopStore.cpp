/*
 * Prepares shop rows while loading and finds a product by the number it has in the device's store.
 * Loading turns two texts into enums and two more into the dates between which the product is on
 * sale.
 */
#include "data/general/ItemData_ShopStore.h"

#include "core/log/Log.h"
#include "engine/base/Log.h"

namespace {
constexpr EnumName<eShopBuyType> eShopBuyType_names[] = {
    {"None", eShopBuyType::None},
    {"AdMob", eShopBuyType::AdMob},
    {"Ruby", eShopBuyType::Ruby},
    {"InApp", eShopBuyType::InApp},
};

// Ruby is 3 here but 2 in eShopBuyType, so the numbers of the two enums must not be mixed.
constexpr EnumName<eShopItemType> eShopItemType_names[] = {
    {"None", eShopItemType::None},
    {"Heart", eShopItemType::Heart},
    {"Gold", eShopItemType::Gold},
    {"Ruby", eShopItemType::Ruby},
};

DateTime DateIn(const std::string& text, const DateTime& otherwise) {
  std::int64_t seconds = 0;
  return ParseDate(text, seconds) ? DateTime(seconds) : otherwise;
}
}  // namespace

std::span<const EnumName<eShopBuyType>> EnumNames(eShopBuyType) { return eShopBuyType_names; }
std::span<const EnumName<eShopItemType>> EnumNames(eShopItemType) { return eShopItemType_names; }

void ItemData_ShopStoreRow::Init_Editor_LoadRow() {
  buyType = UtilFunction::ToEnum(excelData.Buy_Type, eShopBuyType::None);
  itemType = UtilFunction::ToEnum(excelData.Item_Type, eShopItemType::None);
  // Each end falls back by itself: a row with only a readable FromDate is on sale from then until
  // the last second of 9999.
  fromDate = DateIn(excelData.FromDate, DateTime(1, 1, 1));
  toDate = DateIn(excelData.ToDate, DateTime(9999, 12, 31, 23, 59, 59));
  // One unknown type is enough for the message; the other keeps its value.
  if (buyType == eShopBuyType::None || itemType == eShopItemType::None)
    Log::Error(Format("*** Error Init_Editor_LoadRow ItemData_ShopStore IndexKey={0} Buy_Type={1} Item_Type={2}",
                      excelData.StoreID, excelData.Buy_Type, excelData.Item_Type));
}

ItemData_ShopStore::Row ItemData_ShopStore::GetProduct(std::string_view productId) {
  // The table is keyed by StoreID, so a Product_ID has to be searched row by row. If two rows
  // share one, the first in the table's order is returned.
  for (const auto& [id, row] : GetResEnumerator())
    if (row->excelData.Product_ID == productId) return row;
  UtilFunction::LogWarning(Format("*** Error {0} GetProduct [{1}] Count[{2}]", Name(), productId, GetCount()));
  return {};
}
