#pragma once

#include <vector>

#include "data/hero/SkillTypes.h"
#include "data/rows/HeroRows.h"
#include "data/table/DesignTable.h"

struct DataHero_SkillBaseRow : TableRow<stResData_SkillBase> {
  SkillType eSkillType = SkillType::Attack;
  SkillRangeType eSkillRangeType = SkillRangeType::Center_Target;
  std::vector<stCheckSystemEffect> listSystemEffect;
  SkillPosType eSkillPosType = SkillPosType::None;
  SkillEffectNodeType eSkillEffectCutsceneNodeType = SkillEffectNodeType::FOOT;
  SkillDamageValueType eMainSkillDamageValueType = SkillDamageValueType::NONE;
  SkillDamageValueType eSubSkillDamageValueType = SkillDamageValueType::NONE;
  SkillDamageSupportValueType eSurppotSkillDamageValueType = SkillDamageSupportValueType::NONE;
  UnitAniType eAttackAniType = UnitAniType::IDLE;
  void Init_Editor_LoadRow();
};

/// Skills, one row for each level. The last level names itself as the next one.
///
/// The text of a description takes any number of its row: {1} {2} {3} the damage shares; {10} … {17} of the first
/// effect its two condition values, chance, turns, three values and count of targets, {20} … {30} … {40} … of the
/// others; {50} {51} {52} condition values and chance of the first effect before the hit, its value being {0}; {60} …
/// {63} those and the value of the second.
class DataHero_SkillBase : public DesignTable<DataHero_SkillBase, DataHero_SkillBaseRow,
                                              RowKey<&stResData_SkillBase::id>, TableBase::OnLanguage::Reload> {
 public:
  using SkillType = ::SkillType;
  using AICheckSkillType = ::AICheckSkillType;
  using SkillRangeType = ::SkillRangeType;
  using SkillPosType = ::SkillPosType;
  using SkillEffectNodeType = ::SkillEffectNodeType;
  using CheckSkillEffectConditionType = ::CheckSkillEffectConditionType;
  using SkillDistance_Type = ::SkillDistance_Type;
  using SystemEffectTargetType = ::SystemEffectTargetType;
  using SkillDamageValueType = ::SkillDamageValueType;
  using SkillDamageSupportValueType = ::SkillDamageSupportValueType;
  using AI_SKILL_TARGET_TYPE = ::AI_SKILL_TARGET_TYPE;
  using stSystemEffect = ::stSystemEffect;
  using stCheckSystemEffect = ::stCheckSystemEffect;

  Row GetResource(std::int32_t nKeyNo) {
    Load();
    return nKeyNo > 0 ? DesignTable::GetResource(nKeyNo) : nullptr;
  }
};
