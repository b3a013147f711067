/*
 * Finds hero ids by walking the data tables. ForQuest splits a quest's effects and strengths into
 * parallel lists and takes a book hero as soon as one of his skills passes the caller's test for
 * one pair. The two tests differ in the slots they search and in whether the target's side
 * matters. OfGroup reads the members of a collection group directly. An unknown quest, or lists of
 * unequal length, give an empty result.
 */
#include "heroes/pick/HeroGuide.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "cards/hero/HeroListTypes.h"
#include "core/log/Log.h"
#include "data/general/DataMain_Collection.h"
#include "data/general/DataMain_SystemEffect.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/rows/HeroRows.h"
#include "engine/base/Format.h"

using UtilFunction::LogError;

namespace HeroGuide {
namespace {
/// The column hero_guide_type of an effect.
enum class Side : std::int32_t { Any = 0, Friends = 1, Foes = 2 };

// Target 0 leaves the side to the skill type: 1 and 3 count as friends, 0 and 2 as foes. Other
// targets go by their number alone, so 13 is a friend and 22 a foe whatever the type. A side
// outside the enum suits nothing.
bool IsOnSide(Side side, std::int32_t target, std::int32_t skillType) {
  const auto within = [=](std::int32_t first, std::int32_t last) { return target >= first && target <= last; };
  switch (side) {
    case Side::Any: return true;
    case Side::Friends:
      return target == 0 ? skillType == 1 || skillType == 3
                         : within(1, 6) || within(12, 14) || within(101, 102) || within(200, 205);
    case Side::Foes:
      return target == 0 ? skillType == 0 || skillType == 2 : target == 11 || within(21, 23) || target == 103;
  }
  return false;
}

// A wanted 0 accepts any strength; a negative one matches nothing, not even an equal number.
bool HasStrength(std::int32_t wanted, std::int32_t given) { return wanted == 0 || (wanted > 0 && wanted == given); }
}  // namespace

bool ReachesRightSide(std::string_view effect, std::int32_t strength, const stResData_SkillBase& skill) {
  for (int n = skill.sub_act_system_efx.first; n <= skill.sub_act_system_efx.last; ++n) {
    std::string name = skill.sub_act_system_efx[n];
    std::int32_t given = skill.sub_act_system_efx_param1[n];
    if (name.size() > 3 && name.starts_with("Cnd")) {  // its first value is the effect that it leads to
      // The parameter of a condition is an id, so it is used for the lookup and 0 is left as the
      // strength. A wanted strength above 0 thus never matches an effect reached through a
      // condition.
      const auto led = DataMain_SystemEffect::Instance()->GetResource(std::exchange(given, 0));
      name = led ? led->excelData.system_effect : "";
    }
    const auto row =
        name == effect && HasStrength(strength, given) ? DataMain_SystemEffect::Instance()->GetResource(name) : nullptr;
    if (row && IsOnSide(static_cast<Side>(row->excelData.hero_guide_type), skill.sub_act_target[n], skill.skill_type))
      return true;
  }
  return false;
}

// The first of the three slots with the effect decides: if its strength differs, a later slot with
// the same effect isn't tried.
bool CheckSkill(std::string_view effect, std::int32_t strength, const stResData_SkillBase& skill) {
  for (int n = 1; skill.is_passive < 1 && !effect.empty() && n <= 3; ++n)
    if (skill.sub_act_system_efx[n] == effect) return HasStrength(strength, skill.sub_act_system_efx_param1[n]);
  return false;
}

std::vector<std::int32_t> ForQuest(std::int32_t questIndex, SkillTest test, bool needsStrength) {
  const auto quest = DataQuest_Achievement::Instance()->GetResource(questIndex);
  if (!quest) return {};
  const std::vector<std::string_view> effects = Split(quest->excelData.hero_guide_system_efx, ';');
  std::vector<std::string_view> strengths = Split(quest->excelData.hero_guide_system_efx_param1, ';');
  // An empty strength column becomes a "0" for each effect, which means any strength and makes the
  // lengths agree below. With needsStrength the column is left as split.
  if (!needsStrength && quest->excelData.hero_guide_system_efx_param1.empty()) strengths.assign(effects.size(), "0");
  if (effects.size() != strengths.size()) {
    LogError(Format("[DrawContent] Invalid efx length. aSystemEfx length : {0},  aSystemEfxParam length : {1}",
                    effects.size(), strengths.size()));
    return {};
  }

  const auto suits = [&](std::int32_t skillID) {
    const auto skill = DataHero_SkillBase::Instance()->GetResource(skillID);
    // A leader skill fails before its first pair. A pair that fails doesn't end the search, since
    // one suitable effect is enough.
    for (std::size_t i = 0; skill && skill->excelData.leaderskill < 1 && i < effects.size(); ++i)
      if (std::int32_t strength = 0;
          (ParseInt(strengths[i], strength) || !needsStrength) && test(effects[i], strength, skill->excelData))
        return true;
    return false;
  };
  std::vector<std::int32_t> heroes;
  for (const auto& [id, hero] : DataHero_HeroBase::Instance()->GetResEnumerator())
    if (id <= lastBookHeroID && hero->excelData.book != 0 && std::ranges::any_of(hero->listSkill, suits))
      heroes.push_back(id);
  return heroes;
}

std::vector<std::int32_t> OfGroup(std::int32_t groupName) {
  std::vector<std::int32_t> heroes;
  for (const auto& [id, row] : DataMain_Collection::Instance()->GetResEnumerator())
    if (row->excelData.CollectionGroupName == groupName) heroes.push_back(row->excelData.CollectionHeroID);
  return heroes;
}
}  // namespace HeroGuide
