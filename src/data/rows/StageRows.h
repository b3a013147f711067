#pragma once

#include <cstdint>
#include <string>

#include "data/table/Columns.h"

/// One stage: links, name, cost, deck size, rounds, clear rule, turn limit, three star conditions, monsters, story,
/// rewards.
struct stResData_Stage {
  std::int32_t Index = 0;
  std::int32_t prev_stage = 0;
  std::int32_t difficulty = 0;
  std::int32_t area = 0;
  std::int32_t next_area = 0;
  std::int32_t stage = 0;
  std::int32_t next_stage = 0;
  std::string stagename;
  std::int32_t cost = 0;
  std::int32_t deck_slotcount = 0;
  std::int32_t roundgroup_id = 0;
  std::int32_t roundgroup_vol = 0;
  std::int32_t stage_elemental = 0;
  std::int32_t stage_cleartype = 0;
  std::int32_t turn = 0;
  Numbered<std::int32_t, 1, 3> starrank;        // starrank_1 … starrank_3
  Numbered<std::int32_t, 1, 3> starrank_param;  // starrank_1_param … starrank_3_param
  std::int32_t monsterstargrade = 0;
  std::int32_t monsterlv = 0;
  std::int32_t story_in = 0;
  std::int32_t story_out = 0;
  std::string help_msg_text;
  std::string help_msg_text2;
  std::int32_t monster_count = 0;
  std::int32_t exp_reward = 0;
  std::int32_t silver_reward = 0;
  std::int32_t ap_reward_id = 0;
  std::int32_t crystal_reward_id = 0;
  std::int32_t tuto_reward_id = 0;
  std::int32_t reward_id = 0;
  Numbered<std::int32_t, 1, 5> reward_draw;  // reward_draw_1 … reward_draw_5
  std::int32_t first_reward_id = 0;
  std::int32_t first_reward_count = 0;
  std::int32_t monster_hp_total = 0;
  std::int32_t time_record_on_off = 0;

  void columns(Columns& c);
};

/// One area of a game mode: mode, difficulty, stages, rewards, rift settings.
struct stResData_Area {
  std::int32_t area_index = 0;
  std::int32_t mode = 0;
  std::int32_t difficulty = 0;
  std::int32_t ui_area_id = 0;
  std::int32_t prev_stage = 0;
  std::int32_t area_open_3star = 0;
  std::int32_t start_stage = 0;
  std::int32_t start_stage_vol = 0;
  std::string areaname;
  std::string area_bg_img_prefab;
  std::int32_t rift_chance = 0;
  std::int32_t exp_reward_rate = 0;
  std::int32_t silver_reward_rate = 0;
  std::int32_t rift_first_reward_id = 0;
  std::int32_t rift_first_reward_count = 0;
  std::int32_t rift_join_require_person = 0;
  std::int32_t rift_hero_ui_on = 0;
  std::int32_t rift_join_reward_id = 0;
  std::int32_t rift_join_reward_count = 0;
  std::int32_t rift_join_guide_id = 0;
  std::int32_t rift_open_time = 0;
  std::int32_t rift_enter_count = 0;
  std::int32_t ranged_hero_surrender = 0;
  std::int32_t area_group = 0;

  void columns(Columns& c);
};

/// Stat corrections of a stage for monsters and boss.
struct stResData_Stagecorrection {
  std::int32_t Index = 0;
  std::int32_t hp = 0;
  std::int32_t attack = 0;
  std::int32_t defense = 0;
  std::int32_t boss_hp = 0;
  std::int32_t boss_attack = 0;
  std::int32_t boss_defense = 0;

  void columns(Columns& c);
};

/// One monster group: leader and six monsters with position, grade and level.
struct stResData_Monstergroup {
  std::int32_t group_index = 0;
  std::int32_t mon_leader = 0;
  Numbered<std::int32_t, 1, 6> mon_id;           // mon_01_id … mon_06_id
  Numbered<std::int32_t, 1, 6> mon_respawn_pos;  // mon_01_respawn_pos … mon_06_respawn_pos
  Numbered<std::int32_t, 1, 6> mon_grade;        // mon_01_grade … mon_06_grade
  Numbered<std::int32_t, 1, 6> mon_lv;           // mon_01_lv … mon_06_lv

  void columns(Columns& c);
};

/// One difficulty level: mode, name, area group, colours, template names.
struct stResData_Difficulty {
  std::int32_t difficulty_index = 0;
  std::int32_t difficulty_mode = 0;
  std::string difficulty_name;
  std::int32_t area_group = 0;
  std::int32_t special_dungeon_list_view_type = 0;
  std::string difficulty_desc;
  std::string worldmap_textcolor;
  std::string difficulty_textcolor;
  std::string difficulty_button_prefab;
  std::string difficulty_img_prefab;
  std::string difficulty_star_prefab;
  std::string difficulty_bg_prefab;

  void columns(Columns& c);
};

/// One round of a round group: map, theme, decal, effect, music, monster group.
struct stResData_Roundgroup {
  std::int32_t roundgroup_Index = 0;
  std::int32_t roundgroup_round = 0;
  std::int32_t map_id = 0;
  std::int32_t map_theme = 0;
  std::string map_frontdecal;
  std::string map_fx;
  std::string soundbgm;
  std::int32_t monstergroup_id = 0;

  void columns(Columns& c);
};

/// One rift dungeon choice of an area.
struct stResData_Rift {
  std::int32_t rift_num = 0;
  std::int32_t area_index = 0;
  std::int32_t rift_stage = 0;
  std::int32_t probability = 0;
  std::int32_t rift_image_noshow = 0;

  void columns(Columns& c);
};

/// Battle camera start and ranges of a map.
struct stResData_Mapcamera {
  std::int32_t map_id = 0;
  float start_x = 0;
  float start_y = 0;
  float start_z = 0;
  float start_rotate_x = 0;
  float camera_x = 0;
  float camera_y = 0;
  float camera_z = 0;
  float camera_range_x = 0;
  float camera_range_y = 0;
  float camera_range_z = 0;

  void columns(Columns& c);
};

/// One arena opponent list with four enemy slots and a chance.
struct stResData_Arena_Enemy_Select {
  std::int32_t List_Index = 0;
  std::int32_t Choice_Group_Key = 0;
  std::int32_t Probability = 0;
  Numbered<std::int32_t, 1, 4> Enemy_Slot;  // Enemy_Slot_1 … Enemy_Slot_4

  void columns(Columns& c);
};

/// One arena rank: texts, images, point range, master-probability range, rewards, NPC settings.
struct stResData_Arena_Rank_Reward {
  std::int32_t rank_index = 0;
  std::int32_t rank_origin_id = 0;
  std::string rank_text;
  std::string rank_origin_text;
  std::string rank_image_large;
  std::string rank_image_small;
  std::string rank_image_roman;
  std::int32_t rank_require_pt_min = 0;
  std::int32_t rank_require_pt_max = 0;
  std::int32_t rank_require_master_prob_min = 0;
  std::int32_t rank_require_master_prob_max = 0;
  std::int32_t arena_newbie_find_prob = 0;
  std::int32_t win_honor_count = 0;
  std::int32_t complete_reward_draw = 0;
  std::int32_t complete_reward_draw2 = 0;
  Numbered<std::int32_t, 1, 2> weekly_reward_item;   // weekly_reward_item_1, weekly_reward_item_2
  Numbered<std::int32_t, 1, 2> weekly_reward_count;  // weekly_reward_count_1, weekly_reward_count_2
  std::int32_t npc_rate = 0;
  std::int32_t npc_cooltime_mul = 0;

  void columns(Columns& c);
};

/// One arena NPC deck: level, name, speeches, cooldown, four hero choices, reward count.
struct stResData_Arena_NPC_Deck {
  std::int32_t NPC_Deck_ID = 0;
  std::int32_t NPC_Level = 0;
  std::string NPC_Name;
  std::string NPC_Speech;
  std::string NPC_Speech_Win;
  std::string NPC_Speech_Lose;
  std::int32_t NPC_Cooltime_Add = 0;
  Numbered<std::int32_t, 1, 4> Hero_Select;  // Hero_Select_1 … Hero_Select_4
  std::int32_t NPC_Reward_Count = 0;

  void columns(Columns& c);
};

/// One NPC hero: hero, level, grade, awakening, four skills, six rune texts.
struct stResData_Arena_NPC_Base {
  std::int32_t Hero_Select_ID = 0;
  std::int32_t HeroID = 0;
  std::int32_t HeroLv = 0;
  std::int32_t Grade = 0;
  std::int32_t Awaken = 0;
  Numbered<std::int32_t, 1, 4> Skill;    // Skill1 … Skill4
  Numbered<std::string, 1, 6> RuneData;  // RuneData1 … RuneData6

  void columns(Columns& c);
};

/// One tower floor: monster level, rewards, and per month 01 to 12 a stage with empower and draw rewards.
struct stResData_Tower_Floor {
  std::int32_t index = 0;
  std::int32_t floor = 0;
  std::int32_t monster_lv = 0;
  std::int32_t reward_exp = 0;
  std::int32_t quest_index = 0;
  std::int32_t reward_silver = 0;
  Numbered<std::int32_t, 1, 12> month;              // month_01 … month_12
  Numbered<std::int32_t, 1, 12> month_empower;      // month_01_empower … month_12_empower
  Numbered<std::int32_t, 1, 12> reward_item;        // reward_item_01 … reward_item_12
  Numbered<std::int32_t, 1, 12> reward_draw;        // reward_draw_01 … reward_draw_12
  Numbered<std::int32_t, 1, 12> reward_draw_count;  // reward_draw_count_01 … reward_draw_count_12

  void columns(Columns& c);
};

/// One tower rank: images, text, ratio range, two season rewards.
struct stResData_Tower_Rank {
  std::int32_t rank_index = 0;
  std::string rank_image;
  std::string rank_image_roman;
  std::string rank_text;
  std::int32_t rank_prob_min = 0;
  std::int32_t rank_prob_max = 0;
  Numbered<std::int32_t, 1, 2> season_reward_index;        // season_reward1_index, season_reward2_index
  Numbered<std::int32_t, 1, 2> season_reward_index_count;  // season_reward1_index_count, season_reward2_index_count

  void columns(Columns& c);
};

/// Arena stat adjustments by turns left, with a message.
struct stResData_Arena_Stat_Adjust {
  std::int32_t arena_turn_left = 0;
  Numbered<std::int32_t, 1, 3> arena_stat_adjust;  // arena_stat_adjust_01 … arena_stat_adjust_03
  std::string arena_stat_message;
  Numbered<std::int32_t, 1, 2> arena_stat_msg_number;  // arena_stat_msg_number_01, arena_stat_msg_number_02

  void columns(Columns& c);
};

/// One member of an empower group.
struct stResData_Empower_Group {
  std::int32_t index = 0;
  std::int32_t group_index = 0;
  std::int32_t empower_index = 0;

  void columns(Columns& c);
};

/// One stage empower: texts, icon, four sub-actions with status effects.
struct stResData_Empower {
  std::int32_t index = 0;
  std::string name;
  std::string desc;
  std::string icon;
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

  void columns(Columns& c);
};

/// One map theme: lighting colour, mood, environment, decal, plains, hole, tile and 16 side and top piece names.
struct stDataTheme_MapTheme {
  std::int32_t Index = 0;
  std::string map_ambient_color;
  std::string map_mood_prefab;
  std::string map_env_texture;
  std::string map_env;
  std::string map_decal;
  std::string map_plains;
  std::string map_maphole;
  std::string map_tile;
  Numbered<std::string, 1, 4> map_side_c;  // map_side_c1 … map_side_c4
  Numbered<std::string, 1, 4> map_side_s;  // map_side_s1 … map_side_s4
  Numbered<std::string, 1, 4> map_top_c;   // map_top_c1 … map_top_c4
  Numbered<std::string, 1, 4> map_top_s;   // map_top_s1 … map_top_s4

  void columns(Columns& c);
};
