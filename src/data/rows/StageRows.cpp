/*
 * Binds the records for stages, areas, monster groups, rounds, arena, tower, empowers and map
 * themes to their table columns. Single members go through COLUMNS by name, and Numbered members
 * through a direct call with a pattern. One # stands for the plain number and two for the number
 * padded to two digits, as the column names listed in the header show, so the pattern must match
 * the table's spelling. How far the numbers run is set by the member's type and not here.
 */
#include "data/rows/StageRows.h"

void stResData_Stage::columns(Columns& c) {
  COLUMNS(c, Index, prev_stage, difficulty, area, next_area, stage, next_stage, stagename, cost, deck_slotcount,
          roundgroup_id, roundgroup_vol, stage_elemental, stage_cleartype, turn);
  // The second pattern goes on after the number: star condition 2 has the columns starrank_2 and
  // starrank_2_param.
  c("starrank_#", starrank)("starrank_#_param", starrank_param);
  COLUMNS(c, monsterstargrade, monsterlv, story_in, story_out, help_msg_text, help_msg_text2, monster_count, exp_reward,
          silver_reward, ap_reward_id, crystal_reward_id, tuto_reward_id, reward_id);
  c("reward_draw_#", reward_draw);
  COLUMNS(c, first_reward_id, first_reward_count, monster_hp_total, time_record_on_off);
}

void stResData_Area::columns(Columns& c) {
  COLUMNS(c, area_index, mode, difficulty, ui_area_id, prev_stage, area_open_3star, start_stage, start_stage_vol,
          areaname, area_bg_img_prefab, rift_chance, exp_reward_rate, silver_reward_rate, rift_first_reward_id,
          rift_first_reward_count, rift_join_require_person, rift_hero_ui_on, rift_join_reward_id,
          rift_join_reward_count, rift_join_guide_id, rift_open_time, rift_enter_count, ranged_hero_surrender,
          area_group);
}

void stResData_Stagecorrection::columns(Columns& c) {
  COLUMNS(c, Index, hp, attack, defense, boss_hp, boss_attack, boss_defense);
}

void stResData_Monstergroup::columns(Columns& c) {
  COLUMNS(c, group_index, mon_leader);
  // Monster 3 is spread over mon_03_id, mon_03_respawn_pos, mon_03_grade and mon_03_lv. The four
  // members share the range 1 to 6, which makes 24 columns, and a shorter range in one would leave
  // a monster incomplete.
  c("mon_##_id", mon_id)("mon_##_respawn_pos", mon_respawn_pos)("mon_##_grade", mon_grade)("mon_##_lv", mon_lv);
}

void stResData_Difficulty::columns(Columns& c) {
  COLUMNS(c, difficulty_index, difficulty_mode, difficulty_name, area_group, special_dungeon_list_view_type,
          difficulty_desc, worldmap_textcolor, difficulty_textcolor, difficulty_button_prefab, difficulty_img_prefab,
          difficulty_star_prefab, difficulty_bg_prefab);
}

void stResData_Roundgroup::columns(Columns& c) {
  COLUMNS(c, roundgroup_Index, roundgroup_round, map_id, map_theme, map_frontdecal, map_fx, soundbgm, monstergroup_id);
}

void stResData_Rift::columns(Columns& c) {
  COLUMNS(c, rift_num, area_index, rift_stage, probability, rift_image_noshow);
}

void stResData_Mapcamera::columns(Columns& c) {
  COLUMNS(c, map_id, start_x, start_y, start_z, start_rotate_x, camera_x, camera_y, camera_z, camera_range_x,
          camera_range_y, camera_range_z);
}

void stResData_Arena_Enemy_Select::columns(Columns& c) {
  COLUMNS(c, List_Index, Choice_Group_Key, Probability);
  c("Enemy_Slot_#", Enemy_Slot);
}

void stResData_Arena_Rank_Reward::columns(Columns& c) {
  COLUMNS(c, rank_index, rank_origin_id, rank_text, rank_origin_text, rank_image_large, rank_image_small,
          rank_image_roman, rank_require_pt_min, rank_require_pt_max, rank_require_master_prob_min,
          rank_require_master_prob_max, arena_newbie_find_prob, win_honor_count, complete_reward_draw,
          complete_reward_draw2);
  // Item 2 goes with count 2 by number. complete_reward_draw2 above is a single member whose 2 is
  // part of its name.
  c("weekly_reward_item_#", weekly_reward_item)("weekly_reward_count_#", weekly_reward_count);
  COLUMNS(c, npc_rate, npc_cooltime_mul);
}

void stResData_Arena_NPC_Deck::columns(Columns& c) {
  COLUMNS(c, NPC_Deck_ID, NPC_Level, NPC_Name, NPC_Speech, NPC_Speech_Win, NPC_Speech_Lose, NPC_Cooltime_Add);
  c("Hero_Select_#", Hero_Select);
  COLUMNS(c, NPC_Reward_Count);
}

void stResData_Arena_NPC_Base::columns(Columns& c) {
  COLUMNS(c, Hero_Select_ID, HeroID, HeroLv, Grade, Awaken);
  // The number follows without an underscore, unlike Hero_Select_# in the deck record. Skill has
  // four integer entries and RuneData six text entries, so their numbers do not form pairs.
  c("Skill#", Skill)("RuneData#", RuneData);
}

void stResData_Tower_Floor::columns(Columns& c) {
  COLUMNS(c, index, floor, monster_lv, reward_exp, quest_index, reward_silver);
  // Month 3 has the columns month_03, month_03_empower, reward_item_03, reward_draw_03 and
  // reward_draw_count_03, and month 10 has month_10 and so on. Five members of twelve entries make
  // 60 columns, and their ranges must agree for each month to be whole.
  c("month_##", month)("month_##_empower", month_empower)("reward_item_##", reward_item)("reward_draw_##", reward_draw)(
      "reward_draw_count_##", reward_draw_count);
}

void stResData_Tower_Rank::columns(Columns& c) {
  COLUMNS(c, rank_index, rank_image, rank_image_roman, rank_text, rank_prob_min, rank_prob_max);
  c("season_reward#_index", season_reward_index)("season_reward#_index_count", season_reward_index_count);
}

void stResData_Arena_Stat_Adjust::columns(Columns& c) {
  COLUMNS(c, arena_turn_left);
  c("arena_stat_adjust_##", arena_stat_adjust);
  COLUMNS(c, arena_stat_message);
  // The numbers end at 02 here but at 03 in arena_stat_adjust, so the third adjustment has no
  // message number to match it.
  c("arena_stat_msg_number_##", arena_stat_msg_number);
}

void stResData_Empower_Group::columns(Columns& c) { COLUMNS(c, index, group_index, empower_index); }

void stResData_Empower::columns(Columns& c) {
  COLUMNS(c, index, name, desc, icon);
  // Only the # varies; the digits in param1, param2 and param3 are fixed. Sub-action 2 therefore
  // has both sub_act2_param1 and sub_act2_system_efx_param1, which belong to different members.
  // Eleven members of four entries make 44 columns, and sub_act_system_efx is the one text member
  // among them.
  c("sub_act#_condition_id", sub_act_condition_id)("sub_act#_param1", sub_act_param1)(
      "sub_act#_param2", sub_act_param2)("sub_act#_prob", sub_act_prob)("sub_act#_system_efx", sub_act_system_efx)(
      "sub_act#_target", sub_act_target)("sub_act#_target_number", sub_act_target_number)(
      "sub_act#_duration", sub_act_duration)("sub_act#_system_efx_param1", sub_act_system_efx_param1)(
      "sub_act#_system_efx_param2", sub_act_system_efx_param2)("sub_act#_system_efx_param3", sub_act_system_efx_param3);
}

void stDataTheme_MapTheme::columns(Columns& c) {
  COLUMNS(c, Index, map_ambient_color, map_mood_prefab, map_env_texture, map_env, map_decal, map_plains, map_maphole,
          map_tile);
  // Four members share the range 1 to 4, which makes the 16 piece names from map_side_c1 to
  // map_top_s4.
  c("map_side_c#", map_side_c)("map_side_s#", map_side_s)("map_top_c#", map_top_c)("map_top_s#", map_top_s);
}
