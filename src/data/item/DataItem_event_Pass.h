/*
 * Keeps the highest pass_level of the rows handed to OnRow; GetMaxLevel loads the table before it
 * reads that, and a table without rows gives 0.
 */
#pragma once

#include <algorithm>

#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"

/// Levels of the season pass.
class DataItem_event_Pass
    : public DesignTable<DataItem_event_Pass, stDataItem_event_Pass, RowKey<&stDataItem_event_Pass::pass_level>> {
 public:
  std::int32_t GetMaxLevel() {
    Load();
    return nMaxLevel;
  }

 private:
  void OnClear() override { nMaxLevel = 0; }
  void OnRow(const Row& row) override { nMaxLevel = std::max(nMaxLevel, row->excelData.pass_level); }
  std::int32_t nMaxLevel = 0;
};
