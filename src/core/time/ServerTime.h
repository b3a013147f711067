#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/time/DateTime.h"

inline constexpr std::int32_t secondsPerDay = 86400;

/// The game's clock. Rules run on the server's time, never on the device's zone; days, weeks (from Monday)
/// and months begin at midnight of the region. Moments are Unix seconds, durations are seconds.
namespace UtilFunction {
// --- Now
std::int32_t GetNowGmTimeSecond();
DateTime GetNowGmTime();  // in UTC
DateTime RegionNow();     // the region's wall clock
DateTime GetNowGmTimeAddHour(std::int32_t nAddDay, std::int32_t AddHour);
std::int32_t GetResionOffSetTime();  // hours from UTC
std::int32_t GetResionSeasonInitOffSetTime();
std::int32_t GetNowTimeSecond();                           // the device's wall clock, uncorrected
DateTime GetTimeZoneOffsetNowTime(double TimeZoneOffset);  // of a zone so many seconds east of UTC

// --- Conversions
DateTime GetUnixTimeStampToDateTime(double unixTimeStamp, bool isLocalTime);
DateTime UnixTimeStampToDateTime(std::int64_t unixTimeStamp);
std::int32_t GetDateTimeToUnixTimeStamp(const DateTime& dt);              // uncalled
DateTime GetConvertGmTimeSecondLocalDataTime(std::int32_t GmTimeSecond);  // as the player's clock shows it

// --- Resets
std::int32_t GetDailyInitTime();
std::int32_t GetDailyInitTime(std::int32_t ts);  // the first one after ts
std::int32_t GetWeeklyInitTime();
std::int32_t GetWeeklyInitTime(std::int32_t ts);
std::int32_t GetMonthlyInitTime();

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
