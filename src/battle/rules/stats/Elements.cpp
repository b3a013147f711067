/*
 * Decides how an attacker's element stands to its target's and what kind of hit follows.
 * GetElementRelationType takes the plain relation of two elements and lets the attacker's states
 * override it. GetAttackStateType then uses a relation to choose tuning corrections and the order
 * of its rolls, and stops at the first roll that succeeds. Later kinds of hit therefore get what
 * the earlier ones leave over.
 */
#include <string>

#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"
#include "battle/rules/stats/Reckoning.h"

namespace {
// Water, fire and tree form a circle, while light and dark beat each other.
bool Beats(eHeroElement element, eHeroElement other) {
  using enum eHeroElement;
  return (element == WATER && other == FIRE) || (element == FIRE && other == TREE) ||
         (element == TREE && other == WATER) || (element == LIGHT && other == DARK) ||
         (element == DARK && other == LIGHT);
}

/// How the keys of tuning values end for a relation.
const char* KeyEnding(ElementRelationType relation) {
  return relation == ElementRelationType::ADVANTAGEOUS ? "strong"
         : relation == ElementRelationType::PENALTY    ? "weak"
                                                       : "neutral";
}
}  // namespace

ElementRelationType UtilFunction::GetCommonElementRelationType(eHeroElement eAttackElement,
                                                               eHeroElement sTargetElement) {
  if (Beats(eAttackElement, sTargetElement)) return ElementRelationType::ADVANTAGEOUS;
  // Reached once the attacker is known not to beat the target. That order matters for light and
  // dark, which are both ADVANTAGEOUS and never a PENALTY against each other. Equal elements give
  // DRAW.
  return Beats(sTargetElement, eAttackElement) ? ElementRelationType::PENALTY : ElementRelationType::DRAW;
}

ElementRelationType UtilFunction::GetElementRelationType(const InstantHero* sAttacker, const InstantHero* sTarget) {
  if (!sAttacker || !sTarget) return ElementRelationType::DRAW;
  // Comes before the elements are compared, so a breaker has the advantage even over an element
  // that beats its own.
  if (sAttacker->m_State_element_breaker > 0) return ElementRelationType::ADVANTAGEOUS;
  const auto relation = GetCommonElementRelationType(sAttacker->m_eHeroElement, sTarget->m_eHeroElement);
  // This state lifts a penalty to DRAW but leaves an advantage as it is.
  const bool isCancelled = relation == ElementRelationType::PENALTY && sAttacker->m_State_element_notweak > 0;
  return isCancelled ? ElementRelationType::DRAW : relation;
}

// Both players are dereferenced unchecked and must not be null, unlike in GetElementRelationType.
AttackStateType UtilFunction::GetAttackStateType(ElementRelationType eElementRelationType, const PlayerBase* sAttacker,
                                                 const PlayerBase* sOtherPlayer) {
  const InstantHero& stats = *sAttacker->m_sInstantHero;
  const bool isWeak = eElementRelationType == ElementRelationType::PENALTY;
  // Adds the tuning value for the relation to the rate and compares the sum with a roll drawn from
  // the other player. With a rate of 15 and a correction of 10 the chance is 25; a roll of 25
  // still succeeds and 26 fails.
  const auto succeeds = [&](_tagRT kind, std::int32_t rate, const char* correctionKey, const char* trace) {
    const std::int32_t chance =
        Sum(rate, DataMain_Config::GetConfigInt(std::string(correctionKey) + KeyEnding(eElementRelationType)));
    const std::int32_t roll = sOtherPlayer->GetRandomSeed(kind);
    TraceDamage(trace, eElementRelationType, chance, roll);
    return chance >= roll;
  };
  const auto glances = [&] {
    return succeeds(_tagRT::Glancing, stats.GetGlancingRate(), "c_glancing_correction_att_",
                    "Damage Flow 0 - 1 ElementRelationType {0} GlancingRate {1} random {2}");
  };

  // At a disadvantage glancing comes first, and only then do passives add to the critical rate.
  if (isWeak && glances()) return AttackStateType::Glancing;
  if (succeeds(_tagRT::Critical, isWeak ? stats.GetCriticalRate(sAttacker, sOtherPlayer) : stats.GetCriticalRate(),
               "c_cri_rate_correction_att_", "Damage Flow 0 - 1 ElementRelationType {0} CriticalRate {1} random {2}"))
    return AttackStateType::Critical;
  // Without a disadvantage glancing is tried after critical, so a critical hit can't be lost to
  // it.
  if (!isWeak && glances()) return AttackStateType::Glancing;
  const bool smashes = succeeds(_tagRT::Smashing, stats.GetSmashingRate(), "c_smashing_correction_att_",
                                isWeak ? "Damage Flow 0 - 1 ElementRelationType {0} SmashingRate {1}  random {2}"
                                       : "Damage Flow 0 - 1 ElementRelationType {0} SmashingRate {1} random {2}");
  return smashes ? AttackStateType::Smashing : AttackStateType::Normal;
}
