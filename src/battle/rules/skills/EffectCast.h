#pragma once

#include <cstdint>
#include <vector>

#include "battle/model/StructSystemEffect.h"
#include "battle/rules/skills/Telling.h"

class PlayerBase;

/// One effect on its way to the units that were chosen for it: immunities, resistance, the effect itself, its texts.
class EffectCast {
 public:
  /// In what the effects of skills differ from those that passives cast by themselves.
  struct Manner {
    bool isOfSkill = false;
    _tagRT resistanceRoll = _tagRT::Skill_Resistance1;
    const PlayerBase* lastsLongerOn = nullptr;  // who spends a turn of it before having had anything of it
    bool defersOwnCoolTime = false;             // to the turn's end, when the skill in use starts to cool
    float textDelay = 0, textSpacing = 0, visualDelay = 0, visualSpacing = 0;
  };

  /// Each refusal takes one of the text slots, and all that landed share one more.
  EffectCast(PlayerBase& caster, const stCheckSystemEffect& check, const DataMain_SystemEffectRow& row,
             const Manner& manner, std::int32_t& textSlot);
  /// Whether it landed on anybody. It has, too, where the unit had something as good already.
  bool On(const std::vector<PlayerBase*>& units);

  /// What a passive casts; without an effect when its number is unknown.
  static stCheckSystemEffect OfPassive(const CSystemEffectConditionPassive& passive);

 private:
  enum class Outcome { Took, TookUnseen, Refused };

  bool LandsOn(PlayerBase& unit);
  bool IsWardedOff(const PlayerBase& unit);
  bool IsResisted(const PlayerBase& unit) const;
  void CountLanding(const PlayerBase& unit) const;
  Outcome Apply(PlayerBase& unit);
  Outcome Dispel(PlayerBase& unit);
  Outcome ShiftCoolTime(PlayerBase& unit, std::int32_t change, BattleWord word, IngameTextType style);
  Outcome AddLasting(PlayerBase& unit);
  void LowerGauge(PlayerBase& unit);
  void Lengthen(PlayerBase& unit);
  void ShowVisual(PlayerBase& unit) const;

  bool Is(std::string_view key) const { return effect_.SystemEffectID == key; }
  bool IsDispel() const { return Is("Instant_dispel_buff") || Is("Instant_dispel_target"); }
  bool GivesATurn() const;
  float TextDelay() const;
  Vec3 TextPoint(const PlayerBase& unit) const;
  void Say(const PlayerBase& unit, BattleWord word, IngameTextType style) const;

  PlayerBase& caster_;
  stSystemEffect effect_;
  std::int32_t turns_;
  const DataMain_SystemEffectRow& row_;
  Manner manner_;
  std::int32_t& textSlot_;
};
