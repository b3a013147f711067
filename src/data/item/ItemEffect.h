#pragma once

#include <cstdint>
#include <string_view>

/// What using an item does: the column system_efx of DataItem_Item names it, the server tells its number.
enum class _tagSYSTEMEFFECT : std::int32_t {
  H_cri_dmg_up_add = 105,
  H_maxhp_up_add = 110,
  H_atk_up_add = 111,
  H_def_up_add = 112,
  H_spd_up_add = 113,
  none = 900,
  Cash_resource = 911,
  Cash_hero_exp = 920,
  Cash_package = 930,
  Cash_select = 931,
  Cash_hero = 933,
  Cash_select_hero = 934,
  Cash_exist_select_hero = 935,
  Cash_exist_random_hero = 936,
  Cash_random_get = 940,
  Cash_craft = 941,
  Exp_boost = 942,
  Cash_monthly_crystal = 943,
  Cash_rift_open = 944,
  Cash_name_change = 945,
  Cash_rune_unequip_free = 946,
  Cash_straight_promotion = 947,
  Cash_rune_set_select = 951,
  Cash_Amplify_set_select = 952,
  Cash_Convert_set_select = 953,
  Cash_exclusion_random_get = 970,
  Account_Stats = 2000
};
/// `none` for a name that is no effect of an item.
_tagSYSTEMEFFECT ItemEffectOf(std::string_view system_efx);
