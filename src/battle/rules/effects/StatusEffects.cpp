/*
 * Turns the text key of a lasting effect into an object that changes fields of a hero when it is
 * added and undoes the change when it is removed. A few class templates hold the patterns of
 * change, and the table after them binds each key to a pattern and, for most patterns, a field of
 * InstantHero. Each row registers a maker in one map during static initialization;
 * MakeStatusEffect looks a key up there and builds a new object. Effects that add share one
 * running sum per field, so an effect has to leave with the same values it came with.
 */
#include <string>
#include <type_traits>

#include "battle/model/InstantHero.h"
#include "battle/rules/effects/EffectClasses.h"
#include "battle/rules/stats/Reckoning.h"
#include "core/log/Log.h"
#include "engine/base/OrderedMap.h"

namespace {
namespace StatusEffects {
using Stats = InstantHero;

enum class Sign { Up = 1, Down = -1 };
using enum Sign;

// Float fields take the amount with its decimals. Other fields get it through ToInt first and are
// negated only afterwards, so adding and removing the same amount move the field by equal steps
// whichever way ToInt rounds.
template <class Field>
void Move(Field& field, Sign sign, float amount) {
  if constexpr (std::is_same_v<Field, float>)
    field += sign == Up ? amount : -amount;
  else
    field = Sum(field, sign == Up ? ToInt(amount) : Negative(ToInt(amount)));
}
constexpr Sign Against(Sign sign) { return sign == Up ? Down : Up; }
float WithoutDecimals(float value) { return Real(ToInt(value)); }

// ---- The patterns

/// Moves one field by its first value.
template <auto field, Sign sign = Up>
struct Adds : CSystemEffectPassive {
  // Removal computes the amount again instead of remembering it, so the effect's values must not
  // change between OnAddEffect and OnDelEffect. Subclasses change what is added by overriding
  // Amount alone, which keeps both directions in step.
  void OnAddEffect(Stats& owner) override { Move(owner.*field, sign, Amount()); }
  void OnDelEffect(Stats& owner) override { Move(owner.*field, Against(sign), Amount()); }
  virtual float Amount() const { return m_nParam; }
};

/// For the fields with decimals that take none from it.
template <auto field, Sign sign = Up>
struct AddsWhole : Adds<field, sign> {
  float Amount() const override { return WithoutDecimals(this->m_nParam); }
};

// For effects whose first value is not the amount. ByElement reads the second value as an element,
// so the two cannot be combined.
template <auto field>
struct AddsSecondValue : Adds<field> {
  float Amount() const override { return this->m_nParam2; }
};

template <auto field>
struct OverTime : Adds<field> {
  // The amount still goes through Adds; this only tells the holder of the effect that it has to
  // keep track of who cast it.
  bool RemembersCaster() const override { return true; }
};

/// Works only on the element in its second value; 0 is any.
template <class Effect>
struct ByElement : Effect {
  // The element is tested again on removal, so an effect that did not fit when it was added takes
  // nothing away later. This relies on the hero having the same element both times.
  void OnAddEffect(Stats& owner) override {
    if (Fits(owner)) Effect::OnAddEffect(owner);
  }
  void OnDelEffect(Stats& owner) override {
    if (Fits(owner)) Effect::OnDelEffect(owner);
  }
  bool Fits(const Stats& owner) const {
    const auto element = static_cast<eHeroElement>(ToInt(this->m_nParam2));
    return element == eHeroElement::ALL || element == owner.GetHeroElement();
  }
};

/// Its first value picks a place of the array, its second is the amount.
template <auto array>
struct AddsToSlot : CSystemEffectPassive {
  void OnAddEffect(Stats& owner) override {
    // The slot is chosen by the first value and moved by the second: values 2 and 15 add 15 to the
    // element at index 2.
    if (std::int32_t* slot = Slot(owner)) return Move(*slot, Up, m_nParam2);
    UtilFunction::LogWarning(Format("*** Warning {0} has no slot {1}", m_sEffectID, m_nParam));
  }
  void OnDelEffect(Stats& owner) override {
    // A place outside the array was already logged when the effect was added, and nothing was
    // changed then, so there is nothing to undo.
    if (std::int32_t* slot = Slot(owner)) Move(*slot, Down, m_nParam2);
  }
  virtual std::int32_t Place() const { return ToInt(m_nParam); }
  std::int32_t* Slot(Stats& owner) const {
    auto& slots = owner.*array;
    // The bounds come from the array itself, so arrays of different lengths can share this
    // pattern. A negative place gives null as well.
    return Place() >= 0 && Place() < std::ssize(slots) ? &slots[static_cast<std::size_t>(Place())] : nullptr;
  }
};

/// Its first value is the kind of effects to count.
template <auto array>
struct AddsPerEffect : AddsToSlot<array> {
  // The kind is used as the index directly, except that the value standing for all effects is
  // mapped to slot 0. Slot still checks the result against the bounds.
  std::int32_t Place() const override {
    const std::int32_t kind = ToInt(this->m_nParam);
    return kind == CSystemEffectManager::all ? 0 : kind;
  }
};

struct Slows : AddsWhole<&Stats::m_nH_spd_up_mul, Down> {
  void OnAddEffect(Stats& owner) override {
    // The reduced amount is written back to m_nParam so that removal returns exactly what was
    // taken, even if the hero's reduction has changed meanwhile. A slow of 30 against a reduction
    // of 20 becomes 30 * 80 / 100 = 24, and 24 is given back. Adding the same object twice would
    // reduce it twice.
    if (owner.m_State_spd_down_mul_reduce > 0) m_nParam = m_nParam * (100 - owner.m_State_spd_down_mul_reduce) / 100;
    AddsWhole::OnAddEffect(owner);
  }
};

/// A new shield takes the place of the old one.
struct Shield : CSystemEffectPassive {
  // Both the current and the full size are set outright, not moved, so shields do not stack.
  // Removal likewise zeroes both, whatever is left of the shield.
  void OnAddEffect(Stats& owner) override { owner.m_nState_hp_shield = owner.m_nMaxState_hp_shield = Size(owner); }
  void OnDelEffect(Stats& owner) override { owner.m_nState_hp_shield = owner.m_nMaxState_hp_shield = 0; }
  virtual float Size(const Stats& owner) const = 0;
};
struct ShieldByHealth : Shield {
  // The value is a percentage of maximum health: 15 on a hero with 5000 gives a shield of 750.
  float Size(const Stats& owner) const override { return Real(owner.GetMaxHP(true)) * m_nParam / 100; }
};
struct ShieldByLevel : Shield {
  // The value is an amount per level of the hero who carries the shield: 25 at level 40 gives
  // 1000.
  float Size(const Stats& owner) const override { return Real(owner.m_nLevel) * m_nParam; }
};

struct Provokes : CSystemEffectPassive {
  // The first value is the slot of the provoking unit, which EffectCast puts there in its
  // constructor. No provoker is -1, because 0 could be a slot.
  void OnAddEffect(Stats& owner) override { owner.m_nState_provoke = ToInt(m_nParam); }
  void OnDelEffect(Stats& owner) override { owner.m_nState_provoke = -1; }
};

struct SharesDamage : CSystemEffectPassive {
  // As with Provokes, EffectCast supplies the partner's slot as the first value. The two shares
  // come from the second and third values, and all three fields are set and cleared together.
  void OnAddEffect(Stats& owner) override { Set(owner, ToInt(m_nParam), m_nParam2, m_nParam3); }
  void OnDelEffect(Stats& owner) override { Set(owner, -1, 0, 0); }
  static void Set(Stats& owner, std::int32_t partnerSlot, float kept, float passed) {
    owner.m_nState_dmg_share_slot = partnerSlot;
    owner.m_nState_dmg_share = kept;
    owner.m_nState_dmg_share_Other = passed;
  }
};

struct Guards : CSystemEffectPassive {
  void OnAddEffect(Stats& owner) override { Shift(owner, Up); }
  void OnDelEffect(Stats& owner) override { Shift(owner, Down); }
  // One effect moves two stats, attack by the first value and defence by the second, so there is
  // no value left to name an element.
  void Shift(Stats& owner, Sign sign) const {
    Move(owner.m_nAtk_up_mul, sign, WithoutDecimals(m_nParam));
    Move(owner.m_nDef_up_mul, sign, WithoutDecimals(m_nParam2));
  }
};

/// To the effect whose number is its first value.
struct Immunity : CSystemEffectPassive {
  void OnAddEffect(Stats& owner) override {
    IntKeyData* entry = Stats::GetIntKeyData(owner.m_Immune_debuff, ToInt(m_nParam));
    // The first immunity to a number creates its entry; later ones add to the same entry.
    if (!entry) entry = &owner.m_Immune_debuff.emplace_back(IntKeyData{.m_nKey = ToInt(m_nParam)});
    Move(entry->m_nValue, Up, m_nParam2);
  }
  void OnDelEffect(Stats& owner) override {
    IntKeyData* entry = Stats::GetIntKeyData(owner.m_Immune_debuff, ToInt(m_nParam));
    if (!entry) return;
    Move(entry->m_nValue, Down, m_nParam2);
    // The entry goes only once its sum falls below 1. With two immunities of 1 to the same number
    // the sum is 2, the first removal leaves 1 and the hero stays immune, and the second deletes
    // the entry.
    if (entry->m_nValue < 1) Stats::DelIntKeyData(owner.m_Immune_debuff, entry->m_nKey);
  }
};

// ---- The classes

OrderedMap<std::string, Ptr<CSystemEffectPassive> (*)()> makers;

// The pattern is variadic because its template arguments may contain commas, which would otherwise
// split it into several macro arguments. The constant exists for the call to Add in its
// initializer. Objects of one source file are initialized from top to bottom, so makers has to
// stay above every use of this macro.
#define STATUS_EFFECT(name, ...)                      \
  struct CSystemEffect_##name final : __VA_ARGS__ {}; \
  [[maybe_unused]] const bool known_##name =          \
      makers.Add(#name, [] { return Ptr<CSystemEffectPassive>(new CSystemEffect_##name); })

// Up and down effects of a stat work on one field with opposite signs: 30 from H_atk_up_add and 10
// from H_atk_down_add leave m_nAtk 20 higher. The tables therefore give down effects a positive
// value.
STATUS_EFFECT(H_maxhp_up_add, ByElement<Adds<&Stats::m_nInitHP>>);
STATUS_EFFECT(H_maxhp_down_add, ByElement<Adds<&Stats::m_nInitHP, Down>>);
STATUS_EFFECT(H_atk_up_add, ByElement<Adds<&Stats::m_nAtk>>);
STATUS_EFFECT(H_atk_down_add, ByElement<Adds<&Stats::m_nAtk, Down>>);
STATUS_EFFECT(H_def_up_add, ByElement<Adds<&Stats::m_nDef>>);
STATUS_EFFECT(H_def_down_add, ByElement<Adds<&Stats::m_nDef, Down>>);
STATUS_EFFECT(H_spd_up_add, ByElement<Adds<&Stats::m_nTurnSpeed>>);
STATUS_EFFECT(H_spd_down_add, ByElement<Adds<&Stats::m_nTurnSpeed, Down>>);
STATUS_EFFECT(H_cri_up_add, ByElement<Adds<&Stats::m_nCriticalRate>>);
STATUS_EFFECT(H_cri_dmg_up_add, ByElement<Adds<&Stats::m_nCriticalDamage>>);
STATUS_EFFECT(H_acc_up_add, ByElement<Adds<&Stats::m_nAccuracy>>);
STATUS_EFFECT(H_acc_down_add, ByElement<Adds<&Stats::m_nAccuracy, Down>>);
STATUS_EFFECT(H_res_up_add, ByElement<Adds<&Stats::m_nResistance>>);
STATUS_EFFECT(H_res_down_add, ByElement<Adds<&Stats::m_nResistance, Down>>);
STATUS_EFFECT(H_move_up_add, ByElement<Adds<&Stats::m_nMoveRange>>);
STATUS_EFFECT(H_move_down_add, ByElement<Adds<&Stats::m_nMoveRange, Down>>);
STATUS_EFFECT(H_glancing_up_add, Adds<&Stats::m_nGlancingRate>);

// There is no separate field for decreases; the down keys subtract from the same up_mul field,
// which can fall below zero.
STATUS_EFFECT(H_maxhp_up_mul, ByElement<Adds<&Stats::m_nH_maxhp_up_mul>>);
STATUS_EFFECT(H_maxhp_down_mul, ByElement<Adds<&Stats::m_nH_maxhp_up_mul, Down>>);
STATUS_EFFECT(H_atk_up_mul, ByElement<Adds<&Stats::m_nAtk_up_mul>>);
STATUS_EFFECT(H_atk_down_mul, ByElement<Adds<&Stats::m_nAtk_up_mul, Down>>);
STATUS_EFFECT(H_def_up_mul, ByElement<Adds<&Stats::m_nDef_up_mul>>);
STATUS_EFFECT(H_def_down_mul, ByElement<Adds<&Stats::m_nDef_up_mul, Down>>);
STATUS_EFFECT(H_spd_up_mul, ByElement<Adds<&Stats::m_nH_spd_up_mul>>);
STATUS_EFFECT(H_spd_down_mul, ByElement<Slows>);
// These keys carry "Basic_H_", while MakeStatusEffect is asked for them without the "H_" and
// inserts it.
STATUS_EFFECT(Basic_H_maxhp_up_mul, ByElement<Adds<&Stats::m_nBasic_H_maxhp_up_mul>>);
STATUS_EFFECT(Basic_H_maxhp_down_mul, ByElement<Adds<&Stats::m_nBasic_H_maxhp_up_mul, Down>>);
STATUS_EFFECT(Basic_H_atk_up_mul, ByElement<Adds<&Stats::m_nBasic_Atk_up_mul>>);
STATUS_EFFECT(Basic_H_atk_down_mul, ByElement<Adds<&Stats::m_nBasic_Atk_up_mul, Down>>);
STATUS_EFFECT(Basic_H_def_up_mul, ByElement<Adds<&Stats::m_nBasic_Def_up_mul>>);
STATUS_EFFECT(Basic_H_def_down_mul, ByElement<Adds<&Stats::m_nBasic_Def_up_mul, Down>>);
STATUS_EFFECT(Basic_H_spd_up_mul, ByElement<Adds<&Stats::m_nBasic_H_spd_up_mul>>);
STATUS_EFFECT(Basic_H_spd_down_mul, ByElement<AddsWhole<&Stats::m_nBasic_H_spd_up_mul, Down>>);
STATUS_EFFECT(H_common_count_atk_up_mul, Adds<&Stats::m_nH_common_count_atk_up_mul>);

STATUS_EFFECT(H_atk_up_add_hp_ratio, AddsToSlot<&Stats::m_aH_atk_up_add_hp_ratio>);
STATUS_EFFECT(H_atk_up_mul_hp_ratio, AddsToSlot<&Stats::m_aH_atk_up_mul_hp_ratio>);
STATUS_EFFECT(H_def_up_add_hp_ratio, AddsToSlot<&Stats::m_aH_def_up_add_hp_ratio>);
STATUS_EFFECT(H_def_up_mul_hp_ratio, AddsToSlot<&Stats::m_aH_def_up_mul_hp_ratio>);
STATUS_EFFECT(H_spd_up_add_hp_ratio, AddsToSlot<&Stats::m_aH_spd_up_add_hp_ratio>);
STATUS_EFFECT(H_spd_up_mul_hp_ratio, AddsToSlot<&Stats::m_aH_spd_up_mul_hp_ratio>);
STATUS_EFFECT(H_cri_up_add_hp_ratio, AddsToSlot<&Stats::m_aH_cri_up_add_hp_ratio>);
STATUS_EFFECT(H_cri_dmg_up_add_hp_ratio, AddsToSlot<&Stats::m_aH_cri_dmg_up_add_hp_ratio>);
STATUS_EFFECT(H_acc_up_add_hp_ratio, AddsToSlot<&Stats::m_aH_acc_up_add_hp_ratio>);
STATUS_EFFECT(H_res_up_add_hp_ratio, AddsToSlot<&Stats::m_aH_res_up_add_hp_ratio>);
STATUS_EFFECT(H_spd_up_add_dead_count, AddsToSlot<&Stats::m_aH_spd_up_add_dead_count>);
STATUS_EFFECT(Extra_dmg_mul_hp_ratio, AddsToSlot<&Stats::m_aExtra_dmg_mul_hp_ratio>);
STATUS_EFFECT(Reduce_dmg_mul_hp_ratio, AddsToSlot<&Stats::m_aReduce_dmg_mul_hp_ratio>);
// Here the first value is a kind of effect, not a plain index, hence the other pattern.
STATUS_EFFECT(Extra_dmg_mul_buff_count, AddsPerEffect<&Stats::m_aExtra_dmg_mul_buff_count>);
STATUS_EFFECT(Reduce_dmg_mul_buff_count, AddsPerEffect<&Stats::m_aReduce_dmg_mul_buff_count>);

STATUS_EFFECT(Extra_dmg_mul, Adds<&Stats::m_nExtra_dmg>);
STATUS_EFFECT(Extra_dmg_mul_double_atk, AddsSecondValue<&Stats::m_nExtra_dmg_mul_double_atk>);
STATUS_EFFECT(Reduce_dmg_mul, Adds<&Stats::m_nReduce_dmg_mul>);
STATUS_EFFECT(Reduce_dmg_limit_by_hp, Adds<&Stats::m_nReduce_dmg_limit_by_hp>);

// The states are sums, not flags. EffectCast tests the immunities with "> 0", so of two
// overlapping effects of value 1 the first to end leaves the state in force.
STATUS_EFFECT(State_debuff_immune, ByElement<Adds<&Stats::m_nState_debuff_immune>>);
STATUS_EFFECT(State_buff_immune, ByElement<Adds<&Stats::m_nState_buff_immune>>);
STATUS_EFFECT(State_all_immune, ByElement<Adds<&Stats::m_nState_All_buff_immune>>);
STATUS_EFFECT(State_invincible, ByElement<Adds<&Stats::m_nState_invincible>>);
STATUS_EFFECT(State_revenge, ByElement<Adds<&Stats::m_nState_revenge>>);
STATUS_EFFECT(State_no_heal, ByElement<Adds<&Stats::m_nState_no_heal>>);
STATUS_EFFECT(State_no_skilluse, ByElement<Adds<&Stats::m_nState_no_skilluse>>);
STATUS_EFFECT(State_sleep, ByElement<Adds<&Stats::m_nState_sleep>>);
STATUS_EFFECT(State_stun, ByElement<Adds<&Stats::m_nState_stun>>);
STATUS_EFFECT(Instant_stun, ByElement<Adds<&Stats::m_nInstant_stun>>);
STATUS_EFFECT(Instant_destruction_self, ByElement<Adds<&Stats::m_nInstant_destruction_self>>);
STATUS_EFFECT(State_cc_immune, Adds<&Stats::m_State_cc_immune>);
STATUS_EFFECT(State_element_breaker, Adds<&Stats::m_State_element_breaker>);
STATUS_EFFECT(State_element_notweak, Adds<&Stats::m_State_element_notweak>);
STATUS_EFFECT(State_hide, Adds<&Stats::m_nState_Hide>);
STATUS_EFFECT(State_move_hold, Adds<&Stats::m_State_move_hold>);
STATUS_EFFECT(State_posfunc_hold, Adds<&Stats::m_nState_posfunc_hold>);
STATUS_EFFECT(State_rotate_hold, Adds<&Stats::m_nState_rotate_hold>);
STATUS_EFFECT(State_hp_recovery_up, Adds<&Stats::State_hp_recovery_up>);
STATUS_EFFECT(State_hp_recovery_down, Adds<&Stats::State_hp_recovery_up, Down>);
// Subtracting a negative value raises the field: -30 in the table adds 30.
STATUS_EFFECT(State_def_penetration, Adds<&Stats::m_State_def_penetration, Down>);  // tables give it a negative value

STATUS_EFFECT(State_dmg_reflect, ByElement<Adds<&Stats::m_State_dmg_reflect>>);
STATUS_EFFECT(State_dot_dmg, ByElement<OverTime<&Stats::m_nState_dot_dmg>>);
STATUS_EFFECT(State_dot_heal, ByElement<OverTime<&Stats::m_nState_dot_heal>>);
STATUS_EFFECT(State_dot_dmg_reduce, ByElement<Adds<&Stats::m_nState_dot_dmg_reduce>>);
STATUS_EFFECT(State_dmg_increase, AddsWhole<&Stats::m_State_dmg_increase>);
STATUS_EFFECT(State_vampire, AddsWhole<&Stats::m_State_vampire>);
// Slows reads this only at the moment a slow is added, so slows already on the hero keep their
// size.
STATUS_EFFECT(State_spd_down_mul_reduce, AddsWhole<&Stats::m_State_spd_down_mul_reduce>);
STATUS_EFFECT(State_spd_gauge_down_reduce, AddsWhole<&Stats::m_State_spd_gauge_down_reduce>);

STATUS_EFFECT(State_hp_shield, ByElement<ShieldByHealth>);
STATUS_EFFECT(State_lv_shield, ByElement<ShieldByLevel>);
STATUS_EFFECT(State_provoke, ByElement<Provokes>);
STATUS_EFFECT(State_dmg_share, SharesDamage);
STATUS_EFFECT(State_guard, Guards);
STATUS_EFFECT(Immune_debuff, Immunity);
// Both keys write to the same list, so equal first values add up in one entry whichever key they
// came by.
STATUS_EFFECT(Immune_debuff_group, Immunity);

#undef STATUS_EFFECT
}  // namespace StatusEffects
}  // namespace

// Returns null for a key that is not in the table, so the caller has to check. "Basic_atk_up_mul"
// is looked up as "Basic_H_atk_up_mul"; a key that already has the "H_" would get a second one and
// not be found.
Ptr<CSystemEffectPassive> MakeStatusEffect(std::string_view key) {
  constexpr std::string_view basic = "Basic_";
  const auto* make = StatusEffects::makers.Find(
      key.starts_with(basic) ? "Basic_H_" + std::string(key.substr(basic.size())) : std::string(key));
  return make ? (*make)() : nullptr;
}
