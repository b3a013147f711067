#pragma once

#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"

/// What a draw of items can give: GetResource(draw, number).
class DataItem_Itemdraw
    : public DesignTable<DataItem_Itemdraw, stDataItem_Itemdraw,
                         TextKey<"{0:D5}_{1:D5}", &stDataItem_Itemdraw::Type, &stDataItem_Itemdraw::ID>> {};
