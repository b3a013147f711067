#pragma once

#include <cstdint>
#include <string>

#include "data/table/Columns.h"

/// One guild emblem: opening level and images.
struct stDataGuild_Guild_Emblem {
  std::int32_t emblem_index = 0;
  std::int32_t emblem_open_lv = 0;
  std::string emblem_img;
  std::string emblem_img_small;

  void columns(Columns& c);
};

/// Experience of a guild level.
struct stDataGuild_Guild_Level {
  std::int32_t guild_level = 0;
  std::int32_t guild_exp = 0;

  void columns(Columns& c);
};

/// Attendance rewards by number of members present.
struct stDataGuild_Guild_Attendance {
  std::int32_t attendance_index = 0;
  std::int32_t attendance_user_min = 0;
  std::int32_t attendance_user_max = 0;
  std::int32_t private_reward_item_1 = 0;
  std::int32_t private_reward_count_1 = 0;
  Numbered<std::int32_t, 1, 2> guild_reward_item;   // guild_reward_item_1, guild_reward_item_2
  Numbered<std::int32_t, 1, 2> guild_reward_count;  // guild_reward_count_1, guild_reward_count_2

  void columns(Columns& c);
};

/// One donation: kind, rewards, up to three required items.
struct stDataGuild_Guild_Donation {
  std::int32_t donation_type = 0;
  std::int32_t donation_index = 0;
  std::int32_t donation_reward_gp = 0;
  std::int32_t donation_reward_gexp = 0;
  std::int32_t donation_reward_cp = 0;
  Numbered<std::int32_t, 1, 3> donation_require_item;   // donation_require_item_01 … donation_require_item_03
  Numbered<std::int32_t, 1, 3> donation_require_count;  // donation_require_count_01 … donation_require_count_03

  void columns(Columns& c);
};

/// One guild tower: kind, hero, level cap, picture, summary.
struct stDataGuild_Guild_Tower {
  std::int32_t guildtower_index = 0;
  std::int32_t guildtower_type = 0;
  std::int32_t guildtower_heroid = 0;
  std::int32_t guildtower_maxlevel = 0;
  std::string guildtower_illust;
  std::string guildtower_desc_summary;

  void columns(Columns& c);
};

/// Cost of a guild tower enchant level.
struct stDataGuild_Guild_Tower_EnchantCost {
  std::int32_t guildtower_enchant_level = 0;
  std::int32_t guildtower_enchant_cost = 0;

  void columns(Columns& c);
};

/// One guild-war matching range by time and ratio.
struct stDataGuild_Guild_War_Match {
  std::int32_t guildwar_matchrange_index = 0;
  std::int32_t guildwar_matchrange_time_min = 0;
  std::int32_t guildwar_matchrange_time_max = 0;
  std::int32_t guildwar_matchrange_ratio_min = 0;
  std::int32_t guildwar_matchrange_ratio_max = 0;

  void columns(Columns& c);
};

/// Map theme of a guild-war slot.
struct stDataGuild_Guild_War_MapTheme {
  std::int32_t guildwar_maptheme_slot = 0;
  std::int32_t guildwar_maptheme_index = 0;

  void columns(Columns& c);
};

/// One guild-war grade: name, image, range, reward ratio.
struct stDataGuild_Guild_War_Grade {
  std::int32_t guildwar_grade_index = 0;
  std::string guildwar_grade_name;
  std::string guildwar_grade_image;
  std::int32_t guildwar_grade_min = 0;
  std::int32_t guildwar_grade_max = 0;
  std::int32_t guildwar_grade_reward_ratio = 0;

  void columns(Columns& c);
};

/// Additional guild-raid reward values of a stage and round.
struct stDataGuild_Guild_Raid_AddReward {
  std::int32_t stageindex = 0;
  std::int32_t round = 0;
  Numbered<std::int32_t, 0, 9> round_r;  // round_r0 … round_r9

  void columns(Columns& c);
};

/// One guild-raid reward: item, amount range, rune rarity weights 0 to 4.
struct stDataGuild_Guild_Raid_RewardID {
  std::int32_t reward_id = 0;
  std::int32_t itemid = 0;
  std::int32_t amount_min = 0;
  std::int32_t amount_max = 0;
  Numbered<std::int32_t, 0, 4> rune_rarity;  // rune_rarity_0 … rune_rarity_4

  void columns(Columns& c);
};

/// One boss-raid tuning value by key, one column per raid stage 1 to 5.
struct stDataRaid_RaidBoss_Config {
  std::string raidboss_indexkey;
  Numbered<double, 1, 5> raidboss_config;  // raidboss_config_1 … raidboss_config_5

  void columns(Columns& c);
};

/// One boss of a raid stage and slot: hero, level, attack pattern with texts and four skills.
struct stDataRaid_RaidBoss_Info {
  std::int32_t raidboss_info_index = 0;
  std::int32_t raidboss_info_stage = 0;
  std::int32_t raidboss_info_slot = 0;
  std::int32_t raidboss_info_heroid = 0;
  std::int32_t raidboss_info_hero_lv = 0;
  std::int32_t raidboss_info_pattern = 0;
  std::int32_t raidboss_info_pattern_name = 0;
  std::int32_t raidboss_info_pattern_desc = 0;
  Numbered<std::int32_t, 1, 4>
      raidboss_info_pattern_skill;  // raidboss_info_pattern_skill1 … raidboss_info_pattern_skill4

  void columns(Columns& c);
};

/// One boss-raid grade: images, score range, reward amount and ten rewards.
struct stDataRaid_RaidBoss_Grade {
  std::int32_t raidboss_grade_index = 0;
  std::int32_t raidboss_type = 0;
  std::string raidboss_grade_image;
  std::string raidboss_reward_image;
  std::string raidboss_efx_image;
  std::int32_t raidboss_grade_min = 0;
  std::int32_t raidboss_grade_max = 0;
  std::int32_t raidboss_grade_reward_amount = 0;
  Numbered<std::int32_t, 0, 9> raidboss_grade_reward;  // raidboss_grade_reward_00 … raidboss_grade_reward_09

  void columns(Columns& c);
};
