/*
 * Gets the time from public time servers and keeps a separate offset between device and server.
 * GetNetworkTime takes its list from NetworkTimeServers, tries each entry through AskTimeServer
 * until one answers, and otherwise falls back on the device's clock. Set_ServerTime stores the
 * offset that the two ConvertTime functions apply in opposite directions; until it is called they
 * shift by nothing.
 */
#include <cstdlib>
#include <stdexcept>

#include "core/log/ErrorReport.h"
#include "core/log/Log.h"
#include "core/settings/Deployment.h"
#include "core/time/NTPClient.h"
#include "core/time/ServerTime.h"
#include "engine/base/Clock.h"

namespace {
// While this is empty the deployment's list applies, so setting an empty list restores it.
// AskTimeServer uses neither this nor the offset below.
std::vector<std::string> chosenServers;
std::int64_t Server_TimeDiff = 0;  // device minus server

DateTime DeviceTime() {
  const std::int64_t now = Clock::UtcSeconds();
  return UtilFunction::GetUnixTimeStampToDateTime(static_cast<double>(now), true);
}
/// No date reads as yesterday's midnight.
DateTime OrYesterday(const DateTime& time) {
  return time == DateTime::None() ? DeviceTime().Midnight().Plus(-86400) : time;
}
}  // namespace

std::vector<std::string> UtilFunction::NetworkTimeServers() {
  if (!chosenServers.empty()) return chosenServers;
  std::vector<std::string> servers;
  const std::string ofDeployment = DeploymentValue("Time", "Servers");
  // Empty pieces are skipped, so doubled spaces in the value don't produce nameless servers.
  for (const std::string_view server : Split(ofDeployment, ' '))
    if (!server.empty()) servers.emplace_back(server);
  return servers;
}
void UtilFunction::SetNetworkTimeServers(std::vector<std::string> servers) { chosenServers = std::move(servers); }

std::optional<std::int64_t> UtilFunction::AskTimeServer(const std::string& server, std::string* error) {
  // Failures that Connect reports as runtime_error become an empty result, so that the caller can
  // go on to the next server.
  try {
    Morvel::NTPClient client(server, Udp::Address::Last);
    client.Connect(false);
    // A server may answer correctly and still say that its clock isn't set: leap indicator 3,
    // stratum 0 or a stratum of 16 and more. Such a reply passes Connect, so it is turned down
    // here.
    const bool isRefusal = client.LeapIndicator() == Morvel::_LeapIndicator::Alarm ||
                           client.Stratum() == Morvel::_Stratum::Unspecified ||
                           client.Stratum() == Morvel::_Stratum::Reserved;
    // Under 1000 the seconds field is 0, which UtcMilliseconds would take for a date in 2036.
    if (!isRefusal && client.GetMilliSeconds(Morvel::NTPClient::offTransmitTimestamp) >= 1000)
      return client.UtcMilliseconds();
    if (error) *error = "the reply tells no time";
  } catch (const std::runtime_error& fault) {
    if (error) *error = fault.what();
  }
  return std::nullopt;
}

DateTime UtilFunction::GetNetworkTime() {
  if (IsDebugTime) Log(" ---> DebugLoadTime , name=UtilFunction::GetNetworkTime() #1");
  const std::vector<std::string> servers = NetworkTimeServers();
  // The first answer wins, so a silent server early in the list delays those after it.
  for (std::size_t i = 0; i < servers.size(); ++i) {
    const double start = Clock::Stopwatch();
    std::string fault;
    if (const std::optional<std::int64_t> utc = AskTimeServer(servers[i], &fault)) {
      const std::int64_t seconds = *utc / 1000;
      if (IsDebugTime)
        Log(Format(" ---> DebugLoadTime , name=UtilFunction::GetNetworkTime() #9, networkDateTime={0}",
                   DateTime(seconds)));
      return GetUnixTimeStampToDateTime(static_cast<double>(seconds), true);
    }
    const float passed = static_cast<float>(Clock::Stopwatch() - start);
    const std::string warning =
        Format("*** Warning GetNetworkTime(), n1={0}, ntpServer={1}, nDeltaTime={2}, Length={3}, {4}", i, servers[i],
               passed, servers.size(), fault);
    LogWarning(warning);
    // The step number tells the servers apart: -961 for the first, -962 for the second.
    RecordLoadingStep({.step = -961 - static_cast<std::int32_t>(i),
                       .seconds = passed,
                       .isDownload = true,
                       .fileName = servers[i],
                       .pauseCount = nPauseCount,
                       .error = warning});
  }
  // Reached with an empty list too. The result doesn't show that it came from the device.
  return DeviceTime();
}

std::int32_t UtilFunction::Set_ServerTime(const DateTime& dtServerTime) {
  const DateTime now = DeviceTime();
  // Compares the seconds as shown, and the device's are in its own zone. A server time given in
  // UTC would add the zone to the difference: 32400 for a device nine hours east.
  Server_TimeDiff = now.seconds - dtServerTime.seconds;
  if (IsDebugLog) {
    const std::string line = Format(
        "***** Set_ServerTime() , Server_TimeDiff={0}, dtCurTime={1:yyyy-MM-ddTHH:mm:sszzz}, "
        "servertime={2:yyyy-MM-ddTHH:mm:sszzz}, TimeZone={3}",
        Server_TimeDiff, now, dtServerTime, Clock::ZoneName());
    // An hour or more in either direction is logged as a warning.
    if (std::abs(Server_TimeDiff) < 3600)
      Log(line);
    else
      LogWarning("*** Warning " + line);
  }
  return Get_ServerTimeDiff();
}
std::int32_t UtilFunction::Get_ServerTimeDiff() { return static_cast<std::int32_t>(Server_TimeDiff); }
DateTime UtilFunction::ConvertTime_LocalToServer(DateTime dtLocalTime) {
  // With the device 10 seconds ahead the difference is 10, and 12:00:10 here becomes 12:00:00 on
  // the server.
  return OrYesterday(dtLocalTime).Plus(-Server_TimeDiff);
}
DateTime UtilFunction::ConvertTime_ServerToLocal(DateTime dtServerTime) {
  return OrYesterday(dtServerTime).Plus(Server_TimeDiff);
}
// The cast drops the upper half first; 0x11223344 becomes 0x44332211.
std::uint32_t UtilFunction::SwapEndianness(std::uint64_t x) { return __builtin_bswap32(static_cast<std::uint32_t>(x)); }
