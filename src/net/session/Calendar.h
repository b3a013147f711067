#pragma once

#include <cstdint>
#include <string>

#include "core/time/ServerTime.h"

/// Phases of a guild war.
enum _tagGUILDPVPSTATUS : std::int32_t {
  WAIT = 0,
  WAIT_CANCEL = 1,
  FIND = 2,
  READY = 3,
  WAR_SETTING = 4,
  WAR = 5,
  WAR_CALCULATE = 6,
  WAR_CALCULATE_WAIT = 7
};

/// The game's seasons and countdowns, on the server's clock. Moments are Unix seconds, durations are seconds.
namespace UtilFunction {
// --- Seasons
struct SeasonEnd {
  std::int32_t nSeasonNum = 0, nEndSeasonTime = 0;
};
SeasonEnd GetArenaEndSeasonTime();
std::int32_t GetArenaWeekRewardCalcurateTime();
std::int32_t checkArenaRewardCalulate();  // seconds left while the arena counts down to it, else 0
bool checkArenaCalculate();               // a season is being settled
bool checkTowerStageCalculate(std::int32_t nResetTime);
bool checkEndTowerStage(std::int32_t nResetTime);
std::int32_t GetGuildRaidWeekReward(std::int32_t nCSN);  // 0..9, another one each week
std::int32_t GetThrowEventSeason();
SeasonEnd GetThrowEventEndSeasonTime();  // uncalled
std::int32_t GetThrowEventWeekRewardCalcurateTime();
std::int32_t checkThrowEventRewardCalulate();
bool checkThrowEventCalculate();           // uncalled
std::int32_t GetEventDravelPassWeekNum();  // from 1; 0 without a pass
struct TournamentMatch {
  std::int32_t order = 0, nNextDate = 0;
};
TournamentMatch GetEventTournamentMatchOrder();
std::int32_t GetWeekNumber(int year, int month, int day);  // from Sunday; the first holds 1 January
std::int32_t GetSpecialDungeonDay();                       // uncalled; day of the week in the region, 0 is Sunday
std::int32_t GuildDungeonDay(std::int32_t stage);          // on which its guild dungeon is open; -1: it is none
bool CheckEndGuildDungeon(std::int32_t nStageIndex);       // its area is closed today

struct GuildWarTimes {
  std::int32_t nGuildSN = 0, tStartTime = 0;      // of the guild
  std::int32_t tCreateTime = 0, nCancelTime = 0;  // of its search for an opponent
};
_tagGUILDPVPSTATUS GetGuildPVPStatus(const GuildWarTimes& times, std::int32_t& nRemainTime);
/// For the records of the guild and of its search.
template <class GuildPVPGuildData, class GuildPVPMatchData>
_tagGUILDPVPSTATUS GetGuildPVPStatus(const GuildPVPGuildData& guild, const GuildPVPMatchData& match,
                                     std::int32_t& nRemainTime) {
  return GetGuildPVPStatus({guild.nGuildSN, guild.tStartTime, match.tCreateTime, match.nCancelTime}, nRemainTime);
}

// --- Countdowns
std::int64_t GetRemainTime(std::int32_t nTime);  // negative once it is over
std::int64_t GetRemainTime(const DateTime& sDateTime);
std::string GetRemainTimeNumberStr(std::int64_t remaining);       // "49:05:03", from then on "00:00:00"
std::string GetRemainTimeNumberShortStr(std::int64_t remaining);  // "49:05"
std::string GetRemainTimeStr(double nTotalSeconds);               // in its largest unit: "2 days"
std::string GetRemainTimeStr24(double nTotalSeconds);             // "2 days", below one "23:05:03"
std::string GetLastTimeStr(std::int32_t nTotalSeconds);           // "5 minutes ago"
std::string GetMidnightRemainTime();                              // until the region's midnight
std::string GetSpectialDungeonMidnightRemainTime();               // uncalled
}  // namespace UtilFunction
