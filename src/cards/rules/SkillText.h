#pragma once

#include <string>

#include "data/hero/DataHero_SkillBase.h"

namespace UtilFunction {
/// What a skill does (bSkillDesc), or what its second to fifth (bLevelupSkillDesc5) or sixth to tenth level
/// (bLevelupSkillDesc10) change. The row is the level that the hero has.
std::string ShowInfo_SkillDesc(const DataHero_SkillBase::Row& skillData, bool bSkillDesc, bool bLevelupSkillDesc5,
                               bool bLevelupSkillDesc10);
/// What the levels after `bLevel` up to `aLevel` add, a line each. The id is that of any level of the skill.
std::string GetSkillUpDesc(std::int32_t bLevel, std::int32_t aLevel, std::int32_t skillId);
std::string GetSimpleSkillUpDesc(std::int32_t targetLevel, std::int32_t skillId);  // one level
}  // namespace UtilFunction
