#include "platform/PropertyBuilder.h"

#include "platform/VeltoPlusSettings.h"

namespace {
struct PutProperty {
  Json& json;
  void operator()(const char* key, const std::optional<bool>& flag) const {
    if (flag) json.Set(key, *flag);
  }
  void operator()(const char* key, const std::string& text) const {
    if (!text.empty()) json.Set(key, text);
  }
  template <class Enum>
    requires std::is_enum_v<Enum>
  void operator()(const char* key, Enum value) const {
    json.Set(key, static_cast<std::int32_t>(value));
  }
};
}  // namespace

PropertyBuilder PropertyBuilder::OfSettings() {
  using Settings = VeltoPlusSettings;
  return PropertyBuilder(Settings::VeltoAppId(), Settings::VeltoAppKey(), Settings::VeltoAppSecret())
      .TargetServer(Settings::TargetServer())
      .LogLevel(Settings::LogLevel())
      .AndroidUseImei(true)
      .UseAnalytics(true)
      .AndroidMarket(Settings::AndroidMarket())
      .AndroidScreenOrientation(Settings::AndroidScreenOrientation())
      .AndroidCsboardOrientation(Settings::AndroidCSBoardOrientation());
}

Json PropertyBuilder::Build() const {
  using namespace Constants::Properties;
  Json json = Json::NewRecord();
  const PutProperty put{json};
  json.Set(APP_ID, appId);
  json.Set(APP_KEY, appKey ? Json(*appKey) : Json());
  json.Set(APP_SECRET, appSecret ? Json(*appSecret) : Json());
  put(DISPLAY_SDK_VERSION, displaySdkVersion);
  put(REQUEST_TIMEOUT, requestTimeout);
  put(REQUIRE_AGE_VERIFICATION, requireAgeVerification);
  put(ENABLE_CAMERA_GALLERY_PROFILE, enableCameraGalleryProfile);
  put(ALLOW_OLD_POLICY, allowOldPolicy);
  put(SHARE_UDID, shareUdid);
  put(DSA, use_dsa);
  put(USE_ANALYTICS, useAnalytics);
  put(TARGET_SERVER, targetServer);
  put(LOG_LEVEL, logLevel);
  put(USE_RETRY_UNFINISHED_PURCHASE_ONLOGIN, useRetryUnfinishedPurchaseOnLogin);
  put(EXTRA_SESSION_INFO, extraSessionInfo);
  put(EXTERNAL_PLATFORM_SESSION_ID, externalPlatformSessionId);
  if (externalPlatformCode != Constants::PlatformCode::NONE) put(EXTERNAL_PLATFORM_CODE, externalPlatformCode);
  put(EXTERNAL_ACCESS_TOKEN, externalAccessToken);
  put(EXTERNAL_NICKNAME, externalNickname);
  put(EXTERNAL_PROFILE_IMG_URL, externalProfileImgUrl);
  put(ANDROID_TARGET_MARKET, androidMarket);
  put(ANDROID_ONESTORE_APPLICATION_ID, androidOnestoreApplicationId);
  put(ANDROID_ONESTORE_LICENSE_KEY, androidOnestoreLicenseKey);
  put(ANDROID_SCREEN_ORIENTATION, androidScreenOrientation);
  put(ANDROID_CSBOARD_ORIENTATION, androidCsboardOrientation);
  put(ANDROID_USE_IMEI, androidUseImei);
  return json;
}
