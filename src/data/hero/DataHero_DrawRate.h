/*
 * Keys summon rates by type and reward group together. GetResources therefore scans the whole
 * table to gather one type, and gives an empty vector for a type without rows.
 */
#pragma once

#include <vector>

#include "data/rows/HeroRows.h"
#include "data/table/DesignTable.h"

/// How likely each reward group of a summon is.
class DataHero_DrawRate
    : public DesignTable<DataHero_DrawRate, stResData_DrawRate,
                         TextKey<"{0:D3}_{1:D3}", &stResData_DrawRate::Type, &stResData_DrawRate::reward_group>> {
 public:
  std::vector<Row> GetResources(std::int32_t Type) {
    std::vector<Row> rows;
    for (const auto& [key, row] : GetResEnumerator())
      if (row->excelData.Type == Type) rows.push_back(row);
    return rows;
  }
};
