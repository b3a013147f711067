#pragma once

#include "data/DesignTable.h"
#include "data/rows/StageRows.h"

/// Lists of arena opponents, as the server draws them.
class DataStage_Arena_Enemy_Select : public DesignTable<DataStage_Arena_Enemy_Select, stResData_Arena_Enemy_Select,
                                                        RowKey<&stResData_Arena_Enemy_Select::List_Index>> {};
