// A guest's account lives on one device only. Bound to an account elsewhere, it can be reached from all of them.
#include <optional>

#include "core/log/Trace.h"
#include "core/settings/PlayerPrefManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/device/DeviceServices.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "lobby/options/KxGameScreen_Option_Account.h"
#include "net/records/Account.h"
#include "net/requests/Account.h"
#include "net/session/UserData.h"
#include "platform/AppleLogin.h"
#include "platform/VPPlugController.h"
#include "platform/VPUtils.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using namespace UtilFunction;

namespace {
/// The account service first, for it must know the player too.
void LoginGlimoBySNS(const std::string& provider, const std::string& userId,
                     const std::optional<std::string>& accessToken = {}) {
  // The server hears of the binding only from the success callback, after the provider's login has
  // gone through. A failure is only traced, with the provider's name.
  VPPlugController::Instance()->LoginByProviderSNS(
      provider, userId, accessToken, std::nullopt,
      {[](const std::string&) { Net::SendPacket_BindSNS(); },
       [provider](const std::string&) { Trace("LoginGlimoBySNS fail, provider={0}", provider); }});
}

void BindSocialAccount() {
  const SocialSignIn& social = *Services().social;
  LoginGlimoBySNS("FB", social.UserId(), social.AccessToken());
}
void BindGameServices() { LoginGlimoBySNS("GOOGLE", Services().games->UserId()); }

/// The raw answer holds the access token: only the outcome is told.
const char* OutcomeOf(const SocialSignIn::Result& result) {
  // The first match wins: a result that has an error and is also cancelled counts as an error.
  if (!result.error.empty()) return "Error Response";
  if (result.cancelled) return "Cancelled Response";
  return result.raw.empty() ? "Empty Response" : "Success Response";
}
}  // namespace

void KxGameScreen_Option_Account::UpdateSNSButton() {
  const CharacterData& player = *UserData::sCharacterData;
  constexpr std::int32_t bound = 21960, bind = 21963;
  const struct {
    Button* button;
    const std::string& id;
    bool isAlwaysOffered;
    std::string offer;
  } services[] = {{m_FacebookButton, player.FacebookID, true, ResManagerMessage::GetMsg(bind)},
                  {m_GoogleButton, player.GooglePlayID, true, ResManagerMessage::GetMsg(bind)},
                  {m_GameCenterButton, player.GameCenterID, false, ResManagerMessage::GetMsg(bind)},
                  {m_AppleButton, player.AppleID, false, "Sign in with Apple"}};
  bool isBound = false;
  for (const auto& service : services) {
    isBound |= !service.id.empty();
    // The last two buttons show only while their id is filled. With just AppleID set, the Game
    // Center button is hidden, Apple's shows the bound text, and those of Facebook and Google
    // still show the offer.
    SetUI_ActiveSelf(service.button, service.isAlwaysOffered || !service.id.empty());
    SetUI_Text(FindChildByNameComponent<Text>(service.button->object, "Text"),
               service.id.empty() ? service.offer : ResManagerMessage::GetMsg(bound));
  }
  // This takes a second pass, for only after the whole table is it known whether one is bound. A
  // single bound service disables all four buttons.
  if (isBound)
    for (const auto& service : services) SetUI_ButtonInteractable(service.button, false);
}

void KxGameScreen_Option_Account::OnButton_Facebook() {
  SocialSignIn& social = *Services().social;
  if (social.LoggedIn()) {
    // With a session already open no login is needed, and an id that the account already has isn't
    // sent again.
    if (social.UserId() != UserData::sCharacterData->FacebookID) BindSocialAccount();
    return;
  }
  social.LogIn({"public_profile"}, [](const SocialSignIn::Result& result) {
    VPUtils::Log(OutcomeOf(result));
    // Binds on exactly the outcome that OutcomeOf calls a success. User id and token are then read
    // from the service, not from this result.
    if (result.error.empty() && !result.cancelled && !result.raw.empty()) BindSocialAccount();
  });
}

void KxGameScreen_Option_Account::OnButton_GamePlay() {
  GameServices& games = *Services().games;
  if (games.Authenticated()) {
    if (games.UserId() != UserData::sCharacterData->GooglePlayID) BindGameServices();
    return;
  }
  games.Authenticate([](bool isSuccess) {
    if (isSuccess) BindGameServices();
  });
}

void KxGameScreen_Option_Account::OnButton_AppleID() {
  // A function instead of a value: the success callback reads the id stored by then, not the one
  // from the time of the touch.
  const auto id = [] { return PlayerPrefManager::Instance()->Setting_AppleID(); };
  // Two empty ids would be equal too, so the test for empty lets a player without an Apple id go
  // on to sign in.
  if (!id().empty() && id() == UserData::sCharacterData->AppleID) return;
  LoginAppleID(this, [id] { LoginGlimoBySNS("APPLE", id()); }, [] {});
}
