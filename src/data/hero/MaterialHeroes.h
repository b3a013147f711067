#pragma once

#include <cstdint>

#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"

/// Fairies: heroes that are there to be used up. Their first skill tells what they are good for.
enum class SkillFairy : std::int32_t { None = 0, Evolve = 1, Skill = 2, Exp = 3 };
SkillFairy SkillFairyOf(const DataHero_SkillBase::Row& sFirstSkill);
SkillFairy SkillFairyOf(const DataHero_HeroBase::Row& sHeroBase);

namespace UtilFunction {
/// Whether the hero is a fairy of one of the kinds asked for.
bool IsExceptionHero(const DataHero_HeroBase::Row& sHeroBase, bool bCheckEvolveHero, bool bCheckSkillHero,
                     bool bCheckExpHero);
bool IsExceptionHero(std::int32_t HeroID, bool bCheckEvolveHero, bool bCheckSkillHero, bool bCheckExpHero);
bool IsExpHero(std::int32_t HeroID);
/// The star grade of a monster, by its level.
std::int32_t GetMonsterGrade(std::int32_t nMonsterLevel);
}  // namespace UtilFunction
