#pragma once

#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"

/// Sub-options of runes: their texts, and their values by star.
class DataItem_Item_Upgrade_SubOp : public DesignTable<DataItem_Item_Upgrade_SubOp, stDataItem_Item_Upgrade_SubOp,
                                                       RowKey<&stDataItem_Item_Upgrade_SubOp::index>> {};
