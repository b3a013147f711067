/*
 * Answers questions about a tower's floors for one month. The three public methods each hand
 * FindFloor a test, and it walks the area's floors from the lowest index up and stops at the first
 * that passes. The area must not be null, since it is read unchecked.
 */
#include "data/stage/DataStage_Tower_Floor.h"

#include "data/stage/DataStage_AreaBase.h"

/// The first floor of the area that passes; `test` gets it and its stage of the month.
template <class Test>
DataStage_Tower_Floor::Row DataStage_Tower_Floor::FindFloor(const Area& sAreaBase, std::int32_t nMonth,
                                                            const Test& test) {
  // The month indexes the lists of 0 to 11 below, so others end here.
  if (nMonth < 0 || nMonth > 11) return {};
  const stResData_Area& area = sAreaBase->excelData;
  // With start_stage 100 and a volume of 3, rows 101, 102 and 103 are tried; a missing row is
  // skipped.
  for (std::int32_t floor = 1; floor <= area.start_stage_vol; ++floor) {
    const Row row = GetResource(area.start_stage + floor);
    if (row && test(row->excelData, row->listStageMonsterInfo[nMonth])) return row;
  }
  return {};
}

DataStage_Tower_Floor::Row DataStage_Tower_Floor::GetResourceByStage(const Area& sAreaBase, std::int32_t nMonth,
                                                                     std::int32_t stageIndex) {
  return FindFloor(sAreaBase, nMonth, [&](const auto&, std::int32_t stage) { return stage == stageIndex; });
}

bool DataStage_Tower_Floor::CheckRetryTowerMode(const Area& sAreaBase, std::int32_t nMonth, std::int32_t stageIndex,
                                                std::int32_t nClearFloor) {
  // Both conditions sit in the test, so a match on too high a floor doesn't end the search.
  return FindFloor(sAreaBase, nMonth, [&](const auto& row, std::int32_t stage) {
           return stage == stageIndex && row.floor < nClearFloor;
         }) != nullptr;
}

std::int32_t DataStage_Tower_Floor::GetNextTowerStageIndex(const Area& sAreaBase, std::int32_t nMonth,
                                                           std::int32_t nClearFloor) {
  const Row row =
      FindFloor(sAreaBase, nMonth, [&](const auto& floor, std::int32_t) { return floor.floor == nClearFloor; });
  return row ? row->listStageMonsterInfo[nMonth] : 0;
}
