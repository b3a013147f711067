#include "net/requests/Requests.h"

#include <utility>

#include "core/RvSceneManager.h"
#include "core/Upward.h"

bool Net::IsRecent(std::int32_t lastTime, std::int32_t seconds) {
  return std::int64_t{lastTime} + seconds >= UtilFunction::GetNowGmTimeSecond();
}

// --- Reading answers

std::int32_t Net::ReadResult(InPacket& iPacket, std::function<void()> closed) {
  const std::int32_t result = iPacket.Decode4();
  if (result != 0) ShowMessage(result, std::move(closed));
  return result;
}

std::int32_t Net::ReadResultToast(InPacket& iPacket) {
  const std::int32_t result = iPacket.Decode4();
  if (result != 0) ShowToast(result);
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

void Net::ShowMessage(std::int32_t message, std::function<void()> closed) {
  Upward().ShowMessage(ResManagerMessage::GetMsg(message), std::move(closed));
}
void Net::ShowToast(const std::string& text) {
  constexpr float seconds = 2;
  Upward().ShowToast(seconds, text);
}

namespace {
/// False: there is no stack, and both have run.
bool HasStack(const Net::Then& opened = {}, const Net::Then& closed = {}) {
  if (RvSceneManager::Instance()) return true;
  if (opened) opened();
  if (closed) closed();
  return false;
}
RvCallBackDelegate Callback(Net::Then then) {
  if (!then) return {};
  return [then = std::move(then)](RvController*) { then(); };
}
}  // namespace

void Net::PopUp(const std::string& sceneName, Value data, Then opened, Then closed) {
  if (HasStack(opened, closed))
    RvSceneManager::Instance()->PopUp(sceneName, std::move(data), Callback(std::move(opened)),
                                      Callback(std::move(closed)));
}
void Net::CheckPopUp(const std::string& sceneName, Value data, Then opened, Then closed) {
  if (HasStack(opened, closed))
    RvSceneManager::Instance()->CheckPopUp(sceneName, std::move(data), Callback(std::move(opened)),
                                           Callback(std::move(closed)));
}
void Net::Screen(const std::string& sceneName, Value data) {
  if (HasStack()) RvSceneManager::Instance()->Screen(sceneName, std::move(data));
}
void Net::AddScreen(const std::string& sceneName, Value data, Then closed) {
  if (HasStack({}, closed))
    RvSceneManager::Instance()->AddScreen(sceneName, std::move(data), false, {}, Callback(std::move(closed)));
}
void Net::CheckAddScreen(const std::string& sceneName, Value data) {
  if (HasStack()) RvSceneManager::Instance()->CheckAddScreen(sceneName, std::move(data));
}
void Net::CheckSceneClose(const std::string& sceneName, bool imme) {
  if (HasStack()) RvSceneManager::Instance()->CheckSceneClose(sceneName, imme);
}
void Net::CloseAllPopUp() {
  if (HasStack()) RvSceneManager::Instance()->CloseAllPopUp();
}
bool Net::IsSceneActive(const std::string& sceneName) {
  const RvSceneManager* stack = RvSceneManager::Instance();
  return stack && stack->IsSceneActive(sceneName);
}
