/*
 * Decides whether the condition attached to a skill's effect or to a passive holds. The conditions
 * are split by what they need to know: the owner, the opponent, a comparison of both, the hit, or
 * the course of the skill. Each group answers false for a type it does not know, so the public
 * methods can join the groups with "or". CheckRunBuff serves skills and CheckConditionEffect
 * serves passives; both roll the chance first and then fall back on CheckConditionEffectByTarget,
 * which in turn falls back on CheckConditionEffectByAttacker.
 */
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/rules/stats/Reckoning.h"
#include "data/hero/DataHero_SkillBase.h"

namespace {
std::int32_t BuffsOn(const PlayerBase& unit) {
  return unit.m_sInstantHero->m_SystemEffects.BuffCount(SystemEffectBuffType::BUFF);
}
std::int32_t DebuffsOn(const PlayerBase& unit) {
  return unit.m_sInstantHero->m_SystemEffects.BuffCount(SystemEffectBuffType::DEBUFF);
}

std::int32_t LivingOf(bool playerTeam) {
  const PlayerManager* units = PlayerManager::GetInstance();
  // Without a manager the count is 0, so a condition of the Below kind can hold while an Above one
  // with a positive value fails.
  return units ? units->GetLiveHeroCount(playerTeam, false) : 0;
}

bool HasUsedSkillOfType(const PlayerBase& unit, std::int32_t type) {
  // The selected skill counts only once it has been used; a skill that has no row gives false.
  const auto skill = unit.m_bUsedSkill ? DataHero_SkillBase::Instance()->GetResource(unit.m_nSelectSkillID) : nullptr;
  return skill && skill->eSkillType == static_cast<SkillType>(type);
}

bool HoldsForOwner(SystemEffectConditionType type, std::int32_t value, const PlayerBase& me) {
  using enum SystemEffectConditionType;
  const std::int32_t turns = me.m_nRunActionTurnCount;
  switch (type) {
    case My_Action_Turn_After: return turns >= value;
    case My_Action_Turn_Before: return turns < value;
    // With a value of 3 this holds at 2, 5 and 8 turns run. The first test keeps a value of 1 from
    // holding at 0 turns, and the second avoids a division by zero.
    case My_Action_Turn_Current: return turns >= 1 && value != 0 && (turns + 1) % value == 0;
    // With a value of 3 this holds at 0, 3 and 6 turns run. At 0 it holds whatever the value, even
    // 0.
    case My_Action_Turn_Current_First: return turns == 0 || (value != 0 && turns % value == 0);
    // Above and Below both include the bound, here and in the counts that follow, so a unit at
    // exactly the value meets both.
    case My_CurHp_Pecent_Above: return me.GetHPPecent() >= Real(value);
    case My_CurHp_Pecent_Below: return me.GetHPPecent() <= Real(value);
    case My_Buff_Count_Above: return BuffsOn(me) >= value;
    case My_Buff_Count_Below: return BuffsOn(me) <= value;
    case My_DeBuff_Count_Above: return DebuffsOn(me) >= value;
    case My_DeBuff_Count_Below: return DebuffsOn(me) <= value;
    case My_Specific_Buff: return me.m_sInstantHero->m_SystemEffects.FindBuff(value);
    case MY_TEAM_LIVE_COUNT_Above: return LivingOf(me.m_bPlayerTeam) >= value;
    case MY_TEAM_LIVE_COUNT_Below: return LivingOf(me.m_bPlayerTeam) <= value;
    case OTHER_TEAM_LIVE_COUNT_Above: return LivingOf(!me.m_bPlayerTeam) >= value;
    case OTHER_TEAM_LIVE_COUNT_Below: return LivingOf(!me.m_bPlayerTeam) <= value;
    case My_Part_HP_Above: return me.GetPartHPPecent() >= Real(value);
    case My_Part_HP_Zero_After_Turn: return me.m_sInstantHero->m_ZeroPartHPAfterTurnCount >= value;
    case Used_Skill_Type: return HasUsedSkillOfType(me, value);
    // This answer also means "not a condition of this group", so it must stay false or every other
    // type would pass.
    default: return false;
  }
}

bool HoldsForOpponent(SystemEffectConditionType type, std::int32_t value, const PlayerBase& other) {
  using enum SystemEffectConditionType;
  const InstantHero& stats = *other.m_sInstantHero;
  switch (type) {
    case Target_HP_Above: return other.GetHPPecent() >= Real(value);
    case Target_HP_Below: return other.GetHPPecent() <= Real(value);
    case Target_Buff_Count_Above: return BuffsOn(other) >= value;
    case Target_Buff_Count_Below: return BuffsOn(other) <= value;
    case Target_DeBuff_Count_Above: return DebuffsOn(other) >= value;
    case Target_DeBuff_Count_Below: return DebuffsOn(other) <= value;
    case Target_Specific_Buff: return stats.m_SystemEffects.FindBuff(value);
    // The value plays no part in these two. A result of GetFly other than 0 or 1 meets neither.
    case Flyer_killer: return stats.GetFly() == 1;
    case Infantry_killer: return stats.GetFly() == 0;
    case class_killer: return stats.GetHeroClass() == static_cast<eHeroClassType>(value);
    default: return false;
  }
}

bool HoldsInComparison(SystemEffectConditionType type, const PlayerBase& me, const PlayerBase& other) {
  using enum SystemEffectConditionType;
  // Asked without an opponent: with one, the stats would ask these conditions again.
  const auto attack = [](const PlayerBase& unit) {
    return unit.m_sInstantHero->GetAtk(&unit, ElementRelationType::DRAW, nullptr);
  };
  const auto defence = [](const PlayerBase& unit) { return unit.m_sInstantHero->GetDef(&unit, nullptr); };
  const auto speed = [](const PlayerBase& unit) { return unit.m_sInstantHero->GetTurnSpeed(&unit); };
  switch (type) {
    // Both tests on health are strict, so units with equal percentages meet neither.
    case Compare_CurHP_Pecent_High: return me.GetHPPecent() > other.GetHPPecent();
    case Compare_CurHP_Pecent_Low: return me.GetHPPecent() < other.GetHPPecent();
    // From here on a tie counts as High: at 500 against 500, High holds and Low does not.
    case Compare_Atk_High: return attack(me) >= attack(other);
    case Compare_Atk_Low: return attack(me) < attack(other);
    case Compare_Def_High: return defence(me) >= defence(other);
    case Compare_Def_Low: return defence(me) < defence(other);
    case Compare_Spd_High: return speed(me) >= speed(other);
    case Compare_Spd_Low: return speed(me) < speed(other);
    default: return false;
  }
}

/// What only a hit can tell; skills and passives ask it alike.
bool HoldsForHit(SystemEffectConditionType type, std::int32_t value, const PlayerBase* other,
                 const InGameAttackTargetState& hit) {
  using enum SystemEffectConditionType;
  switch (type) {
    case Critical_HIT: return hit.eAttackStateType == AttackStateType::Critical;
    case Dead_Target:
    case Target_Dead: return hit.bDead;
    case Target_No_Dead: return !hit.bDead;
    // The opponent's element is compared with the value in the condition, not with the owner's
    // element.
    case Equal_Element: return other && other->m_sInstantHero->GetHeroElement() == static_cast<eHeroElement>(value);
    default: return false;
  }
}

/// What only the effects of a skill can ask.
bool HoldsInSkill(const stCheckSystemEffect& check, const PlayerBase* target, const InGameAttackTargetState& hit,
                  const SuccessFlags& landed) {
  using enum SystemEffectConditionType;
  const std::int32_t which = check.sub_act_param1, bound = check.sub_act_param2;
  switch (check.sub_act_condition_id) {
    // Slots are counted from 1 in the data and from 0 in the flags, so slot 1 asks for flag 0.
    case Sueccss_Buff_Slot: return landed.IsSet(Sum(which, -1));
    case Fail_Buff_Slot: return !landed.IsSet(Sum(which, -1));
    case Target_Agility_Gauge:
      // The first parameter chooses the direction: 0 asks for at least the bound, 1 for at most.
      // Another number, or no target, gives false.
      return target && ((which == 0 && target->m_nTurnValue >= Real(bound)) ||
                        (which == 1 && target->m_nTurnValue <= Real(bound)));
    case Dispel_Buff_Count:
      // The number dispelled is the count at the start less the count now. With 5 buffs before and
      // 3 left, a bound of 2 is met. A first parameter of 1 asks the same of debuffs.
      return (which == 0 && hit.nInitBuffCount - hit.nCurrentBuffCount >= bound) ||
             (which == 1 && hit.nInitDeBuffCount - hit.nCurrentDeBuffCount >= bound);
    default: return false;
  }
}

// The opponent rolls if there is one, otherwise the owner. A roll equal to the chance still
// succeeds: at a chance of 30, 30 passes and 31 fails. With nobody to roll, nothing fails.
bool RollFails(_tagRT kind, std::int32_t chance, const PlayerBase* me, const PlayerBase* other) {
  const PlayerBase* roller = other ? other : me;
  return roller && roller->GetRandomSeed(kind) > chance;
}
}  // namespace

// Puts a skill's condition into the form the shared checks take. The chance is not carried over,
// since CheckRunBuff has rolled it by then.
CSystemEffectConditionPassive PlayerManager::ConditionOf(const stCheckSystemEffect& check) {
  CSystemEffectConditionPassive condition;
  condition.m_eConditionType = check.sub_act_condition_id;
  condition.m_nConditionValue1 = check.sub_act_param1;
  condition.m_nConditionValue2 = check.sub_act_param2;
  return condition;
}

bool PlayerManager::CheckRunBuff(std::int32_t nEffectIndex, const stCheckSystemEffect& sCheckSystemEffect,
                                 const PlayerBase* sAttacker, const PlayerBase* sTarget,
                                 const InGameAttackTargetState& sTargetState, const SuccessFlags& bAddBuffSuccess,
                                 bool bisPassive) {
  const SystemEffectConditionType type = sCheckSystemEffect.sub_act_condition_id;
  // A glancing hit stops a skill's effect before its condition is looked at, even if it has none.
  // Conditions about the target's death are exempt, and so are passives.
  if (!bisPassive && sTargetState.eAttackStateType == AttackStateType::Glancing && !PassCheckBuff(sCheckSystemEffect))
    return false;
  // No condition means no roll, so the chance is ignored here. The type Pass is different: it
  // rolls first and is then accepted in CheckConditionEffectByAttacker.
  if (type == SystemEffectConditionType::None) return true;
  // The index shifts the kind of roll, so effects of one skill at different positions ask for
  // different rolls. Index 0 uses Skill_sub_act1 itself.
  if (RollFails(_tagRT::Skill_sub_act1 + nEffectIndex, sCheckSystemEffect.sub_act_prob, sAttacker, sTarget))
    return false;
  return HoldsForHit(type, sCheckSystemEffect.sub_act_param1, sTarget, sTargetState) ||
         HoldsInSkill(sCheckSystemEffect, sTarget, sTargetState, bAddBuffSuccess) ||
         CheckConditionEffectByTarget(ConditionOf(sCheckSystemEffect), sAttacker, sTarget);
}

// The passives' counterpart of CheckRunBuff. It has no rule for glancing hits and uses one kind of
// roll. The two unnamed parameters are not read, so conditions on slots, gauge or dispelled buffs
// do not hold here.
bool PlayerManager::CheckConditionEffect(const CSystemEffectConditionPassive& sCheckSystemEffect,
                                         const PlayerBase* sMyPlayer, const PlayerBase* sOtherPlayer,
                                         const InGameAttackTargetState& sTargetState, std::int32_t,
                                         const SuccessFlags&) {
  const SystemEffectConditionType type = sCheckSystemEffect.m_eConditionType;
  if (type == SystemEffectConditionType::None) return true;
  if (RollFails(_tagRT::Skill_sub_act1, sCheckSystemEffect.m_nStatUpProbability, sMyPlayer, sOtherPlayer)) return false;
  return HoldsForHit(type, sCheckSystemEffect.m_nConditionValue1, sOtherPlayer, sTargetState) ||
         CheckConditionEffectByTarget(sCheckSystemEffect, sMyPlayer, sOtherPlayer);
}

bool PlayerManager::HoldsInExchange(const CSystemEffectConditionPassive& passive, const PlayerBase* owner,
                                    const PlayerBase* other, const InGameAttackTargetState& hit) {
  // Without an opponent neither the chance nor the hit is considered, and just the conditions on
  // the owner can hold.
  return other ? CheckConditionEffect(passive, owner, other, hit) : CheckConditionEffectByAttacker(passive, owner);
}

bool PlayerManager::CheckConditionEffectByTarget(const CSystemEffectConditionPassive& sCheckSystemEffect,
                                                 const PlayerBase* sMyPlayer, const PlayerBase* sOtherPlayer) {
  const SystemEffectConditionType type = sCheckSystemEffect.m_eConditionType;
  // Each group is asked only if the units it reads are there. With no opponent, a condition about
  // one ends up false, while conditions on the owner still work.
  return (sOtherPlayer && HoldsForOpponent(type, sCheckSystemEffect.m_nConditionValue1, *sOtherPlayer)) ||
         (sOtherPlayer && sMyPlayer && HoldsInComparison(type, *sMyPlayer, *sOtherPlayer)) ||
         CheckConditionEffectByAttacker(sCheckSystemEffect, sMyPlayer);
}

bool PlayerManager::CheckConditionEffectByAttacker(const CSystemEffectConditionPassive& sCheckSystemEffect,
                                                   const PlayerBase* sMyPlayer) {
  using enum SystemEffectConditionType;
  const SystemEffectConditionType type = sCheckSystemEffect.m_eConditionType;
  if (type == None || type == Pass) return true;
  // Asks about the unit the passive came from, not the owner, so it comes before the test for
  // sMyPlayer and works without one.
  if (type == Live_Passive_Parent_Player)
    return GetInstance() && sCheckSystemEffect.m_sParentPlayer &&
           GetInstance()->CheckLivePlayer(sCheckSystemEffect.m_sParentPlayer);
  // With no owner, whatever type is left does not hold.
  return sMyPlayer && HoldsForOwner(type, sCheckSystemEffect.m_nConditionValue1, *sMyPlayer);
}

bool PlayerManager::PassCheckBuff(const stCheckSystemEffect& sCheckSystemEffect) {
  using enum SystemEffectConditionType;
  const SystemEffectConditionType type = sCheckSystemEffect.sub_act_condition_id;
  // These types ask whether the target died, which a glancing hit can answer as well as a full
  // one.
  return type == Target_No_Dead || type == Target_Dead || type == Dead_Target;
}

bool PlayerManager::CheckEffectByEffectID(const stSystemEffect* sSystemEffect, const PlayerBase*, const PlayerBase*) {
  // The two units are not looked at. An effect passes if it exists and has an ID.
  return sSystemEffect && !sSystemEffect->SystemEffectID.empty();
}
