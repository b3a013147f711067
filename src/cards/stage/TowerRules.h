#pragma once

#include <cstdint>
#include <vector>

#include "core/time/DateTime.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "engine/base/Value.h"

/// The three towers, their floors and their seasons.
namespace TowerRules {
using FloorRow = Ptr<const DataStage_Tower_FloorRow>;

/// The modes: the tower of the month, and the hard ones of its two halves.
inline constexpr std::int32_t normal = 0, firstHalf = 1, secondHalf = 2;
std::int32_t SelectedMode();
void SelectMode(std::int32_t mode);
Ptr<const DataStage_AreaBaseRow> AreaOf(std::int32_t mode);  // none for another mode
std::vector<FloorRow> FloorsOf(std::int32_t mode);           // from the bottom
FloorRow FloorOfStage(std::int32_t stage);                   // on which it is played this month, or none
bool IsHardTowerLocked();
/// True: the season is being settled, and the player has been told.
bool RefuseWhileSettling();
/// Until the month's tower closes or, once it has closed, until it is settled and the next one opens.
std::int64_t SecondsOfMonth();

/// What a floor holds in a month, 0 to 11. Nothing in any other.
struct FloorOfMonth {
  std::int32_t stage = 0, powerGroup = 0, rewardItem = 0, rewardCount = 0;
};
FloorOfMonth InMonth(const FloorRow& floor, std::int32_t month);
FloorOfMonth ThisMonth(const FloorRow& floor);

/// The reward for the first victory on a floor of the hard tower.
bool IsFirstRewardTaken(const FloorRow& floor);
bool IsFirstRewardWaiting(const FloorRow& floor);

/// A season of a hard tower, in the region's time: the one that runs, or the next.
struct HardSeason {
  DateTime start, end, ranked;  // once it is over, `start` is that of the next one
  bool Runs(const DateTime& now) const { return start.seconds <= now.seconds && now.seconds < end.seconds; }
  std::int64_t SecondsLeft(const DateTime& now) const { return (Runs(now) ? end : start).seconds - now.seconds; }
  std::int32_t RankingFlag(const DateTime& now) const;  // for the requests of rankings
};
std::int32_t HardModeOf(const DateTime& now);
/// `notBefore`: Unix seconds before which there is no hard tower; 0: none.
HardSeason SeasonOf(std::int32_t mode, const DateTime& now, std::int32_t notBefore = 0);

/// Among how many percent of the best a rank is, in steps of 0.1. -1: not ranked.
float RankPercent(std::int32_t rank, std::int32_t players);
}  // namespace TowerRules
