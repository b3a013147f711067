#pragma once

#include "data/rows/QuestRows.h"
#include "data/table/DesignTable.h"

/// Levels of challenge missions and the player levels they are for.
class DataQuest_Challenge_Mission : public DesignTable<DataQuest_Challenge_Mission, stDataQuest_Challenge_Mission,
                                                       RowKey<&stDataQuest_Challenge_Mission::challenge_mission_level>,
                                                       TableBase::OnLanguage::Reload> {
 public:
  Row GetResource(std::int32_t id) {
    Load();
    return id > 0 ? DesignTable::GetResource(id) : nullptr;
  }
  /// None without a message when no band holds the level.
  Row GetResourceByUserLevel(std::int32_t nLevel) {
    for (const auto& [level, row] : GetResEnumerator())
      if (nLevel >= row->excelData.challenge_mission_min && nLevel <= row->excelData.challenge_mission_max) return row;
    return {};
  }  // uncalled
};
