#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "core/time/DateTime.h"
#include "engine/objects/Component.h"

/// Where the servers are, and whether they are open: the first file that the game fetches, "gameserver_android.txt".
/// From it come the addresses of bundles, game server and chat server.
class KxGameServer_Info : public Component {
 public:
  /// The servers for a build. What is not given, -1 or empty, changes nothing.
  struct ServerAddress {
    std::int32_t buildCount = -1, serverStatus = -1, checkAvailable = -1, checkDebugCode = -1, noticeTime = -1,
                 iosVersionCRC = -1;
    std::string upgradeUrl, bundlesBaseUrl, bundlesType, assetVersion, gameServerIp, chatServerIp;
    std::int32_t gameServerPort = -1, chatServerPort = -1;
    void Describe(Fields& f);
  };
  struct GameServerDataStatus {
    std::int32_t minVersion = 0, maxVersion = 0;  // builds that may play
    std::int32_t serverStatus = 0;                // 0 open, 1 maintenance, 9 notice, above 9 notice with the window
    std::string checkVersion;                     // of the upgrade notice
    std::string checktimeFrom, checktimeTo;       // of the maintenance
    std::string noticeString;                     // a message's key, or a text
    std::int32_t checkAvailable = 0, checkDebugCode = 0;
    std::int32_t noticeTime = 0;  // seconds before the maintenance from which it is announced
    std::int32_t iosVersionCRC = 0;
    std::string urlAppCafe, urlAppStore;
    std::int32_t checkRecordStep = 0, checkRecordDelayTime = 0, checkRecordDelaySpeed = 0, checkRecordDelayTryCount = 0,
                 checkWebRequestTimeout = 0;
    std::string logmsg_From, logmsg_To, logmsg_Server, logmsg_ID, logmsg_PW;
    std::vector<ServerAddress> listServer_QA, listServer_Live;
    void Describe(Fields& f);
  };

  using GameServerFinisehdDelegate = std::function<void(std::int8_t retCode)>;
  using GameServerErrorDelegate = std::function<void(const std::string& error)>;
  /// Ends in one of the two calls, or in a notice that takes over.
  void CheckGameServer(GameServerFinisehdDelegate finished, GameServerErrorDelegate error);

  /// Tells the player that the servers are closed, and returns the status; 0: the game may go on. The boot scene fills
  /// it.
  static inline std::function<std::int8_t(std::int8_t serverStatus, const DateTime& checktimeFrom,
                                          const DateTime& checktimeTo, const GameServerFinisehdDelegate& finished,
                                          const GameServerDataStatus& dataStatus)>
      OpenPopup_CheckServer = [](std::int8_t serverStatus, const DateTime&, const DateTime&,
                                 const GameServerFinisehdDelegate&,
                                 const GameServerDataStatus&) { return serverStatus; };
  /// The notice that ends the start.
  static inline std::function<void(const std::string& reason)> OpenPopup_Upgrade = [](const std::string&) {};

 private:
  static Routine Check(GameServerFinisehdDelegate finished, GameServerErrorDelegate error);
};
