#pragma once

#include <array>
#include <cstdint>
#include <string_view>
#include <vector>

#include "battle/model/BattleTypes.h"
#include "battle/model/StructSystemEffect.h"
#include "net/records/HeroBook.h"

class PlayerBase;
struct DataHero_HeroBaseRow;
struct GuardTowerDatas;
struct HeroData;
struct HeroUnitData;

/// The stats of one unit: every number that the rules read or change.
///
/// Screens that only show stats need no battle:
///
///   InstantHero stats;
///   stats.SetInstantHero(hero, isLeader, nullptr, nullptr, nullptr);
///   stats.GetAtk(); stats.GetBasicAtk();
///
/// Percentages are whole (25 is 25 %). A state is a count of the effects that cause it, and holds from 1 on. All sums
/// are done in 32-bit floats, in an order that matters.
class InstantHero {
 public:
  using Passives = std::vector<CSystemEffectConditionPassive>;
  using CommonEffects = std::vector<stCheckSystemEffect>;
  using ByHealth = std::array<std::int32_t, 2>;   // the amount at full health, and that at none
  using PerEffect = std::array<std::int32_t, 3>;  // for each effect on the unit, each buff, each debuff

  std::int32_t m_nHeroID = 0;
  std::int32_t m_nLevel = 0;
  std::int32_t m_nStarGrade = 1;
  bool m_bPlayerTeam = true;
  eHeroElement m_eHeroElement = eHeroElement::ALL;
  eHeroClassType m_eHeroClassType = eHeroClassType::NONE;
  std::int32_t m_nFly = 0;
  std::int32_t m_nForcibly_Walk = 0;  // while automatic play looks for a way on foot
  std::int32_t m_nPhase_index = 0;
  HeroAccountStat mHeroAccountStat;
  HeroCostumeStat mHeroCostumeStat;
  CSystemEffectManager m_SystemEffects;

  // As the hero's level and grade give them, before skills and runes. They never change.
  std::int32_t m_nBasicAtk = 0, m_nBasicDef = 0, m_nBasicHP = 0, m_nBasicTurnSpeed = 0, m_nBasiCriticalRate = 0,
               m_nBasicCriticalDamage = 0, m_nBasicAccuracy = 0, m_nBasicResistance = 0, m_nBasicMoveRange = 0;
  // The same with what was added in points.
  std::int32_t m_nAtk = 0, m_nDef = 0, m_nInitHP = 0, m_nTurnSpeed = 0, m_nCriticalRate = 0, m_nCriticalDamage = 0,
               m_nAccuracy = 0, m_nResistance = 0, m_nMoveRange = 0, m_nSmashingRate = 0, m_nGlancingRate = 0;
  // Percent on the basic value alone, on the whole, and once more on all that.
  float m_nBasic_Atk_up_mul = 0, m_nBasic_Def_up_mul = 0, m_nBasic_H_maxhp_up_mul = 0, m_nBasic_H_spd_up_mul = 0;
  float m_nAtk_up_mul = 0, m_nDef_up_mul = 0, m_nH_maxhp_up_mul = 0, m_nH_spd_up_mul = 0;
  float m_nH_Final_Atk_up_mul = 0, m_nH_Final_Def_up_mul = 0, m_nH_Final_maxhp_up_mul = 0;
  std::int32_t m_nInstantTurnSpeed = 0;  // points outside all percentages
  std::int32_t m_nCurHP = 0;
  std::int32_t m_nUseResult_InitHP = 0;

  // States
  std::int32_t m_nState_debuff_immune = 0, m_nState_buff_immune = 0, m_nState_All_buff_immune = 0,
               m_State_cc_immune = 0;
  std::int32_t m_nState_invincible = 0, m_nState_no_heal = 0, m_nState_no_skilluse = 0, m_nState_sleep = 0,
               m_nState_stun = 0, m_nState_Hide = 0;
  std::int32_t m_State_element_breaker = 0;  // always at an advantage
  std::int32_t m_State_element_notweak = 0;  // never at a disadvantage
  std::int32_t m_State_move_hold = 0, m_nState_posfunc_hold = 0, m_nState_rotate_hold = 0;
  std::int32_t m_nInstant_destruction_self = 0;  // dies of its own attack
  std::int32_t m_nState_provoke = -1;            // the slot of who provoked it
  std::int32_t m_nState_dmg_share_slot = -1;     // the slot of who takes a part of its damage
  float m_nState_dmg_share = 0;                  // the percent that it keeps
  float m_nState_dmg_share_Other = 0;            // the percent that the other takes
  float m_nState_hp_shield = 0;
  float m_nMaxState_hp_shield = 0;  // as it was given
  std::vector<IntKeyData> m_Immune_debuff;
  std::vector<IntKeyData> m_Immune_debuff_group;  // stays empty: both kinds of immunity go into the list above

  // Chances and shares, in percent
  std::int32_t m_nState_revenge = 0, m_nInstant_stun = 0;
  std::int32_t State_hp_recovery_up = 0, m_State_def_penetration = 0;
  float m_State_dmg_reflect = 0, m_State_vampire = 0, m_State_dmg_increase = 0;
  float m_nState_dot_heal = 0, m_nState_dot_dmg = 0, m_nState_dot_dmg_reduce = 0;
  float m_State_spd_down_mul_reduce = 0, m_State_spd_gauge_down_reduce = 0;

  // Percent on the final damage dealt and taken
  std::int32_t m_nExtra_dmg = 0, m_nExtra_dmg_mul_double_atk = 0, m_nReduce_dmg_mul = 0;
  std::int32_t m_nReduce_dmg_limit_by_hp = 0;  // the largest hit it takes, in percent of its health
  PerEffect m_aExtra_dmg_mul_buff_count{}, m_aReduce_dmg_mul_buff_count{};
  ByHealth m_aExtra_dmg_mul_hp_ratio{}, m_aReduce_dmg_mul_hp_ratio{};

  // Stats that follow the course of the battle
  ByHealth m_aH_atk_up_add_hp_ratio{}, m_aH_atk_up_mul_hp_ratio{}, m_aH_def_up_add_hp_ratio{},
      m_aH_def_up_mul_hp_ratio{}, m_aH_spd_up_add_hp_ratio{}, m_aH_spd_up_mul_hp_ratio{}, m_aH_cri_up_add_hp_ratio{},
      m_aH_cri_dmg_up_add_hp_ratio{}, m_aH_acc_up_add_hp_ratio{}, m_aH_res_up_add_hp_ratio{};
  std::array<std::int32_t, 2> m_aH_spd_up_add_dead_count{};  // for each fallen friend, and each fallen foe
  ConditionCommonCountPassive m_sCnd_add_common_count;
  float m_nH_common_count_atk_up_mul = 0;  // for each of that count

  // Passives with a condition
  Passives m_lCnd_H_atk_up_add, m_lCnd_H_atk_up_mul, m_lCnd_H_def_up_add, m_lCnd_H_def_up_mul, m_lCnd_H_spd_up_add,
      m_lCnd_H_spd_up_mul, m_lCnd_H_cri_up_add, m_lCnd_H_cri_dmg_up_add, m_lCnd_H_acc_up_add, m_lCnd_H_res_up_add,
      m_lCnd_H_move_up_add;
  Passives m_lCnd_extra_dmg_mul, m_lCnd_reduce_dmg_mul, m_lCnd_reduce_dmg_limit_by_hp;
  Passives m_lCnd_turn_start_evt_cast, m_lCnd_turn_end_evt_cast, m_lCnd_Dead_evt_cast;
  Passives m_lCnd_atk_end_evt_cast;       // once for each target of its attack
  Passives m_lCnd_atk_end_evt_cast_team;  // once for the whole attack

  // A raid's boss and its parts
  bool m_bossRaid = false, m_bossRaidDummy = false, m_bWeakDummy = false;
  std::int32_t m_nBossRaidWeekStage = 0;          // to be set before the boss is set up
  std::int32_t m_nMax_Single_bossRaid_Value = 0;  // the health in one of the boss's bars
  std::int32_t m_nBasicPartHP = 0, m_nPartInitHP = 0, m_nPartCurHP = 0, m_AddMaxPartHPPecent = 0;
  std::int32_t m_ZeroPartHPAfterTurnCount = 0;  // the boss's turns since the part broke
  Ref<PlayerBase> m_sParentBossRaid;

  // ---- rules/stats/InstantHero_SetUp.cpp
  /// What its passive skills give to whole teams is collected in the list, if there is one. With an enemy's placement
  /// the hero record gets the star grade of its level.
  void SetInstantHero(const Ptr<HeroData>& sHeroData, bool bLeader, CommonEffects* lCommonSystemEffect,
                      PlayerBase* sParentPlayer, const HeroUnitData* sHeroUnitData);
  void SetInstantGuardTowerHero(const Ptr<HeroData>& sHeroData, bool bLeader, CommonEffects* lCommonSystemEffect,
                                PlayerBase* sParentPlayer, const GuardTowerDatas* sGuardTowerDatas);
  void SetInstantDummyHero(const Ptr<HeroData>& sHeroData, PlayerBase* sBoss, bool bLeader,
                           CommonEffects* lCommonSystemEffect, PlayerBase* sParentPlayer,
                           const HeroUnitData* sHeroUnitData);
  /// Takes of such a list what reaches this unit, once all units are there. Leaves it at full health.
  void SetCommonPassive(PlayerBase* sMyPlayer, const CommonEffects& lCommonSystemEffect);
  void SetAccountStat(const Ptr<HeroAccountStat>& sAccountStat);
  void SetHeroCostumeStat(const Ptr<HeroCostumeDatas>& dCostumes);
  void SetUseResult_MaxHP(std::int32_t nMaxHP) { m_nUseResult_InitHP = nMaxHP; }
  std::int32_t GetUseResult_MaxHP() const { return m_nUseResult_InitHP; }  // uncalled
  void SetH_Final_maxhp_up_mul(float nPercent) { m_nH_Final_maxhp_up_mul = nPercent; }

  // ---- rules/stats/InstantHero_Stats.cpp
  // Those that take the unit itself add what its passives give right now, against the other unit if there is one.
  /// The flag asks a raid's boss for one bar of its health.
  std::int32_t GetMaxHP(bool bBossRaidSingleHP) const;
  std::int32_t GetHP(bool bBossRaidSingleHP) const;
  std::int32_t GetAtk() const;
  std::int32_t GetAtk(const PlayerBase* sMyPlayer, ElementRelationType eElementRelationType,
                      const PlayerBase* sOtherPlayer) const;
  std::int32_t GetDef() const;
  std::int32_t GetDef(const PlayerBase* sMyPlayer, const PlayerBase* sOtherPlayer) const;
  std::int32_t GetTurnSpeed() const;
  std::int32_t GetTurnSpeed(const PlayerBase* sMyPlayer) const;
  std::int32_t GetMoveRange() const;
  std::int32_t GetMoveRange(const PlayerBase* sMyPlayer) const;
  std::int32_t GetCriticalRate() const;
  std::int32_t GetCriticalRate(const PlayerBase* sMyPlayer, const PlayerBase* sOtherPlayer) const;
  std::int32_t GetCriticalDamage() const;
  std::int32_t GetCriticalDamage(const PlayerBase* sMyPlayer, const PlayerBase* sOtherPlayer) const;
  std::int32_t GetAccuracy() const;
  std::int32_t GetAccuracy(const PlayerBase* sMyPlayer, const PlayerBase* sOtherPlayer) const;
  std::int32_t GetResistance() const;
  std::int32_t GetResistance(const PlayerBase* sMyPlayer, const PlayerBase* sOtherPlayer) const;
  std::int32_t GetStatgeRevenge() const;
  float GetStateVampire() const;
  std::int32_t GetFly() const;
  /// Whether it strikes back at who just attacked it.
  bool GetRevenge(const PlayerBase* sMyPlayer, const PlayerBase* sOtherPlayer) const;
  /// Whether this hit of its own stuns.
  bool GetInstantStun(const PlayerBase* sOtherPlayer, const InGameAttackTargetState& sTargetState) const;

  static std::int32_t GetCndPassive_Value(const Passives& lCndData, const PlayerBase* sMyPlayer,
                                          const PlayerBase* sOtherPlayer);
  static std::int32_t GetPassive_HP_Ratio_Value(const ByHealth& aHpRatio, const PlayerBase* sMyPlayer,
                                                const PlayerBase* sOtherPlayer = nullptr);
  static std::int32_t GetTowerPassive_Dead_Ratio_Value(const std::array<std::int32_t, 2>& aDeadRatio,
                                                       const PlayerBase* sMyPlayer,
                                                       const PlayerBase* sOtherPlayer = nullptr);
  bool CheckIngameBuff(std::string_view sEffectName) const;
  static IntKeyData* GetIntKeyData(std::vector<IntKeyData>& sData, std::int32_t nKey);  // or none
  static void DelIntKeyData(std::vector<IntKeyData>& sData, std::int32_t nKey);
  /// To that one effect, whatever else it is immune to.
  bool IsImmuneTo(std::int32_t effectIndex) const;

  std::int32_t GetLevel() const { return m_nLevel; }
  std::int32_t GetStarGrade() const { return m_nStarGrade; }
  eHeroElement GetHeroElement() const { return m_eHeroElement; }
  eHeroClassType GetHeroClass() const { return m_eHeroClassType; }
  std::int32_t GetSmashingRate() const { return m_nSmashingRate; }
  std::int32_t GetGlancingRate() const { return m_nGlancingRate; }
  std::int32_t GetExtra_dmg_mul() const { return m_nExtra_dmg; }  // uncalled
  std::int32_t GetExtra_dmg_mul_double_atk() const { return m_nExtra_dmg_mul_double_atk; }
  std::int32_t GetReduce_dmg_mul() const { return m_nReduce_dmg_mul; }  // uncalled
  std::int32_t GetBasicAtk() const { return m_nBasicAtk; }
  std::int32_t GetBasicDef() const { return m_nBasicDef; }
  std::int32_t GetBasicHP() const { return m_nBasicHP; }
  std::int32_t GetBasicTurnSpeed() const { return m_nBasicTurnSpeed; }
  std::int32_t GetBasicCriticalRate() const { return m_nBasiCriticalRate; }       // uncalled
  std::int32_t GetBasicCriticalDamage() const { return m_nBasicCriticalDamage; }  // uncalled
  std::int32_t GetBasicAccuracy() const { return m_nBasicAccuracy; }              // uncalled
  std::int32_t GetBasicResistance() const { return m_nBasicResistance; }          // uncalled
  std::int32_t GetBasicMoveRange() const { return m_nBasicMoveRange; }

  std::int32_t GetBossRaidSingleHP() const;
  std::int32_t GetMaxBossRaidSingleHP() const { return m_nMax_Single_bossRaid_Value; }  // uncalled
  std::int32_t GetMaxPartHP() const;
  std::int32_t GetPartHP() const { return m_nPartCurHP; }

  // ---- rules/stats/InstantHero_Damage.cpp
  /// Of one hit of this unit, before shields.
  std::int32_t GetDamage(std::int32_t nSkillID, ElementRelationType eElementRelationType,
                         AttackStateType eAttackStateType, const PlayerBase* sAttacker, const PlayerBase* sTarget,
                         const InGameAttackTargetState& sAttackState) const;
  /// The first or second stat that the skill takes a share of.
  static float GetDamageValueType(bool bMainDamage, std::int32_t nSkillID, ElementRelationType eElementRelationType,
                                  AttackStateType eAttackStateType, const PlayerBase* sAttacker,
                                  const PlayerBase* sTarget);
  static float GetDamageSurppotValueType(std::int32_t nSkillID, ElementRelationType eElementRelationType,
                                         AttackStateType eAttackStateType, const PlayerBase* sAttacker,
                                         const PlayerBase* sTarget);
  float GetFinalDamageUp(const PlayerBase* sMyPlayer, const PlayerBase* sOtherPlayer,
                         const InGameAttackTargetState& state) const;
  float GetFinalDamageDown(const PlayerBase* sMyPlayer, const PlayerBase* sOtherPlayer,
                           const InGameAttackTargetState& state) const;
  std::int32_t GetReduce_dmg_limit_by_hp(const PlayerBase* sMyPlayer, const PlayerBase* sOtherPlayer) const;
  /// Of a healing skill of this unit.
  std::int32_t HealDamage(std::int32_t nSkillID, const InGameAttackTargetState& sTargetState,
                          const PlayerBase* sAttacker, const PlayerBase* sTarget) const;
  // What this unit gets back: a share of its health, of what it lacks, of what it drained, and at each turn.
  std::int32_t GetHPPercentDamage(std::int32_t nPercent) const;
  std::int32_t GetHPLeftDamage(std::int32_t nPercent) const;
  std::int32_t GetVampireDamage(float nDamage) const;
  std::int32_t GetDotHealDamage() const;
  std::int32_t GetPartHPPercentDamage(std::int32_t nPercent) const;
  /// Hurts, or heals when negative. The amount becomes what got past shield and invincibility. The health left.
  std::int32_t SetDamage(std::int32_t& nDamage);
  std::int32_t SetPartDamage(std::int32_t nDamage);
};

namespace UtilFunction {
/// Attack, defence and health by level and grade; nothing else is written.
void CalculateHeroStat(const HeroData& sHeroData, InstantHero& sInstantHero);

// ---- rules/stats/Elements.cpp
ElementRelationType GetCommonElementRelationType(eHeroElement eAttackElement, eHeroElement sTargetElement);
/// With the states that bend the attacker's element.
ElementRelationType GetElementRelationType(const InstantHero* sAttacker, const InstantHero* sTarget);
/// By the attacker's rates and the target's rolls.
AttackStateType GetAttackStateType(ElementRelationType eElementRelationType, const PlayerBase* sAttacker,
                                   const PlayerBase* sOtherPlayer);

// ---- rules/stats/InstantHero_Damage.cpp
/// A line of the trace that tells how a number came about; only while the battle's switch for it is on.
void DamageLog(std::string_view sDesc);
/// Effects that take control away. Bosses and towers are immune to them.
bool CheckBossImmuneStunTypebuff(std::string_view sEffect);
inline bool CheckTowerStunTypebuff(std::string_view sEffect) {
  return CheckBossImmuneStunTypebuff(sEffect);
}  // uncalled
}  // namespace UtilFunction
