#pragma once

#include <cstdint>

/// How far the player has come with the four materials of a mix. One hero counts for every place that names him.
namespace HeroMixRules {
std::int32_t CountOwned(std::int32_t group, std::int32_t slot);
std::int32_t CountUsable(std::int32_t group, std::int32_t slot);  // grown, awakened and free
bool Owns(std::int32_t heroID);
bool CheckPossibleMix();  // any of all recipes
}  // namespace HeroMixRules
