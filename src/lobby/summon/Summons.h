#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/quest/DataQuest_Achievement.h"
#include "engine/base/Value.h"

struct GMEventData;
struct HeroShowData;
struct stResData_DrawStructure;

/// What the summon screen and its popups agree on.
namespace Summons {
inline constexpr std::int32_t spiritSummon = 9, tenDraws = 10;

bool IsPickUp(const stResData_DrawStructure& summon);
Ptr<GMEventData> PickUpEvent(std::int32_t summonID);  // none unless it runs
std::string PeriodOf(const GMEventData& event);
bool IsPaidByPassScroll(std::int32_t summonID);  // ten draws of it are
/// The heroes of a rate type as cards show them, those with most stars first.
std::vector<Ptr<HeroShowData>> LineUp(std::int32_t rateType);
/// Shows who may come of a reward.
void PreviewReward(std::int32_t itemID, std::int32_t rateType);

struct GemMileage {
  std::int32_t count = 0, flow = 0;
};
GemMileage ReadGemMileage(std::int32_t flowWithoutRecord);
DataQuest_Achievement::Row GemMileageStep(std::int32_t flow);  // from 1; none beyond the last
}  // namespace Summons
