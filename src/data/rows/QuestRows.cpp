#include "data/rows/QuestRows.h"

void stDataQuest_Achievement::columns(Columns& c) {
  c("index", index)("event_check", event_check)("mission_category_check", mission_category_check)(
      "mission_tap", mission_tap)("view_max_flow", view_max_flow)("lv_limit", lv_limit)("stage_limit", stage_limit)(
      "type", type)("quest_check_type", quest_check_type)("category", category)(
      "category_special_key", category_special_key)("flow", flow)("pre_quest_condition#", pre_quest_condition)(
      "name", name)("text_desc", text_desc)("stringtype", stringtype)("value#", value)("value_high", value_high)(
      "synthstring#", synthstring)("require", require)("sub_reward#", sub_reward)(
      "sub_reward#_count", sub_reward_count)("rewarditem", rewarditem)("reward_group", reward_group)("count", count)(
      "scene_shortcut", scene_shortcut)("scene_shortcut_detail", scene_shortcut_detail)(
      "hero_guide_system_efx", hero_guide_system_efx)("hero_guide_system_efx_param1", hero_guide_system_efx_param1)(
      "googleID", googleID)("reveal", reveal)("challenge_mission_level", challenge_mission_level)(
      "challenge_mission_type", challenge_mission_type)("challenge_mission_group", challenge_mission_group)(
      "challenge_mission_probability", challenge_mission_probability)(
      "challenge_mission_reward", challenge_mission_reward)("challenge_mission_ui_image", challenge_mission_ui_image)(
      "challenge_mission_require_min", challenge_mission_require_min)("challenge_mission_require_max",
                                                                      challenge_mission_require_max);
}

void stDataQuest_MainQuest::columns(Columns& c) {
  c("Act", Act)("Step", Step)("isHeroReward", isHeroReward)("rewardItem", rewardItem)("Count", Count)(
      "Reward_Name", Reward_Name)("Reward_Desc", Reward_Desc)("QuestIndex#", QuestIndex);
}

void stDataQuest_Promotion_Mission::columns(Columns& c) {
  c("Mission_index", Mission_index)("Mission_Expire_Time", Mission_Expire_Time)(
      "Mission_Day#_Reward", Mission_Day_Reward)("Mission_Day#_Count", Mission_Day_Count);
}

void stDataQuest_Tutorial::columns(Columns& c) {
  c("tm_index", tm_index)("tm_save", tm_save)("sendServer", sendServer)("beforeCheck", beforeCheck)(
      "beforeMethod", beforeMethod)("sceneName", sceneName)("target", target)("arrowDirection", arrowDirection)(
      "outlineColor", outlineColor)("iconSprite", iconSprite)("text_Description", text_Description)(
      "text_Image", text_Image)("text_NameID", text_NameID)("text_Arrow", text_Arrow)("text_Direction", text_Direction)(
      "exceptionsList", exceptionsList)("story_Index", story_Index)("popup_Story", popup_Story)(
      "scene_Shortcut", scene_Shortcut)("reward_Item", reward_Item)("backColor", backColor);
}

void stDataQuest_TutorialBE::columns(Columns& c) {
  c("BE_tuto_index", BE_tuto_index)("BE_tuto_next", BE_tuto_next)("BE_tuto_origin", BE_tuto_origin)(
      "BE_tuto_stage_id", BE_tuto_stage_id)("BE_tuto_cur_page", BE_tuto_cur_page)("BE_tuto_max_page", BE_tuto_max_page)(
      "BE_ui_location", BE_ui_location)("BE_title_img", BE_title_img)("BE_title_text", BE_title_text)(
      "BE_desc_text", BE_desc_text)("BE_skip_location", BE_skip_location)("BE_mask_size_w", BE_mask_size_w)(
      "BE_mask_size_h", BE_mask_size_h)("BE_hero_mask", BE_hero_mask)("BE_skillslot_mask", BE_skillslot_mask)(
      "BE_other_mask", BE_other_mask)("BE_pop_image_name", BE_pop_image_name)("BE_pop_waiting_time",
                                                                              BE_pop_waiting_time);
}

void stDataQuest_TutorialBE_New::columns(Columns& c) {
  c("BE_tuto_index", BE_tuto_index)("BE_tuto_next", BE_tuto_next)("BE_tuto_start_page", BE_tuto_start_page)(
      "BE_tuto_stage_id", BE_tuto_stage_id)("BE_tuto_round", BE_tuto_round)("BE_ui_location", BE_ui_location)(
      "BE_hero_img", BE_hero_img)("BE_hero_name", BE_hero_name)("BE_arrow_onoff", BE_arrow_onoff)(
      "BE_desc_text", BE_desc_text)("BE_skip_location", BE_skip_location)("BE_mask_size_w", BE_mask_size_w)(
      "BE_mask_size_h", BE_mask_size_h)("BE_hero_mask", BE_hero_mask)("BE_skillslot_mask", BE_skillslot_mask)(
      "BE_other_mask", BE_other_mask)("BE_mask_Init_Pos", BE_mask_Init_Pos)("BE_pop_waiting_time", BE_pop_waiting_time);
}

void stDataQuest_TutorialBE_Tip::columns(Columns& c) {
  c("BE_tuto_index", BE_tuto_index)("BE_tuto_stage_id", BE_tuto_stage_id)("BE_tuto_round", BE_tuto_round)(
      "BE_tuto_select_heroid", BE_tuto_select_heroid)("BE_tuto_Action_state", BE_tuto_Action_state)(
      "BE_desc_text", BE_desc_text)("BE_pop_waiting_time", BE_pop_waiting_time)("BE_check_ally_HP", BE_check_ally_HP)(
      "BE_check_ally_debuff", BE_check_ally_debuff)("BE_pop_click_delay", BE_pop_click_delay)(
      "BE_check_my_skillslot_on", BE_check_my_skillslot_on)("BE_hero_effect", BE_hero_effect)(
      "BE_skillslot_effect", BE_skillslot_effect)("BE_other_effect", BE_other_effect)("BE_check_tooltip_show_count",
                                                                                      BE_check_tooltip_show_count);
}

void stDataQuest_HelpBE::columns(Columns& c) {
  c("Help_index", Help_index)("Help_tab_no", Help_tab_no)("Mode_index", Mode_index)(
      "Help_start_index", Help_start_index)("Help_start_title", Help_start_title);
}

void stDataQuest_Arena_Star_Reward::columns(Columns& c) {
  c("index", index)("require", require)("rewarditem", rewarditem)("count", count);
}

void stDataQuest_Request_List::columns(Columns& c) {
  c("request_id", request_id)("name", name)("elemental", elemental)("time", time)("emergency_chance", emergency_chance)(
      "emergency_time", emergency_time)("lv", lv)("deck_slotcount", deck_slotcount)(
      "minimum_condition", minimum_condition)("minimum_slotcount", minimum_slotcount)(
      "slot_correction", slot_correction)("bonus_type", bonus_type)("bonus_slot#", bonus_slot)(
      "reward_switch", reward_switch)("reward#_type", reward_type)("reward#_id", reward_id)("reward#_vol", reward_vol)(
      "reward2_rune_upgrade", reward2_rune_upgrade);
}

void stDataQuest_Request_Lv::columns(Columns& c) {
  c("p_request_lv", p_request_lv)("request_group_grade", request_group_grade)("silver_reward_vol", silver_reward_vol)(
      "exp_reward_vol", exp_reward_vol)("rune_reward", rune_reward)("rune_reward_emergency", rune_reward_emergency);
}

void stDataQuest_Request_Rate::columns(Columns& c) {
  c("index", index)("random_group", random_group)("request_group", request_group)("rate", rate);
}

void stDataQuest_Request_Group::columns(Columns& c) {
  c("index", index)("random_group", random_group)("request_id", request_id)("rate", rate);
}

void stDataQuest_Request_Script::columns(Columns& c) { c("index", index)("type", type)("script_id", script_id); }

void stDataQuest_Challenge_Mission::columns(Columns& c) {
  c("challenge_mission_level", challenge_mission_level)("challenge_mission_min", challenge_mission_min)(
      "challenge_mission_max", challenge_mission_max);
}
