/*
 * Ties the fields of hero, skill, summon, tower, costume and boss phase rows to their table
 * columns. COLUMNS takes single fields by name, and a pattern with # covers a numbered run within
 * the bounds of its field. The calls alternate between the two forms where numbered runs lie
 * between single fields, which keeps the listing in the order of the structs and easy to compare
 * with them.
 */
#include "data/rows/HeroRows.h"

void stResData_HeroBase::columns(Columns& c) {
  // Spellings such as elenemt are column names as well as field names, so correcting one here and
  // in the struct would ask for a different column.
  COLUMNS(c, id, type, stargrade, classtype, elenemt, priority_target_level, name, story, hp, attack, defense, movetype,
          hexMoveRange, Speed, critical_rate, critical_damage, accuracy, resistance);
  // The number follows directly, giving skill1 to skill4, unlike the skill_1 form of the boss
  // phases.
  c("skill#", skill);
  COLUMNS(c, phase_index, awaken, awaken_id, heroPrefab, AwakenPrefab, heroscale, hpbar_pos, move_speed, heroIcon,
          heroSkelo, Heroillust, dead_sound, move_sound, History, book);
  c("location_id#", location_id)("location_param#", location_param);
  COLUMNS(c, ui_3dx);
}

void stResData_SkillBase::columns(Columns& c) {
  COLUMNS(c, id, skillname, skilldesc, skill_cutscene_text, icon, skill_lv, skill_maxlv, nextskill, awakenskill,
          leaderskill, leaderskill_mode, is_passive, skill_type, apply_all, skill_cool, ai_skill_type,
          ai_skill_type_param, ai_skill_use_level, ai_skill_target, animaiton_cutscene, background_cutscene,
          cutscene_delay, cutscene_efx_node, cutscene_efx, cutscene_sound, camera_zoom, animaiton, VFXID, distance_type,
          distance, range_type, range_code, range_code_second, pos_function, pos_function_distance);
  // The # may stand inside the name. With the bounds 1 and 2, "pre_act#_param1" means
  // pre_act1_param1 and pre_act2_param1; the last 1 is a fixed part of the name and doesn't count
  // up.
  c("pre_act#_condition_id", pre_act_condition_id)("pre_act#_param1", pre_act_param1)(
      "pre_act#_param2", pre_act_param2)("pre_act#_prob", pre_act_prob)("pre_act#_system_efx", pre_act_system_efx)(
      "pre_act#_system_efx_param1", pre_act_system_efx_param1);
  COLUMNS(c, main_damage_type, skill_lv_up_dmg_mul);
  // The runs differ in length: the main stats go from 1 to 3, the sub-actions from 1 to 4. All
  // sub-action fields share the same bounds, so one number selects the parts of one sub-action
  // across them.
  c("main_act_stat#_id", main_act_stat_id)("main_act_stat#_dmg_mul", main_act_stat_dmg_mul)(
      "sub_act#_condition_id", sub_act_condition_id)("sub_act#_param1", sub_act_param1)(
      "sub_act#_param2", sub_act_param2)("sub_act#_prob", sub_act_prob)("sub_act#_system_efx", sub_act_system_efx)(
      "sub_act#_target", sub_act_target)("sub_act#_target_number", sub_act_target_number)(
      "sub_act#_duration", sub_act_duration)("sub_act#_system_efx_param1", sub_act_system_efx_param1)(
      "sub_act#_system_efx_param2", sub_act_system_efx_param2)("sub_act#_system_efx_param3", sub_act_system_efx_param3);
  COLUMNS(c, skill_lv_up_spec_text);
}

void stResData_TargetRange::columns(Columns& c) { COLUMNS(c, id, offset_x, offset_y, target_hex, desc); }

void stResData_DrawRate::columns(Columns& c) {
  COLUMNS(c, Type, reward_group, pick_up_hero, Rate, summon_grade);
  c("description_#", description);
}

void stResData_Tower::columns(Columns& c) {
  COLUMNS(c, skill_id, tower_skill_text_id, tower_skill_desc_id, tower_skill_system_efx, tower_skill_target);
  // Both runs include level 0, so the bounds 0 to 10 make eleven columns each, from
  // tower_skill_ability_lv0 to tower_skill_ability_lv10 for the abilities.
  c("tower_skill_ability_lv#", tower_skill_ability_lv)("tower_upgrade_cost_lv#", tower_upgrade_cost_lv);
}

void stResData_Costume::columns(Columns& c) {
  COLUMNS(c, id, basehero, baseitem, costume_grade, costume_sort, effect_marker, costume_name, costume_desc, heroPrefab,
          heroIcon, heroSkelo, heroscale, hpbar_pos, move_speed, skillVFXID, costume_book, lobby_show,
          costume_max_level);
  c("option_index_#", option_index);
}

void stResData_Costume_Option::columns(Columns& c) {
  COLUMNS(c, option_index, costume_option_system_efx);
  // Level 0 has its own column here too: the bounds 0 to 20 make 21 columns.
  c("costume_option_lv#", costume_option_lv);
}

void stResData_Phase::columns(Columns& c) {
  COLUMNS(c, phase_index, condition_useskillid, condition_posend, change_phase_index, change_prefabindex,
          change_prefab_timing, change_bgm, name, desc_condition);
  // With the underscore the columns are skill_1 to skill_4; the pattern has to carry it, since the
  // field is just called skill.
  c("skill_#", skill);
  COLUMNS(c, cutscene_skillid, cutscene_skillid_effect, cutscene_skillid_effect_sound, phase_atk_mul, phase_def_mul,
          intro_cutscene_skillid);
}
