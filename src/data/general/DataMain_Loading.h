#pragma once

#include "data/resources/ResManagerMessage.h"
#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

struct DataMain_LoadingRow : TableRow<stResData_Loading> {
  void Init_Editor_LoadRow() {
    ReadText(excelData.LoadingSkill);
    ReadText(excelData.LoadingSpeech);
  }
};

/// Heroes who say something while a battle loads, by the mode of the game; 10 is the arena.
class DataMain_Loading
    : public DesignTable<DataMain_Loading, DataMain_LoadingRow,
                         RowKey<&stResData_Loading::mode, &stResData_Loading::index>, TableBase::OnLanguage::Reload> {
 public:
  /// One by its probability, of 10000. What the rows leave over falls to the first; none for an unknown mode.
  Row GetRandomResource(std::int32_t nMode);
};
