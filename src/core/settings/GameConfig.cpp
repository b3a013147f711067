/*
 * Searches the data folder and its two parents for GameConfig.ini and applies the product's
 * section of the first copy it can read. Missing or empty entries leave the defaults standing.
 * Server addresses are written into the local entry of the server list that Region keeps, so
 * ForgetRegion() undoes them.
 */
#include "core/settings/GameConfig.h"

#include <optional>

#include "core/log/Log.h"
#include "core/settings/IniText.h"
#include "core/settings/Region.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"

namespace UtilFunction {
std::int32_t StepGameConfig = 0;
std::int8_t DebugServerStatus = 0;
std::string DebugLoginID, DebugBundleBase;
float shakeAcceleration = 3;
}  // namespace UtilFunction

namespace {
/// 0 for everything that is no such number.
template <class Small>
Small SmallNumber(const std::string& text) {
  std::int32_t value = 0;
  ParseInt(text, value);
  // The round trip through the small type shows whether the number fits: for std::uint8_t, 13
  // stays 13, while 300 would become 44 and so gives 0.
  return static_cast<Small>(value) == value ? static_cast<Small>(value) : Small(0);
}

/// The address goes into the servers of this machine, which are then chosen whatever the region: those of the region
/// are chosen anew at each start.
void ReadServer(const IniText& ini, const std::string& section, const std::string& name,
                std::string UtilFunction::stServerUrl::* address, std::int32_t UtilFunction::stServerUrl::* port) {
  const std::string given = ini.Get(section, name + "Ip");
  if (given.empty()) return;
  UtilFunction::isEdit_LocalServer = true;
  // The flag alone has no effect on a server already chosen. Dropping that choice makes the next
  // line pick entry 0; otherwise the address could overwrite a region's entry.
  UtilFunction::SetInitServer();
  UtilFunction::stServerUrl& server = UtilFunction::GetDebugGameServerUrl();
  server.*address = given;
  std::int32_t givenPort = 0;
  // Without a positive port the one in the local entry stays, at first 27001 for the game and
  // 26001 for the chat.
  if (ParseInt(ini.Get(section, name + "Port"), givenPort) && givenPort > 0) server.*port = givenPort;
}

void Apply(const IniText& ini, const std::string& section) {
  using namespace UtilFunction;
  if (const std::string code = ini.Get(section, "DebugCode"); !code.empty())
    SetUserDebugCode(SmallNumber<std::uint8_t>(code));
  if (const std::string status = ini.Get(section, "DebugServerStatus"); !status.empty())
    DebugServerStatus = SmallNumber<std::int8_t>(status);
  float shake = 0;
  if (ParseFloat(ini.Get(section, "DebugShakeAcceleration"), shake) && shake > 0) shakeAcceleration = shake;
  if (const std::string id = ini.Get(section, "DebugLoginID"); !id.empty()) DebugLoginID = id;
  if (const std::string base = ini.Get(section, "DebugBundleBase"); !base.empty()) DebugBundleBase = base;
  ReadServer(ini, section, "DebugGameServer", &stServerUrl::serverIp_Dev, &stServerUrl::serverPort_Dev);
  ReadServer(ini, section, "DebugChatServer", &stServerUrl::chatserverIp_Dev, &stServerUrl::chatserverPort_Dev);
}
}  // namespace

void UtilFunction::ReadGameConfig() {
  const std::string& section = Device::ProductName();
  std::string folder, code;
  StepGameConfig = 9;
  for (int level = 0; level < 3; ++level) {
    // Level 0 is the data folder, level 2 ends in "/../..". The log below shows the last folder
    // tried, even when no file was found.
    folder = level == 0 ? Files::Home() : folder + "/..";
    const std::string path = folder + "/GameConfig.ini";
    if (!Files::Exists(path)) continue;
    const std::optional<std::string> text = Files::Read(path);
    if (!text) {
      Log::Warning(
          Format("*** Warning, name=UtilFunction, ReadGameConfig(), n1={0}, exception=can't read {1}", level, path));
      continue;
    }
    const IniText ini(*text);
    Apply(ini, section);
    // Find() tells a missing key, logged as "null", from one with an empty value; Get() gives
    // empty text for both.
    const std::string* given = ini.Find(section, "DebugCode");
    code = given ? *given : "null";
    StepGameConfig = level + 1;
    break;
  }
  Log(
      Format(" ---> DebugLoadTime, name=UtilFunction, ReadGameConfig(), nOpenStep={0}, sectionName={1}, "
             "Screen( {2}, {3} )\n, DebugCode={4}, UserDebugCode={5}{6}\n, DirectoryName={7}",
             StepGameConfig, section, Device::ScreenWidth(), Device::ScreenHeight(), code, UserDebugCode(),
             DebugLoginID.empty() ? "" : ", DebugLoginID=" + DebugLoginID, folder));
}
