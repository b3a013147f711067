#pragma once

#include "data/resources/ResManagerMessage.h"
#include "data/rows/StageRows.h"
#include "data/stage/StageTypes.h"
#include "data/table/DesignTable.h"

struct DataStage_AreaBaseRow : TableRow<stResData_Area> {
  AreaModeType eAreaModeType{};
  void Init_Editor_LoadRow() {
    ReadText(excelData.areaname);
    eAreaModeType = static_cast<AreaModeType>(excelData.mode);
  }
};

/// Areas: a mode of the game and a run of stages.
class DataStage_AreaBase : public DesignTable<DataStage_AreaBase, DataStage_AreaBaseRow,
                                              RowKey<&stResData_Area::area_index>, TableBase::OnLanguage::Reload> {
 public:
  using AreaModeType = ::AreaModeType;

  /// The stages of all areas of a mode.
  std::int32_t GetStageCount(AreaModeType eModeType) {
    std::int32_t count = 0;
    for (const auto& [index, row] : GetResEnumerator())
      if (row->eAreaModeType == eModeType) count += std::max(0, row->excelData.start_stage_vol);
    return count;
  }
};
