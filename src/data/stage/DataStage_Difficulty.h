/*
 * Keeps beside each raw difficulty row its two text colours as Color and its mode as AreaModeType,
 * worked out once on loading so that readers needn't parse them.
 */
#pragma once

#include "data/rows/StageRows.h"
#include "data/stage/StageTypes.h"
#include "data/table/DesignTable.h"
#include "engine/base/Math.h"

struct DataStage_DifficultyRow : TableRow<stResData_Difficulty> {
  Color cDifficulty_textcolor, cWorldmap_textcolor;
  AreaModeType eDifficultyModeType{};
  void Init_Editor_LoadRow();
};

/// Levels of difficulty of the story and of the dungeons.
class DataStage_Difficulty
    : public DesignTable<DataStage_Difficulty, DataStage_DifficultyRow, RowKey<&stResData_Difficulty::difficulty_index>,
                         TableBase::OnLanguage::Reload> {};
