#pragma once

#include <cstdint>
#include <string>

#include "cards/stage/StageRules.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/base/Value.h"

struct GuildDungeonData;
struct HeroData;

/// Why a battle can't start, or can't be repeated.
namespace StartRules {
inline constexpr std::int32_t storyDeckSlots = 6;

struct Refusal {
  std::string text;         // empty: nothing stands against it
  bool lacksAP = false;     // more are offered in place of the text
  bool endsSeason = false;  // the text leads back to the world map
};
/// In the story, in dungeons, rifts and towers. `deckFault`: what is wrong with the deck; all else goes before it.
Refusal OfStage(const StageRules::StageRow& stage, const StageRules::AreaRow& area, std::int32_t nRID,
                const std::string& deckFault);
std::int32_t CostOf(const StageRules::StageRow& stage, const StageRules::AreaRow& area);

/// The stage whose clear opens repeated battles; 0 once they are open.
std::int32_t StageBeforeRepeating();
/// The message that tells why this stage can't be repeated; 0: it can.
std::int32_t RepeatRefusal(const StageRules::StageRow& stage, const StageRules::AreaRow& area, std::int32_t nRID);

// --- Raids
std::int32_t LeastRaidLevel();
std::int32_t LeastRaidHeroes();
bool IsBarredFromRaid(const HeroData& hero, bool isPractice);

/// The round whose monsters are shown: the last, but in a guild's dungeon the one that the player begins with.
std::int32_t ShownRound(const StageRules::StageRow& stage, const StageRules::AreaRow& area);
/// The player's own runs in the guild's dungeon of that day; none before the first.
Ptr<GuildDungeonData> GuildDungeonRuns(std::int32_t weekday);
std::int32_t Weekday();
}  // namespace StartRules
