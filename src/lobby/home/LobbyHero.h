#pragma once

#include <cstdint>
#include <string>

/// Rules of the hero who stands in the lobby, and of the heroes that are joined into others.
namespace LobbyHero {
/// The hero and the costume that the player has chosen, by the ids of their tables.
struct Choice {
  std::int32_t hero = 0, costume = 0;  // 0: none
};
/// As it was saved. What no longer fits is replaced, and saved again.
Choice Load();
void SaveHero(std::int32_t hero);
void SaveCostume(std::int32_t costume);
/// Whether that hero can stand there in that costume.
bool Wears(std::int32_t hero, std::int32_t costume);

void PlayVoice(const std::string& audioId);
void StopVoice();

/// Whether the player has a hero of that kind who may be used up: grown to the star grade and its highest level,
/// awakened, neither locked nor away.
bool IsMaterialReady(std::int32_t heroId, std::int32_t neededStar);
/// How many slots of all recipes have their four materials.
std::int32_t CountPossibleMixes();
}  // namespace LobbyHero
