#pragma once

#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"

struct DataItem_Item_Upgrade_CostRow : TableRow<stDataItem_Item_Upgrade_Cost> {
  Numbered<std::int32_t, 0, 5> listCost;  // of a rune with one star, two, …
  void Init_Editor_LoadRow() { listCost = excelData.powerup_cost_star.FromZero(); }
};

/// What the step up to a rune level costs.
class DataItem_Item_Upgrade_Cost : public DesignTable<DataItem_Item_Upgrade_Cost, DataItem_Item_Upgrade_CostRow,
                                                      RowKey<&stDataItem_Item_Upgrade_Cost::item_level>> {};
