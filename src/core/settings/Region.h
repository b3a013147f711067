#pragma once

#include <cstdint>
#include <string>

/// The region played in ("kr", "jp" or "tw"), and the servers that belong to it. All of it outlives a restart.
namespace UtilFunction {
/// Settled at the first reading and kept. Empty when the player still has to be asked.
std::string Region_Server();
/// Another region means other servers, other tables and a restart.
void SetRegion_Server(const std::string& code);
extern bool isRegion_SelectServer;  // the player may choose

std::string Region_CountryCode();  // where the device is, as the platform says
void SetRegion_CountryCode(const std::string& code);

/// Where the region's bundles are downloaded from.
std::string Region_BundlesBaseUrlDown();
void SetRegion_BundlesBaseUrlDown(const std::string& address);
void SetBundlesBaseUrlDown(const std::string& address);  // of all regions, whichever the player chooses
extern bool IsRegion_VoicePack;                          // its own voices are in use
extern bool IsRegion_AssetBundle;                        // its download has finished in this run

/// The server environment: "Live" or "QA".
std::string ServerType();
void SetServerType(const std::string& type);

struct stServerUrl {
  std::string server_Desc;
  std::string serverIp_Dev;
  std::int32_t serverPort_Dev = 0;
  std::string chatserverIp_Dev;
  std::int32_t chatserverPort_Dev = 0;
  std::string upgradeUrl_Android;
  std::string upgradeUrl_iOS;
};
/// The servers of region and environment, chosen at the first call after either has changed. The debug configuration
/// and the stand-ins write their addresses into it.
stServerUrl& getSelectServerUrl();
inline stServerUrl& GetDebugGameServerUrl() { return getSelectServerUrl(); }
std::int32_t GetDebugGameServerNo();  // -1: not chosen yet
void SetInitServer();                 // the next call chooses again
extern bool isEdit_LocalServer;       // the servers of this machine, whatever the region
/// The store page with the newest version.
std::string Region_UpgradeUrl();
void SetRegion_UpgradeUrl(const std::string& address);

/// Tests: as at the start of the process.
void ForgetRegion();
}  // namespace UtilFunction
