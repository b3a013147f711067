/*
 * Casts system effects: those a skill carries and those that passives set off at the start or end
 * of a turn or on death. SkillAddBuff and TurnSkillAddBuff share one path: find the effect's row,
 * check its condition, choose the targets, and let an EffectCast apply it in a given Manner. The
 * counts of successes and texts go by reference through a whole run of casts, so that names and
 * texts can be spaced out behind those before them. A unit of the player's team that used no skill
 * also takes its guard stance here at the end of its turn.
 */
#include <algorithm>

#include "battle/model/BattleView.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/rules/skills/EffectCast.h"
#include "battle/rules/skills/EffectTargets.h"
#include "battle/rules/stats/Reckoning.h"

namespace {
constexpr float triggeredVisualSpacing = 0.1f;
constexpr float turnEndTextDelay = 0.4f, turnEndNameDelay = 0.3f;
constexpr float nameBeforeText = 0.1f;

// Built by hand and not from a skill's row; the attack and defence values come from the
// configuration, and it is given a duration of one turn.
stCheckSystemEffect GuardStance() {
  stCheckSystemEffect guard;
  guard.sub_act_condition_id = SystemEffectConditionType::Pass;
  guard.sub_act_duration = 1;
  guard.sSystemEffect = Make<const stSystemEffect>(stSystemEffect{
      "State_guard", SystemEffectTargetType::Attacker, 1, DataMain_Config::GetConfigInt("c_State_guard_atk"),
      DataMain_Config::GetConfigInt("c_State_guard_def"), 0});
  return guard;
}

// Passives that come from items work without showing a name.
void NameTriggeredPassive(float delay, const PlayerBase& unit, const CSystemEffectConditionPassive& passive) {
  if (!passive.m_bIsItemPassive) Telling::PassiveName(delay, unit.m_UnitFixedFootPos + Telling::behind, passive);
}

void FirePassives(PlayerManager& units, PlayerBase& unit, const InstantHero::Passives& passives, float textDelay,
                  std::int32_t& successes, std::int32_t& texts) {
  for (const CSystemEffectConditionPassive& passive : passives)
    if (units.TurnSkillAddBuff(&unit, EffectCast::OfPassive(passive), textDelay, 0, successes, texts, false))
      NameTriggeredPassive(textDelay - nameBeforeText + Real(texts) * units.nSuccessBuffDelay, unit, passive);
}
}  // namespace

// True if the effect landed. A part of a raid's boss is refused as a target, so callers must pass
// the boss itself, as Resolution does.
bool PlayerManager::SkillAddBuff(std::int32_t nEffectIndex, PlayerBase* sAttackerUnit, PlayerBase* sTarget,
                                 InGameAttackTargetState& sTargetState, const stCheckSystemEffect& sCheckBuff,
                                 float nBuffDealy, float nBuffIconDealy, const SuccessFlags& bAddBuffSuccess,
                                 std::int32_t& nSuccessCount, std::int32_t& nDrawEffectTextCount, bool bIsRevenge,
                                 bool bisPassive) {
  if (!sAttackerUnit || !sTarget || sTarget->m_sInstantHero->m_bossRaidDummy) return false;
  const stSystemEffect& effect = *sCheckBuff.sSystemEffect;
  const auto row = DataMain_SystemEffect::Instance()->GetResource(effect.SystemEffectID);
  if (!row) return false;
  // Counted anew for each effect and before CheckRunBuff, which is given this state: an earlier
  // effect of the same skill may have added or removed a buff.
  sTargetState.nCurrentBuffCount = sTarget->m_sInstantHero->m_SystemEffects.BuffCount(SystemEffectBuffType::BUFF);
  sTargetState.nCurrentDeBuffCount = sTarget->m_sInstantHero->m_SystemEffects.BuffCount(SystemEffectBuffType::DEBUFF);
  // A dead target stops only effects aimed at the target itself. Those for other target types go
  // on, so a killing blow can still bring the attacker its buff.
  if (effect.eSystemEffectTarget == SystemEffectTargetType::Target && sTargetState.bDead) return false;
  if (!CheckRunBuff(nEffectIndex, sCheckBuff, sAttackerUnit, sTarget, sTargetState, bAddBuffSuccess, bisPassive))
    return false;

  // The index picks the resistance roll, so each effect of a skill has its own: effect 0 takes
  // Skill_Resistance1, effect 2 the value two above it.
  const EffectCast::Manner manner{.isOfSkill = true,
                                  .resistanceRoll = _tagRT::Skill_Resistance1 + nEffectIndex,
                                  .lastsLongerOn = m_sCurrentPlayer,
                                  .defersOwnCoolTime = !bIsRevenge,
                                  .textDelay = nBuffDealy,
                                  .textSpacing = nSuccessBuffDelay,
                                  .visualDelay = nBuffIconDealy,
                                  .visualSpacing = nSuccessBuffDelay};
  const bool landed = EffectCast(*sAttackerUnit, sCheckBuff, *row, manner, nDrawEffectTextCount)
                          .On(TargetsOfSkillEffect(effect, nEffectIndex, *sAttackerUnit, *sTarget));
  // A passive that lands is reported by the result but left out of the count.
  if (landed && !bisPassive) ++nSuccessCount;
  return landed;
}

// Compares identity, not the hero's ID; an empty list gives false.
bool PlayerManager::CheckAreadyChoiceBuffTargetHero(const UnitList& lTempAddBuffPlayers, const PlayerBase* sCheckHero) {
  return std::ranges::any_of(lTempAddBuffPlayers, [&](const auto& unit) { return unit.Get() == sCheckHero; });
}

// The caster must not be null, for it is dereferenced for the cast and for the choice of targets.
// Unlike SkillAddBuff, this takes no hit state and no flags of earlier successes, so only the
// caster's condition is checked.
bool PlayerManager::TurnSkillAddBuff(PlayerBase* sCaster, const stCheckSystemEffect& sCheckBuff, float nBuffDealy,
                                     float nBuffIconDealy, std::int32_t& nSuccessCount,
                                     std::int32_t& nDrawEffectTextCount, bool bTurnEnd) {
  const auto row = DataMain_SystemEffect::Instance()->GetResource(sCheckBuff.sSystemEffect->SystemEffectID);
  if (!row || !CheckConditionEffectByAttacker(ConditionOf(sCheckBuff), sCaster)) return false;
  // At the end of a turn the caster is named as the unit on which effects last longer; at other
  // times no unit is.
  const EffectCast::Manner manner{.lastsLongerOn = bTurnEnd ? sCaster : nullptr,
                                  .textDelay = nBuffDealy,
                                  .textSpacing = nSuccessBuffDelay,
                                  .visualDelay = nBuffIconDealy,
                                  .visualSpacing = triggeredVisualSpacing};
  const bool landed = EffectCast(*sCaster, sCheckBuff, *row, manner, nDrawEffectTextCount)
                          .On(TargetsOfTriggeredEffect(*sCheckBuff.sSystemEffect, *sCaster));
  if (landed) ++nSuccessCount;
  return landed;
}

void PlayerManager::RunTurnStartCndSkill(PlayerBase* sUnit, float nBuffDealy, std::int32_t& nSuccessCount,
                                         std::int32_t& nDrawEffectTextCount) {
  if (sUnit->GetPassBuffState(CheckPassAddBuffState::TurnStart)) return;
  FirePassives(*this, *sUnit, sUnit->m_sInstantHero->m_lCnd_turn_start_evt_cast, nBuffDealy, nSuccessCount,
               nDrawEffectTextCount);
}

void PlayerManager::RunDeadCndSkill(PlayerBase* sUnit, float nBuffDealy, std::int32_t& nSuccessCount,
                                    std::int32_t& nDrawEffectTextCount) {
  if (sUnit->GetPassBuffState(CheckPassAddBuffState::Dead)) return;
  FirePassives(*this, *sUnit, sUnit->m_sInstantHero->m_lCnd_Dead_evt_cast, nBuffDealy, nSuccessCount,
               nDrawEffectTextCount);
}

// Returns the delay by which the texts have had their time: three texts spaced by 0.2 give 0.6 +
// 0.4 = 1, no text gives 0.4.
float PlayerManager::TurnEndSkill(PlayerBase* sUnit) {
  std::int32_t successes = 0, texts = 0;
  const auto fire = [&](const stCheckSystemEffect& check) {
    return TurnSkillAddBuff(sUnit, check, turnEndTextDelay, 0, successes, texts, true);
  };
  if (!sUnit->GetPassBuffState(CheckPassAddBuffState::TurnEnd)) {
    for (const CSystemEffectConditionPassive& passive : sUnit->m_sInstantHero->m_lCnd_turn_end_evt_cast) {
      // Taken before the cast, so the name comes ahead of the texts this passive adds. After one
      // earlier text and a spacing of 0.2 that is 0.2 + 0.3 = 0.5, just before the text at 0.6.
      const float nameDelay = Real(texts) * nSuccessBuffDelay + turnEndNameDelay;
      if (fire(EffectCast::OfPassive(passive)) && !sUnit->m_sInstantHero->m_bossRaidDummy)
        NameTriggeredPassive(nameDelay, *sUnit, passive);
    }
  }
  // Stands outside the check for TurnEnd, so a unit whose passives are held back can still guard.
  if (!sUnit->m_bUsedSkill && sUnit->m_bPlayerTeam && !sUnit->GetPassBuffState(CheckPassAddBuffState::GUARD)) {
    fire(GuardStance());
    View().TakeGuardStance(*sUnit);
  }
  return Real(texts) * nSuccessBuffDelay + turnEndTextDelay;
}

void PlayerManager::UpdateAllUnitBuffIcon() {
  for (PlayerBase* unit : m_lPlayers)
    if (unit) unit->UpdateBuffIcon();
}

// With a null target no unit is left out.
void PlayerManager::UpdateExceptTargetAllUnitBuffIcon(const PlayerBase* sTarget) {
  for (PlayerBase* unit : m_lPlayers)
    if (unit && unit != sTarget) View().UpdateGuardAndGroggyMotion(*unit);
}
