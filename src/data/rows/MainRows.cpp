/*
 * Ties the fields of interface, progression, battle, summon, collection, voice and effect rows to
 * their table columns. Control comes from a caller that passes a Columns object, and each method
 * lists its members to it in declaration order, switching from COLUMNS to a pattern call wherever
 * a Numbered member stands. A pattern carries # for a plain number or ## for a two-digit one. The
 * member's type in the header decides whether a column is held as text, whole number, fraction or
 * switch.
 */
#include "data/rows/MainRows.h"

void stDataGameUI_SceneMenu::columns(Columns& c) {
  COLUMNS(c, sceneIndex, menu_name, menu_icon, menu_enable, menu_lobby, menu_scene, menu_back, menu_topexp, menu_topap,
          menu_topgold, menu_topruby, menu_topfriendPoint, menu_tophonorPoint, menu_topchat, menu_screenbg,
          menu_tophome, menu_toparenaticket, menu_topguildPoint, menu_topSpiritStone, menu_topBossRaidAP,
          menu_topCostumeCoin, screen_guard_name);
}

void stDataGameUI_UIPatch::columns(Columns& c) {
  // COLUMNS gets no separate name text, so the spelling of a member is also its column name.
  // Renaming obejctPath would therefore change the column it is tied to.
  COLUMNS(c, controllerName, index, obejctPath, delay, interval, duration, nPatchType, param);
}

void stResData_Config::columns(Columns& c) { COLUMNS(c, IndexKey, config_kr, config_jp, config_tw); }

void stResData_Grade::columns(Columns& c) {
  COLUMNS(c, Grade, StartLv, MaxLv, stat_grow_factor, Price, removePrice, Skillup_Price, MaxLv_div_by_StartLv,
          Star_grade_ref_status, MaxLv_div_by_StartLv_Enemy, Star_grade_ref_status_Enemy, Unawaken_star_grade_factor,
          Awaken_star_grade_factor, Price_Hero_Promotion);
}

void stResData_Awaken::columns(Columns& c) {
  COLUMNS(c, awakenid);
  // The number stands inside the second pattern, so material_2 pairs with material_2_count. Both
  // members run from 1 to 4 and must keep equal ranges.
  c("material_#", material)("material_#_count", material_count);
  COLUMNS(c, awaken_silver);
}

void stResData_PlayerLv::columns(Columns& c) {
  COLUMNS(c, Level, Exp, MaxAP, TrainerSlot, TrainerAP, TrainerEXP, OpenSlot);
}

void stResData_HeroExp::columns(Columns& c) {
  COLUMNS(c, Level);
  // The two patterns share a beginning but name different columns: for grade 3 they give
  // Grade_3_need and Grade_3. The range starts at 0, so the number is the star grade itself, with
  // no offset.
  c("Grade_#_need", Grade_need)("Grade_#", Grade);
}

void stResData_HeroGainExp::columns(Columns& c) {
  COLUMNS(c, Level);
  // Grade_# here means experience given as material, although the hero experience table uses the
  // same column names for cumulative experience.
  c("Grade_#", Grade)("Cost_Grade_#", Cost_Grade);
}

void stResData_Story::columns(Columns& c) {
  COLUMNS(c, index, link, type, bg, bg_ingame, image, L_hero, L_Script, R_hero, R_Script, no_slide_on_off);
}

void stResData_Private::columns(Columns& c) {
  COLUMNS(c, id);
  c("speech#", speech);
}

void stResData_SystemEffect::columns(Columns& c) {
  COLUMNS(c, system_effect, index, param_type, buff_base_index, buff_efx_desc, buff_efx_desc_ingame, buff_efx_type,
          buff_repeat, buff_efx_image_show, buff_efx_image, buff_sfx, buff_vfx, buff_vfx_location, buff_vfx_show_type,
          buff_string_show_type, system_effect_report, hero_guide_type);
}

void stResData_HeroRewardExp::columns(Columns& c) {
  COLUMNS(c, Level, Monster_Reward_Exp, Monster_Reward_Silver, Arena_Monster_Reward_Exp, Arena_Monster_Reward_Silver,
          enemy_addstat_speed, enemy_addstat_crirate, enemy_addstat_cridmg, enemy_addstat_res, enemy_addstat_acc);
}

void stResData_RT::columns(Columns& c) {
  COLUMNS(c, Index, Judge_Critical, Judge_Glancing, Judge_Smashing, Random_Damage);
  // The number follows the name directly here, as in Judge_Skill_sub_act1, while the resistance
  // columns below put an underscore before it. Each pattern has to keep its own form.
  c("Judge_Skill_sub_act#", Judge_Skill_sub_act);
  COLUMNS(c, Judge_AI, Extra_1);
  c("Skill_resistance_#", Skill_resistance);
}

void stResData_Event_Throw_RT::columns(Columns& c) {
  COLUMNS(c, Index, normal_damage, power_damage, critical_judgement);
}

void stResData_DrawStructure::columns(Columns& c) {
  // Upper and lower case differ between related columns, as in star_min and Star_max; the member
  // names carry that difference over.
  COLUMNS(c, ID, OnSale, Type, itemType, name, resource1, count, img_KR, img_JP, img_GL, img_TW, img_CN,
          reward_item_type, star_min, Star_max, always_on, NoticeText);
  c("pick_up_hero_#", pick_up_hero);
  COLUMNS(c, is_tenth, tenth_Type, tenth_NoticeText);
}

void stResData_SummonRotation::columns(Columns& c) { COLUMNS(c, ID, Order, Type); }

void stResData_HeroMix::columns(Columns& c) { COLUMNS(c, mix_group, slot_number, mix_material, mix_need_star); }

void stResData_Collection::columns(Columns& c) {
  COLUMNS(c, CollectionID, CollectionRow, CollectionGroupName, CollectionHeroID);
}

void stResData_CollectionQuest::columns(Columns& c) {
  COLUMNS(c, CollectionID, CollectionGroupID, CollectionGroupName);
  // The doubled # pads the number to two digits, so the first hero column is CollectionHeroID_00,
  // not CollectionHeroID_0. Heroes run from 00 to 02, but the five step members run from 00 to 05
  // and belong together by number: step 04 takes its condition, effect, effect value, reward and
  // reward value from the columns ending in _04.
  c("CollectionHeroID_##", CollectionHeroID)("ConditionalValue_##", ConditionalValue)(
      "SkillSystemEfxItemID_##", SkillSystemEfxItemID)("SkillSystemValue_##", SkillSystemValue)(
      "RewardItemID_##", RewardItemID)("RewardItemValue_##", RewardItemValue);
}

void stResData_Forbiddenid::columns(Columns& c) { COLUMNS(c, Forbiddenid); }

// The message word list uses the same column name, Forbiddenid, as the name word list, so only the
// row type tells them apart.
void stResData_Forbiddenmsg::columns(Columns& c) { COLUMNS(c, Forbiddenid); }

void stResData_Loading::columns(Columns& c) {
  COLUMNS(c, mode, index, HeroIndex, Probability, LoadingSpeech, LoadingSkill);
}

void stResData_EventBuff::columns(Columns& c) { COLUMNS(c, Index, Title, Title_desc, Icon); }

void stResData_Chat_JackpotNoti::columns(Columns& c) { COLUMNS(c, jackpot_item_id, jackpot_item_count); }

void stDataVoice_HeroVoice::columns(Columns& c) {
  COLUMNS(c, id, battle_death_jp, battle_skill_jp, battle_start_jp, battle_win_jp, growth_jp);
  // The padded number sits before the language suffix, giving lobby01_jp to lobby03_jp. The Korean
  // half repeats this layout with _kr.
  c("lobby##_jp", lobby_jp);
  COLUMNS(c, battle_death_kr, battle_skill_kr, battle_start_kr, battle_win_kr, growth_kr);
  c("lobby##_kr", lobby_kr);
}

void stDataVoice_StringBasedVoice::columns(Columns& c) { COLUMNS(c, StringKey, Voice_jp, Voice_kr); }

void stResData_VFX::columns(Columns& c) {
  // VFX_tg_delay and VFX_tg_motion_delay are strings, unlike the float VFX_my_delay, so code that
  // uses them as times has to turn the text into numbers first.
  COLUMNS(c, VFX_id, VFX_type, VFX_my, VFX_my_node, VFX_second_attack, VFX_my_delay, VFX_bullet, VFX_tg, VFX_tg_type,
          VFX_hex_rotation, VFX_tg_node, VFX_tg_delay, VFX_tg_delay_distance, VFX_tg_motion_delay, VFX_tg_text_delay,
          VFX_turnend_delay, VFX_my_angle_x, VFX_my_angle_y, VFX_my_angle_z, VFX_tg_angle_x, VFX_tg_angle_y,
          VFX_tg_angle_z, VFX_my_sound_cast, VFX_my_sound, VFX_my_voice, VFX_my_voice_jp, VFX_tg_sound,
          VFX_tg_sound_delay);
}
