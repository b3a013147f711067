#pragma once

#include <vector>

#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"

struct DataItem_Item_Upgrade_SubOp_BanRow : TableRow<stDataItem_Item_Upgrade_SubOp_Ban> {
  std::vector<std::int32_t> listBanOption;  // none to four
  void Init_Editor_LoadRow() {
    for (const std::int32_t option : excelData.banned_option)
      if (option > 0) listBanOption.push_back(option);
  }
};

/// Sub-options that the runes of a slot can't have.
class DataItem_Item_Upgrade_SubOp_Ban
    : public DesignTable<DataItem_Item_Upgrade_SubOp_Ban, DataItem_Item_Upgrade_SubOp_BanRow,
                         RowKey<&stDataItem_Item_Upgrade_SubOp_Ban::item_slot>> {};
