#pragma once

#include <string_view>

#include "data/rows/GuildRows.h"
#include "data/table/DesignTable.h"

/// Tuning values of the boss raid, one for each of its stages.
class DataRaid_RaidBoss_Config : public DesignTable<DataRaid_RaidBoss_Config, stDataRaid_RaidBoss_Config,
                                                    RowKey<&stDataRaid_RaidBoss_Config::raidboss_indexkey>> {
 public:
  /// Stages count from 0. A key or stage that doesn't exist gives 0.
  double GetResource(std::string_view nKeyNo, std::int32_t nStageNum) {
    const Row row = DesignTable::GetResource(nKeyNo);
    return row && nStageNum >= 0 && nStageNum < 5 ? row->excelData.raidboss_config[nStageNum + 1] : 0;
  }
};
