#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "cards/stage/StageRules.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "net/session/PreLocalStatus.h"

struct BattleResultData;
struct DeckData;
struct GMEventData;
struct ListInventoryDatas;

/// A stage with its area. False when the tables lack either, and then nothing else may be asked.
struct StagePlace {
  explicit StagePlace(std::int32_t stageIndex);
  explicit operator bool() const { return area != nullptr; }

  AreaModeType Mode() const { return area->eAreaModeType; }
  bool Is(AreaModeType mode) const { return area && Mode() == mode; }  // may always be asked
  bool IsTower() const { return Is(AreaModeType::TowerDungeon); }
  std::int32_t Cost() const;                 // action points, with what an event takes off
  DataStage_Tower_Floor::Row Floor() const;  // in this month, or none
  std::int32_t BestFloor() const;            // of the player in this tower
  std::int32_t CurrentFloor() const;

  StageRules::StageRow stage;
  StageRules::AreaRow area;
};

/// What follows from a result, and how a series of repeated battles goes on. Nothing here needs a widget.
namespace ResultRules {
inline constexpr std::int32_t topFloor = 100;

std::int32_t SumOf(const ListInventoryDatas& items, std::int32_t itemID);
std::string ClearTimeText(std::int32_t milliseconds);
bool HasFriendsHero(const BattleResultData& result);
bool HasFriendsHero(const DeckData& deck);

// --- Entering again
enum class Entry { Open, UsedUp, Closed };
/// Of a rift or a special dungeon; all else is open.
Entry EntryOf(const StageRules::AreaRow& area, std::int32_t nRID);
std::int32_t MessageOf(Entry refusal);
bool IsRiftOpen(std::int32_t nRID);
bool AreHardTowerEntriesUsedUp(const StageRules::AreaRow& area);
/// Until the special dungeon of that event closes.
std::string OpenTimeText(const GMEventData& event);

// --- A series
AutoWarSettingData& Series();
bool GoesOn();  // it runs, and this battle is not its last
std::int32_t BattlesStarted();
std::int32_t MostBattles();  // that any series may have
/// The longest series at that stage; in a tower the highest floor to climb to.
std::int32_t GetRepeatMaxCount(const StagePlace& place, std::int32_t nRID);
/// The stage that opens repeated battles, as long as it is not cleared.
std::optional<std::int32_t> StageBeforeRepeating();
/// The message that tells why no series can begin at a stage that was just fought; 0: it can.
std::int32_t RepeatRefusal(const StagePlace& place);

/// What a battle brought that may end a series.
struct BattleNews {
  bool isWon = true, hasMaxedHero = false, areAllHeroesMaxed = false, hasFoundRift = false;
  std::int32_t nRID = 0;
};
_tagREPEATWAR_STOP_TYPE StopReason(const StagePlace& place, const BattleNews& news);  // NONE: it goes on
}  // namespace ResultRules
