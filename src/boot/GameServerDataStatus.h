#pragma once

#include <cstdint>
#include <string>
#include <vector>

/// What the server list of a region says: who may play, notices, and where the servers are. -1 and empty texts of an
/// address: not told.
struct GameServerDataStatus {
  struct ServerAddress {
    std::int32_t buildCount = -1;  // the build that it is meant for
    std::int32_t serverStatus = -1, checkAvailable = -1, checkDebugCode = -1, noticeTime = -1, iosVersionCRC = -1;
    std::string upgradeUrl, bundlesBaseUrl, bundlesType, assetVersion;
    std::string gameServerIp, chatServerIp;
    std::int32_t gameServerPort = -1, chatServerPort = -1;
  };

  std::int32_t minVersion = 0, maxVersion = 0;  // builds that may play
  std::int32_t serverStatus = 0;                // 0 open, 1 maintenance, 9 a notice, above 9 one with its times
  std::string checkVersion;                     // the version to get from the store
  std::string checktimeFrom, checktimeTo;       // of the maintenance
  std::string noticeString;                     // key of a message; above status 9 its text, with {0} and {1}
  std::int32_t noticeTime = 0;                  // seconds before the maintenance at which it is told
  std::int32_t checkAvailable = 0, checkDebugCode = 0, iosVersionCRC = 0;
  std::string urlAppCafe, urlAppStore;
  std::int32_t checkRecordStep = 0, checkRecordDelayTime = 0, checkRecordDelaySpeed = 0, checkRecordDelayTryCount = 0,
               checkWebRequestTimeout = 0;
  std::string logmsg_From, logmsg_To, logmsg_Server, logmsg_ID, logmsg_PW;  // enciphered
  std::vector<ServerAddress> listServer_QA, listServer_Live;
};
