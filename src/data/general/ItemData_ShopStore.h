#pragma once

#include <limits>
#include <string_view>

#include "core/Helpers.h"
#include "core/time/DateTime.h"
#include "data/rows/OldItemRows.h"
#include "data/table/DesignTable.h"

enum class eShopBuyType : std::int32_t {
  None = 0,
  AdMob = 1,
  Ruby = 2,
  InApp = 3,
};
std::span<const EnumName<eShopBuyType>> EnumNames(eShopBuyType);

enum class eShopItemType : std::int32_t {
  None = 0,
  Heart = 1,
  Gold = 2,
  Ruby = 3,
};
std::span<const EnumName<eShopItemType>> EnumNames(eShopItemType);

struct ItemData_ShopStoreRow : TableRow<stResData_ShopStore> {
  eShopBuyType buyType = eShopBuyType::None;
  eShopItemType itemType = eShopItemType::None;
  DateTime fromDate, toDate;  // on sale between them; always, when they are no dates
  void Init_Editor_LoadRow();
};

/// Products of an older game.
class ItemData_ShopStore
    : public DesignTable<ItemData_ShopStore, ItemData_ShopStoreRow, RowKey<&stResData_ShopStore::StoreID>> {
 public:
  using eShopBuyType = ::eShopBuyType;
  using eShopItemType = ::eShopItemType;
  /// By its number in the device's store.
  Row GetProduct(std::string_view productId);
};
