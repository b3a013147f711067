#pragma once

#include "data/rows/StageRows.h"
#include "data/table/DesignTable.h"

/// Lists of arena opponents, as the server draws them.
class DataStage_Arena_Enemy_Select : public DesignTable<DataStage_Arena_Enemy_Select, stResData_Arena_Enemy_Select,
                                                        RowKey<&stResData_Arena_Enemy_Select::List_Index>> {};
