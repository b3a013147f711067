/*
 * Formats what screens hear from events, server answers and taps into single debug log lines.
 * LogHubEvent prints the name of the screen's object, while the other two print the component's
 * name.
 */
#include "items/common/EventLog.h"

#include "core/log/Log.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Component.h"
#include "engine/objects/Object.h"
#include "net/wire/PacketProtocol.h"

using UtilFunction::Log;
using UtilFunction::LogComponentName;

// Reads through screen and its object unchecked, so both must be set.
void LogHubEvent(const Component* screen, std::string_view event, std::int32_t id) {
  Log(Format("{0}. , name={1}, ID is: {2}", event, screen->object->Name(), id));
}

void LogHubAnswer(const Component* screen, UtilEventManager::Packet packet, std::int32_t nResult) {
  Log(Format("HandleEventManagerCheckPacketResponse , name={0}, packet={1}, nResult={2}", LogComponentName(screen),
             PacketProtocol::NameOf(packet), nResult));
}

void LogTappedEntry(const Component* screen, std::int32_t slotSeqNo) {
  Log(Format("{0}::CallbackClickItem() index={1}", LogComponentName(screen), slotSeqNo));
}
