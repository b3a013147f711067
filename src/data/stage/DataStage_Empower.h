#pragma once

#include <vector>

#include "data/hero/SkillTypes.h"
#include "data/rows/StageRows.h"
#include "data/table/DesignTable.h"

struct DataStage_EmpowerRow : TableRow<stResData_Empower> {
  std::vector<stCheckSystemEffect> listSystemEffect;
  void Init_Editor_LoadRow();
};

/// Cards that give everybody in a battle up to four effects.
///
/// The text of a description takes their numbers: {10} … {16} of the first effect its two condition values, chance,
/// turns and three values, {20} … {30} … {40} … of the others.
class DataStage_Empower
    : public DesignTable<DataStage_Empower, DataStage_EmpowerRow, RowKey<&stResData_Empower::index>> {};
