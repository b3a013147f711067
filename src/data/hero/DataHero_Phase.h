/*
 * Hands the name and condition text of a boss phase to ReadText on load. A key of 0 or less gives
 * null without a lookup in the base table.
 */
#pragma once

#include "data/resources/ResManagerMessage.h"
#include "data/rows/HeroRows.h"
#include "data/table/DesignTable.h"

struct DataHero_PhaseRow : TableRow<stResData_Phase> {
  void Init_Editor_LoadRow() {
    ReadText(excelData.name);
    ReadText(excelData.desc_condition);
  }
};

/// Phases of bosses that change during the fight.
class DataHero_Phase : public DesignTable<DataHero_Phase, DataHero_PhaseRow, RowKey<&stResData_Phase::phase_index>> {
 public:
  Row GetResource(std::int32_t nKeyNo) { return nKeyNo > 0 ? DesignTable::GetResource(nKeyNo) : nullptr; }
};
