#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

struct stResData_SkillBase;

/// Which heroes of the book suit a quest or a request: their ids, each once.
namespace HeroGuide {
/// Whether a skill brings an effect; with a strength other than 0, at that strength.
using SkillTest = bool (*)(std::string_view effect, std::int32_t strength, const stResData_SkillBase& skill);
bool ReachesRightSide(std::string_view effect, std::int32_t strength,
                      const stResData_SkillBase& skill);  // also through a condition
bool CheckSkill(std::string_view effect, std::int32_t strength,
                const stResData_SkillBase& skill);  // as an active skill, on anybody

/// `needsStrength`: an effect without a number beside it is passed over.
std::vector<std::int32_t> ForQuest(std::int32_t questIndex, SkillTest test, bool needsStrength);
std::vector<std::int32_t> OfGroup(std::int32_t groupName);
}  // namespace HeroGuide
