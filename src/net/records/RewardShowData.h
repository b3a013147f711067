#pragma once

#include "net/records/Heroes.h"
#include "net/records/Inventory.h"

/// What the popup "KxGamePopup_GetRune" shows: one reward.
struct RewardShowData {
  Ptr<InventoryData> sInventoryData;
  Ptr<HeroData> sHeroData;  // for heroes, whose entry above is their ticket
  std::string sGetMessage;  // the title
  std::int32_t nFirstItem = 0, nLongEffect = 0, bSkipHeroReward = 0;
  bool isAutoClose = false;
};
