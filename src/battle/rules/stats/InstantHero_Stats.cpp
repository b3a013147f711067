/*
 * Works out a unit's battle figures, such as health, attack, defence and speed, from base values,
 * percentages, and account and costume bonuses. Several figures come in two forms: a plain getter
 * over stored values, and an overload that is given the units involved and adds passives that hang
 * on conditions or on health. The helpers at the top carry the shared steps: flat points first,
 * then percentages, then a floor. Health-based passives read the health percentage through
 * PlayerBase, which calls GetHP and GetMaxHP here, so those two must not use such passives
 * themselves or the calls would never end.
 */
#include <algorithm>

#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/rules/stats/Reckoning.h"
#include "data/hero/DataHero_SkillBase.h"

namespace {
/// The basic value under its own percentage, and the points added since.
float Points(std::int32_t basic, std::int32_t current, float basicPercent, std::int32_t fromPassives = 0) {
  // The percentage touches the basic value alone; what was gained since is added unscaled. With
  // basic 100, current 130 and 20 percent this gives 100 * 1.2 + 30 = 150, and passives worth 5
  // make it 155.
  return Real(fromPassives) + Real(basic) * (1 + Pct(basicPercent)) + Real(Sum(current, Negative(basic)));
}

// Nested calls compound: 100 raised by 10 and then by 20 gives 132, while one call with 30 gives
// 130. The getters below rely on that difference.
float Raised(float value, float percent) { return (1 + Pct(percent)) * value; }

// The floor is applied before the conversion to a whole number, so a small positive fraction can't
// turn into 0 when the floor is 1.
std::int32_t AtLeast(float least, float value) { return ToInt(std::max(least, value)); }

float ElementAttackPercent(ElementRelationType relation) {
  switch (relation) {
    case ElementRelationType::DRAW: return Tuning("c_atk_correction_att_neutral");
    case ElementRelationType::ADVANTAGEOUS: return Tuning("c_atk_correction_att_strong");
    case ElementRelationType::PENALTY: return Tuning("c_atk_correction_att_weak");
  }
  // Any other relation leaves the attack percentage as it is.
  return 0;
}

// Adds up the two kinds of flat bonus. A null other unit makes the conditions be checked for the
// first unit alone.
std::int32_t FromPassives(const InstantHero::Passives& conditional, const InstantHero::ByHealth& byHealth,
                          const PlayerBase* unit, const PlayerBase* other) {
  return Sum(InstantHero::GetCndPassive_Value(conditional, unit, other),
             InstantHero::GetPassive_HP_Ratio_Value(byHealth, unit));
}

std::int32_t MoveRangeWith(const InstantHero& stats, std::int32_t fromPassives) {
  // A hold beats everything below, the battle's minimum range included, so it has to be tested
  // first.
  if (stats.m_State_move_hold > 0) return 0;
  // Counts as one extra tile, because the bool enters the sum as 0 or 1. The extra tile is
  // withheld while the named buff is active.
  const bool sneaks = stats.m_nState_Hide >= 1 && !stats.CheckIngameBuff("H_move_up_add");
  const GameManager* battle = GameManager::GetInstance();
  // With range 3, a passive worth 1 and the hiding bonus the result is 5. Reductions can't push it
  // below the battle's minimum, or below 0 when there is no battle.
  return std::max(battle ? battle->m_nMinMoveRange : 0, Sum(stats.m_nMoveRange, fromPassives, sneaks));
}
}  // namespace

// Adds the values of the passives whose condition holds at this moment. Nothing is stored, so the
// total can differ from one call to the next as the battle changes.
std::int32_t InstantHero::GetCndPassive_Value(const Passives& lCndData, const PlayerBase* sMyPlayer,
                                              const PlayerBase* sOtherPlayer) {
  std::int32_t total = 0;
  for (const CSystemEffectConditionPassive& passive : lCndData)
    if (sOtherPlayer ? PlayerManager::CheckConditionEffectByTarget(passive, sMyPlayer, sOtherPlayer)
                     : PlayerManager::CheckConditionEffectByAttacker(passive, sMyPlayer))
      total = Sum(total, passive.m_nStatUpParam);
  return total;
}

// Slot 0 grows with the health that is left and slot 1 with the health that is lost, both measured
// in percent. At 75 percent health, slots of 20 and 40 give 75 * 0.2 + 25 * 0.4 = 25.
std::int32_t InstantHero::GetPassive_HP_Ratio_Value(const ByHealth& aHpRatio, const PlayerBase* sMyPlayer,
                                                    const PlayerBase*) {
  // Values below 1 mean that the slot is off, so negative entries have no effect. The early return
  // also saves working out the health.
  if (!sMyPlayer || (aHpRatio[0] < 1 && aHpRatio[1] < 1)) return 0;
  const float health = sMyPlayer->GetHPPecent();
  float total = 0;
  if (aHpRatio[0] >= 1) total += health * Pct(aHpRatio[0]);
  if (aHpRatio[1] >= 1) total += (100 - health) * Pct(aHpRatio[1]);
  return ToInt(total);
}

// Slot 0 pays for the fallen of the unit's own team, slot 1 for those of the other team. With
// slots 3 and 5, two own losses and one on the other side give 3 * 2 + 5 = 11.
std::int32_t InstantHero::GetTowerPassive_Dead_Ratio_Value(const std::array<std::int32_t, 2>& aDeadRatio,
                                                           const PlayerBase* sMyPlayer, const PlayerBase*) {
  const PlayerManager* units = PlayerManager::GetInstance();
  if (!sMyPlayer || !units) return 0;
  const auto forEachFallen = [&](std::int32_t amount, bool playerTeam) {
    // The product is taken in 64 bits, so a large amount times the count doesn't overflow before
    // it becomes a float.
    return amount >= 1 ? Real(std::int64_t{amount} * units->GetTeamDeadCount(playerTeam)) : 0;
  };
  return ToInt(forEachFallen(aDeadRatio[0], sMyPlayer->m_bPlayerTeam) +
               forEachFallen(aDeadRatio[1], !sMyPlayer->m_bPlayerTeam));
}

// Unlike attack and defence, health takes in the account and costume bonuses before the final
// percentage, which therefore raises them too. Basic 1000, current 1200 and 10 percent make 1300;
// 20 percent more gives 1560; a bonus of 40 and a final 50 percent end at 2400.
std::int32_t InstantHero::GetMaxHP(bool bBossRaidSingleHP) const {
  if (bBossRaidSingleHP && m_bossRaid) return m_nMax_Single_bossRaid_Value;
  const float own = Raised(Points(m_nBasicHP, m_nInitHP, m_nBasic_H_maxhp_up_mul), m_nH_maxhp_up_mul);
  const float health =
      Raised(own + Real(mHeroAccountStat.nAccountHP) + Real(mHeroCostumeStat.nCostumeHP), m_nH_Final_maxhp_up_mul);
  // A total of 0 or less stays 0, while any positive total counts as at least 1.
  return health > 0 ? AtLeast(1, health) : 0;
}

// Asked for a single bar, a raid boss reports what is left in its current bar; otherwise this is
// the whole remaining health.
std::int32_t InstantHero::GetHP(bool bBossRaidSingleHP) const {
  if (!bBossRaidSingleHP || !m_bossRaid) return m_nCurHP;
  const std::int32_t inBar = GetBossRaidSingleHP();
  // A remainder of 0 with health left means that the bar is full, not empty. With bars of 1000,
  // health 3000 shows 1000, 2500 shows 500 and 0 shows 0.
  const bool isBarFull = inBar == 0 && m_nCurHP > 0 && m_nMax_Single_bossRaid_Value > 0;
  return isBarFull ? m_nMax_Single_bossRaid_Value : inBar;
}

std::int32_t InstantHero::GetBossRaidSingleHP() const {
  const std::int64_t bar = m_nMax_Single_bossRaid_Value;
  // A bar size of 0 would divide by zero, so the whole health is returned in that case.
  return bar == 0 ? m_nCurHP : static_cast<std::int32_t>(m_nCurHP % bar);
}

std::int32_t InstantHero::GetMaxPartHP() const {
  return ToInt(Raised(Real(m_nPartInitHP), Real(m_AddMaxPartHPPecent)));
}

// The two percentages compound here, and account and costume attack come on top unscaled. An
// attack of 0 or less contributes 0, whereas the overload for a concrete fight starts from at
// least 1.
std::int32_t InstantHero::GetAtk() const {
  const float attack =
      Raised(Raised(Points(m_nBasicAtk, m_nAtk, m_nBasic_Atk_up_mul), m_nAtk_up_mul), m_nH_Final_Atk_up_mul);
  return Sum(attack > 0 ? AtLeast(1, attack) : 0, mHeroAccountStat.nAccountAtk, mHeroCostumeStat.nCostumeAtk);
}

// Attack in a concrete fight. Element, own, conditional, counter and health percentages are added
// to one another first and applied once: 20 + 10 + 10 on 200 points gives 280. The final
// percentage then compounds with that result.
std::int32_t InstantHero::GetAtk(const PlayerBase* sMyPlayer, ElementRelationType eElementRelationType,
                                 const PlayerBase* sOtherPlayer) const {
  float percent = ElementAttackPercent(eElementRelationType) + m_nAtk_up_mul +
                  Real(GetCndPassive_Value(m_lCnd_H_atk_up_mul, sMyPlayer, sOtherPlayer));
  // The bonus is paid per count, so 3 counts at 5 percent add 15. A per-count value of 0 or less
  // is ignored.
  if (const std::int32_t hits = m_sCnd_add_common_count.getCommonCount(); hits >= 1 && m_nH_common_count_atk_up_mul > 0)
    percent += Real(hits) * m_nH_common_count_atk_up_mul;
  percent += Real(GetPassive_HP_Ratio_Value(m_aH_atk_up_mul_hp_ratio, sMyPlayer));
  // Flat passives join before the percentages are applied, so they are raised along with the rest.
  const float points = Points(m_nBasicAtk, m_nAtk, m_nBasic_Atk_up_mul,
                              FromPassives(m_lCnd_H_atk_up_add, m_aH_atk_up_add_hp_ratio, sMyPlayer, sOtherPlayer));
  return Sum(AtLeast(1, Raised(Raised(points, percent), m_nH_Final_Atk_up_mul)), mHeroAccountStat.nAccountAtk,
             mHeroCostumeStat.nCostumeAtk);
}

// The floor of 1 covers the unit's own defence; the account and costume parts are added after it.
std::int32_t InstantHero::GetDef() const {
  const float defence =
      Raised(Raised(Points(m_nBasicDef, m_nDef, m_nBasic_Def_up_mul), m_nDef_up_mul), m_nH_Final_Def_up_mul);
  return Sum(AtLeast(1, defence), mHeroAccountStat.nAccountDef, mHeroCostumeStat.nCostumeDef);
}

// Follows the attack overload, with no part for the element or the counter: percentages are added
// together, flat passives go into the points, and the final percentage compounds.
std::int32_t InstantHero::GetDef(const PlayerBase* sMyPlayer, const PlayerBase* sOtherPlayer) const {
  const float percent = m_nDef_up_mul + Real(GetCndPassive_Value(m_lCnd_H_def_up_mul, sMyPlayer, sOtherPlayer)) +
                        Real(GetPassive_HP_Ratio_Value(m_aH_def_up_mul_hp_ratio, sMyPlayer));
  const float points = Points(m_nBasicDef, m_nDef, m_nBasic_Def_up_mul,
                              FromPassives(m_lCnd_H_def_up_add, m_aH_def_up_add_hp_ratio, sMyPlayer, sOtherPlayer));
  return Sum(AtLeast(1, Raised(Raised(points, percent), m_nH_Final_Def_up_mul)), mHeroAccountStat.nAccountDef,
             mHeroCostumeStat.nCostumeDef);
}

std::int32_t InstantHero::GetTurnSpeed() const {
  if (m_bossRaidDummy) return 0;
  // The points are made whole before the percentage is applied. The overload below does the same,
  // so that both agree when no passive or instant speed applies.
  const std::int32_t points = ToInt(Points(m_nBasicTurnSpeed, m_nTurnSpeed, m_nBasic_H_spd_up_mul));
  return Sum(AtLeast(0, Raised(Real(points), m_nH_spd_up_mul)), mHeroAccountStat.nAccountSpeed,
             mHeroCostumeStat.nCostumeSpeed);
}

// Speed has no opponent, so conditions are checked with a null other unit. This is also where the
// bonus for fallen units comes in, as part of the flat points.
std::int32_t InstantHero::GetTurnSpeed(const PlayerBase* sMyPlayer) const {
  if (m_bossRaidDummy) return 0;
  const float percent = m_nH_spd_up_mul + Real(GetCndPassive_Value(m_lCnd_H_spd_up_mul, sMyPlayer, nullptr)) +
                        Real(GetPassive_HP_Ratio_Value(m_aH_spd_up_mul_hp_ratio, sMyPlayer));
  const std::int32_t fromPassives = Sum(FromPassives(m_lCnd_H_spd_up_add, m_aH_spd_up_add_hp_ratio, sMyPlayer, nullptr),
                                        GetTowerPassive_Dead_Ratio_Value(m_aH_spd_up_add_dead_count, sMyPlayer));
  const std::int32_t points = ToInt(Points(m_nBasicTurnSpeed, m_nTurnSpeed, m_nBasic_H_spd_up_mul, fromPassives));
  // The instant speed is added after the percentage and so isn't scaled by it, but it does count
  // towards the floor of 0. Points of 100, 20 percent and an instant -150 give 0, not -30.
  return Sum(AtLeast(0, Real(m_nInstantTurnSpeed) + Raised(Real(points), percent)), mHeroAccountStat.nAccountSpeed,
             mHeroCostumeStat.nCostumeSpeed);
}

// Leaves conditional passives out. The path search in AITest trims its ways with this form.
std::int32_t InstantHero::GetMoveRange() const { return MoveRangeWith(*this, 0); }

std::int32_t InstantHero::GetMoveRange(const PlayerBase* sMyPlayer) const {
  return MoveRangeWith(*this, GetCndPassive_Value(m_lCnd_H_move_up_add, sMyPlayer, nullptr));
}

std::int32_t InstantHero::GetCriticalRate() const {
  return Sum(m_nCriticalRate, mHeroCostumeStat.nCostumeCriticalRate);
}

// Starts from the plain getter, so the costume bonus is counted once. Critical damage, accuracy
// and resistance are built the same way.
std::int32_t InstantHero::GetCriticalRate(const PlayerBase* sMyPlayer, const PlayerBase* sOtherPlayer) const {
  return Sum(GetCriticalRate(), FromPassives(m_lCnd_H_cri_up_add, m_aH_cri_up_add_hp_ratio, sMyPlayer, sOtherPlayer));
}

std::int32_t InstantHero::GetCriticalDamage() const {
  return Sum(m_nCriticalDamage, mHeroAccountStat.nAccountCriticalDamage, mHeroCostumeStat.nCostumeCriticalDamage);
}

std::int32_t InstantHero::GetCriticalDamage(const PlayerBase* sMyPlayer, const PlayerBase* sOtherPlayer) const {
  return Sum(GetCriticalDamage(),
             FromPassives(m_lCnd_H_cri_dmg_up_add, m_aH_cri_dmg_up_add_hp_ratio, sMyPlayer, sOtherPlayer));
}

std::int32_t InstantHero::GetAccuracy() const { return Sum(m_nAccuracy, mHeroCostumeStat.nCostumeAccuracy); }

std::int32_t InstantHero::GetAccuracy(const PlayerBase* sMyPlayer, const PlayerBase* sOtherPlayer) const {
  return Sum(GetAccuracy(), FromPassives(m_lCnd_H_acc_up_add, m_aH_acc_up_add_hp_ratio, sMyPlayer, sOtherPlayer));
}

std::int32_t InstantHero::GetResistance() const { return Sum(m_nResistance, mHeroCostumeStat.nCostumeResistance); }

std::int32_t InstantHero::GetResistance(const PlayerBase* sMyPlayer, const PlayerBase* sOtherPlayer) const {
  return Sum(GetResistance(), FromPassives(m_lCnd_H_res_up_add, m_aH_res_up_add_hp_ratio, sMyPlayer, sOtherPlayer));
}

std::int32_t InstantHero::GetStatgeRevenge() const { return Sum(m_nState_revenge, mHeroCostumeStat.nCostumeRevenge); }

float InstantHero::GetStateVampire() const { return m_State_vampire + Real(mHeroCostumeStat.nCostumeVampire); }

// Being forced to walk overrides flight. Otherwise the stored value is squeezed to 0 or 1, which
// lets callers compare with 1 even when several sources have added up.
std::int32_t InstantHero::GetFly() const { return m_nForcibly_Walk >= 1 ? 0 : std::clamp(m_nFly, 0, 1); }

// Decides whether a unit strikes back. Both units must be non-null; missing tiles, skills or skill
// data simply mean no.
bool InstantHero::GetRevenge(const PlayerBase* sMyPlayer, const PlayerBase* sOtherPlayer) const {
  const std::int32_t chance = GetStatgeRevenge();
  // A chance of 0 or less is turned down before the roll, since a roll of 0 would otherwise pass.
  // A roll equal to the chance succeeds.
  if (chance <= 0 || chance < sMyPlayer->GetRandomSeed(_tagRT::Extra_1)) return false;
  if (m_nState_sleep >= 1 || m_nState_stun >= 1 || sMyPlayer->m_lSkillData.empty()) return false;
  // The first skill in the list sets the reach of the counterattack, so the list must not be empty
  // here.
  const auto skill = DataHero_SkillBase::Instance()->GetResource(sMyPlayer->m_lSkillData.front().nSkillID);
  if (!skill || !sMyPlayer->m_sCurHex || !sOtherPlayer->m_sCurHex) return false;
  const std::int32_t reach = skill->excelData.distance;
  const std::int32_t distance = MapManager::GetDistance(sMyPlayer->m_sCurHex, sOtherPlayer->m_sCurHex);
  // With reach 3 it answers at distances 2 and 3 but not at 1; with reach 1 it answers at 1.
  return distance <= reach && (reach == 1 || distance >= 2);  // who fights from afar can't answer a neighbour
}

// A glancing hit can't stun. Otherwise the stored chance is compared with a roll taken from the
// target, and a tie stuns.
bool InstantHero::GetInstantStun(const PlayerBase* sOtherPlayer, const InGameAttackTargetState& sTargetState) const {
  if (sTargetState.eAttackStateType == AttackStateType::Glancing || m_nInstant_stun < 1) return false;
  std::int32_t chance = m_nInstant_stun;
  // An elemental disadvantage scales the chance but leaves at least 1. If the setting were 50, a
  // chance of 30 would become 15.
  if (UtilFunction::GetElementRelationType(this, sOtherPlayer->m_sInstantHero.get()) == ElementRelationType::PENALTY)
    chance = AtLeast(1, Real(chance) * Pct(Tuning("c_StunRune_rate_att_weak")));
  return chance >= sOtherPlayer->GetRandomSeed(_tagRT::Extra_1);
}

bool InstantHero::CheckIngameBuff(std::string_view sEffectName) const { return m_SystemEffects.FindBuff(sEffectName); }

// Gives the first entry with the key, or null. The pointer leads into the vector itself, so adding
// or erasing entries can invalidate it.
IntKeyData* InstantHero::GetIntKeyData(std::vector<IntKeyData>& sData, std::int32_t nKey) {
  const auto found = std::ranges::find(sData, nKey, &IntKeyData::m_nKey);
  return found == sData.end() ? nullptr : &*found;
}

// Removes the first entry with the key and leaves later duplicates in place. A missing key changes
// nothing.
void InstantHero::DelIntKeyData(std::vector<IntKeyData>& sData, std::int32_t nKey) {
  if (const auto found = std::ranges::find(sData, nKey, &IntKeyData::m_nKey); found != sData.end()) sData.erase(found);
}

// An entry alone isn't enough: its value must be above 0, and the first entry with this index
// decides.
bool InstantHero::IsImmuneTo(std::int32_t effectIndex) const {
  const auto found = std::ranges::find(m_Immune_debuff, effectIndex, &IntKeyData::m_nKey);
  return found != m_Immune_debuff.end() && found->m_nValue > 0;
}
