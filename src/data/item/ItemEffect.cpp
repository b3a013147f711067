/*
 * Turns the effect name of an item into its number by going through a fixed list of pairs until
 * one fits.
 */
#include "data/item/ItemEffect.h"

#include <utility>

_tagSYSTEMEFFECT ItemEffectOf(std::string_view system_efx) {
  using enum _tagSYSTEMEFFECT;
  // Names must match letter for letter, case included: "Cash_Amplify_set_select" is found,
  // "Cash_amplify_set_select" is not. A new effect needs a pair here as well as its number in the
  // enum.
  constexpr std::pair<std::string_view, _tagSYSTEMEFFECT> names[] = {
      {"H_cri_dmg_up_add", H_cri_dmg_up_add},
      {"H_maxhp_up_add", H_maxhp_up_add},
      {"H_atk_up_add", H_atk_up_add},
      {"H_def_up_add", H_def_up_add},
      {"H_spd_up_add", H_spd_up_add},
      {"Cash_resource", Cash_resource},
      {"Cash_hero_exp", Cash_hero_exp},
      {"Cash_package", Cash_package},
      {"Cash_select", Cash_select},
      {"Cash_hero", Cash_hero},
      {"Cash_select_hero", Cash_select_hero},
      {"Cash_exist_select_hero", Cash_exist_select_hero},
      {"Cash_exist_random_hero", Cash_exist_random_hero},
      {"Cash_random_get", Cash_random_get},
      {"Cash_craft", Cash_craft},
      {"Exp_boost", Exp_boost},
      {"Cash_monthly_crystal", Cash_monthly_crystal},
      {"Cash_rift_open", Cash_rift_open},
      {"Cash_name_change", Cash_name_change},
      {"Cash_rune_unequip_free", Cash_rune_unequip_free},
      {"Cash_straight_promotion", Cash_straight_promotion},
      {"Cash_rune_set_select", Cash_rune_set_select},
      {"Cash_Amplify_set_select", Cash_Amplify_set_select},
      {"Cash_Convert_set_select", Cash_Convert_set_select},
      {"Cash_exclusion_random_get", Cash_exclusion_random_get},
      {"Account_Stats", Account_Stats},
  };
  for (const auto& [name, effect] : names)
    if (name == system_efx) return effect;
  // The empty name ends here too, and so do Cash_rune_amplify and Cash_rune_convert, which have no
  // pair; IsRuneStone tells those.
  return none;
}
