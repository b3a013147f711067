#pragma once

#include "data/rows/StageRows.h"
#include "data/table/DesignTable.h"

/// Where the battle camera begins on a map and how far it may go. Row 0 is for maps without one.
class DataStage_Mapcamera
    : public DesignTable<DataStage_Mapcamera, stResData_Mapcamera, RowKey<&stResData_Mapcamera::map_id>> {};
