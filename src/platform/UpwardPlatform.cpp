#include "core/Upward.h"
#include "platform/VPPlugController.h"

// What the lower rooms ask of the platform.
namespace {
const bool filled = [] {
  UpwardCalls& calls = Upward();
  calls.SendLogRecord = [](const std::string& type, const std::string& json) {
    VPPlugController::Instance()->SendELK(type, json);
  };
  calls.RegisterAlarm = [](std::int32_t id, std::int64_t milliseconds, const std::string& json) {
    VPPlugController::Instance()->RegisterAlarm(id, milliseconds, json);
  };
  calls.CancelAlarm = [](std::int32_t id) { VPPlugController::Instance()->CancelAlarm(id); };
  calls.SetPushAllow = [](bool allow) { VPPlugController::Instance()->SetPushAllow(allow); };
  calls.SetLocalPushAllow = [](bool allow) { VPPlugController::Instance()->SetLocalPushAllow(allow); };
  calls.OpenCustomerCenter = [](const std::string& language) {
    VPPlugController::Instance()->OpenCustomerCenter(language, "b");
  };
  return true;
}();
}  // namespace
