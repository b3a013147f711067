#pragma once

#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

/// The dice of the battles: 200 rows of rolls from 1 to 100, so that a battle can be run again as it was.
class DataMain_RT : public DesignTable<DataMain_RT, stResData_RT, RowKey<&stResData_RT::Index>> {};
