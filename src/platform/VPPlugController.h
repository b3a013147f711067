#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/objects/Component.h"
#include "platform/Constants.h"
#include "platform/VPEventHandler.h"

class Texture;

/// The game's only way to the platform's SDK. Each operation is one call there; the answer comes as a text message in a
/// later frame and goes either to the handler of that call, once, or to a standing slot, which keeps its handler until
/// the next operation replaces it. Some things the SDK tells unasked: these are the events.
///
///   VPPlugController::Instance()->Purchase(product, {[](const std::string& receipt) {…}, [](const std::string&) {…}});
///
/// An operation that the device lacks throws std::invalid_argument.
class VPPlugController final : public Component {
 public:
  /// Made when missing; outlives scenes and restarts.
  static VPPlugController* Instance();

  // --- Told unasked
  using StandingEvent = Event<const std::string&>;
  StandingEvent OnViewClose, OnViewError, OnRetryPurchase, OnUnfinishPurchaseCount, OnRetryUnfinishedPurchaseStart,
      OnRetryUnfinishedPurchaseEnd, OnReceiveNotification, OnPromotion, OnPromotionFail, OnForceClose, OnInspection;

  // --- Start
  void Initialize(const std::string& jsonString);     // of a PropertyBuilder
  void SetProperties(const std::string& jsonString);  // uncalled

  // --- Login and account
  void LoginByGamePlayIdGuest(VPEventHandler callback);
  std::string LoginByGamePlayIdGuestCache(VPEventHandler callback);  // the member known from before
  void LoginByGamePlayIdGuest_Game(VPEventHandler callback);
  void LoginByGlobalGuest(VPEventHandler callback);  // uncalled
  void LogoutWithGooglePlay(VPEventHandler callback);
  void LoginByProviderSNS(const std::string& provider, const std::string& provider_user_srl,
                          const std::optional<std::string>& accesstoken,
                          const std::optional<std::string>& accesstoken_secret, VPEventHandler callback);
  void LogoutByProviderSNS();
  void ConflictCheck(const std::string& provider, const std::string& provider_user_srl,
                     VPEventHandler callback);  // uncalled
  void CheckOldMember(const std::string& username, const std::string& password, VPEventHandler callback);
  void CheckInspection();  // uncalled

  // --- Purchases. False: the store could not even be opened.
  bool Purchase(const std::string& storeInAppId, VPEventHandler callback);
  bool Purchase(const std::string& storeInAppId, bool isFirstPay, VPEventHandler callback);
  bool Purchase(const std::string& storeInAppId, const std::string& userPayload, VPEventHandler callback);
  bool Purchase(const std::string& storeInAppId, const char* userPayload, VPEventHandler callback) {
    return Purchase(storeInAppId, std::string(userPayload), std::move(callback));  // and not a flag
  }
  bool Purchase(const std::string& storeInAppId, bool isFirstPay, const std::string& userPayload, const std::string& ci,
                const std::string& ciIssueDate, VPEventHandler callback);
  /// The game server has dealt with it. Until then the SDK tells of it again after each login. Nothing answers.
  void FinishPurchase(const std::string& purchaseId, const std::string& payId, VPEventHandler callback = {});
  void RetryUnfinishedPurchase(VPEventHandler callback);
  void RestoreCompletedPurchases(VPEventHandler callback);  // only keeps the handler, as the next
  void RestoreAllTransaction(VPEventHandler callback);
  void GetPriceLocalization(const std::vector<std::string>& productID, VPEventHandler callback);
  void GetPriceLocalization(const std::vector<std::string>& productID, std::int64_t measure,
                            VPEventHandler callback);  // uncalled
  void RegisterPromotion();                            // uncalled
  void UnregisterPromotion();                          // uncalled

  // --- Policies and consents
  void CheckPublisherPolicy(VPEventHandler callback);
  void CheckPublisherPolicy(const std::optional<std::string>& nation_cd, VPEventHandler callback);
  void SetPublisherPolicy(bool agree);
  void SetAdvertisePolicy(bool adTermsAgree, bool adNightAgree);
  void SetAdvertisePolicy(bool adTermsAgree, bool adNightAgree, bool judge);
  void SetAdvertisePolicyLocal(bool adTermsAgree, bool adNightAgree);
  bool IsAdvertiseTerm();
  bool IsAdvertiseNightTerm();

  // --- Push messages and alarms
  bool IsPushAllow();
  void SetPushAllow(bool allow);
  bool IsLocalPushAllow();
  void SetLocalPushAllow(bool allow);
  void SetPushGroup(const std::string& pushgroup, const std::string& locale, VPEventHandler callback);
  void GetPushGroup(VPEventHandler callback);                                                           // uncalled
  void RegisterAlarm(std::int32_t alarmId, std::int64_t intervalTime, const std::string& jsonMessage);  // milliseconds
  void CancelAlarm(std::int32_t alarmId);
  /// Not available: throws std::logic_error.
  void PushPublish(const std::vector<std::string>& memberIds, const std::string& message, VPEventHandler callback);

  // --- Pages, logs, device
  bool OpenCustomerCenter();
  bool OpenCustomerCenter(const std::string& nation_cd);
  bool OpenCustomerCenter(const std::string& force_lang, const std::string& type_cd);
  void OpenTermsAndPolicy();
  void OpenWebView(const std::string& url, VPEventHandler callback);  // opens nothing here
  void Request(const std::string& path, const std::string& jsonParam, const std::string& method,
               bool requireAccessToken, const std::optional<std::string>& extraInfo, VPEventHandler callback);
  void LogTrackingEvent(const std::string& category, const std::string& action);
  void SendELK(const std::string& type, const std::string& jsonParam);
  void SendDownloadLog(const std::string& app_version, std::int32_t status, std::int32_t file_count,
                       std::int32_t file_size, const std::string& jsonParam);
  std::string GetAdvertisingID();  // identifies the device: never for a log
  std::int32_t CheckNetworkStatus();
  using Permissions = std::vector<Constants::Android::Permission>;
  Permissions HasPermissions(const Permissions& permissions);  // those that are still missing
  void GrantPermissions(const Permissions& permissions, VPEventHandler callback);

  /// A smaller or larger copy of a readable texture, at most 300 pixels wide and high.
  static Ref<Texture> ScaleTexture(const Texture& source, int targetWidth, int targetHeight);

  // --- For the SDK
  /// "key|method|parameter". The key is that of a call, or "main".
  void OnEvent(const std::string& msg);
  /// "key|method|number of the part, from 1|count of parts|piece of the parameter", for long answers.
  void OnEvent2(const std::string& msg);
  void Describe(Fields& f) override;

 private:
  /// Keeps the handler until its answer comes; the key for it, empty when nobody waits.
  static std::string registerCallback(VPEventHandler callback);
  static void invokeCallback(std::string_view method, const std::string& param, const VPEventHandler& callback);
  void RouteStanding(std::string_view method, const std::string& param);

  struct Slots {
    VPEventHandler OnLogin, OnLogout, OnPurchase, OnRestoreCompletedPurchases, OnRestoreCompleted, OnPriceLocalization,
        OnRequest, OnCheckPublisherPolicy, GetMemberId, OnPushGroup, OnConflict;
  } slots_;
};
