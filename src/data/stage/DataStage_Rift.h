#pragma once

#include "data/rows/StageRows.h"
#include "data/table/DesignTable.h"

/// Rifts that can open in an area: GetResource(number within the area, area).
class DataStage_Rift
    : public DesignTable<DataStage_Rift, stResData_Rift,
                         TextKey<"{0:D2}_{1:D5}", &stResData_Rift::rift_num, &stResData_Rift::area_index>> {};
