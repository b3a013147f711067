/*
 * Holds the one instance of values that outlast the screens, and turns a time of day into ticks.
 * The core's RememberScreen call is hooked up during static initialisation and reaches _SceneName
 * through Instance(), which builds the object on first use.
 */
#include "net/session/UICommonLogic.h"

#include "core/Upward.h"
#include "core/log/Log.h"
#include "engine/base/Format.h"
#include "engine/device/Device.h"
#include "ui/stack/RvSceneManager.h"

namespace {
const bool isScreenRemembered = [] {
  Upward().RememberScreen = [](const std::string& scene) { UICommonLogic::Instance()._SceneName = scene; };
  return true;
}();
}  // namespace

UICommonLogic& UICommonLogic::Instance() {
  static UICommonLogic _instance;
  return _instance;
}

/// It alone logs a guest in, so the log doesn't get it.
std::string UICommonLogic::GetNewDeviceId() {
  UtilFunction::Log("GetDeviceId : new deviceId");
  return Device::Id();
}

// "01:30" with 2 days is (2 * 24 + 1) * 60 + 30 = 2970 minutes, or 1'782'000'000'000 ticks. Just
// the first five characters count, so "01:30:59" gives the same.
std::int64_t UICommonLogic::GetTicksFromData(std::string_view startTimeStr, std::int32_t day) {
  constexpr std::int64_t minute = 600'000'000;
  std::int32_t hours = 0, minutes = 0;
  if (startTimeStr.size() < 5 || !ParseInt(startTimeStr.substr(0, 2), hours) ||
      !ParseInt(startTimeStr.substr(3, 2), minutes))
    throw std::invalid_argument("no time of day: " + std::string(startTimeStr));
  return ((day * std::int64_t{24} + hours) * 60 + minutes) * minute;
}

void UICommonLogic::processInterstitialAd(const std::string& sceneName) {
  if (RvSceneManager* screens = RvSceneManager::Instance()) screens->Screen(sceneName);
}
