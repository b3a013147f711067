#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Json.h"
#include "engine/device/DeviceServices.h"

/// The device's side of the platform's SDK: a phone with a store, an account service and one player. It answers by
/// itself in every program that has the stand-ins, always in a later frame. Tests ask for other answers:
///
///   SdkDevice& device = SdkDevice::Instance();
///   device.Reset();
///   device.Next("purchase", SdkDevice::Answer::Cancelled);
///
/// Methods have the SDK's names ("LoginByProviderSNS", "request").
class SdkDevice {
 public:
  static SdkDevice& Instance();
  /// As on a new phone. Also puts it behind the desktop's services again after ResetDesktop.
  void Reset();
  /// The store keeps there what is paid and not finished, from one start to the next.
  void KeepIn(const std::string& file);

  enum class Answer {
    Success,
    Refused,
    Cancelled,  // by the player
    Silent,     // none, though what was asked for has happened
    Held,       // waits for Release
    InParts,
    CutOff  // in parts, and the last never comes
  };
  void Next(const std::string& method, Answer answer, int times = 1);
  void Release();
  /// Says something unasked, such as onForceClose.
  void Tell(std::string_view callback, const std::string& parameter);

  // --- What was told to it
  Json properties;
  std::vector<std::pair<std::string, std::string>> records;  // type and JSON, for the log service
  std::vector<std::string> pages;                            // opened on the phone, and closed by the player at once
  bool pushAllowed = true, localPushAllowed = true, publisherPolicy = false, adTerms = false, adNight = false;
  /// What was paid and not finished yet, by pay id: told again after each login. A purchase answer's "value".
  std::map<std::string, Json> unfinished;

  // --- What it is like
  std::string country = "KR";
  std::string currency;                        // of the store; empty: that of the chosen region
  std::map<std::string, std::int64_t> prices;  // in millionths; all other products cost what is listed
  std::set<std::string> permissions;           // granted

 private:
  SdkDevice() { Reset(); }
  using Method = SdkValue (SdkDevice::*)(const SdkValues& values);
  void Script();
  Answer TakeAnswer(std::string_view method);
  /// As the script says, else as it is.
  void Reply(Answer answer, const std::string& key, std::string_view callback, const std::string& parameter);
  void SendInParts(const std::string& key, std::string_view callback, const std::string& parameter, bool whole);
  void LogIn(std::string_view method, const std::string& key, const std::string& account);
  void TellUnfinished();
  SdkValue Purchase(const SdkValues& values);
  bool Keep() const;
  void GetPrices(const std::vector<std::string>& products);
  void Request(const SdkValues& values);

  std::map<std::string, std::pair<Answer, int>, std::less<>> next_;
  std::vector<std::function<void()>> held_;
  std::map<std::string, std::int64_t> members_;  // by provider and account
  std::string pushGroup_;
  std::string file_;  // empty: in memory only
  std::int64_t lastPayment_ = 0;
};
