#pragma once

#include <cstdint>
#include <string>

#include "data/hero/MaterialHeroes.h"  // IsExceptionHero, IsExpHero, GetMonsterGrade
#include "data/stage/StageTypes.h"
#include "engine/base/Value.h"
#include "net/records/Account.h"  // GenerateTicket

struct DataQuest_AchievementRow;
struct DataStage_AreaBaseRow;
struct GMEventData;
struct HeroData;
struct HeroShowData;
struct SpecialDungeonTicketData;

/// Rules that many screens ask for. They read the tables and the session and keep nothing themselves. What the tables
/// don't know is allowed, or 0.
namespace UtilFunction {
// --- Room for what an item brings; for an id without a row it is nAddCount. True: there is too little, and the player
// has been asked what to do about it
bool CheckMaxRuneInventory(std::int32_t ItemID, std::int32_t nAddCount, std::int32_t nUseCount);
bool CheckMaxHeroInventory(std::int32_t ItemID, std::int32_t nAddCount, std::int32_t nUseCount);

// --- Heroes
/// Why a hero may not be used up or sent away: 0 free, 1 the player's leader, 2 on a request mission, 3 has fought in a
/// boss raid, 4 too weak for one; for a defender in the arena or the guild war the DeckKey of that defence.
std::int32_t IsDeckHero(const Ptr<HeroShowData>& heroShowData, bool bUseRequestMissionLock);
bool IsInArenaDefence(std::int32_t hsn);
bool IsInGuildWarDefence(std::int32_t hsn);
bool IsKindInGuildWarDefence(std::int32_t heroID);
bool IsInTeam(std::int32_t hsn);  // in any deck of the player's
/// He would be missed: he stands in a team, or his runes, his skills or his awakening have cost something.
bool IsValuable(const HeroData& hero, bool isAwakeningCounted = false);
/// Whether a ticket for heroes that the player once had has one to offer. Other items always do.
bool checkHadHero(std::int32_t nItemID);
bool GetLeaderSkillMode(const DataHero_SkillBase::Row& sSkillBase, AreaModeType eAreaMode);

// --- Stages
/// The leader among a stage's monsters, with its level and grade. Untouched when there is none.
void GetStageLeaderHero(std::int32_t nStageIndex, HeroData& sHeroData);
/// All three stars in every stage of the area that this one opens with.
bool CheckAllClearArea(std::int32_t nAreaID);
bool DifficultyCheckAllClearArea(std::int32_t nDifficulty);  // of any area
bool checkRepeatWarMode(const Ptr<const DataStage_AreaBaseRow>& sAreaBase);
/// The area that is open on that day from today; 0 on weekends.
std::int32_t GetGuildDungeonArea(std::int32_t nOffsetDay);
/// Whether the entries of a dungeon begin anew because of an event. None does that so far.
bool CheckResetCalculateSpecialDungeonTicket(const Ptr<SpecialDungeonTicketData>& ticket,
                                             const Ptr<GMEventData>& event);

// --- What is open to the player. The message tells which stage is still to be cleared
/// Whether the stage is cleared that opens something; also true for 0 and for stages that the tables don't know.
bool CheckGame_StageClear(std::int32_t nOpenStageIndex, std::int32_t typeMsgPopup);
/// The stage is among the player's clears, whatever the tables say; 0, which opens things from the start, always is.
bool IsStageCleared(std::int32_t stage);
/// Nothing for a stage that isn't there.
void ShowStageNeeded(std::int32_t stage);
/// Whether the stage is cleared that opens an area of the world map.
bool CheckGame_AreaOpen(const Ptr<const DataStage_AreaBaseRow>& area);
/// Summons open with a tutorial.
bool CheckGame_OpenGacha(bool isMsgPopup);

/// A new name for the player: the question, and whether the answer will do. If not, the player is told why.
void AskPlayerName(void (*typed)(const std::string& sName));
bool CheckPlayerName(const std::string& sName);
std::int32_t GetQuestRequire(const Ptr<const DataQuest_AchievementRow>& quest);
/// True: a new day has begun. The message is shown and then leads to the lobby, which gets the day's data.
bool CheckDailyDataUpdateGotoLobby(std::int32_t nMessage);
}  // namespace UtilFunction
