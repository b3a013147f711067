#pragma once

#include <string>

#include "core/settings/UserVersion.h"
#include "data/resources/ResManagerMessage.h"
#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"

struct DataItem_shopRow : TableRow<stDataItem_shop> {
  void Init_Editor_LoadRow() {
    ReadText(excelData.name);
    ReadText(excelData.shop_desc);
    ReadText(excelData.home_short_text);
  }
};

/// What the shops sell, for items or for money.
class DataItem_shop
    : public DesignTable<DataItem_shop, DataItem_shopRow, RowKey<&stDataItem_shop::ID>, TableBase::OnLanguage::Reload> {
 public:
  /// The number of a product in the device's store; empty: there is no such product. The edition of the build counts,
  /// not the region that is played in.
  std::string GetProductID(std::int32_t ID) {
    const Row row = GetResource(ID);
    if (!row) return {};
    return UserVersion_jp::regionServer == "kr" ? row->excelData.productID_and_kr : row->excelData.productID_and_gl;
  }
};
