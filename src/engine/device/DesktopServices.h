#pragma once

#include <map>
#include <optional>

#include "engine/device/DeviceServices.h"

// The desktop has no such services: these play their part. Tests and the sample world write what they answer and read
// what they were asked.

class ScriptedSdk final : public SdkFacade {
 public:
  using Method = std::function<SdkValue(const SdkValues&)>;
  struct Asked {
    std::string method;
    SdkValues values;
  };
  std::map<std::string, Method, std::less<>> methods;
  std::vector<Asked> asked;  // the last hundred
  SdkValue Call(std::string_view method, const SdkValues& values) override;
};

class ScriptedSocialSignIn final : public SocialSignIn {
 public:
  std::string userId = "social-1", accessToken = "token-1";
  Result result{"{}", "", false};  // of the next logins
  bool initialised = false, loggedIn = false;
  int activations = 0;
  std::vector<std::string> permissions;  // asked last

  void Initialise(std::function<void()> done) override;
  bool Initialised() const override { return initialised; }
  void ActivateApp() override { ++activations; }
  bool LoggedIn() const override { return loggedIn; }
  std::string UserId() const override { return loggedIn ? userId : ""; }
  std::string AccessToken() const override { return loggedIn ? accessToken : ""; }
  void LogIn(const std::vector<std::string>& wanted, std::function<void(const Result&)> done) override;
  void LogOut() override { loggedIn = false; }
};

class ScriptedGameServices final : public GameServices {
 public:
  std::string userId = "player-1";
  std::optional<bool> answer = true;  // none: it never comes
  bool active = false, authenticated = false;

  void Activate() override { active = true; }
  bool Authenticated() const override { return authenticated; }
  std::string UserId() const override { return authenticated ? userId : ""; }
  void Authenticate(std::function<void(bool)> done) override;
  void SignOut() override { authenticated = false; }
};

class ScriptedAppleSignIn final : public AppleSignIn {
 public:
  Credential credential = Credential::NotFound;
  std::string userId = "apple-1";
  std::optional<Error> error;  // instead of every answer

  void GetCredentialState(const std::string& id, std::function<void(Credential)> done,
                          std::function<void(const Error&)> failed) override;
  void LogIn(bool quick, int options, std::function<void(const std::string&)> done,
             std::function<void(const Error&)> failed) override;
};

class RecordedAttribution final : public Attribution {
 public:
  std::string appId, object;
  std::vector<std::pair<std::string, Values>> events;  // the last hundred
  void Start(const std::string& developerKey, const std::string& app, const std::string& target) override;
  void Send(const std::string& event, const Values& values) override;
};

class RecordedAnalytics final : public Analytics {
 public:
  std::vector<std::pair<std::string, Values>> events;  // the last hundred
  void Send(const std::string& event, const Values& values) override;
};

class ScriptedPushMessages final : public PushMessages {
 public:
  void Token(std::string token);  // arrives in a later frame
  void Message(std::string json);
};

class RecordedNotifications final : public Notifications {
 public:
  struct Reminder {
    std::int64_t dueMilliseconds;  // UTC
    std::string json;
  };
  std::map<int, Reminder> waiting;
  void Schedule(int id, std::int64_t delayMilliseconds, const std::string& json) override;
  void Cancel(int id) override { waiting.erase(id); }
};

struct DesktopServices {
  ScriptedSdk sdk;
  ScriptedSocialSignIn social;
  ScriptedGameServices games;
  ScriptedAppleSignIn apple;
  RecordedAttribution attribution;
  RecordedAnalytics analytics;
  ScriptedPushMessages push;
  RecordedNotifications notifications;
};
DesktopServices& Desktop();
DeviceServices DesktopStandIns();
/// Fresh stand-ins, as at the program's start. What was on its way from the old ones no longer arrives.
void ResetDesktop();
