#pragma once

#include <cstdint>

// Kinds of heroes, as the tables and the servers number them.

enum class eHeroType : std::int32_t {
  None = 0,
  Player = 1,
  Monster = 2,
  Tower = 3,
  GuildTower = 4,
  BossRaid = 5,
  BossRaid_Dummy = 6,
  BossRaid_Tower = 7,
};
enum class eHeroElement : std::int32_t { ALL = 0, WATER = 1, FIRE = 2, TREE = 3, LIGHT = 4, DARK = 5 };
enum class eHeroClassType : std::int32_t { NONE = 0, Guardian = 1, Fighter = 2, Archer = 3, Wizard = 4, Priest = 5 };
enum class eHeroMoveType : std::int32_t { WALK = 0, FLY = 1 };
