#pragma once

#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

/// Recipes that join heroes into another one: the material of each slot.
class DataMain_HeroMix
    : public DesignTable<DataMain_HeroMix, stResData_HeroMix,
                         TextKey<"{0}_{1}", &stResData_HeroMix::mix_group, &stResData_HeroMix::slot_number>,
                         TableBase::OnLanguage::Reload> {
 public:
  /// Places 1 to 5 of a group are the heroes that its mixes make; four places of materials follow for each.
  static constexpr std::int32_t mixes = 5, materials = 4;
  static std::int32_t GetStartSlot(std::int32_t slot);  // the place of a mix's first material; 0: no such mix
  static std::int32_t Fee(std::int32_t slot);           // silver
  Row Place(std::int32_t group, std::int32_t place);    // none without a message: most recipes leave places out
  std::vector<Row> MaterialsOf(std::int32_t group, std::int32_t slot);
  std::vector<std::int32_t> Groups();
};
