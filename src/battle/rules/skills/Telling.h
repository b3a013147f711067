#pragma once

#include <cstdint>

#include "battle/model/BattleTypes.h"
#include "data/general/DataMain_SystemEffect.h"
#include "data/quest/QuestCategory.h"
#include "engine/base/Math.h"

class CSystemEffectConditionPassive;
class PlayerBase;

/// The words that float over units.
enum class BattleWord : std::int32_t {
  Smashing = 20079,
  Glancing = 20080,
  Immune = 20132,
  SkillName = 20621,
  HealOverTime = 20622,
  ExtraTurn = 20624,
  CannotMove = 20637,
  Critical = 20771,
  Dispelled = 20928,
  Resisted = 100100,
  Reflected = 100108,
  GaugeUp = 100111,
  CoolTimeDown = 100112,
  Provoked = 100205,
  Asleep = 100206,
  DamageOverTime = 100207,
  Stunned = 100208,
  GaugeDown = 100212,
  CoolTimeUp = 100213,
  LifeDrain = 100302,
  Unaffected = 100303,
  BuffsLonger = 100304,
  DebuffsLonger = 100305,
  EffectsLonger = 100306,
  Copied = 100307,
  SharedDamage = 100309,
  BuffBlocked = 100311,
};

/// What the rules say to the player, and to the quests.
namespace Telling {
// Texts stand a little off their unit: those of skills above it, the others behind it.
inline constexpr Vec3 above{0, 0.5f, 0}, behind{0, 0, 0.5f};

Vec3 TilePoint(const PlayerBase& unit);
Vec3 NodePoint(const PlayerBase& unit, SystemEffectNodeType node);

void Word(float delay, Vec3 at, BattleWord word, IngameTextType style);
void Number(float delay, Vec3 at, std::int32_t amount, IngameTextType style);
/// The name of an effect that has landed.
void EffectName(float delay, Vec3 at, const DataMain_SystemEffectRow& effect);
/// The name of the skill that a passive belongs to, if that is a passive skill.
void PassiveName(float delay, Vec3 at, const CSystemEffectConditionPassive& passive);

// Outside a battle nothing is counted.
void Quest(_tagQUESTCATEGORY category, std::int32_t value0, std::int32_t value1);
/// With the area as its first value.
void QuestOfArea(_tagQUESTCATEGORY category, std::int32_t value);
/// Twice: for the quests that name the battle's mode, and for those that name its area.
void QuestOfModeAndArea(_tagQUESTCATEGORY category, std::int32_t value = 0, std::int32_t high = 0);
/// What the player's units cast, whether or not it lands.
void QuestOfCast(const PlayerBase& caster, const PlayerBase& target, std::int32_t effectIndex);
}  // namespace Telling
