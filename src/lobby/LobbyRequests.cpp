/*
 * Fills the lobby's table of calls with defaults that open screens, and hands out the one shared
 * table.
 */
#include "lobby/LobbyRequests.h"

#include "core/RvSceneManager.h"
#include "engine/Device.h"

namespace {
void AddScreen(const std::string& name, Value data = {}) {
  if (RvSceneManager* stack = RvSceneManager::Instance()) stack->AddScreen(name, std::move(data));
}
}  // namespace

LobbyRequestCalls::LobbyRequestCalls() {
  SendMailList = [](std::int32_t) { AddScreen("KxGameScreen_Mail"); };
  Open_ShopList = [](std::int32_t shopType) { AddScreen("KxGameScreen_Shop", Value::List{shopType, false}); };
  MoveShortcut = [](const std::string& target, std::int32_t value) {
    // Web addresses are picked out first; of the rest, the prefix decides between popup and
    // screen.
    if (target.starts_with("http")) {
      Device::OpenBrowser(target);
    } else if (RvSceneManager* stack = RvSceneManager::Instance()) {
      if (target.starts_with("KxGamePopup"))
        stack->PopUp(target, value);
      else
        stack->AddScreen(target, value);
    }
  };
}

LobbyRequestCalls& LobbyRequests() {
  // Made on first use and returned by reference, so a call replaced here is replaced for everyone.
  static LobbyRequestCalls calls;
  return calls;
}
