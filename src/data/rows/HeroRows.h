#pragma once

#include <cstdint>
#include <string>

#include "data/table/Columns.h"

/// One hero: kind, star grade, class, element, base stats, movement, four skills, boss phase, awakening, model, icon
/// and sound names, book switch, up to six acquisition places.
struct stResData_HeroBase {
  std::int32_t id = 0;
  std::int32_t type = 0;
  std::int32_t stargrade = 0;
  std::int32_t classtype = 0;
  std::int32_t elenemt = 0;
  float priority_target_level = 0;
  std::string name;
  std::string story;
  std::int32_t hp = 0;
  std::int32_t attack = 0;
  std::int32_t defense = 0;
  std::int32_t movetype = 0;
  std::int32_t hexMoveRange = 0;
  std::int32_t Speed = 0;
  std::int32_t critical_rate = 0;
  std::int32_t critical_damage = 0;
  std::int32_t accuracy = 0;
  std::int32_t resistance = 0;
  Numbered<std::int32_t, 1, 4> skill;  // skill1 … skill4
  std::int32_t phase_index = 0;
  std::int32_t awaken = 0;
  std::int32_t awaken_id = 0;
  std::string heroPrefab;
  std::string AwakenPrefab;
  float heroscale = 0;
  float hpbar_pos = 0;
  float move_speed = 0;
  std::string heroIcon;
  std::string heroSkelo;
  std::string Heroillust;
  std::string dead_sound;
  std::string move_sound;
  std::int32_t History = 0;
  std::int32_t book = 0;
  Numbered<std::int32_t, 1, 6> location_id;     // location_id1 … location_id6
  Numbered<std::int32_t, 1, 6> location_param;  // location_param1 … location_param6
  std::int32_t ui_3dx = 0;

  void columns(Columns& c);
};

/// One skill at one level: texts, level chain, cooldown, automatic-play hints, cut-scene, range, two pre-actions, up to
/// three damage stats, four sub-actions with status effects.
struct stResData_SkillBase {
  std::int32_t id = 0;
  std::string skillname;
  std::string skilldesc;
  std::string skill_cutscene_text;
  std::string icon;
  std::int32_t skill_lv = 0;
  std::int32_t skill_maxlv = 0;
  std::int32_t nextskill = 0;
  std::int32_t awakenskill = 0;
  std::int32_t leaderskill = 0;
  std::int32_t leaderskill_mode = 0;
  std::int32_t is_passive = 0;
  std::int32_t skill_type = 0;
  std::int32_t apply_all = 0;
  std::int32_t skill_cool = 0;
  std::int32_t ai_skill_type = 0;
  std::int32_t ai_skill_type_param = 0;
  std::int32_t ai_skill_use_level = 0;
  std::int32_t ai_skill_target = 0;
  std::string animaiton_cutscene;
  std::string background_cutscene;
  float cutscene_delay = 0;
  std::int32_t cutscene_efx_node = 0;
  std::string cutscene_efx;
  std::string cutscene_sound;
  std::int32_t camera_zoom = 0;
  std::int32_t animaiton = 0;
  std::int32_t VFXID = 0;
  std::int32_t distance_type = 0;
  std::int32_t distance = 0;
  std::int32_t range_type = 0;
  std::int32_t range_code = 0;
  std::int32_t range_code_second = 0;
  std::int32_t pos_function = 0;
  std::int32_t pos_function_distance = 0;
  Numbered<std::int32_t, 1, 2> pre_act_condition_id;       // pre_act1_condition_id, pre_act2_condition_id
  Numbered<std::int32_t, 1, 2> pre_act_param1;             // pre_act1_param1, pre_act2_param1
  Numbered<std::int32_t, 1, 2> pre_act_param2;             // pre_act1_param2, pre_act2_param2
  Numbered<std::int32_t, 1, 2> pre_act_prob;               // pre_act1_prob, pre_act2_prob
  Numbered<std::string, 1, 2> pre_act_system_efx;          // pre_act1_system_efx, pre_act2_system_efx
  Numbered<std::int32_t, 1, 2> pre_act_system_efx_param1;  // pre_act1_system_efx_param1, pre_act2_system_efx_param1
  std::int32_t main_damage_type = 0;
  std::int32_t skill_lv_up_dmg_mul = 0;
  Numbered<std::int32_t, 1, 3> main_act_stat_id;           // main_act_stat1_id … main_act_stat3_id
  Numbered<std::int32_t, 1, 3> main_act_stat_dmg_mul;      // main_act_stat1_dmg_mul … main_act_stat3_dmg_mul
  Numbered<std::int32_t, 1, 4> sub_act_condition_id;       // sub_act1_condition_id … sub_act4_condition_id
  Numbered<std::int32_t, 1, 4> sub_act_param1;             // sub_act1_param1 … sub_act4_param1
  Numbered<std::int32_t, 1, 4> sub_act_param2;             // sub_act1_param2 … sub_act4_param2
  Numbered<std::int32_t, 1, 4> sub_act_prob;               // sub_act1_prob … sub_act4_prob
  Numbered<std::string, 1, 4> sub_act_system_efx;          // sub_act1_system_efx … sub_act4_system_efx
  Numbered<std::int32_t, 1, 4> sub_act_target;             // sub_act1_target … sub_act4_target
  Numbered<std::int32_t, 1, 4> sub_act_target_number;      // sub_act1_target_number … sub_act4_target_number
  Numbered<std::int32_t, 1, 4> sub_act_duration;           // sub_act1_duration … sub_act4_duration
  Numbered<std::int32_t, 1, 4> sub_act_system_efx_param1;  // sub_act1_system_efx_param1 … sub_act4_system_efx_param1
  Numbered<std::int32_t, 1, 4> sub_act_system_efx_param2;  // sub_act1_system_efx_param2 … sub_act4_system_efx_param2
  Numbered<std::int32_t, 1, 4> sub_act_system_efx_param3;  // sub_act1_system_efx_param3 … sub_act4_system_efx_param3
  std::string skill_lv_up_spec_text;

  void columns(Columns& c);
};

/// One hex cell of a skill range: range id and the cell's offset.
struct stResData_TargetRange {
  std::int32_t id = 0;
  std::int32_t offset_x = 0;
  std::int32_t offset_y = 0;
  std::string target_hex;
  std::string desc;

  void columns(Columns& c);
};

/// One summon result of a summon kind and reward group: pick-up hero, rate, grade, description message ids.
struct stResData_DrawRate {
  std::int32_t Type = 0;
  std::int32_t reward_group = 0;
  std::int32_t pick_up_hero = 0;
  std::int32_t Rate = 0;
  std::int32_t summon_grade = 0;
  Numbered<std::int32_t, 1, 3> description;  // description_1 … description_3

  void columns(Columns& c);
};

/// One tower skill: texts, status effect, target, ability and upgrade cost per level 0 to 10.
struct stResData_Tower {
  std::int32_t skill_id = 0;
  std::string tower_skill_text_id;
  std::string tower_skill_desc_id;
  std::string tower_skill_system_efx;
  std::int32_t tower_skill_target = 0;
  Numbered<std::int32_t, 0, 10> tower_skill_ability_lv;  // tower_skill_ability_lv0 … tower_skill_ability_lv10
  Numbered<std::int32_t, 0, 10> tower_upgrade_cost_lv;   // tower_upgrade_cost_lv0 … tower_upgrade_cost_lv10

  void columns(Columns& c);
};

/// One costume: base hero and item, grade, sort order, texts, model and icon names, scale, skill effect, book and lobby
/// switches, level cap, up to four options.
struct stResData_Costume {
  std::int32_t id = 0;
  std::int32_t basehero = 0;
  std::int32_t baseitem = 0;
  std::int32_t costume_grade = 0;
  std::int32_t costume_sort = 0;
  std::int32_t effect_marker = 0;
  std::string costume_name;
  std::string costume_desc;
  std::string heroPrefab;
  std::string heroIcon;
  std::string heroSkelo;
  float heroscale = 0;
  float hpbar_pos = 0;
  float move_speed = 0;
  std::int32_t skillVFXID = 0;
  std::int32_t costume_book = 0;
  std::int32_t lobby_show = 0;
  std::int32_t costume_max_level = 0;
  Numbered<std::int32_t, 1, 4> option_index;  // option_index_1 … option_index_4

  void columns(Columns& c);
};

/// One costume option: status effect and its value per level 0 to 20.
struct stResData_Costume_Option {
  std::int32_t option_index = 0;
  std::string costume_option_system_efx;
  Numbered<std::int32_t, 0, 20> costume_option_lv;  // costume_option_lv0 … costume_option_lv20

  void columns(Columns& c);
};

/// One boss phase: trigger conditions, next phase, model change, music, texts, four skills, cut-scene, attack and
/// defence multipliers.
struct stResData_Phase {
  std::int32_t phase_index = 0;
  std::int32_t condition_useskillid = 0;
  std::int32_t condition_posend = 0;
  std::int32_t change_phase_index = 0;
  std::int32_t change_prefabindex = 0;
  std::int32_t change_prefab_timing = 0;
  std::string change_bgm;
  std::string name;
  std::string desc_condition;
  Numbered<std::int32_t, 1, 4> skill;  // skill_1 … skill_4
  std::int32_t cutscene_skillid = 0;
  std::string cutscene_skillid_effect;
  std::string cutscene_skillid_effect_sound;
  std::int32_t phase_atk_mul = 0;
  std::int32_t phase_def_mul = 0;
  std::int32_t intro_cutscene_skillid = 0;

  void columns(Columns& c);
};
