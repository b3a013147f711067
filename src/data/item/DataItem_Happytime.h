#pragma once

#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"

/// Gifts of the happy hour.
class DataItem_Happytime
    : public DesignTable<DataItem_Happytime, stDataItem_Happytime, RowKey<&stDataItem_Happytime::happytime_id>> {};
