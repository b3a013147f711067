#pragma once

#include <algorithm>

#include "data/rows/QuestRows.h"
#include "data/table/DesignTable.h"

/// What stars collected in the arena earn.
class DataQuest_Arena_Star_Reward
    : public DesignTable<DataQuest_Arena_Star_Reward, stDataQuest_Arena_Star_Reward,
                         RowKey<&stDataQuest_Arena_Star_Reward::index>, TableBase::OnLanguage::Reload> {
 public:
  std::int32_t m_MaxRequire = 0;  // the most stars that a reward asks for; 0 until the table is in use

 private:
  void OnClear() override { m_MaxRequire = 0; }
  void OnRow(const Row& row) override { m_MaxRequire = std::max(m_MaxRequire, row->excelData.require); }
};
