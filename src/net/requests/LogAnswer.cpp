/*
 * Writes one debug line with the screen, the packet's name and the result, and formats nothing
 * while the debug log is off.
 */
#include "net/requests/LogAnswer.h"

#include "core/log/Log.h"
#include "engine/base/Format.h"

void Net::LogAnswer(const Component* screen, PacketProtocol::EINTERCLIENT packet, std::int32_t nResult) {
  if (UtilFunction::IsDebugLog)
    UtilFunction::Log(Format("HandleEventManagerCheckPacketResponse , name={0}, packet={1}, nResult={2}",
                             UtilFunction::LogComponentName(screen), PacketProtocol::NameOf(packet), nResult));
}
