#pragma once

#include <cstdint>
#include <string>

#include "data/table/Columns.h"

/// One item: name, kind, rune set and equipment slot, icons, star, rarity, refund price, use effect, limits,
/// description, inventory switches.
struct stDataItem_Item {
  std::int32_t index = 0;
  std::string name;
  std::int32_t type = 0;
  std::int32_t setIndex = 0;
  std::int32_t equipSlot = 0;
  std::string icon;
  float icon_size = 0;
  std::string package_icon;
  std::int32_t star = 0;
  std::int32_t rarity = 0;
  std::int32_t refundPrice = 0;
  std::string system_efx;
  Numbered<std::int32_t, 1, 2> system_efx_param;  // system_efx_param1, system_efx_param2
  std::int32_t limitType = 0;
  std::int32_t count = 0;
  std::int32_t function = 0;
  std::string desc;
  std::int32_t category = 0;
  std::int32_t collection = 0;
  std::int32_t checkRuneMax = 0;
  std::int32_t checkHeroMax = 0;
  std::int32_t Inven = 0;
  std::int32_t FX_color = 0;
  std::int32_t Cumulative = 0;
  std::string add_icon;
  std::int32_t is_event_drop_item = 0;

  void columns(Columns& c);
};

/// One shop product: kind, sale switch, item and count, bonus, price and currency, store product ids per platform and
/// region, limits, display options.
struct stDataItem_shop {
  std::int32_t ID = 0;
  std::int32_t Type = 0;
  std::int32_t onsale = 0;
  std::int32_t ItemIndex = 0;
  std::string name;
  std::string icon;
  std::int32_t Count = 0;
  std::int32_t bonus_count = 0;
  std::int32_t bonus_item = 0;
  std::int32_t money_type = 0;
  std::int32_t price = 0;
  std::int32_t flag = 0;
  std::int32_t storecode = 0;
  std::string productID_ios_kr;
  std::string productID_and_kr;
  std::string productID_ios_gl;
  std::string productID_and_gl;
  std::int32_t limit_once = 0;
  std::int32_t exposelimit_level = 0;
  std::int32_t exposelimit_stage = 0;
  std::int32_t exposelimit_time = 0;
  std::int32_t periodlimit_day = 0;
  std::int32_t periodlimit_piece = 0;
  std::int32_t display_first = 0;
  std::int32_t effect_marker = 0;
  std::string shop_desc;
  std::int32_t Efx_color = 0;
  std::int32_t show_home_icon = 0;
  std::string home_icon_name;
  std::string home_short_text;
  std::int32_t home_icon_shortcut_code = 0;
  std::int32_t item_scroll_use_off = 0;

  void columns(Columns& c);
};

/// One silver store product: group, six chances, item, count, price range, text id.
struct stDataItem_SilverStore {
  std::int32_t ID = 0;
  std::int32_t GroupID = 0;
  Numbered<std::int32_t, 0, 5> probability;  // probability_0 … probability_5
  std::int32_t ItemID = 0;
  std::int32_t count = 0;
  std::int32_t sellpriceMAX = 0;
  std::int32_t sellpriceMIN = 0;
  std::int32_t StringText = 0;

  void columns(Columns& c);
};

/// One rune group of the silver store by stage clear.
struct stDataItem_SilverStore_Rune {
  std::int32_t GroupID = 0;
  std::int32_t SubID = 0;
  std::int32_t SubIDMAX = 0;
  std::int32_t StageClear = 0;
  std::int32_t RuneIDPlus = 0;

  void columns(Columns& c);
};

/// One choice of a selection item.
struct stDataItem_select {
  std::int32_t ID = 0;
  std::int32_t Type = 0;
  std::int32_t ItemIndex = 0;
  std::int32_t Count = 0;

  void columns(Columns& c);
};

/// One content line of a package.
struct stDataItem_package {
  std::int32_t ID = 0;
  std::int32_t Type = 0;
  std::int32_t ItemIndex = 0;
  std::int32_t Count = 0;

  void columns(Columns& c);
};

/// One rune set: name, pieces required, image, one sub-action with a status effect.
struct stDataItem_Item_SetData {
  std::int32_t set_index = 0;
  std::string set_name_index;
  std::int32_t set_piece_required = 0;
  std::string set_image;
  Numbered<std::int32_t, 1, 1> sub_act_condition_id;       // sub_act1_condition_id
  Numbered<std::int32_t, 1, 1> sub_act_param1;             // sub_act1_param1
  Numbered<std::int32_t, 1, 1> sub_act_param2;             // sub_act1_param2
  Numbered<std::int32_t, 1, 1> sub_act_prob;               // sub_act1_prob
  Numbered<std::string, 1, 1> sub_act_system_efx;          // sub_act1_system_efx
  Numbered<std::string, 1, 1> sub_act_system_efx_desc;     // sub_act1_system_efx_desc
  Numbered<std::int32_t, 1, 1> sub_act_target;             // sub_act1_target
  Numbered<std::int32_t, 1, 1> sub_act_target_number;      // sub_act1_target_number
  Numbered<std::int32_t, 1, 1> sub_act_duration;           // sub_act1_duration
  Numbered<std::int32_t, 1, 1> sub_act_system_efx_param1;  // sub_act1_system_efx_param1
  Numbered<std::int32_t, 1, 1> sub_act_system_efx_param2;  // sub_act1_system_efx_param2
  Numbered<std::int32_t, 1, 1> sub_act_system_efx_param3;  // sub_act1_system_efx_param3

  void columns(Columns& c);
};

/// One rune level: upgrade chance, cost and mileage range per star 1 to 6.
struct stDataItem_Item_Upgrade_Cost {
  std::int32_t item_level = 0;
  std::int32_t powerup_probability = 0;
  Numbered<std::int32_t, 1, 6> powerup_cost_star;         // powerup_cost_1star … powerup_cost_6star
  Numbered<std::int32_t, 1, 6> powerup_mileage_min_star;  // powerup_mileage_min_1star … powerup_mileage_min_6star
  Numbered<std::int32_t, 1, 6> powerup_mileage_max_star;  // powerup_mileage_max_1star … powerup_mileage_max_6star

  void columns(Columns& c);
};

/// Main-option value of a rune set per level 0 to 15.
struct stDataItem_Item_Upgrade_Op {
  std::int32_t set_index = 0;
  Numbered<std::int32_t, 0, 15> level;  // level_0 … level_15

  void columns(Columns& c);
};

/// One rune sub-option: name, status effect, value range per star 1 to 6.
struct stDataItem_Item_Upgrade_SubOp {
  std::int32_t index = 0;
  std::string prefix_name_index;
  std::string sub_option_system_efx;
  Numbered<std::int32_t, 1, 6> substat_min_star;  // substat_min_1star … substat_min_6star
  Numbered<std::int32_t, 1, 6> substat_max_star;  // substat_max_1star … substat_max_6star

  void columns(Columns& c);
};

/// Sub-options forbidden for an equipment slot.
struct stDataItem_Item_Upgrade_SubOp_Ban {
  std::int32_t item_slot = 0;
  Numbered<std::int32_t, 1, 4> banned_option;  // banned_option_1 … banned_option_4

  void columns(Columns& c);
};

/// One sub-option of rune amplification with five value ranges.
struct stDataItem_Item_Amplify_SubOp {
  std::int32_t index = 0;
  std::string sub_option_system_efx;
  std::string sub_option_range_desc;
  Numbered<std::int32_t, 1, 5> substat_min;  // substat_min_1 … substat_min_5
  Numbered<std::int32_t, 1, 5> substat_max;  // substat_max_1 … substat_max_5

  void columns(Columns& c);
};

/// Amplification cost of a star grade per item level 1 to 5.
struct stDataItem_Item_Amplify_Cost {
  std::int32_t star = 0;
  Numbered<std::int32_t, 1, 5> itemlv;  // itemlv_1 … itemlv_5

  void columns(Columns& c);
};

/// One sub-option of rune conversion with five value ranges.
struct stDataItem_Item_Convert_SubOp {
  std::int32_t index = 0;
  std::string sub_option_system_efx;
  std::string sub_option_range_desc;
  Numbered<std::int32_t, 1, 5> substat_min;  // substat_min_1 … substat_min_5
  Numbered<std::int32_t, 1, 5> substat_max;  // substat_max_1 … substat_max_5

  void columns(Columns& c);
};

/// Conversion cost of a star grade per item level 1 to 5.
struct stDataItem_Item_Convert_Cost {
  std::int32_t star = 0;
  Numbered<std::int32_t, 1, 5> itemlv;  // itemlv_1 … itemlv_5

  void columns(Columns& c);
};

/// One main option an equipment slot can draw, with its chance.
struct stDataItem_Item_Choice_MainOp {
  std::int32_t item_slot = 0;
  std::string main_option;
  std::int32_t probability = 0;
  std::int32_t upgrade_op_id = 0;

  void columns(Columns& c);
};

/// One rune specification: upgrade level, main and five sub-options.
struct stDataItem_Rune_spec {
  std::int32_t index = 0;
  std::int32_t upgrade_level = 0;
  std::int32_t opt_main = 0;
  Numbered<std::int32_t, 0, 4> opt_sub;  // opt_sub0 … opt_sub4

  void columns(Columns& c);
};

/// One entry of a drop group: item, chance, count, chance change and limits.
struct stDataItem_Itemdrop {
  std::int32_t reward_num = 0;
  std::int32_t reward_group = 0;
  std::int32_t reward_itemidx = 0;
  std::int32_t probability = 0;
  std::int32_t itemcount = 0;
  std::int32_t probability_delta = 0;
  std::int32_t probability_limit_lv = 0;
  std::int32_t delta_minus_floor = 0;

  void columns(Columns& c);
};

/// One entry of an item draw: item, count, chance.
struct stDataItem_Itemdraw {
  std::int32_t ID = 0;
  std::int32_t Type = 0;
  std::int32_t ItemIndex = 0;
  std::int32_t Count = 0;
  std::int32_t Probability = 0;

  void columns(Columns& c);
};

/// One happy-time reward.
struct stDataItem_Happytime {
  std::int32_t happytime_id = 0;
  std::int32_t happytime_reward = 0;
  std::int32_t happytime_reward_count = 0;

  void columns(Columns& c);
};

/// One slot of an event draw turn.
struct stDataItem_event_gacha {
  std::int32_t turn_index = 0;
  std::int32_t item_slot = 0;
  std::int32_t reward_itemidx = 0;
  std::int32_t reward_count = 0;
  std::int32_t reward_amount = 0;

  void columns(Columns& c);
};

/// One bingo set: 25 numbers, 12 rewards with counts, 25 sub-rewards.
struct stDataItem_event_Bingo {
  std::int32_t Set_Index = 0;
  Numbered<std::int32_t, 0, 24> Bingo_num;       // Bingo_num_0 … Bingo_num_24
  Numbered<std::int32_t, 0, 11> rewarditem;      // rewarditem_0 … rewarditem_11
  Numbered<std::int32_t, 0, 11> reward_count;    // reward_count_0 … reward_count_11
  Numbered<std::int32_t, 0, 24> sub_rewarditem;  // sub_rewarditem_0 … sub_rewarditem_24

  void columns(Columns& c);
};

/// One board slot of the marble event.
struct stDataItem_event_Marble {
  std::int32_t Set_Index = 0;
  std::int32_t Slot_number = 0;
  std::int32_t Slot_type = 0;
  std::int32_t Move_slot = 0;
  std::int32_t Reward_item = 0;
  std::int32_t Reward_amount = 0;

  void columns(Columns& c);
};

/// One season-pass level: needed experience, normal and special rewards.
struct stDataItem_event_Pass {
  std::int32_t pass_level = 0;
  std::int32_t pass_need_exp = 0;
  std::int32_t normal_reward = 0;
  std::int32_t normal_reward_amount = 0;
  std::int32_t special_reward = 0;
  std::int32_t special_reward_amount = 0;

  void columns(Columns& c);
};

/// One special pack pop-up.
struct stDataItem_Special_Pack_Popup {
  std::int32_t popup_id = 0;
  std::int32_t popup_code_no = 0;
  std::int32_t popup_show_type = 0;

  void columns(Columns& c);
};

/// One boss stage of the throwing event.
struct stDataItem_Event_Throw {
  std::int32_t Set_Index = 0;
  std::int32_t Boss_HP = 0;
  std::int32_t Reward_item = 0;
  std::int32_t Reward_amount = 0;

  void columns(Columns& c);
};

/// One rank band of the throwing event with up to four rewards.
struct stDataItem_Event_Throw_Rank_Reward {
  std::int32_t Rank_index = 0;
  std::int32_t Rank_Min_Range = 0;
  std::int32_t Rank_Max_Range = 0;
  std::string Rank_Text;
  Numbered<std::int32_t, 1, 4> Rank_Reward_item;   // Rank_Reward_item1 … Rank_Reward_item4
  Numbered<std::int32_t, 1, 4> Rank_Reward_count;  // Rank_Reward_count1 … Rank_Reward_count4

  void columns(Columns& c);
};
