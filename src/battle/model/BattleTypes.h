#pragma once

#include <cstdint>

#include "data/hero/HeroTypes.h"
#include "data/hero/SkillTypes.h"
#include "data/stage/StageTypes.h"

// The small types that all parts of the battle share.

/// How the attacker's element stands to the target's.
enum class ElementRelationType : std::int32_t { DRAW = 0, ADVANTAGEOUS = 1, PENALTY = 2 };
enum class AttackStateType : std::int32_t { Normal = 0, Smashing = 1, Critical = 2, Glancing = 3 };

/// The kinds of rolls in the table of dice. Rolls for the k-th effect of a skill are counted on from the first of their
/// kind, and run over into the kinds that follow.
enum class _tagRT : std::int32_t {
  Critical = 0,
  Glancing = 1,
  Smashing = 2,
  Damage = 3,
  Skill_sub_act1 = 4,
  Skill_sub_act2 = 5,
  Skill_sub_act3 = 6,
  Judge_AI = 7,
  Extra_1 = 8,
  Skill_Resistance1 = 9,
  Skill_Resistance2,
  Skill_Resistance3,
  Skill_Resistance4,
  Skill_Resistance5,
  Skill_Resistance6,
  Skill_Resistance7,
  Skill_Resistance8,
  Skill_Resistance9,
  Skill_Resistance10,
  Skill_Resistance11,
  Skill_Resistance12,
  Skill_Resistance13,
  Skill_Resistance14,
  Skill_Resistance15,
};
constexpr _tagRT operator+(_tagRT first, std::int32_t further) {
  return static_cast<_tagRT>(static_cast<std::int32_t>(first) + further);
}

/// The counters of the arena's summary and of the result record.
enum class _tagArenaReportType : std::int32_t {
  USE_TURN = 0,
  HitBuff = 1,       // a harmful effect landed
  MutilHit = 2,      // an attack on several targets
  Arena_Damage = 3,  // dealt by one hero
  totalDamage = 4,   // received by a team
  maxDamage = 5,     // a candidate for the largest single hit
};

/// The styles of floating texts.
enum class IngameTextType : std::int32_t {
  NONE = 0,
  PLAYSKILL = 1,
  DAMAGE = 2,
  HEAL = 3,
  HIT_TYPE_TEXT = 4,
  BUFF = 5,
  DEBUFF = 6,
  DEBUFF_DAMAGE_TEXT = 7,
  DEBUFF_DAMAGE = 8,
  BUFF_HEAL = 9,
  BUFF_HEAL_TEXT = 10,
  IMMUNE = 11,
  BOSS_DUMMY_BUFF_HEAL_TEXT = 12,
  BOSS_DUMMY_DEBUFF_DAMAGE_TEXT = 13,
};

/// What an attack did to one of its targets.
struct InGameAttackTargetState {
  bool bDead = false;
  AttackStateType eAttackStateType = AttackStateType::Normal;
  std::int32_t nInitBuffCount = 0;     // after the hit, before the skill's effects
  std::int32_t nCurrentBuffCount = 0;  // just before the effect at hand
  std::int32_t nDamage = 0;
  std::int32_t nInitDeBuffCount = 0, nCurrentDeBuffCount = 0;
};
struct StructInGame {
  using InGameAttackTargetState = ::InGameAttackTargetState;
};

/// Which effects of a skill have landed so far, by their place in the skill. Any place may be asked for.
class SuccessFlags {
 public:
  void Set(std::int32_t place) {
    if (place >= 0 && place < places) bits_ |= std::uint64_t{1} << place;
  }
  bool IsSet(std::int32_t place) const { return place >= 0 && place < places && (bits_ >> place & 1); }
  void Clear() { bits_ = 0; }

 private:
  static constexpr std::int32_t places = 64;
  std::uint64_t bits_ = 0;
};

/// The hero that stands beside the arena's board and shoots.
inline constexpr std::int32_t arenaTowerHeroID = 9900;
/// Summoned units have this slot or a later one.
inline constexpr std::int32_t firstSummonSlot = 20;

namespace UtilFunction {
using ::AttackStateType;
using ::ElementRelationType;
}  // namespace UtilFunction
