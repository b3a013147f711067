/*
 * Turns the numbered material columns of an awakening row into a list of the ones in use, so that
 * callers can loop over it without checking for gaps.
 */
#pragma once

#include <vector>

#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

struct stAwakenMat {
  std::int32_t material = 0;  // an item
  std::int32_t material_count = 0;
};

struct DataMain_AwakenRow : TableRow<stResData_Awaken> {
  std::int32_t awaken_silvercost = 0;
  std::vector<stAwakenMat> listMat;  // none to four
  void Init_Editor_LoadRow() {
    awaken_silvercost = excelData.awaken_silver;
    // Both the item and its count must be above 0. Items 11, 0, 12, 0 with counts 5, 0, 3, 0 give
    // {11, 5} and {12, 3}, so a position in the list need not match the column number.
    for (int n = 1; n <= 4; ++n)
      if (excelData.material[n] > 0 && excelData.material_count[n] > 0)
        listMat.push_back({excelData.material[n], excelData.material_count[n]});
  }
};

/// What the awakening of a hero takes.
class DataMain_Awaken : public DesignTable<DataMain_Awaken, DataMain_AwakenRow, RowKey<&stResData_Awaken::awakenid>> {
 public:
  using stAwakenMat = ::stAwakenMat;
};
