#pragma once

#include "data/DesignTable.h"
#include "data/rows/MainRows.h"

/// Player levels, 1 to N: the experience each begins at, action points, places for training.
class DataMain_PlayerLv
    : public DesignTable<DataMain_PlayerLv, stResData_PlayerLv, RowKey<&stResData_PlayerLv::Level>> {
 public:
  /// The level that a total of experience has reached; none for a negative one.
  Row GetResourceByPlayerExp(std::int32_t nPlayerExp);
  /// Its number, 1 when there is none.
  std::int32_t GetPlayerExpLevel(std::int32_t nPlayerExp);
  /// The level at which a place for training opens; 0: there is no such place.
  std::int32_t GetHeroTrainningOpenSlotLevel(std::int32_t nSlotNum);
};
