#pragma once

#include <cstdint>

#include "cards/item/ItemCardList.h"

/// What a grade of a raid can give: one card for all runes of a star and set, one for each family of stones. With any
/// other kind of list it shows that tab of the inventory.
///
///   <Copy of="RewardItemList" name="m_Rewards" itemListType="6"/>
class RewardItemList : public ItemCardList {
 public:
  void ShowCell(Object* cell, std::int32_t cellIndex) override;
  void Describe(Fields& f) override;

  std::int32_t nBossRewardIdx = 0, nBossRewardType = 0;

 protected:
  void Collect() override;
  void Sort() override;

 private:
  void AddBossRewards();
  void SortByKind();
};
