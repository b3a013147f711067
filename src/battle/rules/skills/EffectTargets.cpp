/*
 * Turns an effect's target type into the list of units that get it. Both public functions hand
 * Choose a lambda that picks one unit; Choose answers the group types itself and calls the lambda
 * only for the rest, once for each unit the effect asks for. Each call works on a fresh Candidates
 * list without the units already chosen, and narrows it in place before a roll or a measure
 * decides. A null pick ends the search, so the result may be shorter than asked, or empty.
 */
#include "battle/rules/skills/EffectTargets.h"

#include <algorithm>

#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/rules/stats/Reckoning.h"

namespace {
using Chosen = std::vector<PlayerBase*>;
using Measure = double (*)(const PlayerBase&);

double HealthOf(const PlayerBase& unit) { return unit.GetHPPecent(); }
// Negated so that Highest also finds the lowest: 30 percent health gives -30, which beats the -80
// of a unit at 80 percent.
double WoundsOf(const PlayerBase& unit) { return -HealthOf(unit); }
double AttackOf(const PlayerBase& unit) { return unit.m_sInstantHero->GetAtk(); }
double DefenceOf(const PlayerBase& unit) { return unit.m_sInstantHero->GetDef(); }
double BuffsOf(const PlayerBase& unit) {
  return unit.m_sInstantHero->m_SystemEffects.BuffCount(SystemEffectBuffType::BUFF);
}

/// By what the best of the other team is found; none for all other ways to choose.
Measure MeasureOfFoes(SystemEffectTargetType type) {
  switch (type) {
    case SystemEffectTargetType::OtherTeam_HIGH_HP: return HealthOf;
    case SystemEffectTargetType::OtherTeam_LOW_HP: return WoundsOf;
    case SystemEffectTargetType::OtherTeam_HIGH_ATT: return AttackOf;
    case SystemEffectTargetType::OtherTeam_HIGH_DEF: return DefenceOf;
    case SystemEffectTargetType::OtherTeam_HIGH_BUFF: return BuffsOf;
    default: return nullptr;
  }
}

/// The listed units, the dying ones too but never the parts of a raid's boss, narrowed down step by step.
class Candidates {
 public:
  Candidates() {
    // Empty entries are dropped here, so the later tests can use each unit without asking again.
    for (PlayerBase* unit : PlayerManager::GetAllUnit())
      if (unit && !unit->m_sInstantHero->m_bossRaidDummy) units_.push_back(unit);
  }
  Candidates& FriendsOf(const PlayerBase& of) {
    return Without([&](PlayerBase* unit) { return unit->m_bPlayerTeam != of.m_bPlayerTeam; });
  }
  Candidates& FoesOf(const PlayerBase& of) {
    return Without([&](PlayerBase* unit) { return unit->m_bPlayerTeam == of.m_bPlayerTeam; });
  }
  Candidates& But(const Chosen& chosen) {
    return Without([&](PlayerBase* unit) { return std::ranges::count(chosen, unit) > 0; });
  }
  Candidates& NoTowers() {
    return Without([](PlayerBase* unit) { return unit->m_bTowerHero; });
  }
  Candidates& Alive() {
    return Without([](PlayerBase* unit) { return unit->bDead; });
  }
  // Keeps the units whose turn speed is zero or less.
  Candidates& WithoutSpeed() {
    return Without([](PlayerBase* unit) { return unit->m_sInstantHero->GetTurnSpeed() > 0; });
  }

  const Chosen& All() const { return units_; }
  PlayerBase* ByRoll(std::int32_t roll, PlayerBase* otherwise = nullptr) const {
    // The remainder keeps a roll of any size inside the list: 7 among three units picks index 1.
    // The empty case has to be caught first, as a remainder by zero is undefined.
    return units_.empty() ? otherwise : units_[static_cast<std::size_t>(roll) % units_.size()];
  }
  // Only a strictly higher value replaces the current best, so among equals the earlier one stays.
  // A unit given as toBeat competes without being in the list and is the answer if nobody beats
  // it; without one, an empty list gives null.
  PlayerBase* Highest(Measure measure, PlayerBase* toBeat = nullptr) const {
    for (PlayerBase* unit : units_)
      if (!toBeat || measure(*unit) > measure(*toBeat)) toBeat = unit;
    return toBeat;
  }

 private:
  template <class Test>
  Candidates& Without(Test test) {
    // Erasing keeps the order of the rest, on which both the rolled index and the rule for ties
    // depend.
    std::erase_if(units_, test);
    return *this;
  }
  Chosen units_;
};

/// A whole group, or else as many single picks as the effect asks for.
template <class Pick>
Chosen Choose(const stSystemEffect& effect, PlayerBase& caster, Pick pickOne) {
  switch (effect.eSystemEffectTarget) {
    // All() refers into a temporary, but the return type is a value, so the list is copied before
    // the temporary is gone. The caster counts as one of his own team here; the next case leaves
    // him out.
    case SystemEffectTargetType::AttackerTeam: return Candidates().FriendsOf(caster).All();
    case SystemEffectTargetType::AttackerTeam_OutAttacker: return Candidates().FriendsOf(caster).But({&caster}).All();
    case SystemEffectTargetType::TargetTeam: return Candidates().FoesOf(caster).All();
    case SystemEffectTargetType::ALL_HERO: return Candidates().All();
    default: break;
  }
  Chosen chosen;
  // A number of zero or less gives an empty list.
  for (std::int32_t left = effect.SystemEffectTargetNumber; left > 0; --left) {
    // Built anew in each round because the pick strips units from it for good; a reused list would
    // carry one round's narrowing into the next.
    Candidates others;
    PlayerBase* unit = pickOne(others.But(chosen));
    // Nobody is left to pick, and another round would find nobody either.
    if (!unit) break;
    chosen.push_back(unit);
  }
  return chosen;
}
}  // namespace

std::vector<PlayerBase*> TargetsOfSkillEffect(const stSystemEffect& effect, std::int32_t place, PlayerBase& attacker,
                                              PlayerBase& target) {
  return Choose(effect, attacker, [&](Candidates& others) -> PlayerBase* {
    using enum SystemEffectTargetType;
    // A lambda, so that only the cases that need chance ask for a seed. The place in the skill
    // shifts the tag: place 0 uses Skill_Resistance1 itself, place 2 the tag two further on.
    const auto roll = [&] { return target.GetRandomSeed(_tagRT::Skill_Resistance1 + place); };
    switch (effect.eSystemEffectTarget) {
      case Target: return &target;
      case Attacker: return &attacker;
      // This and the next case give nobody when the attacker is his own target.
      case Diff_Attacker: return &target != &attacker ? &attacker : nullptr;
      case Pass_Attacker: return &target != &attacker ? &target : nullptr;
      // If no friend is left, the attacker is named instead, even when he is already among the
      // chosen.
      case AttackerTeam_Random: return others.FriendsOf(attacker).NoTowers().ByRoll(roll(), &attacker);
      case AttackerTeam_ZeroTurn_Random: return others.FriendsOf(attacker).NoTowers().WithoutSpeed().ByRoll(roll());
      // Towers stay in the running for the two health picks among friends, unlike in the random
      // ones.
      case AttackerTeam_HIGH_HP: return others.FriendsOf(attacker).Highest(HealthOf);
      case AttackerTeam_Low_HP: return others.FriendsOf(attacker).Highest(WoundsOf);
      case ALL_HERO_Random: return others.NoTowers().ByRoll(roll());
      case OtherTeam_Random:
        return others.FoesOf(attacker).NoTowers().Alive().ByRoll(attacker.GetRandomSeed(_tagRT::Judge_AI));
      default:
        const Measure measure = MeasureOfFoes(effect.eSystemEffectTarget);
        return measure ? others.FoesOf(attacker).NoTowers().Alive().Highest(measure) : nullptr;
    }
  });
}

std::vector<PlayerBase*> TargetsOfTriggeredEffect(const stSystemEffect& effect, PlayerBase& caster) {
  return Choose(effect, caster, [&](Candidates& others) -> PlayerBase* {
    using enum SystemEffectTargetType;
    const auto roll = [&] { return caster.GetRandomSeed(_tagRT::Judge_AI); };
    // Done once for all the cases below. The group types are answered before this lambda runs, so
    // towers still belong to those.
    others.NoTowers();
    switch (effect.eSystemEffectTarget) {
      case Attacker: return &caster;
      case AttackerTeam_Random: return others.FriendsOf(caster).ByRoll(roll(), &caster);
      case AttackerTeam_ZeroTurn_Random: return others.FriendsOf(caster).WithoutSpeed().ByRoll(roll());
      // The caster is the one to beat in each round, though But may have taken him off the list.
      // He wins ties, and is named again while none of the remaining friends has more health.
      case AttackerTeam_HIGH_HP: return others.FriendsOf(caster).Highest(HealthOf, &caster);
      case AttackerTeam_Low_HP: return others.FriendsOf(caster).Highest(WoundsOf);
      case ALL_HERO_Random: return others.ByRoll(roll());
      case OtherTeam_Random: return others.FoesOf(caster).ByRoll(roll());
      default:
        const Measure measure = MeasureOfFoes(effect.eSystemEffectTarget);
        return measure ? others.FoesOf(caster).Highest(measure) : nullptr;
    }
  });
}
