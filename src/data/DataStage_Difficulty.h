/*
 * Adds two text colours and an area mode type to each raw difficulty row; Init_Editor_LoadRow is
 * the row's load hook, and the table is keyed by difficulty_index and marked to reload with the
 * language.
 */
#pragma once

#include "data/DesignTable.h"
#include "data/StageTypes.h"
#include "data/rows/StageRows.h"
#include "engine/Math.h"

struct DataStage_DifficultyRow : TableRow<stResData_Difficulty> {
  Color cDifficulty_textcolor, cWorldmap_textcolor;
  AreaModeType eDifficultyModeType{};
  void Init_Editor_LoadRow();
};

/// Levels of difficulty of the story and of the dungeons.
class DataStage_Difficulty
    : public DesignTable<DataStage_Difficulty, DataStage_DifficultyRow, RowKey<&stResData_Difficulty::difficulty_index>,
                         TableBase::OnLanguage::Reload> {};
