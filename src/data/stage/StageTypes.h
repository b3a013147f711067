#pragma once

#include <cstdint>

/// The mode of the game that an area belongs to.
enum class AreaModeType : std::int32_t {
  Explore = 1,  // the story
  RuneDungeon = 2,
  RiftDungeon = 3,
  AwakenDungeon = 4,
  TowerDungeon = 5,
  Guild_PVP_Dungeon = 7,
  GuildDungeon = 8,
  SpecialDungeon = 9,
  PVPDungeon = 10,
  RequestDeck = 11,
  BossRaidDungeon = 12,
  ALL = 99,
  TrainnigStage = 999,
};
enum class StageClearType : std::int32_t { NORMAL = 0, BOSS_WAR = 1 };
/// Stages that the code names: those of the modes that have a single one.
namespace StageIndex {
inline constexpr std::int32_t arena = 600100, guildWar = 700100;
}
/// What earns a star: to win at all, with so many turns left, with no more than so many heroes lost.
enum class StageStarRankType : std::int32_t { CHECK_WIN = 0, CHECK_REMAIN_TURN = 1, Check_DEAD_COUNT = 2 };
