/*
 * Compares the heroes the player holds with the materials of mix recipes. Each question scans
 * UserData::dHeroDatas afresh, so an answer holds only until the heroes change.
 */
#include "cards/rules/HeroMixRules.h"

#include <algorithm>

#include "data/general/DataMain_HeroMix.h"
#include "net/records/Heroes.h"
#include "net/session/UserData.h"

namespace HeroMixRules {
bool Owns(std::int32_t heroID) {
  return std::ranges::any_of(NetworkModule::UserData::dHeroDatas->Datas,
                             [=](const auto& entry) { return entry.second->HeroID == heroID; });
}

std::int32_t CountOwned(std::int32_t group, std::int32_t slot) {
  std::int32_t count = 0;
  for (const auto& place : DataMain_HeroMix::Instance()->MaterialsOf(group, slot))
    count += Owns(place->excelData.mix_material);
  return count;
}

std::int32_t CountUsable(std::int32_t group, std::int32_t slot) {
  std::int32_t count = 0;
  for (const auto& place : DataMain_HeroMix::Instance()->MaterialsOf(group, slot))
    count += std::ranges::any_of(NetworkModule::UserData::dHeroDatas->Datas, [&](const auto& entry) {
      // GetPossibleHeroMix is asked with the star grade this place needs, so one hero can fit one
      // place and fail another.
      return entry.second->HeroID == place->excelData.mix_material &&
             entry.second->GetPossibleHeroMix(place->excelData.mix_need_star);
    });
  return count;
}

bool CheckPossibleMix() {
  DataMain_HeroMix& recipes = *DataMain_HeroMix::Instance();
  // A recipe is ready only when its count reaches DataMain_HeroMix::materials; one place short is
  // not enough. Slots start at 1, and a slot without a recipe is skipped first.
  for (const std::int32_t group : recipes.Groups())
    for (std::int32_t slot = 1; slot <= DataMain_HeroMix::mixes; ++slot)
      if (recipes.Place(group, slot) && CountUsable(group, slot) == DataMain_HeroMix::materials) return true;
  return false;
}
}  // namespace HeroMixRules
