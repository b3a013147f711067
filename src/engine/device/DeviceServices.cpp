/*
 * Carries SDK answers from any thread over to the main thread, and holds the one table of services
 * that all callers share.
 */
#include "engine/device/DeviceServices.h"

#include "engine/base/Log.h"
#include "engine/device/DesktopServices.h"
#include "engine/objects/App.h"
#include "engine/objects/Object.h"

void SendToObject(std::string object, std::string operation, std::string text) {
  App::OnMainThread([object = std::move(object), operation = std::move(operation), text = std::move(text)] {
    // Looked up only when the message arrives, as the object may come or go in between.
    if (Object* target = FindObject(object))
      target->Send(operation, text);
    else
      Log::Warning("a message for " + object + "." + operation + ", which is not there");
  });
}

DeviceServices& Services() {
  static DeviceServices services = DesktopStandIns();
  return services;
}
