#include "engine/device/DesktopServices.h"

#include <memory>
#include <stdexcept>

#include "engine/base/Clock.h"
#include "engine/objects/App.h"

namespace {
// Returns the pointer itself by reference, so that ResetDesktop can put another set in its place.
std::shared_ptr<DesktopServices>& Standing() {
  static auto services = std::make_shared<DesktopServices>();
  return services;
}

/// In a later frame, unless the stand-ins were replaced meanwhile.
void Later(std::function<void()> answer) {
  // The answers capture a bare pointer into the set that stood when they were queued. The weak
  // pointer tells whether that set still lives and must be asked before the answer runs.
  App::OnMainThread([answer = std::move(answer), of = std::weak_ptr(Standing())] {
    if (!of.expired()) answer();
  });
}

template <class T>
void Remember(std::vector<T>& list, T one) {
  constexpr std::size_t most = 100;
  // The oldest goes first: the 101st entry leaves numbers 2 to 101.
  if (list.size() == most) list.erase(list.begin());
  list.push_back(std::move(one));
}
}  // namespace

DesktopServices& Desktop() { return *Standing(); }

DeviceServices DesktopStandIns() {
  DesktopServices& desktop = Desktop();
  return {&desktop.sdk,         &desktop.social,    &desktop.games, &desktop.apple,
          &desktop.attribution, &desktop.analytics, &desktop.push,  &desktop.notifications};
}

void ResetDesktop() {
  // The new set must stand before Services() is filled, as DesktopStandIns takes its addresses
  // from it. References from an earlier Desktop() end here.
  Standing() = std::make_shared<DesktopServices>();
  Services() = DesktopStandIns();
}

SdkValue ScriptedSdk::Call(std::string_view method, const SdkValues& values) {
  // Recorded before the lookup, so that a call of an unknown method shows up too, though it
  // throws.
  Remember(asked, {std::string(method), values});
  const auto at = methods.find(method);
  if (at == methods.end()) throw std::invalid_argument("the SDK has no method " + std::string(method));
  const Method run = at->second;  // it may script the method anew
  // A method listed with an empty function is known and gives a default SdkValue.
  return run ? run(values) : SdkValue();
}

void ScriptedSocialSignIn::Initialise(std::function<void()> done) {
  Later([this, done = std::move(done)] {
    initialised = true;
    if (done) done();
  });
}

void ScriptedSocialSignIn::LogIn(const std::vector<std::string>& wanted, std::function<void(const Result&)> done) {
  permissions = wanted;
  Later([this, done = std::move(done)] {
    // A copy, so that a callback which scripts the next result doesn't change the one it is
    // reading.
    const Result now = result;
    // Set on failure as well: a login that is cancelled or fails ends an earlier one.
    loggedIn = now.error.empty() && !now.cancelled && !now.raw.empty();
    if (done) done(now);
  });
}

void ScriptedGameServices::Authenticate(std::function<void(bool)> done) {
  Later([this, done = std::move(done)] {
    // Without an answer, done is never called and authenticated keeps its value.
    if (!answer) return;
    authenticated = *answer;
    if (done) done(authenticated);
  });
}

void ScriptedAppleSignIn::GetCredentialState(const std::string&, std::function<void(Credential)> done,
                                             std::function<void(const Error&)> failed) {
  Later([this, done = std::move(done), failed = std::move(failed)] {
    // Exactly one of the two callbacks runs, and it must not be empty: unlike the logins above,
    // nothing tests it.
    if (error)
      failed(*error);
    else
      done(credential);
  });
}

void ScriptedAppleSignIn::LogIn(bool, int, std::function<void(const std::string&)> done,
                                std::function<void(const Error&)> failed) {
  Later([this, done = std::move(done), failed = std::move(failed)] {
    if (error)
      failed(*error);
    else
      done(userId);
  });
}

void RecordedAttribution::Start(const std::string&, const std::string& app, const std::string& target) {
  // The first argument is not kept; only these two can be read back.
  appId = app;
  object = target;
}

void RecordedAttribution::Send(const std::string& event, const Values& values) { Remember(events, {event, values}); }

void RecordedAnalytics::Send(const std::string& event, const Values& values) { Remember(events, {event, values}); }

void ScriptedPushMessages::Token(std::string token) {
  // The handler is read when the token arrives, so one set after this call still gets it.
  Later([this, token = std::move(token)] { onToken(token); });
}

void ScriptedPushMessages::Message(std::string json) {
  Later([this, json = std::move(json)] { onMessage(json); });
}

void RecordedNotifications::Schedule(int id, std::int64_t delayMilliseconds, const std::string& json) {
  // Keeps the moment, not the delay: 500 asked for at 1000 is due at 1500. Scheduling the same id
  // again replaces its reminder.
  waiting.insert_or_assign(id, Reminder{Clock::UtcMilliseconds() + delayMilliseconds, json});
}
