/*
 * Declares one plain record per row of the quest, tutorial, help, request and challenge-mission
 * tables. A record holds its data in public members and has one method, columns, which passes them
 * to a Columns object, so a new member must be added there too or it stays unbound. Single members
 * start at zero, false or empty, and nothing in a record tells such a start value from the same
 * value taken from a table. Numbered takes an element type, then the first and last number, both
 * included.
 */
#pragma once

#include <cstdint>
#include <string>

#include "data/table/Columns.h"

/// One quest, mission or achievement: category, flow, limits, requirements, texts, values, rewards, shortcut,
/// challenge-mission settings.
struct stDataQuest_Achievement {
  std::int32_t index = 0;
  std::int32_t event_check = 0;
  std::int32_t mission_category_check = 0;
  std::int32_t mission_tap = 0;
  std::int32_t view_max_flow = 0;
  std::int32_t lv_limit = 0;
  std::int32_t stage_limit = 0;
  std::int32_t type = 0;
  std::int32_t quest_check_type = 0;
  std::int32_t category = 0;
  std::int32_t category_special_key = 0;
  std::int32_t flow = 0;
  Numbered<std::int32_t, 1, 3> pre_quest_condition;  // pre_quest_condition1 … pre_quest_condition3
  std::string name;
  std::string text_desc;
  std::int32_t stringtype = 0;
  // This family counts from 0 while the others in this record count from 1, so the range 0, 2
  // means three entries. Changing the first bound changes the column names as well as the number
  // of entries.
  Numbered<std::int32_t, 0, 2> value;  // value0 … value2
  std::int32_t value_high = 0;
  Numbered<std::int32_t, 1, 2> synthstring;  // synthstring1, synthstring2
  std::int32_t require = 0;
  // A sub-reward and its count belong together by number, so both ranges must stay the same;
  // otherwise a reward would lack its count or the reverse.
  Numbered<std::int32_t, 1, 2> sub_reward;        // sub_reward1, sub_reward2
  Numbered<std::int32_t, 1, 2> sub_reward_count;  // sub_reward1_count, sub_reward2_count
  std::int32_t rewarditem = 0;
  std::int32_t reward_group = 0;
  std::int32_t count = 0;
  std::string scene_shortcut;
  std::int32_t scene_shortcut_detail = 0;
  std::string hero_guide_system_efx;
  // The final 1 is a fixed part of the name; this is a single member and not a numbered family.
  std::string hero_guide_system_efx_param1;
  std::string googleID;
  std::int32_t reveal = 0;
  std::int32_t challenge_mission_level = 0;
  std::int32_t challenge_mission_type = 0;
  std::int32_t challenge_mission_group = 0;
  std::int32_t challenge_mission_probability = 0;
  std::int32_t challenge_mission_reward = 0;
  std::string challenge_mission_ui_image;
  // These bounds sit on the quest row itself. stDataQuest_Challenge_Mission holds a separate pair,
  // challenge_mission_min and challenge_mission_max, beside its challenge_mission_level.
  std::int32_t challenge_mission_require_min = 0;
  std::int32_t challenge_mission_require_max = 0;

  void columns(Columns& c);
};

/// One step of the main quest: reward, texts, six quests.
struct stDataQuest_MainQuest {
  std::int32_t Act = 0;
  std::int32_t Step = 0;
  std::int32_t isHeroReward = 0;
  std::int32_t rewardItem = 0;
  std::int32_t Count = 0;
  std::int32_t Reward_Name = 0;
  std::int32_t Reward_Desc = 0;
  // The type fixes the number of quests in a step at six. More quests need a higher last number
  // here, while the pattern in columns can stay as it is.
  Numbered<std::int32_t, 1, 6> QuestIndex;  // QuestIndex1 … QuestIndex6

  void columns(Columns& c);
};

/// One promotion mission: expiry and rewards of days 1 to 5.
struct stDataQuest_Promotion_Mission {
  std::int32_t Mission_index = 0;
  std::int32_t Mission_Expire_Time = 0;
  // Reward and count run in parallel: Mission_Day4_Reward goes with Mission_Day4_Count. A longer
  // mission needs both ranges raised together.
  Numbered<std::int32_t, 1, 5> Mission_Day_Reward;  // Mission_Day1_Reward … Mission_Day5_Reward
  Numbered<std::int32_t, 1, 5> Mission_Day_Count;   // Mission_Day1_Count … Mission_Day5_Count

  void columns(Columns& c);
};

/// One tutorial step.
struct stDataQuest_Tutorial {
  std::int32_t tm_index = 0;
  std::string tm_save;
  // The one bool in these records; similar members such as isHeroReward and BE_arrow_onoff are
  // integers.
  bool sendServer = false;
  std::int32_t beforeCheck = 0;
  std::string beforeMethod;
  std::string sceneName;
  std::string target;
  std::string arrowDirection;
  std::string outlineColor;
  std::string iconSprite;
  std::string text_Description;
  std::string text_Image;
  std::string text_NameID;
  std::int32_t text_Arrow = 0;
  std::string text_Direction;
  std::string exceptionsList;
  std::int32_t story_Index = 0;
  std::string popup_Story;
  std::string scene_Shortcut;
  std::int32_t reward_Item = 0;
  std::string backColor;

  void columns(Columns& c);
};

/// One page of the older battle tutorial.
struct stDataQuest_TutorialBE {
  std::int32_t BE_tuto_index = 0;
  std::int32_t BE_tuto_next = 0;
  std::int32_t BE_tuto_origin = 0;
  std::int32_t BE_tuto_stage_id = 0;
  std::int32_t BE_tuto_cur_page = 0;
  std::int32_t BE_tuto_max_page = 0;
  // An integer here but text in stDataQuest_TutorialBE_New, so code for one record's location does
  // not fit the other.
  std::int32_t BE_ui_location = 0;
  std::string BE_title_img;
  std::string BE_title_text;
  std::string BE_desc_text;
  std::int32_t BE_skip_location = 0;
  float BE_mask_size_w = 0;
  float BE_mask_size_h = 0;
  std::int32_t BE_hero_mask = 0;
  std::int32_t BE_skillslot_mask = 0;
  std::string BE_other_mask;
  std::string BE_pop_image_name;
  float BE_pop_waiting_time = 0;

  void columns(Columns& c);
};

/// One page of the battle tutorial.
struct stDataQuest_TutorialBE_New {
  std::int32_t BE_tuto_index = 0;
  std::int32_t BE_tuto_next = 0;
  std::int32_t BE_tuto_start_page = 0;
  std::int32_t BE_tuto_stage_id = 0;
  std::int32_t BE_tuto_round = 0;
  std::string BE_ui_location;
  std::string BE_hero_img;
  std::string BE_hero_name;
  std::int32_t BE_arrow_onoff = 0;
  std::string BE_desc_text;
  std::int32_t BE_skip_location = 0;
  float BE_mask_size_w = 0;
  float BE_mask_size_h = 0;
  std::int32_t BE_hero_mask = 0;
  std::int32_t BE_skillslot_mask = 0;
  std::string BE_other_mask;
  std::int32_t BE_mask_Init_Pos = 0;
  float BE_pop_waiting_time = 0;

  void columns(Columns& c);
};

/// One battle tip with its trigger checks.
struct stDataQuest_TutorialBE_Tip {
  std::int32_t BE_tuto_index = 0;
  std::int32_t BE_tuto_stage_id = 0;
  std::int32_t BE_tuto_round = 0;
  std::int32_t BE_tuto_select_heroid = 0;
  std::int32_t BE_tuto_Action_state = 0;
  std::string BE_desc_text;
  // A float, so a value such as 1.5 keeps its fraction, while BE_pop_click_delay below is an
  // integer and holds whole numbers only.
  float BE_pop_waiting_time = 0;
  std::int32_t BE_check_ally_HP = 0;
  std::int32_t BE_check_ally_debuff = 0;
  std::int32_t BE_pop_click_delay = 0;
  std::int32_t BE_check_my_skillslot_on = 0;
  std::int32_t BE_hero_effect = 0;
  std::int32_t BE_skillslot_effect = 0;
  std::string BE_other_effect;
  std::int32_t BE_check_tooltip_show_count = 0;

  void columns(Columns& c);
};

/// One battle help page.
struct stDataQuest_HelpBE {
  std::int32_t Help_index = 0;
  std::int32_t Help_tab_no = 0;
  std::int32_t Mode_index = 0;
  std::int32_t Help_start_index = 0;
  std::string Help_start_title;

  void columns(Columns& c);
};

/// One arena star reward.
struct stDataQuest_Arena_Star_Reward {
  std::int32_t index = 0;
  std::int32_t require = 0;
  std::int32_t rewarditem = 0;
  std::int32_t count = 0;

  void columns(Columns& c);
};

/// One request mission: element, duration, emergency, level, deck conditions, bonus slots, two rewards.
struct stDataQuest_Request_List {
  std::int32_t request_id = 0;
  std::string name;
  std::int32_t elemental = 0;
  std::int32_t time = 0;
  std::int32_t emergency_chance = 0;
  std::int32_t emergency_time = 0;
  std::int32_t lv = 0;
  std::int32_t deck_slotcount = 0;
  std::int32_t minimum_condition = 0;
  std::int32_t minimum_slotcount = 0;
  float slot_correction = 0;
  std::int32_t bonus_type = 0;
  // The type fixes the entries at five, whatever number deck_slotcount holds.
  Numbered<std::int32_t, 1, 5> bonus_slot;  // bonus_slot1 … bonus_slot5
  std::int32_t reward_switch = 0;
  Numbered<std::int32_t, 1, 2> reward_type;  // reward1_type, reward2_type
  Numbered<std::int32_t, 1, 2> reward_id;    // reward1_id, reward2_id
  // A float, while reward_type and reward_id are integers. The three are matched by number, so
  // reward 1 is entry 1 of each, and their ranges must agree.
  Numbered<float, 1, 2> reward_vol;          // reward1_vol, reward2_vol
  std::int32_t reward2_rune_upgrade = 0;

  void columns(Columns& c);
};

/// Request-mission rewards by player request level.
struct stDataQuest_Request_Lv {
  std::int32_t p_request_lv = 0;
  std::int32_t request_group_grade = 0;
  std::int32_t silver_reward_vol = 0;
  std::int32_t exp_reward_vol = 0;
  std::int32_t rune_reward = 0;
  std::int32_t rune_reward_emergency = 0;

  void columns(Columns& c);
};

/// Chance of a request group within a random group.
struct stDataQuest_Request_Rate {
  std::int32_t index = 0;
  // The group is separate from the row's own index, so several rows can carry the same
  // random_group, each with one request_group and its rate.
  std::int32_t random_group = 0;
  std::int32_t request_group = 0;
  std::int32_t rate = 0;

  void columns(Columns& c);
};

/// Chance of a request mission within a random group.
struct stDataQuest_Request_Group {
  std::int32_t index = 0;
  std::int32_t random_group = 0;
  // Where stDataQuest_Request_Rate names a request_group, this record names a single request_id.
  std::int32_t request_id = 0;
  std::int32_t rate = 0;

  void columns(Columns& c);
};

/// One script of a request-mission kind.
struct stDataQuest_Request_Script {
  std::int32_t index = 0;
  // Kept apart from index, so several rows can share a type and give it several scripts.
  std::int32_t type = 0;
  std::string script_id;

  void columns(Columns& c);
};

/// Value range of a challenge-mission level.
struct stDataQuest_Challenge_Mission {
  std::int32_t challenge_mission_level = 0;
  // Minimum and maximum are independent integers; the record itself does not enforce that the
  // first is the smaller.
  std::int32_t challenge_mission_min = 0;
  std::int32_t challenge_mission_max = 0;

  void columns(Columns& c);
};
