#pragma once

#include "data/item/RuneWork.h"
#include "data/rows/ItemRows.h"

/// What converting gives an option of a rune.
class DataItem_Item_Convert_SubOp : public RuneWorkSubOp<DataItem_Item_Convert_SubOp, stDataItem_Item_Convert_SubOp> {};
