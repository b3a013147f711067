#include "core/Upward.h"
#include "platform/VPPlugController.h"

// What the log asks of the platform.
namespace {
const bool isLogServed = [] {
  Upward().SendLogRecord = [](const std::string& type, const std::string& json) {
    VPPlugController::Instance()->SendELK(type, json);
  };
  return true;
}();
}  // namespace
