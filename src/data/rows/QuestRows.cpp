/*
 * Binds the quest, tutorial, help and request records to the columns of their tables. Each columns
 * method hands its record's members to the Columns object it is given: single members through
 * COLUMNS, which gets only the member's name, and Numbered members through a direct call with a
 * name pattern. In the pattern, # stands for the number, whose range comes from the member's type
 * in the header. The calls follow the order in which the header declares the members.
 */
#include "data/rows/QuestRows.h"

void stDataQuest_Achievement::columns(Columns& c) {
  COLUMNS(c, index, event_check, mission_category_check, mission_tap, view_max_flow, lv_limit, stage_limit, type,
          quest_check_type, category, category_special_key, flow);
  // A numbered member needs a pattern because no column bears the bare member name: this one
  // covers pre_quest_condition1 to pre_quest_condition3.
  c("pre_quest_condition#", pre_quest_condition);
  COLUMNS(c, name, text_desc, stringtype);
  // The pattern does not show that this family starts at 0; the member's type gives value0, value1
  // and value2.
  c("value#", value);
  COLUMNS(c, value_high);
  c("synthstring#", synthstring);
  COLUMNS(c, require);
  // The # may also stand inside a name: number 2 has the columns sub_reward2 and
  // sub_reward2_count, held in two separate members.
  c("sub_reward#", sub_reward)("sub_reward#_count", sub_reward_count);
  COLUMNS(c, rewarditem, reward_group, count, scene_shortcut, scene_shortcut_detail, hero_guide_system_efx,
          hero_guide_system_efx_param1, googleID, reveal, challenge_mission_level, challenge_mission_type,
          challenge_mission_group, challenge_mission_probability, challenge_mission_reward, challenge_mission_ui_image,
          challenge_mission_require_min, challenge_mission_require_max);
}

void stDataQuest_MainQuest::columns(Columns& c) {
  COLUMNS(c, Act, Step, isHeroReward, rewardItem, Count, Reward_Name, Reward_Desc);
  c("QuestIndex#", QuestIndex);
}

void stDataQuest_Promotion_Mission::columns(Columns& c) {
  COLUMNS(c, Mission_index, Mission_Expire_Time);
  // Day 3 has the columns Mission_Day3_Reward and Mission_Day3_Count. The member names leave the
  // number out, so only the pattern shows where it belongs.
  c("Mission_Day#_Reward", Mission_Day_Reward)("Mission_Day#_Count", Mission_Day_Count);
}

void stDataQuest_Tutorial::columns(Columns& c) {
  COLUMNS(c, tm_index, tm_save, sendServer, beforeCheck, beforeMethod, sceneName, target, arrowDirection, outlineColor,
          iconSprite, text_Description, text_Image, text_NameID, text_Arrow, text_Direction, exceptionsList,
          story_Index, popup_Story, scene_Shortcut, reward_Item, backColor);
}

void stDataQuest_TutorialBE::columns(Columns& c) {
  COLUMNS(c, BE_tuto_index, BE_tuto_next, BE_tuto_origin, BE_tuto_stage_id, BE_tuto_cur_page, BE_tuto_max_page,
          BE_ui_location, BE_title_img, BE_title_text, BE_desc_text, BE_skip_location, BE_mask_size_w, BE_mask_size_h,
          BE_hero_mask, BE_skillslot_mask, BE_other_mask, BE_pop_image_name, BE_pop_waiting_time);
}

void stDataQuest_TutorialBE_New::columns(Columns& c) {
  COLUMNS(c, BE_tuto_index, BE_tuto_next, BE_tuto_start_page, BE_tuto_stage_id, BE_tuto_round, BE_ui_location,
          BE_hero_img, BE_hero_name, BE_arrow_onoff, BE_desc_text, BE_skip_location, BE_mask_size_w, BE_mask_size_h,
          BE_hero_mask, BE_skillslot_mask, BE_other_mask, BE_mask_Init_Pos, BE_pop_waiting_time);
}

void stDataQuest_TutorialBE_Tip::columns(Columns& c) {
  COLUMNS(c, BE_tuto_index, BE_tuto_stage_id, BE_tuto_round, BE_tuto_select_heroid, BE_tuto_Action_state, BE_desc_text,
          BE_pop_waiting_time, BE_check_ally_HP, BE_check_ally_debuff, BE_pop_click_delay, BE_check_my_skillslot_on,
          BE_hero_effect, BE_skillslot_effect, BE_other_effect, BE_check_tooltip_show_count);
}

void stDataQuest_HelpBE::columns(Columns& c) {
  COLUMNS(c, Help_index, Help_tab_no, Mode_index, Help_start_index, Help_start_title);
}

void stDataQuest_Arena_Star_Reward::columns(Columns& c) { COLUMNS(c, index, require, rewarditem, count); }

void stDataQuest_Request_List::columns(Columns& c) {
  COLUMNS(c, request_id, name, elemental, time, emergency_chance, emergency_time, lv, deck_slotcount, minimum_condition,
          minimum_slotcount, slot_correction, bonus_type);
  c("bonus_slot#", bonus_slot);
  COLUMNS(c, reward_switch);
  // One reward is spread over three members: number 2 means reward2_type, reward2_id and
  // reward2_vol together.
  c("reward#_type", reward_type)("reward#_id", reward_id)("reward#_vol", reward_vol);
  // The 2 is a fixed part of this single member's name, so it goes through COLUMNS and not through
  // a reward# pattern.
  COLUMNS(c, reward2_rune_upgrade);
}

void stDataQuest_Request_Lv::columns(Columns& c) {
  COLUMNS(c, p_request_lv, request_group_grade, silver_reward_vol, exp_reward_vol, rune_reward, rune_reward_emergency);
}

void stDataQuest_Request_Rate::columns(Columns& c) { COLUMNS(c, index, random_group, request_group, rate); }

void stDataQuest_Request_Group::columns(Columns& c) { COLUMNS(c, index, random_group, request_id, rate); }

void stDataQuest_Request_Script::columns(Columns& c) { COLUMNS(c, index, type, script_id); }

void stDataQuest_Challenge_Mission::columns(Columns& c) {
  COLUMNS(c, challenge_mission_level, challenge_mission_min, challenge_mission_max);
}
