#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "engine/base/Event.h"

// What the device's makers and other houses offer the game: sign-in, shops, notices. Each service is an interface; on
// the desktop a stand-in that tests and the sample world script answers for it. Answers always come on the main thread
// in a later frame, never inside the asking call.

/// A value for the platform's SDK: none, text, flag, 32 or 64 bits, or a list.
using SdkValue = std::variant<std::monostate, std::string, bool, std::int32_t, std::int64_t, std::vector<std::string>,
                              std::vector<std::int64_t>>;
using SdkValues = std::vector<SdkValue>;

/// The platform's SDK, called by the name of a method with values in its order.
class SdkFacade {
 public:
  virtual ~SdkFacade() = default;
  /// Throws std::invalid_argument when the SDK has no such method.
  virtual SdkValue Call(std::string_view method, const SdkValues& values) = 0;
};

/// How the SDK answers: a text for a named operation of the object with that name. From any thread; it arrives on the
/// main thread in order. Without such an object there is one log line, which doesn't hold the text.
void SendToObject(std::string object, std::string operation, std::string text);

/// An account of a social network.
class SocialSignIn {
 public:
  struct Result {
    std::string raw;    // the service's own answer; empty: it said nothing
    std::string error;  // not empty: it failed
    bool cancelled = false;
  };
  virtual ~SocialSignIn() = default;
  virtual void Initialise(std::function<void()> done) = 0;
  virtual bool Initialised() const = 0;
  virtual void ActivateApp() = 0;  // counts a start of the game
  virtual bool LoggedIn() const = 0;
  virtual std::string UserId() const = 0;
  virtual std::string AccessToken() const = 0;  // secret
  virtual void LogIn(const std::vector<std::string>& permissions, std::function<void(const Result&)> done) = 0;
  virtual void LogOut() = 0;
};

/// The platform's own player account.
class GameServices {
 public:
  virtual ~GameServices() = default;
  virtual void Activate() = 0;
  virtual bool Authenticated() const = 0;
  virtual std::string UserId() const = 0;
  virtual void Authenticate(std::function<void(bool)> done) = 0;
  virtual void SignOut() = 0;
};

/// The sign-in of another platform's devices; absent on all others.
class AppleSignIn {
 public:
  enum class Credential { Revoked, Authorized, NotFound, Transferred };
  struct Error {
    int code = 0;
    std::string text;
  };
  virtual ~AppleSignIn() = default;
  virtual void GetCredentialState(const std::string& userId, std::function<void(Credential)> done,
                                  std::function<void(const Error&)> failed) = 0;
  /// Quick: with the account known from before. Else the player is asked, and `options` say for what (1 e-mail, 2
  /// name).
  virtual void LogIn(bool quick, int options, std::function<void(const std::string& userId)> done,
                     std::function<void(const Error&)> failed) = 0;
};

/// Tells the advertisers what became of the players they sent.
class Attribution {
 public:
  using Values = std::vector<std::pair<std::string, std::string>>;
  virtual ~Attribution() = default;
  /// The object gets the service's messages.
  virtual void Start(const std::string& developerKey, const std::string& appId, const std::string& object) = 0;
  virtual void Send(const std::string& event, const Values& values) = 0;
};

/// Counts what players do.
class Analytics {
 public:
  using Values = std::vector<std::pair<std::string, std::int64_t>>;
  virtual ~Analytics() = default;
  virtual void Send(const std::string& event, const Values& values = {}) = 0;
};

/// Messages from the operator to the device.
class PushMessages {
 public:
  virtual ~PushMessages() = default;
  Event<const std::string&> onToken;    // secret
  Event<const std::string&> onMessage;  // JSON
};

/// Reminders that the device shows later, also while the game is closed.
class Notifications {
 public:
  virtual ~Notifications() = default;
  virtual void Schedule(int id, std::int64_t delayMilliseconds, const std::string& json) = 0;  // replaces the same id
  virtual void Cancel(int id) = 0;
};

/// The services in use, none of them null. They point at the desktop's stand-ins; a build for another device puts its
/// own in their place at start.
struct DeviceServices {
  SdkFacade* sdk;
  SocialSignIn* social;
  GameServices* games;
  AppleSignIn* apple;
  Attribution* attribution;
  Analytics* analytics;
  PushMessages* push;
  Notifications* notifications;
};
DeviceServices& Services();
