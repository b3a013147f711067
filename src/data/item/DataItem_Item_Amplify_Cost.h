#pragma once

#include "data/item/RuneWork.h"
#include "data/rows/ItemRows.h"

/// What amplifying an option of a rune costs.
class DataItem_Item_Amplify_Cost : public RuneWorkCost<DataItem_Item_Amplify_Cost, stDataItem_Item_Amplify_Cost> {};
