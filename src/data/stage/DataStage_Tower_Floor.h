#pragma once

#include "data/rows/StageRows.h"
#include "data/table/DesignTable.h"

struct DataStage_AreaBaseRow;

struct DataStage_Tower_FloorRow : TableRow<stResData_Tower_Floor> {
  // By month of the season, 0 to 11
  Numbered<std::int32_t, 0, 11> listStageMonsterInfo;  // the stage played
  Numbered<std::int32_t, 0, 11> listStageEmpowerInfo;  // a group of DataStage_Empower_Group
  Numbered<std::int32_t, 0, 11> listStageRewarditemInfo, listStageRewardDrawInfo, listStageRewardDrawCountInfo;
  void Init_Editor_LoadRow() {
    listStageMonsterInfo = excelData.month.FromZero();
    listStageEmpowerInfo = excelData.month_empower.FromZero();
    listStageRewarditemInfo = excelData.reward_item.FromZero();
    listStageRewardDrawInfo = excelData.reward_draw.FromZero();
    listStageRewardDrawCountInfo = excelData.reward_draw_count.FromZero();
  }
};

/// Floors of the towers. An area of the tower spans the floors after its start_stage, start_stage_vol in number.
class DataStage_Tower_Floor
    : public DesignTable<DataStage_Tower_Floor, DataStage_Tower_FloorRow, RowKey<&stResData_Tower_Floor::index>> {
 public:
  using Area = Ptr<const DataStage_AreaBaseRow>;
  /// The floor on which a stage is played in that month, or none.
  Row GetResourceByStage(const Area& sAreaBase, std::int32_t nMonth, std::int32_t stageIndex);
  /// Whether it is played on a floor below nClearFloor.
  bool CheckRetryTowerMode(const Area& sAreaBase, std::int32_t nMonth, std::int32_t stageIndex,
                           std::int32_t nClearFloor);
  /// The stage of the floor with that number, or 0.
  std::int32_t GetNextTowerStageIndex(const Area& sAreaBase, std::int32_t nMonth, std::int32_t nClearFloor);

 private:
  template <class Test>
  Row FindFloor(const Area& sAreaBase, std::int32_t nMonth, const Test& test);
};
