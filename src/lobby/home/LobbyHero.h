#pragma once

#include <cstdint>

/// The hero who stands in the lobby, as it is kept for each player.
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
}  // namespace LobbyHero
