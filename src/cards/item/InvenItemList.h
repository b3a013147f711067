#pragma once

#include <cstdint>

#include "cards/item/ItemCardList.h"

struct InventoryData;

/// A tab of the inventory, or what a drop group, this week's guild dungeon or a grade of a raid can give.
///
///   <Copy of="InvenItemList" name="m_List" itemListType="2"/>
///
/// With tabScroll.rowTemplate="@TooltipItemRow" its cards have tooltips.
class InvenItemList : public ItemCardList {
 public:
  bool IsSkipFilterData(const InventoryData& entry) override;
  void Describe(Fields& f) override;

  std::int32_t nDropRewardGroup = 0;  // ITEM_DROP: the group; GUILD_REWARD: the stage
  std::int32_t nBossRewardIdx = 0, nBossRewardType = 0;
  std::int32_t efxCashRune = 0;  // above 0: only the stones for runes
  bool IsMultiCheck = false;     // for its owner: a sale is being put together

 protected:
  void Collect() override;
  void Sort() override;

 private:
  void AddGuildRewards();
};
