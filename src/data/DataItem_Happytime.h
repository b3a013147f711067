#pragma once

#include "data/DesignTable.h"
#include "data/rows/ItemRows.h"

/// Gifts of the happy hour.
class DataItem_Happytime
    : public DesignTable<DataItem_Happytime, stDataItem_Happytime, RowKey<&stDataItem_Happytime::happytime_id>> {};
