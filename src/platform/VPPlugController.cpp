#include "platform/VPPlugController.h"

#include <charconv>
#include <map>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/device/DeviceServices.h"
#include "engine/objects/Fields.h"
#include "platform/VPUtils.h"

REGISTER_COMPONENT(VPPlugController);

namespace {
/// Calls whose answer is still to come, by their key.
std::map<std::string, VPEventHandler, std::less<>> handlerMap;

struct SplitMessage {
  int count;
  std::map<int, std::string> parts;
};
/// Answers of which parts are still to come, by key and method.
std::map<std::string, SplitMessage> splitMsgsMap;

/// The text before the next bar, which is taken off with it; none when there is no bar.
std::optional<std::string_view> TakeField(std::string_view& text) {
  const std::size_t bar = text.find('|');
  if (bar == std::string_view::npos) return {};
  const std::string_view field = text.substr(0, bar);
  text.remove_prefix(bar + 1);
  return field;
}

std::optional<int> Number(std::string_view text) {
  int number = 0;
  const auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (fault != std::errc() || end != text.data() + text.size()) return {};
  return number;
}

void LogParseError(const std::string& source, const char* why) {
  VPUtils::LogError("VPListener parse error. source:" + source + ",e:" + why);
}
}  // namespace

VPPlugController* VPPlugController::Instance() {
  static Ref<VPPlugController> instance;
  if (!instance) {
    Object* object = FindObject(Constants::VELTOPLUS_OBJECT, Search::All);
    if (!object) object = Object::Create(Constants::VELTOPLUS_OBJECT);
    instance = object->GetOrAdd<VPPlugController>();
    object->KeepAcrossLoads();
  }
  static SdkFacade* vpFacade = nullptr;
  if (vpFacade != Services().sdk) {
    vpFacade = Services().sdk;
    vpFacade->Call("initialize", {SdkValue()});  // the phone's activity, which a desktop lacks
  }
  return instance;
}

void VPPlugController::Describe(Fields& f) { CALLS(f, OnEvent, OnEvent2); }

std::string VPPlugController::registerCallback(VPEventHandler callback) {
  if (!callback) return {};
  std::string key = Random::Guid();
  handlerMap[key] = std::move(callback);
  return key;
}

void VPPlugController::invokeCallback(std::string_view method, const std::string& param,
                                      const VPEventHandler& callback) {
  const bool isFailure = method.find("Fail") != std::string_view::npos;
  // The listener may start another call, which replaces the handler.
  const VPEventHandler::OnListener listener = isFailure ? callback.Fail : callback.Success;
  if (listener) listener(param);
}

void VPPlugController::OnEvent(const std::string& msg) {
  std::string_view rest = msg;
  const std::optional<std::string_view> key = TakeField(rest), method = key ? TakeField(rest) : std::nullopt;
  if (!method) return LogParseError(VPUtils::Masked(msg), "a field is missing");
  const std::string param(rest);

  if (const auto waiting = handlerMap.find(*key); waiting != handlerMap.end()) {
    const VPEventHandler callback = std::move(waiting->second);
    handlerMap.erase(waiting);
    return invokeCallback(*method, param, callback);
  }
  VPUtils::LogWarning("Unregistered callback handler: " + std::string(*method));
  if (*key == "main") RouteStanding(*method, param);
}

void VPPlugController::RouteStanding(std::string_view method, const std::string& param) {
  using namespace Constants::Callbacks;
  static const std::map<std::string_view, StandingEvent VPPlugController::*> events = {
      {onViewClose, &VPPlugController::OnViewClose},
      {onViewError, &VPPlugController::OnViewError},
      {onRetryPurchase, &VPPlugController::OnRetryPurchase},
      {onUnfinishPurchaseCount, &VPPlugController::OnUnfinishPurchaseCount},
      {onRetryUnfinishedPurchaseStart, &VPPlugController::OnRetryUnfinishedPurchaseStart},
      {onRetryUnfinishedPurchaseEnd, &VPPlugController::OnRetryUnfinishedPurchaseEnd},
      {onReceiveNotification, &VPPlugController::OnReceiveNotification},
      {onPromotion, &VPPlugController::OnPromotion},
      {onPromotionFail, &VPPlugController::OnPromotionFail},
      {onForceClose, &VPPlugController::OnForceClose},
      {onInspection, &VPPlugController::OnInspection}};
  static const std::map<std::string_view, VPEventHandler Slots::*> slots = {
      {onLogin, &Slots::OnLogin},
      {onLoginFail, &Slots::OnLogin},
      {onLogout, &Slots::OnLogout},
      {onLogoutFail, &Slots::OnLogout},
      {onPurchase, &Slots::OnPurchase},
      {onPurchaseFail, &Slots::OnPurchase},
      {onRestoreCompletedPurchases, &Slots::OnRestoreCompletedPurchases},
      {onRestoreCompletedPurchasesFail, &Slots::OnRestoreCompletedPurchases},
      {onRestoreCompleted, &Slots::OnRestoreCompleted},
      {onRestoreCompletedFail, &Slots::OnRestoreCompleted},
      {onPriceLocalization, &Slots::OnPriceLocalization},
      {onPriceLocalizationFail, &Slots::OnPriceLocalization},
      {onRequest, &Slots::OnRequest},
      {onRequestFail, &Slots::OnRequest},
      {onCheckPublisherPolicy, &Slots::OnCheckPublisherPolicy},
      {onCheckPublisherPolicyFail, &Slots::OnCheckPublisherPolicy},
      {onConflict, &Slots::OnConflict},
      {onConflictFail, &Slots::OnConflict}};

  if (const auto event = events.find(method); event != events.end()) return (this->*event->second)(param);
  const auto slot = slots.find(method);
  if (slot == slots.end()) return VPUtils::Log("Callback handler method : " + std::string(method));
  const VPEventHandler& callback = slots_.*slot->second;
  // A purchase that nobody waits for was made before this start of the game.
  if (slot->second == &Slots::OnPurchase && !callback && !OnRetryPurchase.Empty()) {
    VPUtils::LogWarning("call OnRetryPurchase for iOS. param:" + VPUtils::Masked(param));
    return OnRetryPurchase(param);
  }
  invokeCallback(method, param, callback);
}

void VPPlugController::OnEvent2(const std::string& msg) {
  std::string_view data = msg;
  std::optional<std::string_view> fields[4];  // key, method, number of the part, count of parts
  for (std::optional<std::string_view>& field : fields)
    if (!(field = TakeField(data))) return LogParseError(VPUtils::Masked(msg), "a field is missing");
  // A piece of an answer may begin within a secret: only its length is told.
  const std::string head = msg.substr(0, msg.size() - data.size()), source = head + VPUtils::Length(data);
  VPUtils::Log("OnEvent2 Msg : " + source);

  const std::optional<int> part = Number(*fields[2]), count = Number(*fields[3]);
  if (!part || !count || *part < 1 || *part > *count) return LogParseError(source, "there is no such part");
  const std::string answer = std::string(*fields[0]) + std::string(*fields[1]);
  SplitMessage& split = splitMsgsMap.try_emplace(answer, SplitMessage{*count, {}}).first->second;
  const auto known = split.parts.find(*part);
  if (known != split.parts.end() && known->second == data && split.count == *count)
    return LogParseError(source, "the part is there already");
  // The rest of an answer that was cut off never comes. Its parts must not mix with those of the next.
  if (known != split.parts.end() || split.count != *count) split = {*count, {}};
  split.parts.emplace(*part, data);
  if (static_cast<int>(split.parts.size()) < split.count) return;

  std::string whole = std::string(*fields[0]) + "|" + std::string(*fields[1]) + "|";
  for (const auto& [number, piece] : split.parts) whole += piece;
  splitMsgsMap.erase(answer);
  OnEvent(whole);
}
