#pragma once

#include "net/records/Heroes.h"
#include "net/records/Inventory.h"

/// What the popup "KxGamePopup_GetRune" shows: one reward.
struct RewardShowData {
  Ptr<InventoryData> sInventoryData;
  Ptr<HeroData> sHeroData;  // for heroes, whose entry above is their ticket
  std::string sGetMessage;  // the title
  std::int32_t nFirstItem = 0, nLongEffect = 0, bSkipHeroReward = 1;
  bool isAutoClose = false;
};

/// What the last season brought.
struct SeasonRewardShowData {
  Ptr<InventoryData> sInventoryData1, sInventoryData2;  // none: there was no such reward
  std::int32_t nRank = 0;
};
/// For the popup "KxGamePopup_Arena_WeekReward".
struct ArenaWeekRewardShowData : SeasonRewardShowData {
  std::int32_t nArenaPoint = 0, nMatserGradeRatio = 0;
};
/// For the popup "KxGamePopup_TowerStageSeasonReward".
struct TowerSeasonRewardShowData : SeasonRewardShowData {
  std::int32_t nFloor = 0, nRatio = 0;
};
