#pragma once

#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"

/// Boards of the bingo event: numbers, rewards of the twelve lines and of the cells.
class DataItem_event_Bingo
    : public DesignTable<DataItem_event_Bingo, stDataItem_event_Bingo, RowKey<&stDataItem_event_Bingo::Set_Index>> {};
