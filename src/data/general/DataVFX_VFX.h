#pragma once

#include <vector>

#include "data/hero/SkillTypes.h"
#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

enum class SkillVFXType : std::int32_t { NearAttack = 0, Arrow_Attack = 1, Magic_Attack = 2 };
enum class SkillEffectTargetType : std::int32_t {
  Main_Target = 1,
  SelectTarket = 2,
  All_SelectHex = 3,
  Center_Hex = 10,
};

struct DataVFX_VFXRow : TableRow<stResData_VFX> {
  std::vector<float> lVFX_Tg_delay, lVFX_Tg_motion_delay;  // seconds, one for each hit
  SkillVFXType eSkillAttackType = SkillVFXType::NearAttack;
  SkillEffectNodeType eSkillEffectMyNodeType = SkillEffectNodeType::FOOT;
  SkillEffectTargetType eSkillEffectTargetType{};
  SkillEffectNodeType eSkillEffectTargetNodeType = SkillEffectNodeType::FOOT;
  void Init_Editor_LoadRow();
};

/// What is seen and heard of a skill: at the caster, on the way, at the targets.
class DataVFX_VFX : public DesignTable<DataVFX_VFX, DataVFX_VFXRow, RowKey<&stResData_VFX::VFX_id>> {
 public:
  using SkillVFXType = ::SkillVFXType;
  using SkillEffectTargetType = ::SkillEffectTargetType;

  /// What the caster shouts, in the region's voices.
  std::string GetVFXMyVoice(std::int32_t nKeyNo);
};
