#pragma once

#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"

/// Runes with fixed options, as the server gives them out.
class DataItem_Rune_spec
    : public DesignTable<DataItem_Rune_spec, stDataItem_Rune_spec, RowKey<&stDataItem_Rune_spec::index>> {};
