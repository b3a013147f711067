#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/StageTypes.h"
#include "engine/base/Value.h"

struct DataHero_SkillBaseRow;
struct GMEventData;
struct HeroData;
struct RiftDungeonData;

/// Areas that the code names. The round numbers stand for a whole mode.
namespace AreaIndex {
inline constexpr std::int32_t rune = 20000, rift = 30000, awaken = 40000, tower = 50000, arena = 60000, special = 90000,
                              raid = 120000;
inline constexpr std::int32_t firstRaid = 120001, normalTower = 50001;
inline constexpr std::int32_t halloween = 90003, santa = 90006, newYear = 90007;
/// Those of the story are their level of difficulty and their number.
inline constexpr std::int32_t perLevel = 100, storyLevels = 3, storyAreas = 7;
constexpr std::int32_t Story(std::int32_t level, std::int32_t number) { return level * perLevel + number; }
}  // namespace AreaIndex

/// What the screens before and after a battle ask of stages and areas. Nothing here needs a widget.
namespace StageRules {
using StageRow = Ptr<const DataStage_StageBaseRow>;
using AreaRow = Ptr<const DataStage_AreaBaseRow>;

AreaRow AreaOf(const StageRow& stage);  // none for none
/// `previous`: the prev_stage of a stage or an area.
bool IsOpenAfter(std::int32_t previous);
/// Which stage opens the area; empty when its rows are missing.
std::string LockMessage(const AreaRow& area);
/// Where all stars must be won before this harder level of an area; empty once they are.
std::string GateMessage(const AreaRow& area);
std::string AreaTitle(std::int32_t number);  // of the story's areas

// --- Stars
inline constexpr std::int32_t starsOfStage = 3;
std::int32_t StarCount(std::int32_t stage);
bool HasStar(std::int32_t stage, std::size_t mission);  // at the last clear
std::string MissionText(const StageStarRank& mission);

// --- What a battle takes
/// The price while an event lowers it.
std::optional<std::int32_t> DiscountedCost(const StageRow& stage, const AreaRow& area);
bool IsHardTower(const AreaRow& area);
bool IsRetryFloor(const StageRow& stage, const AreaRow& area);  // cleared this season, and so free
/// Into a rift, a special dungeon or the hard tower.
struct Entries {
  std::int32_t used = 0, limit = 0;  // no limit: 0
  bool AreUsedUp() const { return limit > 0 && used >= limit; }
  std::string StartCaption() const;
};
Entries EntriesOf(const AreaRow& area, std::int32_t nRID);
Ptr<RiftDungeonData> RiftOf(std::int32_t nRID);
bool HasRunOut(const Ptr<RiftDungeonData>& rift);  // false for none
bool IsSpecialDungeonOpen(std::int32_t areaIndex);
/// Of a special dungeon the opening that is on, else the next one, else one that is over.
Ptr<GMEventData> OpeningOf(std::int32_t areaIndex);

// --- Decks
/// The skills with which the hero would lead in that mode.
std::vector<Ptr<const DataHero_SkillBaseRow>> LeaderSkillsOf(const HeroData& hero, AreaModeType mode);

/// Whether a battle that was broken off can be begun again. Not in the arena, on a floor that is
/// cleared already, nor before the first stage is won.
bool CanResume(std::int32_t stage);

// --- Repeated battles
bool IsRepeating();
void StopRepeating();

/// The music of a festival's dungeon, else the other one.
std::string MusicOf(std::int32_t areaIndex, const std::string& other);
}  // namespace StageRules
