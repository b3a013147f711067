#pragma once

#include <cstdint>
#include <vector>

struct HeroData;
struct RequestMissionData;

enum class _tagRequestMissionBonusType : std::int32_t { NONE, CLASS, HEROBOOK, HERO, HERO_EXP = 99 };

/// How a party is judged before it leaves; the outcome is the server's. All take missions that have their row.
namespace RequestRules {
std::int32_t FormulaLevel(const RequestMissionData& mission);
std::int32_t ConditionLevel(const RequestMissionData& mission);
/// What the hero adds to the chance of the big reward: 1 to 100 percent.
std::int32_t HeroValue(const RequestMissionData& mission, const HeroData& hero);
/// `listHeroCondition`: the classes or elements of the party that were counted so far.
bool checkMinimumCondition(const RequestMissionData& mission, const HeroData& hero,
                           std::vector<std::int32_t>& listHeroCondition);
}  // namespace RequestRules
