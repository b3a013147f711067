#pragma once

#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

/// Star grades: level range, growth, prices.
class DataMain_Grade : public DesignTable<DataMain_Grade, stResData_Grade, RowKey<&stResData_Grade::Grade>> {};
