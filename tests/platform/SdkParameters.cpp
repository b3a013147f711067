/*
 * Pins the exact text and JSON in which the SDK's parameters, properties and settings are handed
 * on. Told flattens a parameter map into one line, so one comparison covers keys, values, order
 * and what is absent. Properties are compared as written JSON or asked key by key. The settings
 * are one shared instance, which its test changes and puts back.
 */
#include <gtest/gtest.h>

#include <string>

#include "platform/JSON.h"
#include "platform/ParamBuilder.h"
#include "platform/PropertyBuilder.h"
#include "platform/VeltoPlusSettings.h"
#include "support/Harness.h"

namespace {
std::string Told(const OrderedMap<std::string, std::string>& map) {
  std::string told;
  for (const auto& [key, value] : map) told += (told.empty() ? "" : " ") + key + "=" + value;
  return told;
}

TEST(SdkParameters, HoldOnlyWhatWasSet) {
  VPParams params;
  EXPECT_EQ(Told(params.ToDictionary()), "");
  params.appId = 1234;
  // A single space counts as set, hence the two spaces after "message=" in the expected text: its
  // value, then the separator.
  params.message = " ";
  // The same false is told in three ways: "False" for allow and use_yn, "N" for vp_friend_only and
  // "0" for app_friend_only.
  params.useYn = params.vpFriendOnly = params.appFriendOnly = params.allow = false;
  params.score = -5;
  params.size = 0;
  params.provider = Constants::ServiceProvider::google;
  params.platformCd = static_cast<Constants::PlatformCd>(77);
  params.option5 = "five";
  params.itemTitle = "never told";
  EXPECT_EQ(Told(params.ToDictionary()),
            "app_id=1234 allow=False message=  app_friend_only=0 vp_friend_only=N score=-5 size=0 provider=google "
            "option5=five platform_cd=77 use_yn=False");

  EXPECT_EQ(Told(ParamBuilder().Build()), "device_cd=IPHONE locale=KR");
  EXPECT_EQ(Told(ParamBuilder("id", "key", "secret")
                     .DeviceCd(Constants::DeviceCd::ANDROID)
                     .Locale(Constants::Locale::JP)
                     .AppFriendOnly(true)
                     .Email("")
                     .Build()),
            "app_id=id app_key=key app_secret=secret device_cd=ANDROID locale=JP app_friend_only=1");
}

TEST(SdkProperties, StandInTheSdksOrder) {
  using Constants::TargetServer;
  // The empty session info leaves no key, while codes that were not set are written as 0.
  EXPECT_EQ(PropertyBuilder(7, "k", "s")
                .LogLevel(Constants::LogLevel::ERROR)
                .TargetServer(TargetServer::GLIMO_LIVE)
                .ExtraSessionInfo("")
                .ToJSON(),
            R"({"app_id":7,"app_key":"k","app_secret":"s","target_server":4,"log_level":1,"external_platform_code":0,)"
            R"("android_target_market":0,"android_screen_orientation":0,"android_csboard_orientation":0})");
  // NONE takes out the platform code that is otherwise written as 0; a missing app key stays in as
  // a null.
  const Json json = PropertyBuilder()
                        .ExternalPlatformCode(Constants::PlatformCode::NONE)
                        .ShareUdid(false)
                        .AndroidUseImei(true)
                        .Build();
  EXPECT_TRUE(json.Has("app_key") && json["app_key"].IsNone());
  EXPECT_FALSE(json.Has("external_platform_code"));
  EXPECT_TRUE(json.Has("share_udid") && !json["share_udid"].Flag(true));
  EXPECT_TRUE(json["use_imei"].Flag());
}

TEST(SdkSettings, AreThoseOfTheDeployment) {
  Harness game;
  // This must be a copy, since the keys of the instance itself are emptied below.
  const VeltoPlusSettings kept = VeltoPlusSettings::Instance();
  EXPECT_TRUE(VeltoPlusSettings::IsValid());
  EXPECT_EQ(VeltoPlusSettings::TargetServer(), Constants::TargetServer::GLIMO_QA);
  EXPECT_EQ(VeltoPlusSettings::iOSScreenOrientation(), Constants::iOS::SupportedScreenOrientation::ALL);
  EXPECT_TRUE(VeltoPlusSettings::GetBaseUrl().ends_with("/api"));
  VeltoPlusSettings::VeltoAppKey() = VeltoPlusSettings::VeltoAppSecret() = "";
  EXPECT_FALSE(VeltoPlusSettings::IsValid());
  EXPECT_TRUE(game.Logged("You didn't specify a VeltoPlus App Key."));
  // The secret is empty too, but only the missing key is logged.
  EXPECT_FALSE(game.Logged("Secret"));
  VeltoPlusSettings::Instance() = kept;
}

TEST(SdkJson, WritesAndReadsDescribedRecords) {
  // The unknown "other" is skipped, and the height that isn't given keeps its default of 640.
  const auto windows = JSON::FromJson<VeltoPlusSettings::Windows>(R"({"browserWidth":5,"other":1})");
  EXPECT_EQ(JSON::ToJson(windows), R"({"browserHeight":640,"browserWidth":5})");
  EXPECT_THROW(JSON::FromJson<VeltoPlusSettings::Windows>("{"), std::runtime_error);
}
}  // namespace
