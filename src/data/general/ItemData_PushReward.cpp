/*
 * Translates the reward type of a row from text to enum and hands out rows by their place instead
 * of their ID.
 */
#include "data/general/ItemData_PushReward.h"

#include "core/log/Log.h"
#include "engine/base/Log.h"

namespace {
constexpr EnumName<eRewardItemType> eRewardItemType_names[] = {
    {"None", eRewardItemType::None},
    {"Ruby", eRewardItemType::Ruby},
    {"Gold", eRewardItemType::Gold},
    {"Heart", eRewardItemType::Heart},
};
}  // namespace

std::span<const EnumName<eRewardItemType>> EnumNames(eRewardItemType) { return eRewardItemType_names; }

void ItemData_PushRewardRow::Init_Editor_LoadRow() {
  rewardItemType = UtilFunction::ToEnum(excelData.RewardItem_Type, eRewardItemType::None);
  // The row is only reported here, not refused, so users of it can meet None.
  if (rewardItemType == eRewardItemType::None)
    Log::Error(Format("*** Error Init_Editor_LoadRow ItemData_PushReward IndexKey={0} RewardItem_Type={1}",
                      excelData.ID, excelData.RewardItem_Type));
}

ItemData_PushReward::Row ItemData_PushReward::GetValue(std::int32_t nRand) {
  const int count = GetCount();
  // With 3 rows the places 0 to 2 are valid; 3 or -1 leads to the warning and an empty Row.
  if (nRand >= 0 && nRand < count) return DicResource.At(nRand).second;
  UtilFunction::LogWarning(Format("*** Error {0} GetValue [{1}] Count[{2}]", Name(), nRand, count));
  return {};
}
