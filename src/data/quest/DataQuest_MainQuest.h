#pragma once

#include <algorithm>

#include "data/rows/QuestRows.h"
#include "data/table/DesignTable.h"

/// The main quest by act and step: up to six quests that make a step, and its reward.
class DataQuest_MainQuest
    : public DesignTable<DataQuest_MainQuest, stDataQuest_MainQuest,
                         TextKey<"{0:D3}_{1:D3}", &stDataQuest_MainQuest::Act, &stDataQuest_MainQuest::Step>> {
 public:
  /// 0 until the table is in use.
  std::int32_t GetLastAct() const { return nLastAct; }

 private:
  void OnClear() override { nLastAct = 0; }
  void OnRow(const Row& row) override { nLastAct = std::max(nLastAct, row->excelData.Act); }
  std::int32_t nLastAct = 0;
};
