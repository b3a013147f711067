/*
 * Signs the player in through the device's service, starting from the id kept in Setting_AppleID.
 * Without an id LoginAppleID asks for a full login at once; with one it asks for the credential's
 * state first, and Continue picks what follows. The answers come through callbacks, each holding
 * its own copy of AppleLogin and looking at owner before anything else.
 */
#include "platform/AppleLogin.h"

#include "core/DeviceInput.h"
#include "core/log/Trace.h"
#include "core/settings/PlayerPrefManager.h"
#include "engine/device/DeviceServices.h"
#include "engine/objects/Component.h"
#include "engine/objects/Object.h"

namespace {
struct AppleLogin {
  Ref<Component> owner;
  std::function<void()> signedIn, failed;

  static PlayerPrefManager& Settings() { return *PlayerPrefManager::Instance(); }
  // Only logs and forgets the id; calling failed is left to Ask, because a failed state query goes
  // on to a full login instead.
  void Fail(const char* step, const AppleSignIn::Error& error) const {
    Trace("{0}, LoginAppleID - {1} Err: {2}, {3}", owner->object->Name(), step, error.code, error.text);
    Settings().Setting_AppleID = "";
  }
  /// Quick: with the account that the device knows already.
  void Ask(bool isQuick) const {
    constexpr int nameAndEmail = 3;
    Services().apple->LogIn(
        isQuick, isQuick ? 0 : nameAndEmail,
        [login = *this](const std::string& userId) {
          if (!login.owner) return;
          Settings().Setting_AppleID = userId;
          login.signedIn();
        },
        [login = *this, isQuick](const AppleSignIn::Error& error) {
          if (!login.owner) return;
          login.Fail(isQuick ? "QuickLogin" : "LoginWithAppleId", error);
          login.failed();
        });
  }
  void Continue(AppleSignIn::Credential state) const {
    Trace("{0}, LoginAppleID - GetCredentialState: {1}", owner->object->Name(), static_cast<std::int32_t>(state));
    switch (state) {
      // A revoked credential gets the quick login, an unknown one the full login.
      case AppleSignIn::Credential::Revoked: return Ask(true);
      case AppleSignIn::Credential::Authorized: return signedIn();
      case AppleSignIn::Credential::NotFound: return Ask(false);
      case AppleSignIn::Credential::Transferred: return;
    }
  }
};
}  // namespace

void LoginAppleID(Component* owner, std::function<void()> signedIn, std::function<void()> failed) {
  constexpr std::int32_t lastWithout = 12;
  // Up to version 12 neither signedIn nor failed is called, so the caller must not wait for one.
  if (UtilFunction::GetiOSVersion() <= lastWithout) return;
  const AppleLogin login{owner, std::move(signedIn), std::move(failed)};
  const std::string id = AppleLogin::Settings().Setting_AppleID();
  if (id.empty()) return login.Ask(false);
  Services().apple->GetCredentialState(
      id,
      [login](AppleSignIn::Credential state) {
        if (login.owner) login.Continue(state);
      },
      [login](const AppleSignIn::Error& error) {
        if (!login.owner) return;
        login.Fail("GetCredentialState", error);
        login.Ask(false);
      });
}
