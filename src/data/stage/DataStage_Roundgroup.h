#pragma once

#include <algorithm>
#include <string>

#include "data/rows/StageRows.h"
#include "data/table/DesignTable.h"

struct DataStage_RoundgroupRow : TableRow<stResData_Roundgroup> {
  static std::string KeyOf(std::int32_t nIndex, std::int32_t nRound) {
    return TableKeys::Compose("{0:D6}_{1:D2}", {nIndex, nRound});
  }
  std::string IndexKey() const { return KeyOf(excelData.roundgroup_Index, excelData.roundgroup_round); }
};

/// The rounds of stages: map, theme, music and monsters of each, by group and round from 1 on.
class DataStage_Roundgroup
    : public DesignTable<DataStage_Roundgroup, DataStage_RoundgroupRow, RowKey<&DataStage_RoundgroupRow::IndexKey>> {
 public:
  Row GetResource(std::int32_t nIndex, std::int32_t nRound) {
    return GetResource(DataStage_RoundgroupRow::KeyOf(nIndex, std::max(1, nRound)));
  }
  Row GetResource(std::string_view key) { return DesignTable::GetResource(key); }
};
