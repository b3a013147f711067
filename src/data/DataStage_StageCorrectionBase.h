#pragma once

#include "data/DesignTable.h"
#include "data/rows/StageRows.h"

/// How strong the monsters and the boss of a stage are, in percent.
class DataStage_StageCorrectionBase : public DesignTable<DataStage_StageCorrectionBase, stResData_Stagecorrection,
                                                         RowKey<&stResData_Stagecorrection::Index>> {};
