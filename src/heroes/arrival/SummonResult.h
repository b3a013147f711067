#pragma once

#include <cstdint>

#include "heroes/common/HeroScreens.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"

/// What a summon or a mix has brought. As a payload it is a list of these three, of which the last two may be missing.
struct SummonResult {
  Ptr<HeroDatas> heroes = Make<HeroDatas>();
  std::int32_t m_GachaID = -1;                 // a row of DataMain_DrawStructure; -1 after a mix
  Ptr<InventoryData> m_sMileageInventoryData;  // the reward for summoning often, if one was due

  SummonResult() = default;
  SummonResult(const Value& data, const Component* screen)
      : m_sMileageInventoryData(HeroScreens::Argument(data, 2).As<InventoryData>()) {
    if (const auto given = HeroScreens::RecordOf<HeroDatas>(data, screen)) heroes = given;
    if (const Value& summon = HeroScreens::Argument(data, 1); summon.IsNumber()) m_GachaID = summon.Int();
  }
  Value Payload() const { return Value::List{heroes, m_GachaID, m_sMileageInventoryData}; }
};
