#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/DateTime.h"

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

/// The game's clock and calendar. Rules run on the server's time, never on the device's zone; days, weeks (from Monday)
/// and months begin at midnight of the region. Moments are Unix seconds, durations are seconds.
namespace UtilFunction {
// --- Now
std::int32_t GetNowGmTimeSecond();
DateTime GetNowGmTime();  // in UTC
/// The region's wall clock: GetNowGmTimeAddHour(0, GetResionOffSetTime()).
DateTime GetNowGmTimeAddHour(std::int32_t nAddDay, std::int32_t AddHour);
std::int32_t GetResionOffSetTime();  // hours from UTC
std::int32_t GetResionSeasonInitOffSetTime();
std::int32_t GetNowTimeSecond();                           // the device's wall clock, uncorrected
DateTime GetTimeZoneOffsetNowTime(double TimeZoneOffset);  // of a zone so many seconds east of UTC

// --- Conversions
DateTime GetUnixTimeStampToDateTime(double unixTimeStamp, bool isLocalTime);
DateTime UnixTimeStampToDateTime(std::int64_t unixTimeStamp);
std::int32_t GetDateTimeToUnixTimeStamp(const DateTime& dt);
DateTime GetConvertGmTimeSecondLocalDataTime(std::int32_t GmTimeSecond);  // as the player's clock shows it

// --- Resets
std::int32_t GetDailyInitTime();
std::int32_t GetDailyInitTime(std::int32_t ts);  // the first one after ts
std::int32_t GetWeeklyInitTime();
std::int32_t GetWeeklyInitTime(std::int32_t ts);
std::int32_t GetMonthlyInitTime();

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
SeasonEnd GetThrowEventEndSeasonTime();
std::int32_t GetThrowEventWeekRewardCalcurateTime();
std::int32_t checkThrowEventRewardCalulate();
bool checkThrowEventCalculate();
std::int32_t GetEventDravelPassWeekNum();  // from 1; 0 without a pass
struct TournamentMatch {
  std::int32_t order = 0, nNextDate = 0;
};
TournamentMatch GetEventTournamentMatchOrder();
std::int32_t GetWeekNumber(int year, int month, int day);  // from Sunday; the first holds 1 January
std::int32_t GetSpecialDungeonDay();                       // day of the week in the region, 0 is Sunday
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
std::string GetSpectialDungeonMidnightRemainTime();

// --- Public time servers: a clock that the player can't set back
/// In the device's zone. Blocks up to three seconds for each server that is silent; without any it is the device's
/// time.
DateTime GetNetworkTime();
/// "host" or "host:port", in the order they are asked. Empty: those of the deployment.
std::vector<std::string> NetworkTimeServers();
void SetNetworkTimeServers(std::vector<std::string> servers);
/// UTC milliseconds; none: `error` says why. Blocks; from any thread.
std::optional<std::int64_t> AskTimeServer(const std::string& server, std::string* error = nullptr);

// --- An offset between device and server that only reports use; the game's own is nDiffGameServerTime
std::int32_t Set_ServerTime(const DateTime& dtServerTime);  // seconds by which the device is ahead
std::int32_t Get_ServerTimeDiff();
DateTime ConvertTime_LocalToServer(DateTime dtLocalTime);
DateTime ConvertTime_ServerToLocal(DateTime dtServerTime);
std::uint32_t SwapEndianness(std::uint64_t x);  // of the low 32 bits
}  // namespace UtilFunction
