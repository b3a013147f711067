#include "data/rows/ItemRows.h"

void stDataItem_Item::columns(Columns& c) {
  c("index", index)("name", name)("type", type)("setIndex", setIndex)("equipSlot", equipSlot)("icon", icon)(
      "icon_size", icon_size)("package_icon", package_icon)("star", star)("rarity", rarity)("refundPrice", refundPrice)(
      "system_efx", system_efx)("system_efx_param#", system_efx_param)("limitType", limitType)("count", count)(
      "function", function)("desc", desc)("category", category)("collection", collection)("checkRuneMax", checkRuneMax)(
      "checkHeroMax", checkHeroMax)("Inven", Inven)("FX_color", FX_color)("Cumulative", Cumulative)(
      "add_icon", add_icon)("is_event_drop_item", is_event_drop_item);
}

void stDataItem_shop::columns(Columns& c) {
  c("ID", ID)("Type", Type)("onsale", onsale)("ItemIndex", ItemIndex)("name", name)("icon", icon)("Count", Count)(
      "bonus_count", bonus_count)("bonus_item", bonus_item)("money_type", money_type)("price", price)("flag", flag)(
      "storecode", storecode)("productID_ios_kr", productID_ios_kr)("productID_and_kr", productID_and_kr)(
      "productID_ios_gl", productID_ios_gl)("productID_and_gl", productID_and_gl)("limit_once", limit_once)(
      "exposelimit_level", exposelimit_level)("exposelimit_stage", exposelimit_stage)(
      "exposelimit_time", exposelimit_time)("periodlimit_day", periodlimit_day)("periodlimit_piece", periodlimit_piece)(
      "display_first", display_first)("effect_marker", effect_marker)("shop_desc", shop_desc)("Efx_color", Efx_color)(
      "show_home_icon", show_home_icon)("home_icon_name", home_icon_name)("home_short_text", home_short_text)(
      "home_icon_shortcut_code", home_icon_shortcut_code)("item_scroll_use_off", item_scroll_use_off);
}

void stDataItem_SilverStore::columns(Columns& c) {
  c("ID", ID)("GroupID", GroupID)("probability_#", probability)("ItemID", ItemID)("count", count)(
      "sellpriceMAX", sellpriceMAX)("sellpriceMIN", sellpriceMIN)("StringText", StringText);
}

void stDataItem_SilverStore_Rune::columns(Columns& c) {
  c("GroupID", GroupID)("SubID", SubID)("SubIDMAX", SubIDMAX)("StageClear", StageClear)("RuneIDPlus", RuneIDPlus);
}

void stDataItem_select::columns(Columns& c) { c("ID", ID)("Type", Type)("ItemIndex", ItemIndex)("Count", Count); }

void stDataItem_package::columns(Columns& c) { c("ID", ID)("Type", Type)("ItemIndex", ItemIndex)("Count", Count); }

void stDataItem_Item_SetData::columns(Columns& c) {
  c("set_index", set_index)("set_name_index", set_name_index)("set_piece_required", set_piece_required)(
      "set_image", set_image)("sub_act#_condition_id", sub_act_condition_id)("sub_act#_param1", sub_act_param1)(
      "sub_act#_param2", sub_act_param2)("sub_act#_prob", sub_act_prob)("sub_act#_system_efx", sub_act_system_efx)(
      "sub_act#_system_efx_desc", sub_act_system_efx_desc)("sub_act#_target", sub_act_target)(
      "sub_act#_target_number", sub_act_target_number)("sub_act#_duration", sub_act_duration)(
      "sub_act#_system_efx_param1", sub_act_system_efx_param1)("sub_act#_system_efx_param2", sub_act_system_efx_param2)(
      "sub_act#_system_efx_param3", sub_act_system_efx_param3);
}

void stDataItem_Item_Upgrade_Cost::columns(Columns& c) {
  c("item_level", item_level)("powerup_probability", powerup_probability)("powerup_cost_#star", powerup_cost_star)(
      "powerup_mileage_min_#star", powerup_mileage_min_star)("powerup_mileage_max_#star", powerup_mileage_max_star);
}

void stDataItem_Item_Upgrade_Op::columns(Columns& c) { c("set_index", set_index)("level_#", level); }

void stDataItem_Item_Upgrade_SubOp::columns(Columns& c) {
  c("index", index)("prefix_name_index", prefix_name_index)("sub_option_system_efx", sub_option_system_efx)(
      "substat_min_#star", substat_min_star)("substat_max_#star", substat_max_star);
}

void stDataItem_Item_Upgrade_SubOp_Ban::columns(Columns& c) {
  c("item_slot", item_slot)("banned_option_#", banned_option);
}

void stDataItem_Item_Amplify_SubOp::columns(Columns& c) {
  c("index", index)("sub_option_system_efx", sub_option_system_efx)("sub_option_range_desc", sub_option_range_desc)(
      "substat_min_#", substat_min)("substat_max_#", substat_max);
}

void stDataItem_Item_Amplify_Cost::columns(Columns& c) { c("star", star)("itemlv_#", itemlv); }

void stDataItem_Item_Convert_SubOp::columns(Columns& c) {
  c("index", index)("sub_option_system_efx", sub_option_system_efx)("sub_option_range_desc", sub_option_range_desc)(
      "substat_min_#", substat_min)("substat_max_#", substat_max);
}

void stDataItem_Item_Convert_Cost::columns(Columns& c) { c("star", star)("itemlv_#", itemlv); }

void stDataItem_Item_Choice_MainOp::columns(Columns& c) {
  c("item_slot", item_slot)("main_option", main_option)("probability", probability)("upgrade_op_id", upgrade_op_id);
}

void stDataItem_Rune_spec::columns(Columns& c) {
  c("index", index)("upgrade_level", upgrade_level)("opt_main", opt_main)("opt_sub#", opt_sub);
}

void stDataItem_Itemdrop::columns(Columns& c) {
  c("reward_num", reward_num)("reward_group", reward_group)("reward_itemidx", reward_itemidx)(
      "probability", probability)("itemcount", itemcount)("probability_delta", probability_delta)(
      "probability_limit_lv", probability_limit_lv)("delta_minus_floor", delta_minus_floor);
}

void stDataItem_Itemdraw::columns(Columns& c) {
  c("ID", ID)("Type", Type)("ItemIndex", ItemIndex)("Count", Count)("Probability", Probability);
}

void stDataItem_Happytime::columns(Columns& c) {
  c("happytime_id", happytime_id)("happytime_reward", happytime_reward)("happytime_reward_count",
                                                                        happytime_reward_count);
}

void stDataItem_event_gacha::columns(Columns& c) {
  c("turn_index", turn_index)("item_slot", item_slot)("reward_itemidx", reward_itemidx)("reward_count", reward_count)(
      "reward_amount", reward_amount);
}

void stDataItem_event_Bingo::columns(Columns& c) {
  c("Set_Index", Set_Index)("Bingo_num_#", Bingo_num)("rewarditem_#", rewarditem)("reward_count_#", reward_count)(
      "sub_rewarditem_#", sub_rewarditem);
}

void stDataItem_event_Marble::columns(Columns& c) {
  c("Set_Index", Set_Index)("Slot_number", Slot_number)("Slot_type", Slot_type)("Move_slot", Move_slot)(
      "Reward_item", Reward_item)("Reward_amount", Reward_amount);
}

void stDataItem_event_Pass::columns(Columns& c) {
  c("pass_level", pass_level)("pass_need_exp", pass_need_exp)("normal_reward", normal_reward)(
      "normal_reward_amount", normal_reward_amount)("special_reward", special_reward)("special_reward_amount",
                                                                                      special_reward_amount);
}

void stDataItem_Special_Pack_Popup::columns(Columns& c) {
  c("popup_id", popup_id)("popup_code_no", popup_code_no)("popup_show_type", popup_show_type);
}

void stDataItem_Event_Throw::columns(Columns& c) {
  c("Set_Index", Set_Index)("Boss_HP", Boss_HP)("Reward_item", Reward_item)("Reward_amount", Reward_amount);
}

void stDataItem_Event_Throw_Rank_Reward::columns(Columns& c) {
  c("Rank_index", Rank_index)("Rank_Min_Range", Rank_Min_Range)("Rank_Max_Range", Rank_Max_Range)(
      "Rank_Text", Rank_Text)("Rank_Reward_item#", Rank_Reward_item)("Rank_Reward_count#", Rank_Reward_count);
}
