#pragma once

#include <cstdint>
#include <string>

#include "engine/objects/Fields.h"
#include "platform/Constants.h"

/// What the game's makers agreed on with the platform: the sections of content/deployment.txt that are named after the
/// records here. Key and secret appear nowhere else.
class VeltoPlusSettings {
 public:
  struct VeltoPlus {
    std::int32_t appId = 0;
    std::string appKey, appSecret;
    Constants::TargetServer targetServer{};
    Constants::LogLevel logLevel = Constants::LogLevel::DEBUG;
    std::string urlTest, urlLive;  // of the account service
    void Describe(Fields& f) { FIELDS(f, appId, appKey, appSecret, targetServer, logLevel, urlTest, urlLive); }
  };
  struct GoogleGame {
    bool support = false;
    std::string appId;
    void Describe(Fields& f) { FIELDS(f, support, appId); }
  };
  struct Push {
    std::string gcmSenderId;
    void Describe(Fields& f) { FIELDS(f, gcmSenderId); }
  };
  struct FCMPush {
    std::string appId, senderId;
    void Describe(Fields& f) { FIELDS(f, appId, senderId); }
  };
  struct Android {
    Constants::Android::Market market{};
    Constants::Android::ScreenOrientation screenOrientation{}, csboardOrientation{};
    void Describe(Fields& f) { FIELDS(f, market, screenOrientation, csboardOrientation); }
  };
  struct iOS {
    Constants::iOS::SupportedScreenOrientation screenOrientation = Constants::iOS::SupportedScreenOrientation::ALL;
    Constants::iOS::SupportedScreenOrientation csboardOrientation = Constants::iOS::SupportedScreenOrientation::ALL;
    Constants::iOS::PurchaseVersion purchaseVersion = Constants::iOS::PurchaseVersion::V3;
    void Describe(Fields& f) { FIELDS(f, screenOrientation, csboardOrientation, purchaseVersion); }
  };
  struct WSA {
    std::string appVersion;
    void Describe(Fields& f) { FIELDS(f, appVersion); }
  };
  struct Windows {
    std::int32_t browserHeight = 640, browserWidth = 480;
    void Describe(Fields& f) { FIELDS(f, browserHeight, browserWidth); }
  };

  /// Read at first use; blank when there are no settings.
  static VeltoPlusSettings& Instance();

  // To read and to write: VeltoPlusSettings::TargetServer() = Constants::TargetServer::GLIMO_QA.
  static VeltoPlus& VeltoPlusProperty() { return Instance().veltoPlus; }  // uncalled
  static Push& PushProperty() { return Instance().push; }                 // uncalled
  static Android& AndroidProperty() { return Instance().android; }        // uncalled
  static iOS& iOSProperty() { return Instance().ios; }                    // uncalled
  static WSA& WSAProperty() { return Instance().wsa; }                    // uncalled
  static Windows& WindowsProperty() { return Instance().windows; }        // uncalled
  static auto& TargetServer() { return Instance().veltoPlus.targetServer; }
  static auto& LogLevel() { return Instance().veltoPlus.logLevel; }
  static auto& VeltoAppId() { return Instance().veltoPlus.appId; }
  static auto& VeltoAppKey() { return Instance().veltoPlus.appKey; }
  static auto& VeltoAppSecret() { return Instance().veltoPlus.appSecret; }
  static auto& SupportGoogleGame() { return Instance().googleGame.support; }  // uncalled
  static auto& GoogleGameAppId() { return Instance().googleGame.appId; }      // uncalled
  static auto& GcmSenderId() { return Instance().push.gcmSenderId; }          // uncalled
  static auto& FcmAppId() { return Instance().fcmpush.appId; }                // uncalled
  static auto& FcmSenderId() { return Instance().fcmpush.senderId; }          // uncalled
  static auto& AndroidMarket() { return Instance().android.market; }
  static auto& AndroidScreenOrientation() { return Instance().android.screenOrientation; }
  static auto& AndroidCSBoardOrientation() { return Instance().android.csboardOrientation; }
  static auto& iOSScreenOrientation() { return Instance().ios.screenOrientation; }
  static auto& iOSCSBoardOrientation() { return Instance().ios.csboardOrientation; }  // uncalled
  static auto& iOSPurchaseVersion() { return Instance().ios.purchaseVersion; }        // uncalled
  static auto& WsaAppVersion() { return Instance().wsa.appVersion; }                  // uncalled
  static auto& WindowsBrowserHeight() { return Instance().windows.browserHeight; }    // uncalled
  static auto& WindowsBrowserWidth() { return Instance().windows.browserWidth; }      // uncalled

  /// False with one error line when id, key or secret is missing.
  static bool IsValid();
  static std::string GetBaseUrl();  // of the target server; empty when it is none of the two
  void Describe(Fields& f);

 private:
  VeltoPlus veltoPlus;
  GoogleGame googleGame;
  Push push;
  FCMPush fcmpush;
  Android android;
  iOS ios;
  WSA wsa;
  Windows windows;
};
