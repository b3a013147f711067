/*
 * Turns the controller's operations into SDK calls that name a method and pass a list of values
 * whose order matters, all of them through Ask. A result known at once comes back through Take,
 * while a later answer goes to a handler that was either registered and sent along with the call,
 * kept in slots_, or both. Handlers are put in place before the SDK is called, so an answer that
 * arrives during the call already finds them. The slots are shared between operations, so a newer
 * request replaces the handler of an older one. ScaleTexture stands apart and works on pixels
 * alone, without the SDK.
 */
#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/device/DeviceServices.h"
#include "platform/VPPlugController.h"
#include "platform/VPUtils.h"

// The calls, each with its line in the trace log. The SDK knows them by name and place of each value, oddities
// included: some names begin with a capital, and a push group follows its locale.

namespace {
// Services().sdk has to be set up before any operation that calls the SDK, as it is used here
// without a check. Callers drop the result where the answer comes later or none is expected.
SdkValue Ask(const char* method, const SdkValues& values = {}) { return Services().sdk->Call(method, values); }

/// The SDK's own answer; the default when it said nothing of that kind.
template <class T>
T Take(const SdkValue& value) {
  // get_if gives null instead of throwing when the value is of another type. Nothing is converted:
  // a text "5" gives 0 from Take<std::int32_t>.
  const T* taken = std::get_if<T>(&value);
  return taken ? *taken : T{};
}

// A missing text still takes up its place as a default SdkValue, so the values after it don't move
// forward. A text that is present but empty is passed as a text.
SdkValue OrNone(const std::optional<std::string>& text) { return text ? SdkValue(*text) : SdkValue(); }

// For the trace only; the SDK receives the bool itself.
const char* Word(bool flag) { return flag ? "True" : "False"; }

// Android knows a permission by its full name, so CAMERA becomes android.permission.CAMERA.
std::string JavaName(Constants::Android::Permission permission) { return "android.permission." + NameOf(permission); }
}  // namespace

// --- Start

void VPPlugController::Initialize(const std::string& jsonString) {
  // The comma matters: the two-argument Log masks the JSON, whereas joining the texts with + would
  // write it out as it is. The SDK gets the unmasked text.
  VPUtils::Log("VP::Initialize - jsonString:", jsonString);
  Ask("setProperties", {jsonString});
}

void VPPlugController::SetProperties(const std::string& jsonString) {
  VPUtils::Log("VP::SetProperties", jsonString);
  // This is the same SDK method that Initialize calls; the two differ only in their trace lines.
  Ask("setProperties", {jsonString});
}

// --- Login and account

void VPPlugController::LoginByGamePlayIdGuest(VPEventHandler callback) {
  VPUtils::Log("VP::LoginByGamePlayIdGuest");
  // The slot must take its copy first, because the next line moves the callback away and would
  // leave nothing dependable to store. All logins and the Google Play logout share this slot.
  slots_.OnLogin = callback;
  Ask("loginByGamePlayIdGuest", {registerCallback(std::move(callback))});
}

std::string VPPlugController::LoginByGamePlayIdGuestCache(VPEventHandler callback) {
  VPUtils::Log("VP::LoginByGamePlayIdGuestCache");
  slots_.OnLogin = callback;
  // Besides the handler's later answer, the SDK gives a text at once. It is empty when the SDK
  // returned no text.
  return Take<std::string>(Ask("loginByGamePlayIdGuestCache", {registerCallback(std::move(callback))}));
}

void VPPlugController::LoginByGamePlayIdGuest_Game(VPEventHandler callback) {
  VPUtils::Log("VP::LoginByGamePlayIdGuest_Game");
  slots_.OnLogin = callback;
  Ask("loginByGamePlayIdGuest_Game", {registerCallback(std::move(callback))});
}

void VPPlugController::LoginByGlobalGuest(VPEventHandler callback) {
  VPUtils::Log("VP::LoginByGlobalGuest");
  slots_.OnLogin = callback;
  Ask("loginByGlobalGuest", {registerCallback(std::move(callback))});
}

void VPPlugController::LogoutWithGooglePlay(VPEventHandler callback) {
  VPUtils::Log("VP::LogoutWithGooglePlay");
  slots_.OnLogin = callback;  // the SDK answers as if it were a login
  Ask("logoutWithGooglePlay", {registerCallback(std::move(callback))});
}

void VPPlugController::LoginByProviderSNS(const std::string& provider, const std::string& provider_user_srl,
                                          const std::optional<std::string>& accesstoken,
                                          const std::optional<std::string>& accesstoken_secret,
                                          VPEventHandler callback) {
  VPUtils::Log("VP::LoginByProviderSNS");
  slots_.OnLogin = callback;
  // Five values go over even without tokens, so accesstoken_secret stays fifth when accesstoken is
  // missing. The trace line leaves out the user and both tokens.
  Ask("LoginByProviderSNS", {registerCallback(std::move(callback)), provider, provider_user_srl, OrNone(accesstoken),
                             OrNone(accesstoken_secret)});
}

void VPPlugController::LogoutByProviderSNS() {
  VPUtils::Log("VP::LoginByProviderSNS UDID Cache Delete");
  Ask("LogoutByProviderSNS");
}

void VPPlugController::ConflictCheck(const std::string& provider, const std::string& provider_user_srl,
                                     VPEventHandler callback) {
  VPUtils::Log("VP::ConflictCheck");
  // No slot is filled here, so the registered callback is the only route this operation sets up
  // for the answer.
  Ask("ConflictCheck", {registerCallback(std::move(callback)), provider, provider_user_srl});
}

void VPPlugController::CheckOldMember(const std::string& username, const std::string& password,
                                      VPEventHandler callback) {
  // Neither the name nor the password goes into the trace; keep it so when changing this line.
  VPUtils::Log("VP::checkOldMember");
  slots_.GetMemberId = callback;
  Ask("checkOldMember", {registerCallback(std::move(callback)), username, password});
}

void VPPlugController::CheckInspection() {
  VPUtils::Log("VP::checkInspection");
  Ask("checkInspection");
}

// --- Purchases and prices. Their answers have no key: they come to the standing slot.

bool VPPlugController::Purchase(const std::string& storeInAppId, VPEventHandler callback) {
  VPUtils::Log("VP::Purchase - storeInAppId:" + storeInAppId);
  // The handler is moved, not copied, since nothing is registered. A second purchase started
  // before the first is answered takes over the slot, and both answers then reach the newer
  // handler.
  slots_.OnPurchase = std::move(callback);
  return Take<bool>(Ask("purchase", {storeInAppId}));
}

bool VPPlugController::Purchase(const std::string& storeInAppId, bool isFirstPay, VPEventHandler callback) {
  VPUtils::Log(Format("VP::Purchase - storeInAppId:{0}, isFirstPay: {1}", storeInAppId, Word(isFirstPay)));
  slots_.OnPurchase = std::move(callback);
  return Take<bool>(Ask("purchase", {storeInAppId, isFirstPay}));
}

// With the overloads here, a string literal as second argument would choose the bool version,
// because C++ prefers turning a pointer into a bool over building a std::string. Pass the payload
// as a std::string.
bool VPPlugController::Purchase(const std::string& storeInAppId, const std::string& userPayload,
                                VPEventHandler callback) {
  VPUtils::Log(Format("VP::Purchase - storeInAppId:{0}, userPayload:{1}", storeInAppId, userPayload));
  slots_.OnPurchase = std::move(callback);
  return Take<bool>(Ask("purchase", {storeInAppId, userPayload}));
}

bool VPPlugController::Purchase(const std::string& storeInAppId, bool isFirstPay, const std::string& userPayload,
                                const std::string& ci, const std::string& ciIssueDate, VPEventHandler callback) {
  // The ci tells who the player is.
  VPUtils::Log(Format("VP::Purchase - storeInAppId:{0}, isFirstPay: {1}, userPayload: {2}, ci:***, ciIssueDate:***",
                      storeInAppId, Word(isFirstPay), userPayload));
  slots_.OnPurchase = std::move(callback);
  // The SDK gets ci and ciIssueDate in full; the stars stand only in the trace's format text.
  return Take<bool>(Ask("purchase", {storeInAppId, isFirstPay, userPayload, ci, ciIssueDate}));
}

void VPPlugController::FinishPurchase(const std::string& purchaseId, const std::string& payId, VPEventHandler) {
  VPUtils::Log(Format("VP::FinishPurchase - purchaseId:{0}, payId:{1}", purchaseId, payId));
  Ask("finishPurchase", {purchaseId, payId});
}

void VPPlugController::RetryUnfinishedPurchase(VPEventHandler callback) {
  VPUtils::Log("VP::RetryUnfinishedPurchase");
  // This registers its callback and leaves slots_.OnPurchase alone, so a purchase still waiting
  // for its answer keeps its handler.
  Ask("retryUnfinishedPurchase", {registerCallback(std::move(callback))});
}

void VPPlugController::RestoreCompletedPurchases(VPEventHandler callback) {
  VPUtils::Log("VP::Restore");
  slots_.OnRestoreCompleted = std::move(callback);
}

void VPPlugController::RestoreAllTransaction(VPEventHandler callback) {
  VPUtils::Log("VP::RestoreAllTransaction");
  slots_.OnRestoreCompletedPurchases = std::move(callback);
}

void VPPlugController::GetPriceLocalization(const std::vector<std::string>& productID, VPEventHandler callback) {
  VPUtils::Log(Format("VP::PriceLocalization product count: {0}", productID.size()));
  slots_.OnPriceLocalization = std::move(callback);
  // The inner braces make the whole vector one value, so the SDK receives a single list and not
  // one value for each product.
  Ask("getPriceLocalization", {productID});
}

void VPPlugController::GetPriceLocalization(const std::vector<std::string>& productID, std::int64_t measure,
                                            VPEventHandler callback) {
  VPUtils::Log(Format("VP::PriceLocalization product count: {0}", productID.size()));
  slots_.OnPriceLocalization = std::move(callback);
  Ask("getPriceLocalization", {productID, measure});
}

void VPPlugController::RegisterPromotion() {
  VPUtils::Log("VP::Purchase - RegisterPromotion");
  Ask("registerpromotion");
}

void VPPlugController::UnregisterPromotion() {
  VPUtils::Log("VP::Purchase - UnregisterPromotion");
  Ask("unregisterpromotion");
}

// --- Policies and consents

void VPPlugController::CheckPublisherPolicy(VPEventHandler callback) {
  VPUtils::Log("VP::CheckPublisherPolicy");
  slots_.OnCheckPublisherPolicy = callback;
  Ask("checkPublisherPolicy", {registerCallback(std::move(callback))});
}

void VPPlugController::CheckPublisherPolicy(const std::optional<std::string>& nation_cd, VPEventHandler callback) {
  VPUtils::Log("VP::CheckPublisherPolicy nation : " + nation_cd.value_or(""));
  slots_.OnCheckPublisherPolicy = callback;
  // The nation is appended only when given. Without it the call is the same as that of the
  // overload above, and no placeholder is needed because nothing follows it. In the trace a
  // missing and an empty nation look alike, but an empty one is still sent.
  SdkValues values = {registerCallback(std::move(callback))};
  if (nation_cd) values.emplace_back(*nation_cd);
  Ask("checkPublisherPolicy", values);
}

void VPPlugController::SetPublisherPolicy(bool agree) {
  VPUtils::Log("VP::SetPublisherPolicy");
  Ask("setPublisherPolicy", {agree});
}

void VPPlugController::SetAdvertisePolicy(bool adTermsAgree, bool adNightAgree) {
  VPUtils::Log(
      Format("VP::SetAdvertisePolicy - adTermsAgree:{0}, adNightAgree:{1}", Word(adTermsAgree), Word(adNightAgree)));
  Ask("setAdvertisePolicy", {adTermsAgree, adNightAgree});
}

void VPPlugController::SetAdvertisePolicy(bool adTermsAgree, bool adNightAgree, bool judge) {
  VPUtils::Log(Format("VP::SetAdvertisePolicy - adTermsAgree:{0}, adNightAgree:{1}\njudge:{2}", Word(adTermsAgree),
                      Word(adNightAgree), Word(judge)));
  Ask("setAdvertisePolicy", {adTermsAgree, adNightAgree, judge});
}

void VPPlugController::SetAdvertisePolicyLocal(bool adTermsAgree, bool adNightAgree) {
  VPUtils::Log(Format("VP::SetAdvertisePolicyLocal - adTermsAgree:{0}, adNightAgree:{1}", Word(adTermsAgree),
                      Word(adNightAgree)));
  Ask("setAdvertisePolicyLocal", {adTermsAgree, adNightAgree});
}

// Anything but a bool from the SDK reads as false, so consent counts as not given. The same holds
// for IsAdvertiseNightTerm.
bool VPPlugController::IsAdvertiseTerm() {
  VPUtils::Log("VP::IsAdvertiseTerm");
  return Take<bool>(Ask("isAdvertiseTerm"));
}

bool VPPlugController::IsAdvertiseNightTerm() {
  VPUtils::Log("VP::IsAdvertiseNightTerm");
  return Take<bool>(Ask("isAdvertiseNightTerm"));
}

// --- Push messages and alarms

bool VPPlugController::IsPushAllow() {
  VPUtils::Log("VP::IsPushAllow");
  return Take<bool>(Ask("isPushAllow"));
}

void VPPlugController::SetPushAllow(bool allow) {
  VPUtils::Log(Format("VP::SetPushAllow - allow:{0}", Word(allow)));
  Ask("setPushAllow", {allow});
}

// Local pushes have their own pair of SDK methods; neither setter here calls the other's.
bool VPPlugController::IsLocalPushAllow() {
  VPUtils::Log("VP::IsLocalPushAllow");
  return Take<bool>(Ask("isLocalPushAllow"));
}

void VPPlugController::SetLocalPushAllow(bool allow) {
  VPUtils::Log(Format("VP::SetLocalPushAllow - allow:{0}", Word(allow)));
  Ask("setLocalPushAllow", {allow});
}

void VPPlugController::SetPushGroup(const std::string& pushgroup, const std::string& locale, VPEventHandler callback) {
  VPUtils::Log(Format("VP::SetPushGroup pushgroup : {0}locale : {1}", pushgroup, locale));
  slots_.OnPushGroup = callback;
  // Locale and group go over in the opposite order to the parameters: group "vip" with locale "en"
  // is sent as callback, "en", "vip". Both are texts, so a swap would compile unnoticed.
  Ask("setPushGroup", {registerCallback(std::move(callback)), locale, pushgroup});
}

void VPPlugController::GetPushGroup(VPEventHandler callback) {
  VPUtils::Log("VP::GetPushGroup");
  // Shares its slot with SetPushGroup, so a query sent while a change is pending replaces that
  // change's handler.
  slots_.OnPushGroup = callback;
  Ask("getPushGroup", {registerCallback(std::move(callback))});
}

void VPPlugController::RegisterAlarm(std::int32_t alarmId, std::int64_t intervalTime, const std::string& jsonMessage) {
  VPUtils::Log("VP::RegisterAlarm");
  // The caller picks alarmId and must keep it, because it is all that CancelAlarm hands over. The
  // interval is passed on without conversion.
  Ask("registerAlarm", {alarmId, intervalTime, jsonMessage});
}

void VPPlugController::CancelAlarm(std::int32_t alarmId) {
  VPUtils::Log("VP::CancelAlarm");
  Ask("cancelAlarm", {alarmId});
}

void VPPlugController::PushPublish(const std::vector<std::string>&, const std::string&, VPEventHandler) {
  VPUtils::Log("VP::PushPublish");
  // Always throws, after the trace line has recorded the attempt, and never calls the handler.
  throw std::logic_error("PushPublish is not available");
}

// --- Pages, logs, device

bool VPPlugController::OpenCustomerCenter() {
  VPUtils::Log("VP::OpenCustomerCenter");
  return Take<bool>(Ask("openCustomerCenter"));
}

bool VPPlugController::OpenCustomerCenter(const std::string& nation_cd) {
  VPUtils::Log("VP::OpenCustomerCenter nation : " + nation_cd);
  return Take<bool>(Ask("openCustomerCenter", {nation_cd}));
}

bool VPPlugController::OpenCustomerCenter(const std::string& force_lang, const std::string& type_cd) {
  VPUtils::Log("VP::OpenCustomerCenter force_lang : " + force_lang + " " + type_cd);
  // What the first text means depends on the count: alone it is the nation, with a second one it
  // is the language.
  return Take<bool>(Ask("openCustomerCenter", {force_lang, type_cd}));
}

void VPPlugController::OpenTermsAndPolicy() {
  VPUtils::Log("VP::OpenTermsAndPolicy");
  Ask("openTermsAndPolicy");
}

void VPPlugController::OpenWebView(const std::string&, VPEventHandler) { VPUtils::Log("VP::openWebView"); }

void VPPlugController::Request(const std::string& path, const std::string& jsonParam, const std::string& method,
                               bool requireAccessToken, const std::optional<std::string>& extraInfo,
                               VPEventHandler callback) {
  VPUtils::Log(Format("VP::Request - path:{0}, jsonParam: {1}, method:{2}, requireAccessToken:{3}, extraInfo: {4}",
                      path, VPUtils::Masked(jsonParam), method, Word(requireAccessToken),
                      VPUtils::Masked(extraInfo.value_or(""))));
  // Here the callback comes last, not first as in the logins. OrNone keeps it in sixth place when
  // there is no extraInfo.
  Ask("request",
      {path, jsonParam, method, requireAccessToken, OrNone(extraInfo), registerCallback(std::move(callback))});
}

void VPPlugController::LogTrackingEvent(const std::string& category, const std::string& action) {
  VPUtils::Log("VP::logTrackingEvent category:" + category);
  Ask("logTrackingEvent", {category, action});
}

void VPPlugController::SendELK(const std::string& type, const std::string& jsonParam) {
  // A log that is no JSON record or list shows in the trace only by its length: "app start"
  // becomes "(9 characters)".
  VPUtils::Log("VP::SendELK log : " + VPUtils::Masked(jsonParam));
  Ask("sendelk", {type, jsonParam});
}

void VPPlugController::SendDownloadLog(const std::string& app_version, std::int32_t status, std::int32_t file_count,
                                       std::int32_t file_size, const std::string& jsonParam) {
  VPUtils::Log("VP::SendELK Download log: " + VPUtils::Masked(jsonParam));
  Ask("sendDownloadLog", {app_version, status, file_count, file_size, jsonParam});
}

std::string VPPlugController::GetAdvertisingID() {
  VPUtils::Log("VP::getAdvertisingID");
  return Take<std::string>(Ask("getAdvertisingID"));
}

std::int32_t VPPlugController::CheckNetworkStatus() {
  VPUtils::Log("VP::CheckNetworkStatus");
  // A 0 may be the SDK's own status or mean that it returned no std::int32_t; callers can't tell
  // the two apart.
  return Take<std::int32_t>(Ask("checkNetworkStatus"));
}

// Returns the permissions that are not granted, so an empty result means that nothing is missing.
// If B is refused out of A and B, the result is {B}. The SDK is asked once per entry, the order is
// kept, and a question without a bool answer counts as refused.
VPPlugController::Permissions VPPlugController::HasPermissions(const Permissions& permissions) {
  Permissions missing;
  for (const Constants::Android::Permission permission : permissions)
    if (!Take<bool>(Ask("hasPermission", {JavaName(permission)}))) missing.push_back(permission);
  return missing;
}

void VPPlugController::GrantPermissions(const Permissions& permissions, VPEventHandler callback) {
  // The names travel as one text joined by colons, as in
  // "android.permission.CAMERA:android.permission.RECORD_AUDIO". The result of HasPermissions can
  // be passed in directly, but check it first: an empty list still registers the callback and
  // calls the SDK with an empty text.
  std::string names;
  for (const Constants::Android::Permission permission : permissions)
    names += (names.empty() ? "" : ":") + JavaName(permission);
  Ask("grantPermissions", {registerCallback(std::move(callback)), names});
}

// Resamples by blending the four source pixels around each target position. Both target sides must
// be positive and the source must have at least one pixel.
Ref<Texture> VPPlugController::ScaleTexture(const Texture& source, int targetWidth, int targetHeight) {
  constexpr int TEXTURE_LIMIT = 300;
  // Each side is capped on its own, so the proportions can change: a target of 600 by 300 becomes
  // 300 by 300, with the whole source squeezed into it.
  const int width = std::min(targetWidth, TEXTURE_LIMIT), height = std::min(targetHeight, TEXTURE_LIMIT);
  // Positions beyond the border repeat the edge pixel. In a source 4 wide, x = -1 reads column 0
  // and x = 4 reads column 3.
  const auto near = [&](int x, int y) {
    return source.PixelAt(std::clamp(x, 0, source.Width() - 1), std::clamp(y, 0, source.Height() - 1));
  };
  // Ends up with four bytes per pixel, row by row from y = 0, which is at most 300 * 300 * 4 =
  // 360000 bytes.
  std::vector<std::uint8_t> pixels;
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      // From the middles of the source's pixels.
      const float sourceX = static_cast<float>(x * source.Width()) / static_cast<float>(width) - 0.5f;
      // For a source 4 high and a target 8 high, y = 3 gives 12 / 8 - 0.5 = 1.0, and y = 0 gives
      // -0.5.
      const float sourceY = static_cast<float>(y * source.Height()) / static_cast<float>(height) - 0.5f;
      // floor is needed for negative positions: -0.5 becomes -1 with a weight of 0.5. A bare cast
      // would give 0 and a weight of -0.5, and the weights must stay from 0 up to, but not
      // including, 1.
      const int left = static_cast<int>(std::floor(sourceX)), below = static_cast<int>(std::floor(sourceY));
      const float right = sourceX - static_cast<float>(left), above = sourceY - static_cast<float>(below);
      // Blends along x in the two rows first, then between the rows. With right = 0.25 a row
      // counts three quarters of its left pixel and one quarter of its right one.
      const Color color = Lerp(Lerp(near(left, below), near(left + 1, below), right),
                               Lerp(near(left, below + 1), near(left + 1, below + 1), right), above);
      // The byte order is red, green, blue, alpha. Rounding turns 0.5 * 255 = 127.5 into 128;
      // parts have to lie within 0 and 1 to fit a byte.
      for (const float part : {color.r, color.g, color.b, color.a})
        pixels.push_back(static_cast<std::uint8_t>(std::lround(part * 255)));
    }
  }
  return Texture::Create(width, height, pixels.data(), true);
}
