#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Value.h"

class PlayerBase;

// What skills, status effects and their conditions are made of. The numbers are those of the tables; one that has no
// name here is kept as it is.

enum class SkillType : std::int32_t { Attack = 0, Buff = 1, Debuff = 2, Heal = 3, Summon = 4 };
/// What automatic play looks at before it uses a skill.
enum class AICheckSkillType : std::int32_t {
  Attack = 0,
  Heal = 1,
  Debuff = 2,
  Buff = 3,
  Skill_CoolTime = 4,
  MyTeamHPAndAttackerDebuff = 5,
};
/// Whether the pattern of a skill is the same all around or turns with the direction.
enum class SkillRangeType : std::int32_t { Center_Target = 0, Offset_Target = 1 };
enum class SkillPosType : std::int32_t {
  None = 0,
  Knockback = 1,
  Push = 2,
  Pull = 3,
  Pass = 4,
  Dodge = 5,
  Draw = 6,
};
enum class SkillEffectNodeType : std::int32_t {
  FOOT = 0,
  BODY = 1,
  WEAPON = 2,
  HEAD = 3,
  CHILD_FOOT = 4,
  CHILD_BODY = 5,
  CHILD_WEAPON = 6,
  CHILD_HEAD = 7,
  CNT = 8,
};
enum class CheckSkillEffectConditionType : std::int32_t { Main_Target = 1, SelectTarket = 2, All_SelectHex = 3 };
enum class SkillDistance_Type : std::int32_t {
  Equal_Range_Target = 0,  // exactly at the skill's distance
  Below_Range_Target = 1,  // anywhere within it
  All_OtherTeam_Target = 2,
  NoRange_SelectTarget_1 = 11,
  NoRange_SelectTarget_2 = 12,
  NoRange_SelectTarget_3 = 13,
  Range_AttacketCenterTarget = 15,
  HexTarget_Move_First = 20,
  RandomMove_NoRange_SelectTarget_1 = 21,
  RandomMove_NoRange_SelectTarget_2 = 22,
  RandomMove_NoRange_SelectTarget_3 = 23,
};
/// Who gets an effect. From 101 on: what passive skills give to whole teams.
enum class SystemEffectTargetType : std::int32_t {
  None = -1,
  Target = 0,
  Attacker = 1,
  AttackerTeam = 2,
  Diff_Attacker = 3,
  AttackerTeam_Random = 4,
  AttackerTeam_HIGH_HP = 5,
  AttackerTeam_Low_HP = 6,
  OtherTeam_Random = 7,
  OtherTeam_HIGH_HP = 8,
  OtherTeam_LOW_HP = 9,
  TargetTeam = 11,
  Pass_Attacker = 12,
  AttackerTeam_OutAttacker = 13,
  AttackerTeam_ZeroTurn_Random = 14,
  OtherTeam_HIGH_ATT = 21,
  OtherTeam_HIGH_DEF = 22,
  OtherTeam_HIGH_BUFF = 23,
  ALL_HERO = 31,
  ALL_HERO_Random = 32,
  CommonAttackerTeam = 101,
  CommonAttackerTeamOutParent = 102,
  CommonOtherTeam = 103,
  CommonAttackerTeam_ALL = 200,
  CommonAttackerTeam_WATER = 201,
  CommonAttackerTeam_FIRE = 202,
  CommonAttackerTeam_TREE = 203,
  CommonAttackerTeam_LIGHT = 204,
  CommonAttackerTeam_DARK = 205,
};
/// The stat that a skill's damage or heal is a share of.
enum class SkillDamageValueType : std::int32_t {
  NONE = 0,
  ATTACKER_ATK = 1,
  ATTACKER_DEF = 2,
  ATTACKER_AGI = 3,
  ATTACKER_LV = 4,
  ATTACKER_MAX_HP = 5,
  DEFENDER_ATK = 101,
  DEFENDER_DEF = 102,
  DEFENDER_AGI = 103,
  DEFENDER_LV = 104,
  DEFENDER_MAX_HP = 105,
};
/// What makes it more than that share.
enum class SkillDamageSupportValueType : std::int32_t {
  NONE = 0,
  ATTACKER_CUR_HP_PERCENT = 1,
  ATTACKER_REVERSE_CUR_HP_PERCENT = 2,
  ATTACKER_BUFF_COUNT = 3,
  ATTACKER_DEBUFF_COUNT = 4,
  ATTACKER_TURN_SPEED_HIGH = 5,
  ATTACKER_TURN_SPEED_LOW = 6,
  DEFENDER_CUR_HP_PERCENT = 101,
  DEFENDER_REVERSE_CUR_HP_PERCENT = 102,
  DEFENDER_BUFF_COUNT = 103,
  DEFENDER_DEBUFF_COUNT = 104,
  DEFENDER_TURN_SPEED_HIGH = 105,
  DEFENDER_TURN_SPEED_LOW = 106,
  DEFENDER_ZERO_BUFF = 107,
  DEFENDER_BOSS_UNIT = 108,
  DEFENDER_STUN_STATE = 1001,
};
/// Whom automatic play prefers.
enum class AI_SKILL_TARGET_TYPE : std::int32_t {
  PRIORITY_POINT = 0,
  CUR_HP_HIGH = 1,
  CUR_HP_LOW = 2,
  MAX_HP_HIGH = 3,
  MAX_HP_LOW = 4,
  ATK_HIGH = 5,
  ATK_LOW = 6,
  DEF_HIGH = 7,
  DEF_LOW = 8,
  TURN_SPEED_HIGH = 9,
  TURN_SPEED_LOW = 10,
  DEBUFF_COUNT_HIGH = 11,
  DEBUFF_COUNT_LOW = 12,
  BUFF_COUNT_HIGH = 13,
  BUFF_COUNT_LOW = 14,
  CUR_REAL_HP_LOW_PASS_ATTACKER = 15,
};
/// What a unit on the board can be asked to play.
enum class UnitAniType : std::int32_t {
  IDLE = 0,
  ATTACK1 = 1,
  ATTACK2 = 2,
  ATTACK3 = 3,
  ATTACK4 = 4,
  ATTACK5 = 5,
  ATTACK6 = 6,
  ATTACK7 = 7,
  ATTACK8 = 8,
  SKILL1 = 11,
  SKILL2 = 12,
  SKILL3 = 13,
  START_IDLE = 20,
  GUARD = 25,
  END_GUARD = 26,
  VICTORY = 27,
  DAMAGE = 30,
  MOVE = 31,
  END_MOVE = 32,
  DIE = 33,
  GROGGY = 34,
  END_GROGGY = 35,
  PHASE1 = 40,
  PHASE2 = 41,
  FORWARD = 50,
  BACK = 51,
  UP_FORWARD = 52,
  UP_BACK = 53,
  DOWN_FORWARD = 54,
  DOWN_BACK = 55,
};

/// When an effect is given, or a passive counts.
enum class SystemEffectConditionType : std::int32_t {
  None = 0,  // always, without a roll
  Pass = 1,  // only the chance decides
  Critical_HIT = 11,
  Sueccss_Buff_Slot = 12,
  My_Action_Turn_After = 13,
  My_Action_Turn_Before = 14,
  Live_Passive_Parent_Player = 15,
  My_Action_Turn_Current = 16,
  My_Action_Turn_Current_First = 17,
  Fail_Buff_Slot = 18,
  Target_HP_Above = 101,
  Target_HP_Below = 102,
  Target_No_Dead = 103,
  Target_Dead = 104,
  Dead_Target = 105,
  Target_Agility_Gauge = 106,
  Target_Buff_Count_Above = 111,
  Target_Buff_Count_Below = 112,
  Target_DeBuff_Count_Above = 113,
  Target_DeBuff_Count_Below = 114,
  Target_Specific_Buff = 115,
  Dispel_Buff_Count = 116,
  Equal_Element = 121,
  Flyer_killer = 122,
  Infantry_killer = 123,
  class_killer = 124,
  My_CurHp_Pecent_Above = 201,
  My_CurHp_Pecent_Below = 202,
  My_Buff_Count_Above = 211,
  My_Buff_Count_Below = 212,
  My_DeBuff_Count_Above = 213,
  My_DeBuff_Count_Below = 214,
  My_Specific_Buff = 215,
  Compare_CurHP_Pecent_High = 301,
  Compare_CurHP_Pecent_Low = 302,
  Compare_Atk_High = 303,
  Compare_Atk_Low = 304,
  Compare_Def_High = 305,
  Compare_Def_Low = 306,
  Compare_Spd_High = 307,
  Compare_Spd_Low = 308,
  MY_TEAM_LIVE_COUNT_Above = 400,
  MY_TEAM_LIVE_COUNT_Below = 401,
  OTHER_TEAM_LIVE_COUNT_Above = 402,
  OTHER_TEAM_LIVE_COUNT_Below = 403,
  My_Part_HP_Above = 501,
  My_Part_HP_Zero_After_Turn = 502,
  Used_Skill_Type = 601,
};

/// One status effect to give.
struct stSystemEffect {
  std::string SystemEffectID;  // a key of DataMain_SystemEffect
  SystemEffectTargetType eSystemEffectTarget = SystemEffectTargetType::Target;
  std::int32_t SystemEffectTargetNumber = 1;
  std::int32_t SystemEffectValue1 = 0, SystemEffectValue2 = 0, SystemEffectValue3 = 0;
};

/// An effect with what triggers it.
struct stCheckSystemEffect {
  SystemEffectConditionType sub_act_condition_id = SystemEffectConditionType::None;
  std::int32_t sub_act_param1 = 0, sub_act_param2 = 0;
  std::int32_t sub_act_prob = 0;
  std::int32_t sub_act_duration = 0;
  Ptr<const stSystemEffect> sSystemEffect = Make<const stSystemEffect>();
  Ref<PlayerBase> sParentPlayer;  // the unit it belongs to, once a battle has given it one
  bool bIsTowerBuff = false;
  /// Copies share the effect itself: that of a skill is the table's own.
  stCheckSystemEffect Clone() const { return *this; }
};

/// The effects that a row tells in its columns sub_act1_… to sub_act4_…, without gaps for those it leaves out.
template <class Record>
std::vector<stCheckSystemEffect> SystemEffectsOf(const Record& row) {
  std::vector<stCheckSystemEffect> effects;
  for (int n = row.sub_act_system_efx.first; n <= row.sub_act_system_efx.last; ++n) {
    if (row.sub_act_system_efx[n].empty()) continue;
    stCheckSystemEffect& check = effects.emplace_back();
    check.sub_act_condition_id = static_cast<SystemEffectConditionType>(row.sub_act_condition_id[n]);
    check.sub_act_param1 = row.sub_act_param1[n];
    check.sub_act_param2 = row.sub_act_param2[n];
    check.sub_act_prob = row.sub_act_prob[n];
    check.sub_act_duration = row.sub_act_duration[n];
    check.sSystemEffect = Make<const stSystemEffect>(
        stSystemEffect{row.sub_act_system_efx[n], static_cast<SystemEffectTargetType>(row.sub_act_target[n]),
                       row.sub_act_target_number[n], row.sub_act_system_efx_param1[n], row.sub_act_system_efx_param2[n],
                       row.sub_act_system_efx_param3[n]});
  }
  return effects;
}
