#pragma once

#include "core/Helpers.h"
#include "data/rows/OldItemRows.h"
#include "data/table/DesignTable.h"

enum class eRewardItemType : std::int32_t {
  None = 0,
  Ruby = 1,
  Gold = 2,
  Heart = 3,
};
std::span<const EnumName<eRewardItemType>> EnumNames(eRewardItemType);

struct ItemData_PushRewardRow : TableRow<stResData_PushReward> {
  eRewardItemType rewardItemType = eRewardItemType::None;
  void Init_Editor_LoadRow();
};

/// Rewards of an older game for those who follow a notice on the device.
class ItemData_PushReward
    : public DesignTable<ItemData_PushReward, ItemData_PushRewardRow, RowKey<&stResData_PushReward::ID>> {
 public:
  using eRewardItemType = ::eRewardItemType;
  /// By place in the file, from 0 on.
  Row GetValue(std::int32_t nRand);
};
