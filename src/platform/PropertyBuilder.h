#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>

#include "engine/base/Json.h"
#include "platform/Constants.h"

/// What the SDK is started with:
///   PropertyBuilder(id, key, secret).TargetServer(Constants::TargetServer::GLIMO_LIVE).ShareUdid(false).ToJSON()
/// The text holds secrets.
class PropertyBuilder {
 public:
  PropertyBuilder() = default;
  PropertyBuilder(std::int32_t appId, std::string appKey, std::string appSecret)
      : appId(appId), appKey(std::move(appKey)), appSecret(std::move(appSecret)) {}
  /// With all that VeltoPlusSettings tells, counting players and asking for the device's number.
  static PropertyBuilder OfSettings();

  // What is never set is left to the SDK.
  PropertyBuilder& DisplaySdkVersion(bool on) { return Set(displaySdkVersion, on); }                    // uncalled
  PropertyBuilder& RequestTimeout(bool on) { return Set(requestTimeout, on); }                          // uncalled
  PropertyBuilder& RequireAgeVerification(bool on) { return Set(requireAgeVerification, on); }          // uncalled
  PropertyBuilder& EnableCameraGalleryProfile(bool on) { return Set(enableCameraGalleryProfile, on); }  // uncalled
  PropertyBuilder& AllowOldPolicy(bool on) { return Set(allowOldPolicy, on); }                          // uncalled
  PropertyBuilder& ShareUdid(bool on) { return Set(shareUdid, on); }
  PropertyBuilder& IS_DSA(bool on) { return Set(use_dsa, on); }  // uncalled
  PropertyBuilder& UseAnalytics(bool on) { return Set(useAnalytics, on); }
  PropertyBuilder& UseRetryUnfinishedPurchaseOnLogin(bool on) { return Set(useRetryUnfinishedPurchaseOnLogin, on); }
  PropertyBuilder& AndroidUseImei(bool on) { return Set(androidUseImei, on); }

  // Always told.
  PropertyBuilder& TargetServer(Constants::TargetServer server) { return Set(targetServer, server); }
  PropertyBuilder& LogLevel(Constants::LogLevel level) { return Set(logLevel, level); }
  PropertyBuilder& AndroidMarket(Constants::Android::Market market) { return Set(androidMarket, market); }
  PropertyBuilder& AndroidScreenOrientation(Constants::Android::ScreenOrientation orientation) {
    return Set(androidScreenOrientation, orientation);
  }
  PropertyBuilder& AndroidCsboardOrientation(Constants::Android::ScreenOrientation orientation) {
    return Set(androidCsboardOrientation, orientation);
  }

  // Told unless empty, the platform unless NONE.
  PropertyBuilder& ExtraSessionInfo(std::string text) { return Set(extraSessionInfo, std::move(text)); }
  PropertyBuilder& ExternalPlatformSessionId(std::string id) {
    return Set(externalPlatformSessionId, std::move(id));
  }  // uncalled
  PropertyBuilder& ExternalPlatformCode(Constants::PlatformCode code) { return Set(externalPlatformCode, code); }
  PropertyBuilder& ExternalAccessToken(std::string token) { return Set(externalAccessToken, std::move(token)); }
  PropertyBuilder& ExternalNickname(std::string name) { return Set(externalNickname, std::move(name)); }  // uncalled
  PropertyBuilder& ExternalProfileImgUrl(std::string url) {
    return Set(externalProfileImgUrl, std::move(url));
  }  // uncalled
  PropertyBuilder& AndroidOnestoreApplicationId(std::string id) {
    return Set(androidOnestoreApplicationId, std::move(id));
  }
  PropertyBuilder& AndroidOnestoreLicenseKey(std::string key) { return Set(androidOnestoreLicenseKey, std::move(key)); }

  // Of other platforms: kept, never told here.
  PropertyBuilder& IOSUseNewPurchase(bool on) { return Set(iosUseNewPurchase, on); }  // uncalled
  PropertyBuilder& iOSPurchaseVersion(Constants::iOS::PurchaseVersion version) {
    return Set(iosPurchaseVersion, version);
  }  // uncalled
  PropertyBuilder& iOSScreenOrientation(Constants::iOS::SupportedScreenOrientation orientation) {
    return Set(iosScreenOrientation, orientation);
  }  // uncalled
  PropertyBuilder& iOSCsboardOrientation(Constants::iOS::SupportedScreenOrientation orientation) {
    return Set(iosCsboardOrientation, orientation);
  }  // uncalled
  PropertyBuilder& WsaAppVersion(std::string version) { return Set(wsaAppVersion, std::move(version)); }  // uncalled

  Json Build() const;
  std::string ToJSON() const { return Build().Write(); }

 private:
  template <class To, class From>
  PropertyBuilder& Set(To& field, From value) {
    field = std::move(value);
    return *this;
  }
  std::int32_t appId = 0;
  std::optional<std::string> appKey, appSecret;
  std::optional<bool> displaySdkVersion, requestTimeout, requireAgeVerification, enableCameraGalleryProfile,
      allowOldPolicy, shareUdid, useAnalytics, useRetryUnfinishedPurchaseOnLogin, iosUseNewPurchase, use_dsa,
      androidUseImei;
  Constants::TargetServer targetServer{};
  Constants::LogLevel logLevel = Constants::LogLevel::DEBUG;
  std::string extraSessionInfo, externalPlatformSessionId, externalAccessToken, externalNickname, externalProfileImgUrl,
      androidOnestoreApplicationId, androidOnestoreLicenseKey, wsaAppVersion;
  Constants::PlatformCode externalPlatformCode = Constants::PlatformCode::KAKAO;
  Constants::Android::Market androidMarket = Constants::Android::Market::GOOGLEPLAY;
  Constants::Android::ScreenOrientation androidScreenOrientation{}, androidCsboardOrientation{};
  Constants::iOS::PurchaseVersion iosPurchaseVersion{};
  Constants::iOS::SupportedScreenOrientation iosScreenOrientation{}, iosCsboardOrientation{};
};
