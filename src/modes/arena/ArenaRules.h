#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Value.h"

class Object;
class Text;
struct DataStage_Arena_Rank_RewardRow;
struct DateTime;
struct DeckData;

/// When the arena is open, and how its seasons and grades are told.
namespace ArenaRules {
constexpr std::size_t deckSize = 4;
constexpr std::int32_t towerHero = 9900, guideHero = 9440;
constexpr std::int32_t highestTowerLevel = 10;
constexpr const char* unseenDefencesKey = "UserPrefs_ArenaLobby_ResultNotice";

/// False, and the player is told, in the last minutes of the week.
bool CheckWeekOpen();
/// False while a season is settled: the player is told and led back to the world map.
bool CheckSeasonOpen();
/// The time until the week closes, and which week of which season it is. The label may be missing.
void ShowSeason(Text* countdown, Text* label);
/// Of the year, from Monday; the first holds 1 January.
std::int32_t WeekOfYear(const DateTime& date);
/// The thousandths of the masters who stand above that place; 1000 for all who are no masters.
std::int32_t MasterRatio(std::int32_t points, std::int32_t rank);
/// Whether the place among the best counts for a grade, beside the points.
bool GoesByPlace(const DataStage_Arena_Rank_RewardRow& grade);
std::string RankingText(std::int32_t rank);
std::int32_t TowerLevel(std::int32_t skill);
/// Of the tower that stands behind every defence; none when the tables lack it.
Object* TowerModel();
/// The first of the four places that is filled; 0: none is.
std::int32_t FirstHeroOf(const DeckData& deck);
Ptr<DeckData> OwnDeck(std::int32_t key);
}  // namespace ArenaRules
