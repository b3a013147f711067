/*
 * Reckons what skills deal and heal, and applies damage to health. GetDamage takes the power that
 * SkillPower draws from the stats a skill names, then multiplies in the kind of hit, a random
 * spread, the defence and the final percentages, and ends with provocation, the hit limit and the
 * mark. HealDamage shares SkillPower but skips defence and chance. These functions return amounts
 * without changing a unit; SetDamage and SetPartDamage are what write health. Fractions are kept
 * until the end, where RoundedUp makes a whole number of at least 0.
 */
#include <algorithm>
#include <cmath>

#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/rules/stats/Reckoning.h"
#include "core/log/Log.h"
#include "data/hero/DataHero_SkillBase.h"

namespace {
constexpr std::int32_t shieldFamily = 204;  // the base index of all shields

/// The columns main_act_stat1 to 3.
enum SkillStat { MainStat = 1, SubStat = 2, SupportStat = 3 };

float HealthShare(const PlayerBase& unit) {
  return Share(Real(unit.m_sInstantHero->GetHP(true)), Real(unit.m_sInstantHero->GetMaxHP(true)));
}

/// 0 up to a speed of 100, 1 at 210, and never quite 1.5.
float Swiftness(const PlayerBase& unit) {
  // Below 100 the exponent is negative, the power exceeds 1 and the bracket drops under 0, which
  // the maximum catches. At a speed of 320 the power is 1/9, giving 8/9 * 1.5, about 1.33.
  const float ahead = Real(Sum(unit.m_sInstantHero->GetTurnSpeed(&unit), -100));
  return std::max(0.0f, (1 - std::pow(1.0f / 3, ahead / 110)) * 1.5f);
}

/// 1 up to a speed of 50, 0 from 100 on.
float Slowness(const PlayerBase& unit) {
  // A speed of 75 is 25 past the start of a 50 wide slope and gives 0.5.
  return 1 - Clamp01(Real(Sum(unit.m_sInstantHero->GetTurnSpeed(&unit), -50)) / 50);
}

std::int32_t EffectsOn(const PlayerBase& unit, SystemEffectBuffType kind) {
  return unit.m_sInstantHero->m_SystemEffects.BuffCount(kind);
}

// Damage and healing share the arithmetic of SkillPower::Total; these texts are all that differs
// in its log.
struct PowerTraces {
  const char *main, *sub, *support;
};
constexpr PowerTraces damageTraces{"Damage Flow 5 Value {0} skillDamage_mul {1} Damage {2}",
                                   "Damage Flow 5 - 1 SubValue {0} SubskillDamage_mul {1} SubDamage {2} Damage {3}",
                                   "Damage Flow 5 - 2 SubValue {0} Damage {1}"};
constexpr PowerTraces healTraces{"HealDamage Flow 1 Value {0} skillDamage_mul {1} Damage {2}",
                                 "HealDamage Flow 1 - 1 SubValue {0} SubskillDamage_mul {1} SubDamage {2} Damage {3}",
                                 "HealDamage Flow 1 - 2 SubValue {0} Damage {1}"};

/// What a skill makes of the stats that it names.
struct SkillPower {
  // A reference, so the caller must hold the skill's resource for as long as this object lives.
  const stResData_SkillBase& skill;
  float main, sub, support;

  SkillPower(const stResData_SkillBase& row, ElementRelationType relation, AttackStateType state,
             const PlayerBase* attacker, const PlayerBase* target)
      : skill(row),
        main(InstantHero::GetDamageValueType(true, row.id, relation, state, attacker, target)),
        sub(InstantHero::GetDamageValueType(false, row.id, relation, state, attacker, target)),
        support(InstantHero::GetDamageSurppotValueType(row.id, relation, state, attacker, target)) {}

  // Main and sub parts are added before support multiplies them both. A main stat of 1000 at 120
  // percent, a sub stat of 200 at 50 percent and a support of 1.3 give (1200 + 100) * 1.3 = 1690.
  float Total(const PowerTraces& traces) const {
    const float mainShare = Pct(skill.main_act_stat_dmg_mul[MainStat]), ofMain = main * mainShare;
    TraceDamage(traces.main, ToInt(main), mainShare, ofMain);
    const float subShare = Pct(skill.main_act_stat_dmg_mul[SubStat]), ofSub = sub * subShare;
    TraceDamage(traces.sub, ToInt(sub), subShare, ofSub, ofMain + ofSub);
    const float total = support * (ofMain + ofSub);
    TraceDamage(traces.support, support, total);
    return total;
  }
};

std::int32_t DefenceAgainst(const PlayerBase& attacker, const PlayerBase& target) {
  std::int32_t defence = target.m_sInstantHero->GetDef(&target, &attacker);
  if (const std::int32_t pierced = attacker.m_sInstantHero->m_State_def_penetration; pierced >= 1) {
    const std::int32_t whole = defence;
    // Penetration is a percentage taken off the defence: 30 leaves 700 of 1000.
    defence = ToInt(Real(whole) * (Real(pierced) / -100 + 1));
    TraceDamage("Damage Flow 3 - 4  m_State_def_penetration Defender PrevDef:{0} Def {1}", whole, defence);
  }
  TraceDamage("Damage Flow 3 - 4 Defender Def {0}", defence);
  return defence;
}

/// The share of a hit that gets through.
float DefenceFactor(std::int32_t defence) {
  const float divisor = Tuning("c_dmg_reduction_factor_b") + Real(defence) * Tuning("c_dmg_reduction_factor_c");
  return divisor == 0 ? 1 : Tuning("c_dmg_reduction_factor_a") / divisor;
}

float CriticalFactor(const PlayerBase& attacker, const PlayerBase& target, float defenceFactor) {
  const std::int32_t percent = attacker.m_sInstantHero->GetCriticalDamage(&attacker, &target);
  if (!IsBattleOfMode(AreaModeType::PVPDungeon)) return Pct(percent);
  // In this mode the part above 100 percent is reduced, and more so the more of the hit the
  // defence lets through. With 150 percent, a defence factor of 0.5 and a tuning value of 0.4 it
  // is 50 * 0.8 / 100 + 1 = 1.4 instead of 1.5.
  return Real(Sum(percent, -100)) * (1 - defenceFactor * Tuning("c_arena_cridmg_reduce_factor")) / 100 + 1;
}

float KindOfHitFactor(AttackStateType state, const PlayerBase& attacker, const PlayerBase& target,
                      float defenceFactor) {
  switch (state) {
    case AttackStateType::Smashing: return Tuning("c_dmg_factor_smashing_hit");
    case AttackStateType::Glancing: return Tuning("c_dmg_factor_glancing_hit");
    case AttackStateType::Critical: return CriticalFactor(attacker, target, defenceFactor);
    default: return 1;
  }
}

float SpreadFactor(const PlayerBase& target) {
  const float least = Tuning("c_dmg_factor_min");
  // The roll is read as a percentage of the way from least to most: between 0.9 and 1.1 a roll of
  // 50 gives 1.0.
  return least + (Tuning("c_dmg_factor_max") - least) * Real(target.GetRandomSeed(_tagRT::Damage)) / 100;
}

float FinalFactor(const stResData_SkillBase& skill, const PlayerBase& attacker, const PlayerBase& target,
                  const InGameAttackTargetState& hit) {
  // Each side is asked with itself as first player and its opponent as second, since conditions
  // are judged from the holder's view.
  float up = attacker.m_sInstantHero->GetFinalDamageUp(&attacker, &target, hit);
  const float down = target.m_sInstantHero->GetFinalDamageDown(&target, &attacker, hit);
  // Skills with an area hit a raid's boss once for each part; this makes up for those without.
  if (target.m_sInstantHero->m_bossRaid && skill.range_code == 0) up += Tuning("c_partdmg_multiply_rangecode");
  TraceDamage("Damage Flow 8 BuffFinalDamage Up{0}, Down {1} Value{2}", ToInt(up), ToInt(down), ToInt(up - down));
  // Percentages of both sides are subtracted, not multiplied: 40 up and 15 down make 1.25. The
  // raid addition above came after GetFinalDamageUp had applied its limit, so it isn't held back
  // by it.
  return (up - down + 100) / 100;
}

constexpr const char* finalTrace = "========= Damage Flow Damage{0} FinalDamage Damage {1} ==========";

float WeakenedByProvocation(float damage, const InstantHero& attacker) {
  // Negative means not provoked, and set-up starts the field at -1. A 0 counts as provoked, so
  // don't test this field for truth.
  if (attacker.m_nState_provoke < 0) return damage;
  const float weakened = damage * ((100 - Tuning("c_State_provoke_dmg_down")) / 100);
  TraceDamage("========= Damage Flow Damage{0}, State_provoke DownDamage {1} ==========", ToInt(damage), weakened);
  return weakened;
}

float WithinHitLimit(float damage, const PlayerBase& target) {
  const InstantHero& stats = *target.m_sInstantHero;
  const std::int32_t limit = stats.GetReduce_dmg_limit_by_hp(&target, nullptr);
  // Below 1 there is no limit. A limit of 20 lets one hit take at most a fifth of maximum health,
  // 1000 of 5000.
  if (limit < 1) return damage;
  TraceDamage("Damage Flow 9 Reduce_dmg_limit_by_hp Value{0}", limit);
  TraceDamage(finalTrace, ToInt(damage), Real(stats.GetMaxHP(false)) * Pct(limit));
  return std::min(damage, Real(stats.GetMaxHP(true)) * Pct(limit));
}

// The state is a percentage on top: 25 raises 1000 to 1250. GetDamage applies it after
// WithinHitLimit, so a marked target can lose more than its limit.
float RaisedByMark(float damage, const InstantHero& target) {
  if (!(target.m_State_dmg_increase > 0)) return damage;
  const float raised = damage * ((target.m_State_dmg_increase + 100) / 100);
  TraceDamage("Damage Flow 10 State_dmg_increase PrevDamageValue{0} LastDmageValue{1}", ToInt(damage), ToInt(raised));
  return raised;
}

// Sums the percentages that raise or lower the final damage; GetFinalDamageUp and
// GetFinalDamageDown feed it their own fields. Conditional passives count if they hold in this
// exchange, the fixed values if positive.
float FinalPercent(const InstantHero::Passives& conditional, std::initializer_list<std::int32_t> fixed,
                   const InstantHero::ByHealth& byHealth, const InstantHero::PerEffect& perEffect,
                   const PlayerBase& unit, const PlayerBase* other, const InGameAttackTargetState& hit) {
  float total = 0;
  for (const CSystemEffectConditionPassive& passive : conditional)
    if (PlayerManager::HoldsInExchange(passive, &unit, other, hit)) total += Real(passive.m_nStatUpParam);
  for (const std::int32_t percent : fixed)
    if (percent >= 1) total += Real(percent);
  // The first value pays for health still there, the second for health lost. At 60 percent health,
  // values of 30 and 50 add 18 and 20.
  if (byHealth[0] > 0) total += unit.GetHPPecent() * Pct(byHealth[0]);
  if (byHealth[1] > 0) total += (100 - unit.GetHPPecent()) * Pct(byHealth[1]);
  // The order must match the slots of perEffect, which are read by the same index.
  constexpr SystemEffectBuffType counted[] = {SystemEffectBuffType::ALL, SystemEffectBuffType::BUFF,
                                              SystemEffectBuffType::DEBUFF};
  // Here the values are hundredths of a percentage point for each effect: 200 with three effects
  // adds 6.
  for (std::size_t i = 0; i < perEffect.size(); ++i)
    if (perEffect[i] >= 1) total += Real(EffectsOn(unit, counted[i])) * Pct(perEffect[i]);
  return total;
}

// Any fraction counts as a whole point, so 0.2 becomes 1, while negative amounts become 0.
std::int32_t RoundedUp(float amount) { return CeilToInt(std::max(0.0f, amount)); }

// The field holds the difference from normal recovery: 20 gives 1.2 and -50 gives 0.5.
float RecoveryFactor(const InstantHero& healed) { return Pct(Sum(healed.State_hp_recovery_up, 100)); }

std::int32_t WithRecoveryAdded(float heal, const InstantHero& healed) {
  return RoundedUp(heal + heal * Pct(healed.State_hp_recovery_up));
}

/// What is left of the damage.
std::int32_t PassShield(InstantHero& stats, std::int32_t damage) {
  // Invincibility is asked first, so a hit it stops doesn't wear down the shield.
  if (stats.m_nState_invincible >= 1) return 0;
  if (!(stats.m_nState_hp_shield > 0)) return damage;
  // Kept before the field is cleared, because the remainder is worked out from it at the end.
  const std::int32_t shield = ToInt(stats.m_nState_hp_shield);
  // A shield of 500 takes a hit of 300 whole and keeps 200. One of 300 breaks under a hit of 500
  // and lets 200 through. If both are equal, the shield breaks and nothing gets through.
  if (stats.m_nState_hp_shield > Real(damage)) {
    stats.m_nState_hp_shield = Real(shield - damage);
    return 0;
  }
  // Once the amount is spent, the shield effects leave the unit too, so none stays listed without
  // strength.
  stats.m_nState_hp_shield = 0;
  stats.m_SystemEffects.DispelTargetBuff(stats, shieldFamily);
  return std::max(0, damage - shield);
}

std::int32_t Lowered(std::int32_t health, std::int32_t damage, std::int32_t most) {
  // A negative damage heals. The 64-bit difference can't overflow, and the upper bound is kept at
  // 0 or more because clamp needs its bounds in order. Health 900 with damage -300 and a maximum
  // of 1000 ends at 1000.
  return static_cast<std::int32_t>(std::clamp<std::int64_t>(std::int64_t{health} - damage, 0, std::max(0, most)));
}
}  // namespace

// Reads the stat that a skill names as its main or sub value. An absent skill or unit, or a kind
// not listed below, gives 0, so that part adds nothing to the power.
float InstantHero::GetDamageValueType(bool bMainDamage, std::int32_t nSkillID, ElementRelationType eElementRelationType,
                                      AttackStateType, const PlayerBase* sAttacker, const PlayerBase* sTarget) {
  using enum SkillDamageValueType;
  const auto skill = DataHero_SkillBase::Instance()->GetResource(nSkillID);
  if (!skill) return 0;
  const SkillDamageValueType type = bMainDamage ? skill->eMainSkillDamageValueType : skill->eSubSkillDamageValueType;
  // Relies on the enum's order: the attacker's kinds come before DEFENDER_ATK, the defender's from
  // there on. A new kind has to be put on the right side.
  const PlayerBase* unit = type >= DEFENDER_ATK ? sTarget : sAttacker;
  const PlayerBase* other = type >= DEFENDER_ATK ? sAttacker : sTarget;
  if (!unit) return 0;
  const InstantHero& stats = *unit->m_sInstantHero;
  switch (type) {
    case ATTACKER_ATK:
    case DEFENDER_ATK: return Real(stats.GetAtk(unit, eElementRelationType, other));
    case ATTACKER_DEF:
    case DEFENDER_DEF: return Real(stats.GetDef(unit, other));
    case ATTACKER_AGI:
    case DEFENDER_AGI: return Real(stats.GetTurnSpeed(unit));
    case ATTACKER_LV:
    case DEFENDER_LV: return Real(stats.m_nLevel);
    case ATTACKER_MAX_HP:
    case DEFENDER_MAX_HP: return Real(stats.GetMaxHP(true));
    default: return 0;
  }
}

// Gives a multiplier rather than a stat, so its neutral result is 1. A 0 would wipe out the whole
// power in SkillPower::Total.
float InstantHero::GetDamageSurppotValueType(std::int32_t nSkillID, ElementRelationType, AttackStateType,
                                             const PlayerBase* sAttacker, const PlayerBase* sTarget) {
  using enum SkillDamageSupportValueType;
  const auto skill = DataHero_SkillBase::Instance()->GetResource(nSkillID);
  if (!skill) return 1;
  const SkillDamageSupportValueType type = skill->eSurppotSkillDamageValueType;
  // Depends on the enum's order just as GetDamageValueType does.
  const PlayerBase* unit = type >= DEFENDER_CUR_HP_PERCENT ? sTarget : sAttacker;
  if (!unit) return 1;
  const std::int32_t percent = skill->excelData.main_act_stat_dmg_mul[SupportStat];
  // The measures of health and speed are shares: 50 percent at half health gives 1.25.
  const auto by = [&](float measure) { return measure * Pct(percent) + 1; };
  const auto forEach = [&](SystemEffectBuffType kind) {
    // Grows with the number of effects: 10 percent and three buffs give 1.3. The product is formed
    // in 64 bits so that it can't overflow.
    return Pct(std::int64_t{percent} * EffectsOn(*unit, kind)) + 1;
  };
  switch (type) {
    case ATTACKER_CUR_HP_PERCENT:
    case DEFENDER_CUR_HP_PERCENT: return by(HealthShare(*unit));
    case ATTACKER_REVERSE_CUR_HP_PERCENT:
    case DEFENDER_REVERSE_CUR_HP_PERCENT: return by(1 - HealthShare(*unit));
    case ATTACKER_BUFF_COUNT:
    case DEFENDER_BUFF_COUNT: return forEach(SystemEffectBuffType::BUFF);
    case ATTACKER_DEBUFF_COUNT:
    case DEFENDER_DEBUFF_COUNT: return forEach(SystemEffectBuffType::DEBUFF);
    case ATTACKER_TURN_SPEED_HIGH:
    case DEFENDER_TURN_SPEED_HIGH: return by(Swiftness(*unit));
    case ATTACKER_TURN_SPEED_LOW:
    case DEFENDER_TURN_SPEED_LOW: return by(Slowness(*unit));
    // The comparison turns into 0 or 1, so this bonus and the two below are all or nothing.
    case DEFENDER_ZERO_BUFF: return by(EffectsOn(*unit, SystemEffectBuffType::BUFF) == 0);
    case DEFENDER_BOSS_UNIT: return by(unit->m_bBoss);
    case DEFENDER_STUN_STATE: return by(unit->m_sInstantHero->m_nState_stun >= 1);
    default: return 1;
  }
}

// Works out one hit without applying it; both players must be present. The provocation is read
// from this object, the attacker's other stats from sAttacker.
std::int32_t InstantHero::GetDamage(std::int32_t nSkillID, ElementRelationType eElementRelationType,
                                    AttackStateType eAttackStateType, const PlayerBase* sAttacker,
                                    const PlayerBase* sTarget, const InGameAttackTargetState& sAttackState) const {
  // An invincible target yields 0 before the skill is looked up, while an unknown skill yields 1.
  if (sTarget->m_sInstantHero->m_nState_invincible > 0) return 0;
  const auto row = DataHero_SkillBase::Instance()->GetResource(nSkillID);
  if (!row) return 1;
  const stResData_SkillBase& skill = row->excelData;

  TraceDamage("=================== Damage Flow Start ====================");
  const SkillPower power(skill, eElementRelationType, eAttackStateType, sAttacker, sTarget);
  TraceDamage("Damage Flow 1 - 2 Attacker Value {0}", ToInt(power.main));
  const std::int32_t defence = DefenceAgainst(*sAttacker, *sTarget);
  const float defenceFactor = DefenceFactor(defence);
  float damage = power.Total(damageTraces);

  const float kindOfHit = KindOfHitFactor(eAttackStateType, *sAttacker, *sTarget, defenceFactor);
  // The level bonus is added to the factor for the kind of hit, not multiplied with it: a critical
  // 1.5 and a bonus of 20 percent give 1.7.
  damage *= kindOfHit + Pct(skill.skill_lv_up_dmg_mul);
  TraceDamage("Damage Flow 6 AttackStateType {0}, AttackStateBonusValue {1} LevelupDmg_mul {2} Damage {3}",
              eAttackStateType, kindOfHit, skill.skill_lv_up_dmg_mul, damage);

  const float spread = SpreadFactor(*sTarget);
  damage *= spread;
  TraceDamage("Damage Flow 7 Random {0}, Damage {1}", spread, damage);

  // Such skills skip the defence factor here. It was still reckoned above, because CriticalFactor
  // may need it.
  if (skill.main_damage_type >= 1) {
    TraceDamage("Damage Flow 7  IgnoreTargetDef Red_factor {0}", 1);
  } else {
    damage *= defenceFactor;
    TraceDamage("Damage Flow 7 Red_factor {0}, Def {1}", defenceFactor, defence);
    TraceDamage("========= Damage {0} ==========", ToInt(damage));
  }

  const float dealt = damage * FinalFactor(skill, *sAttacker, *sTarget, sAttackState);
  TraceDamage(finalTrace, ToInt(damage), ToInt(dealt));
  // Read from the inside out: provocation weakens, the target's limit caps, the mark raises, and
  // rounding comes last. Capping before provocation would let it push a capped hit below the
  // limit.
  return RoundedUp(
      RaisedByMark(WithinHitLimit(WeakenedByProvocation(dealt, *this), *sTarget), *sTarget->m_sInstantHero));
}

float InstantHero::GetFinalDamageUp(const PlayerBase* sMyPlayer, const PlayerBase* sOtherPlayer,
                                    const InGameAttackTargetState& state) const {
  // The limit holds for the sum of all sources, not for single ones.
  return std::min(
      Tuning("c_dmg_extra_limit"),
      FinalPercent(m_lCnd_extra_dmg_mul, {m_nExtra_dmg, m_nExtra_dmg_mul_double_atk}, m_aExtra_dmg_mul_hp_ratio,
                   m_aExtra_dmg_mul_buff_count, *sMyPlayer, sOtherPlayer, state));
}

float InstantHero::GetFinalDamageDown(const PlayerBase* sMyPlayer, const PlayerBase* sOtherPlayer,
                                      const InGameAttackTargetState& state) const {
  // Mirrors GetFinalDamageUp with the fields of the unit being hit, which is sMyPlayer here.
  return std::min(Tuning("c_dmg_reduction_limit"),
                  FinalPercent(m_lCnd_reduce_dmg_mul, {m_nReduce_dmg_mul}, m_aReduce_dmg_mul_hp_ratio,
                               m_aReduce_dmg_mul_buff_count, *sMyPlayer, sOtherPlayer, state));
}

std::int32_t InstantHero::GetReduce_dmg_limit_by_hp(const PlayerBase* sMyPlayer, const PlayerBase* sOtherPlayer) const {
  const std::int32_t conditional = GetCndPassive_Value(m_lCnd_reduce_dmg_limit_by_hp, sMyPlayer, sOtherPlayer);
  // Of two limits the stricter one wins: 30 and 20 give 20. With just one set the other is 0, and
  // the sum below returns the one that exists.
  if (conditional >= 1 && m_nReduce_dmg_limit_by_hp >= 1) return std::min(conditional, m_nReduce_dmg_limit_by_hp);
  return Sum(conditional, m_nReduce_dmg_limit_by_hp);
}

// Healing has no element and no kind of hit, so the power is drawn with DRAW and Normal. Without a
// target the recovery step is skipped, and stats read from the target count as 0.
std::int32_t InstantHero::HealDamage(std::int32_t nSkillID, const InGameAttackTargetState&, const PlayerBase* sAttacker,
                                     const PlayerBase* sTarget) const {
  const auto skill = DataHero_SkillBase::Instance()->GetResource(nSkillID);
  if (!skill) return 0;
  float heal = SkillPower(skill->excelData, ElementRelationType::DRAW, AttackStateType::Normal, sAttacker, sTarget)
                   .Total(healTraces);
  if (sTarget && sTarget->m_sInstantHero->State_hp_recovery_up != 0) {
    const float recovery = RecoveryFactor(*sTarget->m_sInstantHero);
    heal *= recovery;
    TraceDamage("HealDamage Flow 2 State_hp_recovery_up {0} Damage {1}", recovery, heal);
  }
  // Here the level bonus is a factor of its own: 20 percent gives 1.2.
  const float byLevel = Pct(skill->excelData.skill_lv_up_dmg_mul) + 1;
  heal *= byLevel;
  TraceDamage("HealDamage Flow 3 skill_lv_up_dmg_mul {0} Damage {1}", byLevel, heal);
  return RoundedUp(heal);
}

std::int32_t InstantHero::GetHPPercentDamage(std::int32_t nPercent) const {
  // A fifth of 5000 health is 1000; a recovery bonus of 10 makes it 1100.
  return WithRecoveryAdded(Pct(nPercent) * Real(GetMaxHP(true)), *this);
}

std::int32_t InstantHero::GetHPLeftDamage(std::int32_t nPercent) const {
  // Works on the missing health. Should current health exceed the maximum, the negative result is
  // rounded to 0.
  return WithRecoveryAdded(Pct(nPercent) * Real(Sum(GetMaxHP(true), -m_nCurHP)), *this);
}

std::int32_t InstantHero::GetVampireDamage(float nDamage) const { return RoundedUp(RecoveryFactor(*this) * nDamage); }

std::int32_t InstantHero::GetDotHealDamage() const {
  // Under m_nState_no_heal the healing over time is nothing, whatever its percentage.
  return m_nState_no_heal >= 1 ? 0 : RoundedUp(Real(GetMaxHP(true)) * Pct(m_nState_dot_heal) * RecoveryFactor(*this));
}

std::int32_t InstantHero::GetPartHPPercentDamage(std::int32_t nPercent) const {
  // A part's health takes no recovery bonus.
  return RoundedUp(Pct(nPercent) * Real(GetMaxPartHP()));
}

// Takes the amount by reference and writes back what got past invincibility and shield, so the
// caller can tell the real loss from it. Negative amounts bypass the shield and heal. The result
// is the new health.
std::int32_t InstantHero::SetDamage(std::int32_t& nDamage) {
  if (nDamage > 0) nDamage = PassShield(*this, nDamage);
  // Health stays as it is in this mode, but the shield has already been worn down and nDamage
  // reduced.
  if (IsBattleOfMode(AreaModeType::TrainnigStage)) return m_nCurHP;
  // Must run before health changes: the report counts no more than the unit still had, so 500
  // damage to 300 health reports 300.
  if (GameManager* battle = GameManager::GetInstance(); battle && nDamage > 0)
    battle->AddReportData(_tagArenaReportType::totalDamage, m_bPlayerTeam, std::min(m_nCurHP, nDamage), 0, 0);
  const std::int32_t most = GetMaxHP(false);
  // A raid boss may hold more health than its maximum. Raising the bound to its current health
  // keeps a hit from cutting it down to the maximum: with 5000 of 1000, a hit of 200 leaves 4800,
  // not 1000.
  return m_nCurHP = Lowered(m_nCurHP, nDamage, m_bossRaid ? std::max(most, m_nCurHP) : most);
}

// Parts have neither shield nor report; a negative amount restores health up to the part's
// maximum.
std::int32_t InstantHero::SetPartDamage(std::int32_t nDamage) {
  return m_nPartCurHP = Lowered(m_nPartCurHP, nDamage, GetMaxPartHP());
}

void UtilFunction::DamageLog(std::string_view sDesc) {
  if (GameManager::IsDamageLog()) Log(sDesc);
}

bool UtilFunction::CheckBossImmuneStunTypebuff(std::string_view sEffect) {
  constexpr std::string_view keys[] = {"State_stun",    "State_sleep",     "State_no_skilluse",
                                       "State_provoke", "H_move_down_add", "Instant_cool_increase"};
  // Compares whole names exactly, capitals included. It tells whether the effect is in the list,
  // not whether a unit is a boss.
  return std::ranges::find(keys, sEffect) != std::end(keys);
}
