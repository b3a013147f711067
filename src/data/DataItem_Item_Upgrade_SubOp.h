#pragma once

#include "data/DesignTable.h"
#include "data/rows/ItemRows.h"

/// Sub-options of runes: their texts, and their values by star.
class DataItem_Item_Upgrade_SubOp : public DesignTable<DataItem_Item_Upgrade_SubOp, stDataItem_Item_Upgrade_SubOp,
                                                       RowKey<&stDataItem_Item_Upgrade_SubOp::index>> {};
