#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Value.h"

struct DataStage_StageBaseRow;
struct HeroData;
struct HeroShowData;

/// The monsters of stages, as cards show them before the battle.
namespace StageEnemies {
using Enemies = std::vector<Ptr<HeroShowData>>;

/// In the order of their group; those without a hero's row are left out.
Enemies OfRound(const DataStage_StageBaseRow& stage, std::int32_t round);
Enemies OfLastRound(std::int32_t stage);
/// The same with the level of a tower's floor.
Enemies OfFloor(std::int32_t stage, std::int32_t level);
/// What fills a slot of a raid, from 1; none for an empty one. `isBoss`: it is as strong as a boss.
Ptr<HeroShowData> OfRaid(std::int32_t stage, std::int32_t slot, bool isBoss);
bool IsBoss(const DataStage_StageBaseRow& stage, const HeroShowData& enemy);
/// Of the last round: the leader of a stage that is won by beating it, else the first monster.
Ptr<HeroShowData> BossOf(const DataStage_StageBaseRow& stage);
/// The leader of a stage's monsters; without a hero's row when there is none.
Ptr<HeroData> LeaderOf(std::int32_t stage);
}  // namespace StageEnemies
