/*
 * Prepares a skill row for use as it is loaded. The numbers of the row go into its description,
 * its levels are checked, its codes become enums and its effects become a list. Two raw columns
 * are also corrected in place, so later readers of excelData see the corrected values.
 */
#include "data/hero/DataHero_SkillBase.h"

#include <algorithm>

#include "core/log/Log.h"
#include "data/resources/ResManagerMessage.h"

namespace {
/// Texts count on every place: blocks of ten, those without a value being 0.
std::vector<FormatArg> DescriptionArguments(const stResData_SkillBase& row) {
  // Every place starts as 0, so a text that names an unused one, such as {28}, still finds an
  // argument.
  std::vector<FormatArg> arguments(70, FormatArg(0));
  const auto put = [&](std::size_t from, std::initializer_list<std::int32_t> values) {
    for (const std::int32_t value : values) arguments[from++] = FormatArg(value);
  };
  put(0, {row.pre_act_system_efx_param1[1], row.main_act_stat_dmg_mul[1], row.main_act_stat_dmg_mul[2],
          row.main_act_stat_dmg_mul[3]});
  // Effect n starts at place n * 10: the chance of effect 2 is third in its block and lands at
  // {22}. Eight of the ten places are filled, so a new value goes at the end or the existing texts
  // shift.
  for (int n = 1; n <= 4; ++n)
    put(static_cast<std::size_t>(n) * 10,
        {row.sub_act_param1[n], row.sub_act_param2[n], row.sub_act_prob[n], row.sub_act_duration[n],
         row.sub_act_system_efx_param1[n], row.sub_act_system_efx_param2[n], row.sub_act_system_efx_param3[n],
         row.sub_act_target_number[n]});
  put(50, {row.pre_act_param1[1], row.pre_act_param2[1], row.pre_act_prob[1]});
  put(60, {row.pre_act_param1[2], row.pre_act_param2[2], row.pre_act_prob[2], row.pre_act_system_efx_param1[2]});
  return arguments;
}

// Being the last level and naming itself must go together. Level 5 of 5 that names another skill
// logs #1; level 3 of 5 that names itself logs #2. The row is kept either way.
void CheckLevels(const stResData_SkillBase& row) {
  const bool isLast = row.skill_lv == row.skill_maxlv, namesItself = row.nextskill == row.id;
  if (isLast == namesItself) return;
  UtilFunction::LogWarning(
      Format("*** Error DataHero_SkillBase #{0}, Skill id={1}, skill_lv={2}, skill_maxlv={3}, nextskill={4}",
             isLast ? 1 : 2, row.id, row.skill_lv, row.skill_maxlv, row.nextskill));
}
}  // namespace

void DataHero_SkillBaseRow::Init_Editor_LoadRow() {
  ReadText(excelData.skillname);
  // The column holds the message key until this line and the finished text after it.
  excelData.skilldesc = ResManagerMessage::GetMsg(excelData.skilldesc, DescriptionArguments(excelData));
  ReadText(excelData.skill_cutscene_text);
  ReadText(excelData.skill_lv_up_spec_text);
  CheckLevels(excelData);
  eSkillType = static_cast<SkillType>(excelData.skill_type);
  eSkillRangeType = static_cast<SkillRangeType>(excelData.range_type);
  eSkillPosType = static_cast<SkillPosType>(excelData.pos_function);
  // A skill that moves someone does so by at least one cell: a distance of 0 becomes 1. Without a
  // pos_function the distance stays as it is.
  if (excelData.pos_function >= 1) excelData.pos_function_distance = std::max(1, excelData.pos_function_distance);
  eAttackAniType = static_cast<UnitAniType>(excelData.animaiton);
  eSkillEffectCutsceneNodeType = static_cast<SkillEffectNodeType>(excelData.cutscene_efx_node);
  eMainSkillDamageValueType = static_cast<SkillDamageValueType>(excelData.main_act_stat_id[1]);
  eSubSkillDamageValueType = static_cast<SkillDamageValueType>(excelData.main_act_stat_id[2]);
  eSurppotSkillDamageValueType = static_cast<SkillDamageSupportValueType>(excelData.main_act_stat_id[3]);
  // A leader skill counts as passive whatever its own column says.
  if (excelData.leaderskill >= 1) excelData.is_passive = 1;
  listSystemEffect = SystemEffectsOf(excelData);
}
