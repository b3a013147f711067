/*
 * Settles the region once and derives servers and download addresses from it. The first
 * Region_Server() weighs the saved region, the build's own and a guess from language and country;
 * SetRegion_Server() then stores the result and drops the server choice, so that
 * getSelectServerUrl() picks again. They share one State in memory, of which only region and
 * country code go into the preferences; changed addresses last until ForgetRegion() or the end of
 * the process.
 */
#include "core/settings/Region.h"

#include <array>
#include <optional>

#include "core/Upward.h"
#include "core/log/Log.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/RegionChoice.h"
#include "core/settings/UserPrefs.h"
#include "core/settings/UserVersion.h"
#include "engine/base/Format.h"
#include "engine/device/Device.h"

using namespace GameUserData;

namespace UtilFunction {
bool isRegion_SelectServer = false, isEdit_LocalServer = false, IsRegion_VoicePack = false,
     IsRegion_AssetBundle = false;
}  // namespace UtilFunction

namespace {
constexpr const char* regionKey = "Setting_ResionServer_1";
constexpr const char* countryKey = "Setting_CountryCode_1";

constexpr const char* linkA = "https://cendral.example/get";
constexpr const char* linkB = "https://global.cendral.example/get";

struct State {
  // An empty region is a settled answer, unlike none: the player has to be asked, and
  // Region_Server() doesn't work it out again.
  std::optional<std::string> Setting_ResionServer, Setting_CountryCode;  // none: not read yet
  std::string serverType;
  std::string bundlesBaseUrlDown_kr = "https://cdn-kr.cendral.example/bundles/";
  std::string bundlesBaseUrlDown_jp = "https://cdn-jp.cendral.example/bundles/";
  std::string bundlesBaseUrlDown_tw = "https://cdn-tw.cendral.example/bundles/";
  int selectServerList = -1;
  /// This machine, then the test and the live servers, each in the order kr, jp, tw.
  std::array<UtilFunction::stServerUrl, 7> listServerUrl = {{
      {"로컬서버", "127.0.0.1", 27001, "127.0.0.1", 26001, linkA, linkA},
      {"한국QA", "qa-kr.cendral.example", 38301, "qa-kr.cendral.example", 38350, linkA, linkA},
      {"일본QA", "qa-game-jp.cendral.example", 38301, "qa-login-jp.cendral.example", 38350, linkB, linkB},
      {"대만QA", "qa-game-tw.cendral.example", 38301, "qa-login-tw.cendral.example", 38350, linkB, linkB},
      {"한국Live", "live-kr.cendral.example", 38301, "live-kr.cendral.example", 38350,
       "https://store.cendral.example/android/kr", "https://store.cendral.example/ios/kr"},
      {"일본Live", "game-jp.cendral.example", 38301, "login-jp.cendral.example", 38350,
       "https://store.cendral.example/android/global", "https://store.cendral.example/ios/global"},
      {"대만Live", "game-tw.cendral.example", 38301, "login-tw.cendral.example", 38350,
       "https://store.cendral.example/android/global", "https://store.cendral.example/ios/global"},
  }};
};
State state;

void TraceRegion(const char* method, const std::string& before, const std::string& now) {
  if (!UtilFunction::IsDebugTime) return;
  UtilFunction::Log(Format(
      " ---> DebugLoadTime, name=UtilFunction::{0}(), before={1}, now={2}, "
      "isRegion_SelectServer={3}, regionServer={4}, Region_CountryCode={5}, systemLanguage={6}, "
      "Setting_Language={7}",
      method, before, now, UtilFunction::isRegion_SelectServer, UserVersion::regionServer,
      UtilFunction::Region_CountryCode(), Device::LanguageName(), PlayerPrefManager::Instance()->Setting_Language()));
}

// A "kr" build takes a saved "tw" only while the player may choose, a "jp" build takes it at any
// time, and a build of another region takes no saved region.
bool IsSavedRegionValid(const std::string& saved) {
  const std::string& ofBuild = UserVersion::regionServer;
  if (ofBuild == "kr") return saved == "kr" || UtilFunction::isRegion_SelectServer;
  if (ofBuild == "jp") return saved == "jp" || saved == "tw" || UtilFunction::isRegion_SelectServer;
  return false;
}

/// What language and country say together; empty when they don't agree.
std::string GuessedRegion() {
  const std::string language = PlayerPrefManager::Instance()->Setting_Language();
  const std::string country = UtilFunction::Region_CountryCode();
  if (language == "ChineseTraditional" && country == "tw") return "tw";
  if (language == "Japanese" && country == "jp") return "jp";
  return {};
}

std::string& BundlesBaseUrl() {
  // An empty or unknown region falls through to the kr address. The result is a reference, so the
  // setter writes into the field that the getter reads.
  const std::string region = UtilFunction::Region_Server();
  return region == "jp"   ? state.bundlesBaseUrlDown_jp
         : region == "tw" ? state.bundlesBaseUrlDown_tw
                          : state.bundlesBaseUrlDown_kr;
}

std::string& UpgradeUrl() {
  UtilFunction::stServerUrl& server = UtilFunction::getSelectServerUrl();
  return Device::ReportedPlatform() == "iOS" ? server.upgradeUrl_iOS : server.upgradeUrl_Android;
}
}  // namespace

std::string UtilFunction::Region_Server() {
  if (state.Setting_ResionServer) return *state.Setting_ResionServer;
  const std::string& ofBuild = UserVersion::regionServer;
  // Comes before the checks below, as both the saved region's validity and the fallback to the
  // build's region depend on this flag.
  if (ofBuild != "kr" && Upward().SystemMessage("System_Server_Select_onoff") == "1") isRegion_SelectServer = true;

  std::string region = UserPrefs::PreGetString(regionKey);
  if (!region.empty() && !IsSavedRegionValid(region)) region.clear();
  if (region.empty() && !isRegion_SelectServer) region = ofBuild;
  // The region is still empty here only when the player may choose. Japanese with country "jp"
  // gives "jp"; Japanese with "us" stays empty.
  if (region.empty() && ofBuild == "jp") region = GuessedRegion();
  SetRegion_Server(region);
  return region;
}

void UtilFunction::SetRegion_Server(const std::string& code) {
  // None equals no string, so the first call gets through even with an empty code.
  if (state.Setting_ResionServer == code) return;
  const bool isChange = state.Setting_ResionServer.has_value();
  const std::string before = state.Setting_ResionServer.value_or("null");
  state.Setting_ResionServer = code;
  state.selectServerList = -1;
  UserPrefs::PreSetString(regionKey, code);
  TraceRegion("Region_Server", before, code);
  // Settling the region for the first time is no change and leaves the tables alone.
  if (isChange) Upward().ForgetTables();
}

void UtilFunction::TryRegion_Server(const std::string& code) {
  SetRegion_Server(code);
  // Only the stored copy goes; the region in memory stays in force, and the next start finds
  // nothing saved.
  UserPrefs::PreDeleteKey(regionKey);
}
// Writes the key directly, since SetRegion_Server() returns early for the region already in force
// and would store nothing.
void UtilFunction::KeepRegion_Server() { UserPrefs::PreSetString(regionKey, Region_Server()); }

std::string UtilFunction::Region_CountryCode() {
  if (!state.Setting_CountryCode) state.Setting_CountryCode = UserPrefs::PreGetString(countryKey);
  return *state.Setting_CountryCode;
}

// A region already settled isn't guessed again, so for the guess the code has to be set before the
// first Region_Server().
void UtilFunction::SetRegion_CountryCode(const std::string& code) {
  state.Setting_CountryCode = code;
  UserPrefs::PreSetString(countryKey, code);
}

std::string UtilFunction::Region_BundlesBaseUrlDown() { return BundlesBaseUrl(); }
void UtilFunction::SetRegion_BundlesBaseUrlDown(const std::string& address) { BundlesBaseUrl() = address; }
void UtilFunction::SetBundlesBaseUrlDown(const std::string& address) {
  state.bundlesBaseUrlDown_kr = state.bundlesBaseUrlDown_jp = state.bundlesBaseUrlDown_tw = address;
}

std::string UtilFunction::ServerType() { return state.serverType.empty() ? "Live" : state.serverType; }
void UtilFunction::SetServerType(const std::string& type) { state.serverType = type; }

UtilFunction::stServerUrl& UtilFunction::getSelectServerUrl() {
  if (state.selectServerList < 0) {
    const std::string region = Region_Server();
    // The test servers of kr, jp and tw are at 1 to 3, the live ones at 4 to 6: "jp" gives 2, and
    // 5 on "Live". An empty region counts as kr.
    int index = region == "jp" ? 2 : region == "tw" ? 3 : 1;
    if (ServerType() == "Live") index += 3;
    if (isEdit_LocalServer) index = 0;
    if (IsDebugTime)
      Log(Format(" ---> DebugLoadTime, name=UtilFunction::getSelectServerUrl(), selectServerList={0}, before=-1, {1}",
                 index, state.listServerUrl[static_cast<std::size_t>(index)].server_Desc));
    state.selectServerList = index;
  }
  return state.listServerUrl[static_cast<std::size_t>(state.selectServerList)];
}
std::int32_t UtilFunction::GetDebugGameServerNo() { return state.selectServerList; }
// Forgets only the index; addresses written into an entry stay there.
void UtilFunction::SetInitServer() { state.selectServerList = -1; }

std::string UtilFunction::Region_UpgradeUrl() { return UpgradeUrl(); }
void UtilFunction::SetRegion_UpgradeUrl(const std::string& address) { UpgradeUrl() = address; }

void UtilFunction::ForgetRegion() {
  // Brings back the built-in addresses. The stored preferences stay, so the next reading begins
  // with them.
  state = {};
  isRegion_SelectServer = isEdit_LocalServer = IsRegion_VoicePack = IsRegion_AssetBundle = false;
}
