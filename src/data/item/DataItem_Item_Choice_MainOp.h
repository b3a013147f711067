#pragma once

#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"

/// Main options that the runes of a slot can have, as the server draws them: GetResource(slot, option).
class DataItem_Item_Choice_MainOp : public DesignTable<DataItem_Item_Choice_MainOp, stDataItem_Item_Choice_MainOp,
                                                       TextKey<"{0:D1}_{1}", &stDataItem_Item_Choice_MainOp::item_slot,
                                                               &stDataItem_Item_Choice_MainOp::main_option>> {};
