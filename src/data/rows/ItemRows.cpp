/*
 * Ties the fields of item, shop, rune and event reward rows to named table columns. Each columns
 * method hands its members to the Columns object it receives: COLUMNS takes plain members whose
 * column shares their name, and c(pattern, member) takes Numbered members, where # stands for each
 * number of the member's range. The methods hold no state and do not call one another. A field
 * added to a struct but not listed here still compiles, yet has no column tied to it.
 */
#include "data/rows/ItemRows.h"

void stDataItem_Item::columns(Columns& c) {
  COLUMNS(c, index, name, type, setIndex, equipSlot, icon, icon_size, package_icon, star, rarity, refundPrice,
          system_efx);
  // A Numbered member needs its own call because its column names differ from the member name. The
  // COLUMNS list is split around it, so the listing follows the declaration order of the struct.
  c("system_efx_param#", system_efx_param);
  COLUMNS(c, limitType, count, function, desc, category, collection, checkRuneMax, checkHeroMax, Inven, FX_color,
          Cumulative, add_icon, is_event_drop_item);
}

void stDataItem_shop::columns(Columns& c) {
  COLUMNS(c, ID, Type, onsale, ItemIndex, name, icon, Count, bonus_count, bonus_item, money_type, price, flag,
          storecode, productID_ios_kr, productID_and_kr, productID_ios_gl, productID_and_gl, limit_once,
          exposelimit_level, exposelimit_stage, exposelimit_time, periodlimit_day, periodlimit_piece, display_first,
          effect_marker, shop_desc, Efx_color, show_home_icon, home_icon_name, home_short_text, home_icon_shortcut_code,
          item_scroll_use_off);
}

void stDataItem_SilverStore::columns(Columns& c) {
  COLUMNS(c, ID, GroupID);
  // The range starts at 0, so the first column is probability_0 and the sixth is probability_5.
  c("probability_#", probability);
  COLUMNS(c, ItemID, count, sellpriceMAX, sellpriceMIN, StringText);
}

void stDataItem_SilverStore_Rune::columns(Columns& c) { COLUMNS(c, GroupID, SubID, SubIDMAX, StageClear, RuneIDPlus); }

void stDataItem_select::columns(Columns& c) { COLUMNS(c, ID, Type, ItemIndex, Count); }

void stDataItem_package::columns(Columns& c) { COLUMNS(c, ID, Type, ItemIndex, Count); }

void stDataItem_Item_SetData::columns(Columns& c) {
  COLUMNS(c, set_index, set_name_index, set_piece_required, set_image);
  // Only the # is replaced; a digit at the end of a pattern is plain text. With the range 1 to 1,
  // sub_act#_param2 gives the single column sub_act1_param2. A second sub-action would need wider
  // ranges on all twelve members in the header, while these patterns could stay.
  c("sub_act#_condition_id", sub_act_condition_id)("sub_act#_param1", sub_act_param1)(
      "sub_act#_param2", sub_act_param2)("sub_act#_prob", sub_act_prob)("sub_act#_system_efx", sub_act_system_efx)(
      "sub_act#_system_efx_desc", sub_act_system_efx_desc)("sub_act#_target", sub_act_target)(
      "sub_act#_target_number", sub_act_target_number)("sub_act#_duration", sub_act_duration)(
      "sub_act#_system_efx_param1", sub_act_system_efx_param1)("sub_act#_system_efx_param2", sub_act_system_efx_param2)(
      "sub_act#_system_efx_param3", sub_act_system_efx_param3);
}

void stDataItem_Item_Upgrade_Cost::columns(Columns& c) {
  COLUMNS(c, item_level, powerup_probability);
  // The number sits before "star", so the member name powerup_cost_star is not itself a column.
  // Three members over stars 1 to 6 give 18 columns, 20 with the two plain ones.
  c("powerup_cost_#star", powerup_cost_star)("powerup_mileage_min_#star", powerup_mileage_min_star)(
      "powerup_mileage_max_#star", powerup_mileage_max_star);
}

void stDataItem_Item_Upgrade_Op::columns(Columns& c) {
  COLUMNS(c, set_index);
  // The number in the column name is the level itself, counted from 0, which makes 16 columns for
  // levels 0 to 15.
  c("level_#", level);
}

void stDataItem_Item_Upgrade_SubOp::columns(Columns& c) {
  COLUMNS(c, index, prefix_name_index, sub_option_system_efx);
  c("substat_min_#star", substat_min_star)("substat_max_#star", substat_max_star);
}

void stDataItem_Item_Upgrade_SubOp_Ban::columns(Columns& c) {
  COLUMNS(c, item_slot);
  c("banned_option_#", banned_option);
}

void stDataItem_Item_Amplify_SubOp::columns(Columns& c) {
  COLUMNS(c, index, sub_option_system_efx, sub_option_range_desc);
  // Minimum and maximum are separate members joined by their number: substat_min_3 and
  // substat_max_3 bound the same range. Both must keep the same range of numbers, or one bound
  // would lack its partner.
  c("substat_min_#", substat_min)("substat_max_#", substat_max);
}

void stDataItem_Item_Amplify_Cost::columns(Columns& c) {
  COLUMNS(c, star);
  c("itemlv_#", itemlv);
}

void stDataItem_Item_Convert_SubOp::columns(Columns& c) {
  COLUMNS(c, index, sub_option_system_efx, sub_option_range_desc);
  c("substat_min_#", substat_min)("substat_max_#", substat_max);
}

void stDataItem_Item_Convert_Cost::columns(Columns& c) {
  COLUMNS(c, star);
  c("itemlv_#", itemlv);
}

void stDataItem_Item_Choice_MainOp::columns(Columns& c) {
  COLUMNS(c, item_slot, main_option, probability, upgrade_op_id);
}

void stDataItem_Rune_spec::columns(Columns& c) {
  COLUMNS(c, index, upgrade_level, opt_main);
  // No underscore stands before the number here, unlike level_# or itemlv_#: the first column is
  // opt_sub0.
  c("opt_sub#", opt_sub);
}

void stDataItem_Itemdrop::columns(Columns& c) {
  COLUMNS(c, reward_num, reward_group, reward_itemidx, probability, itemcount, probability_delta, probability_limit_lv,
          delta_minus_floor);
}

void stDataItem_Itemdraw::columns(Columns& c) { COLUMNS(c, ID, Type, ItemIndex, Count, Probability); }

void stDataItem_Happytime::columns(Columns& c) { COLUMNS(c, happytime_id, happytime_reward, happytime_reward_count); }

void stDataItem_event_gacha::columns(Columns& c) {
  COLUMNS(c, turn_index, item_slot, reward_itemidx, reward_count, reward_amount);
}

void stDataItem_event_Bingo::columns(Columns& c) {
  COLUMNS(c, Set_Index);
  // The ranges differ by member: 0 to 24 for numbers and sub-rewards, 0 to 11 for rewards and
  // their counts. With Set_Index that makes 1 + 25 + 12 + 12 + 25 = 75 columns.
  c("Bingo_num_#", Bingo_num)("rewarditem_#", rewarditem)("reward_count_#", reward_count)("sub_rewarditem_#",
                                                                                          sub_rewarditem);
}

void stDataItem_event_Marble::columns(Columns& c) {
  COLUMNS(c, Set_Index, Slot_number, Slot_type, Move_slot, Reward_item, Reward_amount);
}

void stDataItem_event_Pass::columns(Columns& c) {
  COLUMNS(c, pass_level, pass_need_exp, normal_reward, normal_reward_amount, special_reward, special_reward_amount);
}

void stDataItem_Special_Pack_Popup::columns(Columns& c) { COLUMNS(c, popup_id, popup_code_no, popup_show_type); }

void stDataItem_Event_Throw::columns(Columns& c) { COLUMNS(c, Set_Index, Boss_HP, Reward_item, Reward_amount); }

void stDataItem_Event_Throw_Rank_Reward::columns(Columns& c) {
  COLUMNS(c, Rank_index, Rank_Min_Range, Rank_Max_Range, Rank_Text);
  // Item and count pair up by number, so Rank_Reward_item2 goes with Rank_Reward_count2.
  c("Rank_Reward_item#", Rank_Reward_item)("Rank_Reward_count#", Rank_Reward_count);
}
