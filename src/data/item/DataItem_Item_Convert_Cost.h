#pragma once

#include "data/item/RuneWork.h"
#include "data/rows/ItemRows.h"

/// What converting an option of a rune costs.
class DataItem_Item_Convert_Cost : public RuneWorkCost<DataItem_Item_Convert_Cost, stDataItem_Item_Convert_Cost> {};
