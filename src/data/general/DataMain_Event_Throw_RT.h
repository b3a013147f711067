#pragma once

#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

/// The dice of the snowball event: 200 rows of throws.
class DataMain_Event_Throw_RT
    : public DesignTable<DataMain_Event_Throw_RT, stResData_Event_Throw_RT, RowKey<&stResData_Event_Throw_RT::Index>> {
};
