#pragma once

#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"

struct DataItem_Item_Upgrade_OpRow : TableRow<stDataItem_Item_Upgrade_Op> {
  Numbered<std::int32_t, 0, 15> listLevel;  // by rune level
  void Init_Editor_LoadRow() { listLevel = excelData.level; }
};

/// Values of the main options of runes.
class DataItem_Item_Upgrade_Op : public DesignTable<DataItem_Item_Upgrade_Op, DataItem_Item_Upgrade_OpRow,
                                                    RowKey<&stDataItem_Item_Upgrade_Op::set_index>> {};
