#pragma once

#include <cstdint>
#include <string>

class Object;

/// What tips and pages of a battle can point at. Null when it isn't there.
namespace TipTargets {
/// Below 10 of the player's team, else of the enemy's; the last digit is its first place.
Object* Unit(std::int32_t code);
Object* SkillButton(std::int32_t index);
Object* OptionButton(const std::string& name);
}  // namespace TipTargets
