#pragma once

#include "data/item/RuneWork.h"
#include "data/rows/ItemRows.h"

/// What amplifying gives an option of a rune.
class DataItem_Item_Amplify_SubOp : public RuneWorkSubOp<DataItem_Item_Amplify_SubOp, stDataItem_Item_Amplify_SubOp> {};
