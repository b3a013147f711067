#pragma once

#include <array>

#include "data/rows/StageRows.h"
#include "data/table/DesignTable.h"

struct StageMonsterInfo {
  std::int32_t nIndex = 0;  // the monster, a hero of DataHero_HeroBase; 0: an empty place
  std::int32_t nRespawn_pos = 0;
  std::int32_t nAddStarGrade = 0, nAddLevel = 0;  // above those of the stage
};

struct DataStage_StageMonsterGroupBaseRow : TableRow<stResData_Monstergroup> {
  std::array<StageMonsterInfo, 6> listStageMonsterInfo;
  void Init_Editor_LoadRow() {
    for (int n = 1; n <= 6; ++n)
      listStageMonsterInfo[static_cast<std::size_t>(n - 1)] = {excelData.mon_id[n], excelData.mon_respawn_pos[n],
                                                               excelData.mon_grade[n], excelData.mon_lv[n]};
  }
};

/// The monsters of a round and where they stand.
class DataStage_StageMonsterGroupBase
    : public DesignTable<DataStage_StageMonsterGroupBase, DataStage_StageMonsterGroupBaseRow,
                         RowKey<&stResData_Monstergroup::group_index>> {};
