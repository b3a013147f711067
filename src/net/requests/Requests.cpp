/*
 * Holds the shared steps of all request families: judging how long ago something was asked,
 * reading the start of an answer, registering handlers and passing events on to the hub.
 */
#include "net/requests/Requests.h"

#include <utility>

bool Net::IsRecent(std::int32_t lastTime, std::int32_t seconds) {
  // Added in 64 bits, so that a late time plus a long span can't overflow. The limit itself is
  // still recent: asked at 100 with 60 seconds, 160 is recent and 161 is not.
  return std::int64_t{lastTime} + seconds >= UtilFunction::GetNowGmTimeSecond();
}

// --- Reading answers

std::int32_t Net::ReadResult(InPacket& iPacket, std::function<void()> closed) {
  const std::int32_t result = iPacket.Decode4();
  // `closed` is used only for a refusal; with result 0 it is dropped uncalled.
  if (result != 0) Dialogs::ShowMessage(result, std::move(closed));
  return result;
}

std::int32_t Net::ReadResultToast(InPacket& iPacket) {
  const std::int32_t result = iPacket.Decode4();
  if (result != 0) Dialogs::ShowToast(result);
  return result;
}

std::vector<std::int32_t> Net::ReadNumbers(InPacket& iPacket) {
  std::vector<std::int32_t> numbers;
  iPacket(numbers);
  return numbers;
}

void Net::AddPacketHandlers(std::initializer_list<PacketHandler> handlers) {
  for (const PacketHandler& entry : handlers) AddPacketHandler(entry.packetType, entry.handler);
}

// --- Telling

void Net::Answered(PacketProtocol::EINTERCLIENT answer, std::int32_t result, const Value::List& listParams) {
  if (UtilEventManager* hub = UtilEventManager::Instance()) hub->hitCheckPacketResponse(answer, result, listParams);
}

void Net::Raise(void (UtilEventManager::*event)(std::int32_t, UtilEventManager::ListParams), std::int32_t id,
                const Value::List& listParams) {
  if (UtilEventManager* hub = UtilEventManager::Instance()) (hub->*event)(id, listParams);
}
