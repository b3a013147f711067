#include "data/rows/HeroRows.h"

void stResData_HeroBase::columns(Columns& c) {
  c("id", id)("type", type)("stargrade", stargrade)("classtype", classtype)("elenemt", elenemt)(
      "priority_target_level", priority_target_level)("name", name)("story", story)("hp", hp)("attack", attack)(
      "defense", defense)("movetype", movetype)("hexMoveRange", hexMoveRange)("Speed", Speed)(
      "critical_rate", critical_rate)("critical_damage", critical_damage)("accuracy", accuracy)(
      "resistance", resistance)("skill#", skill)("phase_index", phase_index)("awaken", awaken)("awaken_id", awaken_id)(
      "heroPrefab", heroPrefab)("AwakenPrefab", AwakenPrefab)("heroscale", heroscale)("hpbar_pos", hpbar_pos)(
      "move_speed", move_speed)("heroIcon", heroIcon)("heroSkelo", heroSkelo)("Heroillust", Heroillust)(
      "dead_sound", dead_sound)("move_sound", move_sound)("History", History)("book", book)(
      "location_id#", location_id)("location_param#", location_param)("ui_3dx", ui_3dx);
}

void stResData_SkillBase::columns(Columns& c) {
  c("id", id)("skillname", skillname)("skilldesc", skilldesc)("skill_cutscene_text", skill_cutscene_text)("icon", icon)(
      "skill_lv", skill_lv)("skill_maxlv", skill_maxlv)("nextskill", nextskill)("awakenskill", awakenskill)(
      "leaderskill", leaderskill)("leaderskill_mode", leaderskill_mode)("is_passive", is_passive)(
      "skill_type", skill_type)("apply_all", apply_all)("skill_cool", skill_cool)("ai_skill_type", ai_skill_type)(
      "ai_skill_type_param", ai_skill_type_param)("ai_skill_use_level", ai_skill_use_level)(
      "ai_skill_target", ai_skill_target)("animaiton_cutscene", animaiton_cutscene)(
      "background_cutscene", background_cutscene)("cutscene_delay", cutscene_delay)(
      "cutscene_efx_node", cutscene_efx_node)("cutscene_efx", cutscene_efx)("cutscene_sound", cutscene_sound)(
      "camera_zoom", camera_zoom)("animaiton", animaiton)("VFXID", VFXID)("distance_type", distance_type)(
      "distance", distance)("range_type", range_type)("range_code", range_code)("range_code_second", range_code_second)(
      "pos_function", pos_function)("pos_function_distance", pos_function_distance)(
      "pre_act#_condition_id", pre_act_condition_id)("pre_act#_param1", pre_act_param1)(
      "pre_act#_param2", pre_act_param2)("pre_act#_prob", pre_act_prob)("pre_act#_system_efx", pre_act_system_efx)(
      "pre_act#_system_efx_param1", pre_act_system_efx_param1)("main_damage_type", main_damage_type)(
      "skill_lv_up_dmg_mul", skill_lv_up_dmg_mul)("main_act_stat#_id", main_act_stat_id)(
      "main_act_stat#_dmg_mul", main_act_stat_dmg_mul)("sub_act#_condition_id", sub_act_condition_id)(
      "sub_act#_param1", sub_act_param1)("sub_act#_param2", sub_act_param2)("sub_act#_prob", sub_act_prob)(
      "sub_act#_system_efx", sub_act_system_efx)("sub_act#_target", sub_act_target)(
      "sub_act#_target_number", sub_act_target_number)("sub_act#_duration", sub_act_duration)(
      "sub_act#_system_efx_param1", sub_act_system_efx_param1)("sub_act#_system_efx_param2", sub_act_system_efx_param2)(
      "sub_act#_system_efx_param3", sub_act_system_efx_param3)("skill_lv_up_spec_text", skill_lv_up_spec_text);
}

void stResData_TargetRange::columns(Columns& c) {
  c("id", id)("offset_x", offset_x)("offset_y", offset_y)("target_hex", target_hex)("desc", desc);
}

void stResData_DrawRate::columns(Columns& c) {
  c("Type", Type)("reward_group", reward_group)("pick_up_hero", pick_up_hero)("Rate", Rate)(
      "summon_grade", summon_grade)("description_#", description);
}

void stResData_Tower::columns(Columns& c) {
  c("skill_id", skill_id)("tower_skill_text_id", tower_skill_text_id)("tower_skill_desc_id", tower_skill_desc_id)(
      "tower_skill_system_efx", tower_skill_system_efx)("tower_skill_target", tower_skill_target)(
      "tower_skill_ability_lv#", tower_skill_ability_lv)("tower_upgrade_cost_lv#", tower_upgrade_cost_lv);
}

void stResData_Costume::columns(Columns& c) {
  c("id", id)("basehero", basehero)("baseitem", baseitem)("costume_grade", costume_grade)("costume_sort", costume_sort)(
      "effect_marker", effect_marker)("costume_name", costume_name)("costume_desc", costume_desc)(
      "heroPrefab", heroPrefab)("heroIcon", heroIcon)("heroSkelo", heroSkelo)("heroscale", heroscale)(
      "hpbar_pos", hpbar_pos)("move_speed", move_speed)("skillVFXID", skillVFXID)("costume_book", costume_book)(
      "lobby_show", lobby_show)("costume_max_level", costume_max_level)("option_index_#", option_index);
}

void stResData_Costume_Option::columns(Columns& c) {
  c("option_index", option_index)("costume_option_system_efx", costume_option_system_efx)("costume_option_lv#",
                                                                                          costume_option_lv);
}

void stResData_Phase::columns(Columns& c) {
  c("phase_index", phase_index)("condition_useskillid", condition_useskillid)("condition_posend", condition_posend)(
      "change_phase_index", change_phase_index)("change_prefabindex", change_prefabindex)(
      "change_prefab_timing", change_prefab_timing)("change_bgm", change_bgm)("name", name)(
      "desc_condition", desc_condition)("skill_#", skill)("cutscene_skillid", cutscene_skillid)(
      "cutscene_skillid_effect", cutscene_skillid_effect)(
      "cutscene_skillid_effect_sound", cutscene_skillid_effect_sound)("phase_atk_mul", phase_atk_mul)(
      "phase_def_mul", phase_def_mul)("intro_cutscene_skillid", intro_cutscene_skillid);
}
