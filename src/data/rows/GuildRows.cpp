/*
 * Tells a Columns object which table column belongs to which field of the guild and raid rows.
 * Single fields go through COLUMNS under their own names, so renaming a field also changes the
 * column it stands for. Runs of numbered columns are given as a pattern, and the bounds of the
 * Numbered field say which numbers it covers.
 */
#include "data/rows/GuildRows.h"

void stDataGuild_Guild_Emblem::columns(Columns& c) {
  COLUMNS(c, emblem_index, emblem_open_lv, emblem_img, emblem_img_small);
}

void stDataGuild_Guild_Level::columns(Columns& c) { COLUMNS(c, guild_level, guild_exp); }

void stDataGuild_Guild_Attendance::columns(Columns& c) {
  // The two private reward fields end in _1 but are single fields, so they are listed by their
  // full names and not as a pattern.
  COLUMNS(c, attendance_index, attendance_user_min, attendance_user_max, private_reward_item_1, private_reward_count_1);
  // One # stands for a plain number: with the bounds 1 and 2 this gives guild_reward_item_1 and
  // guild_reward_item_2.
  c("guild_reward_item_#", guild_reward_item)("guild_reward_count_#", guild_reward_count);
}

void stDataGuild_Guild_Donation::columns(Columns& c) {
  COLUMNS(c, donation_type, donation_index, donation_reward_gp, donation_reward_gexp, donation_reward_cp);
  // Two # signs give two digits, so the bounds 1 to 3 lead to donation_require_item_01 up to
  // donation_require_item_03.
  c("donation_require_item_##", donation_require_item)("donation_require_count_##", donation_require_count);
}

void stDataGuild_Guild_Tower::columns(Columns& c) {
  COLUMNS(c, guildtower_index, guildtower_type, guildtower_heroid, guildtower_maxlevel, guildtower_illust,
          guildtower_desc_summary);
}

void stDataGuild_Guild_Tower_EnchantCost::columns(Columns& c) {
  COLUMNS(c, guildtower_enchant_level, guildtower_enchant_cost);
}

void stDataGuild_Guild_War_Match::columns(Columns& c) {
  COLUMNS(c, guildwar_matchrange_index, guildwar_matchrange_time_min, guildwar_matchrange_time_max,
          guildwar_matchrange_ratio_min, guildwar_matchrange_ratio_max);
}

void stDataGuild_Guild_War_MapTheme::columns(Columns& c) {
  COLUMNS(c, guildwar_maptheme_slot, guildwar_maptheme_index);
}

void stDataGuild_Guild_War_Grade::columns(Columns& c) {
  COLUMNS(c, guildwar_grade_index, guildwar_grade_name, guildwar_grade_image, guildwar_grade_min, guildwar_grade_max,
          guildwar_grade_reward_ratio);
}

void stDataGuild_Guild_Raid_AddReward::columns(Columns& c) {
  COLUMNS(c, stageindex, round);
  // Counts from 0, so the bounds 0 to 9 make ten columns, round_r0 to round_r9.
  c("round_r#", round_r);
}

void stDataGuild_Guild_Raid_RewardID::columns(Columns& c) {
  COLUMNS(c, reward_id, itemid, amount_min, amount_max);
  c("rune_rarity_#", rune_rarity);
}

void stDataRaid_RaidBoss_Config::columns(Columns& c) {
  COLUMNS(c, raidboss_indexkey);
  c("raidboss_config_#", raidboss_config);
}

void stDataRaid_RaidBoss_Info::columns(Columns& c) {
  COLUMNS(c, raidboss_info_index, raidboss_info_stage, raidboss_info_slot, raidboss_info_heroid, raidboss_info_hero_lv,
          raidboss_info_pattern, raidboss_info_pattern_name, raidboss_info_pattern_desc);
  // No underscore stands before the number here: the columns are raidboss_info_pattern_skill1 to
  // raidboss_info_pattern_skill4.
  c("raidboss_info_pattern_skill#", raidboss_info_pattern_skill);
}

void stDataRaid_RaidBoss_Grade::columns(Columns& c) {
  COLUMNS(c, raidboss_grade_index, raidboss_type, raidboss_grade_image, raidboss_reward_image, raidboss_efx_image,
          raidboss_grade_min, raidboss_grade_max, raidboss_grade_reward_amount);
  // Two digits and a start at 0: raidboss_grade_reward_00 to raidboss_grade_reward_09.
  c("raidboss_grade_reward_##", raidboss_grade_reward);
}
