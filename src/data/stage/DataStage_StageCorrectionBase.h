#pragma once

#include "data/rows/StageRows.h"
#include "data/table/DesignTable.h"

/// How strong the monsters and the boss of a stage are, in percent.
class DataStage_StageCorrectionBase : public DesignTable<DataStage_StageCorrectionBase, stResData_Stagecorrection,
                                                         RowKey<&stResData_Stagecorrection::Index>> {};
