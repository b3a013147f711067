#pragma once

#include <cstdint>
#include <vector>

#include "battle/model/BattleTypes.h"

class PlayerBase;

// Who gets an effect. A unit may be named more than once, and then gets it as often. Ties go to the unit created first.

/// For the effect in that place of a skill, after it has hit `target`.
std::vector<PlayerBase*> TargetsOfSkillEffect(const stSystemEffect& effect, std::int32_t place, PlayerBase& attacker,
                                              PlayerBase& target);
/// For what a passive casts without a hit.
std::vector<PlayerBase*> TargetsOfTriggeredEffect(const stSystemEffect& effect, PlayerBase& caster);
