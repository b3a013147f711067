#pragma once

#include <cstdint>
#include <string>

#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

/// Player levels, 1 to N: the experience each begins at, action points, places for training.
class DataMain_PlayerLv
    : public DesignTable<DataMain_PlayerLv, stResData_PlayerLv, RowKey<&stResData_PlayerLv::Level>> {
 public:
  /// The level that a total of experience has reached; none for a negative one.
  Row GetResourceByPlayerExp(std::int32_t nPlayerExp);
  /// Its number, 1 when there is none.
  std::int32_t GetPlayerExpLevel(std::int32_t nPlayerExp);
  /// How far a total of experience is on its way to the next level.
  struct Progress {
    std::int32_t level = 0, gained = 0;
    std::int32_t needed = 0;  // 0: there is no further level
    float Part() const { return needed > 0 ? static_cast<float>(gained) / static_cast<float>(needed) : 1; }
    std::string Text() const;  // "120/400"; "Max"
  };
  Progress GetProgress(std::int32_t nPlayerExp);
  /// The level at which a place for training opens; 0: there is no such place.
  std::int32_t GetHeroTrainningOpenSlotLevel(std::int32_t nSlotNum);
};
