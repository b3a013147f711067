#include "data/rows/MainRows.h"

void stDataGameUI_SceneMenu::columns(Columns& c) {
  c("sceneIndex", sceneIndex)("menu_name", menu_name)("menu_icon", menu_icon)("menu_enable", menu_enable)(
      "menu_lobby", menu_lobby)("menu_scene", menu_scene)("menu_back", menu_back)("menu_topexp", menu_topexp)(
      "menu_topap", menu_topap)("menu_topgold", menu_topgold)("menu_topruby", menu_topruby)(
      "menu_topfriendPoint", menu_topfriendPoint)("menu_tophonorPoint", menu_tophonorPoint)(
      "menu_topchat", menu_topchat)("menu_screenbg", menu_screenbg)("menu_tophome", menu_tophome)(
      "menu_toparenaticket", menu_toparenaticket)("menu_topguildPoint", menu_topguildPoint)(
      "menu_topSpiritStone", menu_topSpiritStone)("menu_topBossRaidAP", menu_topBossRaidAP)(
      "menu_topCostumeCoin", menu_topCostumeCoin)("screen_guard_name", screen_guard_name);
}

void stDataGameUI_UIPatch::columns(Columns& c) {
  c("controllerName", controllerName)("index", index)("obejctPath", obejctPath)("delay", delay)("interval", interval)(
      "duration", duration)("nPatchType", nPatchType)("param", param);
}

void stResData_Config::columns(Columns& c) {
  c("IndexKey", IndexKey)("config_kr", config_kr)("config_jp", config_jp)("config_tw", config_tw);
}

void stResData_Grade::columns(Columns& c) {
  c("Grade", Grade)("StartLv", StartLv)("MaxLv", MaxLv)("stat_grow_factor", stat_grow_factor)("Price", Price)(
      "removePrice", removePrice)("Skillup_Price", Skillup_Price)("MaxLv_div_by_StartLv", MaxLv_div_by_StartLv)(
      "Star_grade_ref_status", Star_grade_ref_status)("MaxLv_div_by_StartLv_Enemy", MaxLv_div_by_StartLv_Enemy)(
      "Star_grade_ref_status_Enemy", Star_grade_ref_status_Enemy)(
      "Unawaken_star_grade_factor", Unawaken_star_grade_factor)("Awaken_star_grade_factor", Awaken_star_grade_factor)(
      "Price_Hero_Promotion", Price_Hero_Promotion);
}

void stResData_Awaken::columns(Columns& c) {
  c("awakenid", awakenid)("material_#", material)("material_#_count", material_count)("awaken_silver", awaken_silver);
}

void stResData_PlayerLv::columns(Columns& c) {
  c("Level", Level)("Exp", Exp)("MaxAP", MaxAP)("TrainerSlot", TrainerSlot)("TrainerAP", TrainerAP)(
      "TrainerEXP", TrainerEXP)("OpenSlot", OpenSlot);
}

void stResData_HeroExp::columns(Columns& c) { c("Level", Level)("Grade_#_need", Grade_need)("Grade_#", Grade); }

void stResData_HeroGainExp::columns(Columns& c) { c("Level", Level)("Grade_#", Grade)("Cost_Grade_#", Cost_Grade); }

void stResData_Story::columns(Columns& c) {
  c("index", index)("link", link)("type", type)("bg", bg)("bg_ingame", bg_ingame)("image", image)("L_hero", L_hero)(
      "L_Script", L_Script)("R_hero", R_hero)("R_Script", R_Script)("no_slide_on_off", no_slide_on_off);
}

void stResData_Private::columns(Columns& c) { c("id", id)("speech#", speech); }

void stResData_SystemEffect::columns(Columns& c) {
  c("system_effect", system_effect)("index", index)("param_type", param_type)("buff_base_index", buff_base_index)(
      "buff_efx_desc", buff_efx_desc)("buff_efx_desc_ingame", buff_efx_desc_ingame)("buff_efx_type", buff_efx_type)(
      "buff_repeat", buff_repeat)("buff_efx_image_show", buff_efx_image_show)("buff_efx_image", buff_efx_image)(
      "buff_sfx", buff_sfx)("buff_vfx", buff_vfx)("buff_vfx_location", buff_vfx_location)(
      "buff_vfx_show_type", buff_vfx_show_type)("buff_string_show_type", buff_string_show_type)(
      "system_effect_report", system_effect_report)("hero_guide_type", hero_guide_type);
}

void stResData_HeroRewardExp::columns(Columns& c) {
  c("Level", Level)("Monster_Reward_Exp", Monster_Reward_Exp)("Monster_Reward_Silver", Monster_Reward_Silver)(
      "Arena_Monster_Reward_Exp", Arena_Monster_Reward_Exp)("Arena_Monster_Reward_Silver", Arena_Monster_Reward_Silver)(
      "enemy_addstat_speed", enemy_addstat_speed)("enemy_addstat_crirate", enemy_addstat_crirate)(
      "enemy_addstat_cridmg", enemy_addstat_cridmg)("enemy_addstat_res", enemy_addstat_res)("enemy_addstat_acc",
                                                                                            enemy_addstat_acc);
}

void stResData_RT::columns(Columns& c) {
  c("Index", Index)("Judge_Critical", Judge_Critical)("Judge_Glancing", Judge_Glancing)(
      "Judge_Smashing", Judge_Smashing)("Random_Damage", Random_Damage)("Judge_Skill_sub_act#", Judge_Skill_sub_act)(
      "Judge_AI", Judge_AI)("Extra_1", Extra_1)("Skill_resistance_#", Skill_resistance);
}

void stResData_Event_Throw_RT::columns(Columns& c) {
  c("Index", Index)("normal_damage", normal_damage)("power_damage", power_damage)("critical_judgement",
                                                                                  critical_judgement);
}

void stResData_DrawStructure::columns(Columns& c) {
  c("ID", ID)("OnSale", OnSale)("Type", Type)("itemType", itemType)("name", name)("resource1", resource1)(
      "count", count)("img_KR", img_KR)("img_JP", img_JP)("img_GL", img_GL)("img_TW", img_TW)("img_CN", img_CN)(
      "reward_item_type", reward_item_type)("star_min", star_min)("Star_max", Star_max)("always_on", always_on)(
      "NoticeText", NoticeText)("pick_up_hero_#", pick_up_hero)("is_tenth", is_tenth)("tenth_Type", tenth_Type)(
      "tenth_NoticeText", tenth_NoticeText);
}

void stResData_SummonRotation::columns(Columns& c) { c("ID", ID)("Order", Order)("Type", Type); }

void stResData_HeroMix::columns(Columns& c) {
  c("mix_group", mix_group)("slot_number", slot_number)("mix_material", mix_material)("mix_need_star", mix_need_star);
}

void stResData_Collection::columns(Columns& c) {
  c("CollectionID", CollectionID)("CollectionRow", CollectionRow)("CollectionGroupName", CollectionGroupName)(
      "CollectionHeroID", CollectionHeroID);
}

void stResData_CollectionQuest::columns(Columns& c) {
  c("CollectionID", CollectionID)("CollectionGroupID", CollectionGroupID)("CollectionGroupName", CollectionGroupName)(
      "CollectionHeroID_##", CollectionHeroID)("ConditionalValue_##", ConditionalValue)(
      "SkillSystemEfxItemID_##", SkillSystemEfxItemID)("SkillSystemValue_##", SkillSystemValue)(
      "RewardItemID_##", RewardItemID)("RewardItemValue_##", RewardItemValue);
}

void stResData_Forbiddenid::columns(Columns& c) { c("Forbiddenid", Forbiddenid); }

void stResData_Forbiddenmsg::columns(Columns& c) { c("Forbiddenid", Forbiddenid); }

void stResData_Loading::columns(Columns& c) {
  c("mode", mode)("index", index)("HeroIndex", HeroIndex)("Probability", Probability)("LoadingSpeech", LoadingSpeech)(
      "LoadingSkill", LoadingSkill);
}

void stResData_EventBuff::columns(Columns& c) {
  c("Index", Index)("Title", Title)("Title_desc", Title_desc)("Icon", Icon);
}

void stResData_Chat_JackpotNoti::columns(Columns& c) {
  c("jackpot_item_id", jackpot_item_id)("jackpot_item_count", jackpot_item_count);
}

void stDataVoice_HeroVoice::columns(Columns& c) {
  c("id", id)("battle_death_jp", battle_death_jp)("battle_skill_jp", battle_skill_jp)(
      "battle_start_jp", battle_start_jp)("battle_win_jp", battle_win_jp)("growth_jp", growth_jp)(
      "lobby##_jp", lobby_jp)("battle_death_kr", battle_death_kr)("battle_skill_kr", battle_skill_kr)(
      "battle_start_kr", battle_start_kr)("battle_win_kr", battle_win_kr)("growth_kr", growth_kr)("lobby##_kr",
                                                                                                  lobby_kr);
}

void stDataVoice_StringBasedVoice::columns(Columns& c) {
  c("StringKey", StringKey)("Voice_jp", Voice_jp)("Voice_kr", Voice_kr);
}

void stResData_VFX::columns(Columns& c) {
  c("VFX_id", VFX_id)("VFX_type", VFX_type)("VFX_my", VFX_my)("VFX_my_node", VFX_my_node)(
      "VFX_second_attack", VFX_second_attack)("VFX_my_delay", VFX_my_delay)("VFX_bullet", VFX_bullet)("VFX_tg", VFX_tg)(
      "VFX_tg_type", VFX_tg_type)("VFX_hex_rotation", VFX_hex_rotation)("VFX_tg_node", VFX_tg_node)(
      "VFX_tg_delay", VFX_tg_delay)("VFX_tg_delay_distance", VFX_tg_delay_distance)(
      "VFX_tg_motion_delay", VFX_tg_motion_delay)("VFX_tg_text_delay", VFX_tg_text_delay)(
      "VFX_turnend_delay", VFX_turnend_delay)("VFX_my_angle_x", VFX_my_angle_x)("VFX_my_angle_y", VFX_my_angle_y)(
      "VFX_my_angle_z", VFX_my_angle_z)("VFX_tg_angle_x", VFX_tg_angle_x)("VFX_tg_angle_y", VFX_tg_angle_y)(
      "VFX_tg_angle_z", VFX_tg_angle_z)("VFX_my_sound_cast", VFX_my_sound_cast)("VFX_my_sound", VFX_my_sound)(
      "VFX_my_voice", VFX_my_voice)("VFX_my_voice_jp", VFX_my_voice_jp)("VFX_tg_sound", VFX_tg_sound)(
      "VFX_tg_sound_delay", VFX_tg_sound_delay);
}
