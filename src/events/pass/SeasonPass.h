#pragma once

#include <cstdint>
#include <vector>

#include "data/quest/DataQuest_Achievement.h"
#include "net/records/Quests.h"

struct EventQuest;

/// Where the player stands in the season pass, read anew from the session at each call.
namespace SeasonPass {
constexpr std::int32_t passExp = 909023;  // an item

enum class Track : std::int32_t { Normal, Special };

std::int32_t Exp();
std::int32_t Level();
bool IsAtTop();
std::int32_t ExpNeeded(std::int32_t level);  // in all; 0 for a level that the table lacks
bool HasPremium();
_tagQUESTSTATUS StatusOf(std::int32_t level, Track track);
/// The lowest level that hasn't paid yet.
bool IsNext(std::int32_t level, Track track);
bool HasRewardWaiting();

/// Those of a main tab (1: the season, 2: the weeks), in the table's order.
std::vector<DataQuest_Achievement::Row> QuestsOf(std::int32_t missionCategory);
bool IsClaimable(const EventQuest& quest);  // nothing is at the top level
}  // namespace SeasonPass
