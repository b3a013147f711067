#pragma once

#include <cstdint>
#include <functional>
#include <string>

/// What the lobby asks of the families of requests. Each call stands for one of theirs; until that is there it answers
/// as if there was nothing to do, or opens the screen that its answer would open.
struct LobbyRequestCalls {
  // --- Ways to other screens
  std::function<void(std::int32_t nReqeustAPList)> SendMailList;
  std::function<void(std::int32_t shopType)> Open_ShopList;
  std::function<bool(bool isForce)> SendPacket_MyGuildInfo = [](bool) { return false; };  // true: it has left
  std::function<bool()> SendPacket_CheckRequestAutoResetMissionRefresh = [] { return false; };
  /// Follows the link of a banner: a web address, or the name of a screen and its argument.
  std::function<void(const std::string& target, std::int32_t value)> MoveShortcut;

  // --- Offers and events
  std::function<bool()> CheckPackage_MonthleyPackage = [] { return false; };
  /// Whether something waits on the page of an event or among the options, by the badge that tells it (20, 18 to 58).
  std::function<bool(std::int32_t badge)> CheckEvent = [](std::int32_t) { return false; };

  LobbyRequestCalls();
};
LobbyRequestCalls& LobbyRequests();
