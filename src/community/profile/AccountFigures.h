#pragma once

#include <cstdint>

#include "data/quest/QuestCategory.h"

struct TowerStageData;

/// What is counted over the player's own account.
namespace AccountFigures {
struct Share {
  std::int32_t part = 0, whole = 0;
  float Rate() const { return whole > 0 ? static_cast<float>(part) / static_cast<float>(whole) : 0; }
};
Share CollectedHeroes();
Share ClearedStoryStages();

std::int32_t Counter(_tagQUESTCATEGORY category, std::int32_t whenMissing);
std::int32_t HeroesFromLevel(std::int32_t level);
std::int32_t SkillLevels();
std::int32_t Stars();                                  // of all modes
std::int32_t TowerFloor(const TowerStageData& tower);  // this month's; anybody's

struct Runes {
  std::int32_t ofLevel15 = 0, ofGrade6 = 0;
};
Runes CountRunes();  // worn and in the bag
}  // namespace AccountFigures
