// The ways to sign in, and out.
#include <utility>

#include "boot/login/KxGameLoadData.h"
#include "core/log/Trace.h"
#include "core/settings/PlayerPrefManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/device/DeviceServices.h"
#include "engine/widgets/Button.h"
#include "net/requests/Account.h"
#include "net/session/UserData.h"
#include "platform/AppleLogin.h"
#include "platform/VPUtils.h"
#include "ui/UiSetters.h"
#include "ui/overlays/NoticeLine.h"
#include "ui/stack/RvSceneManager.h"

using namespace UtilFunction;

namespace {
// Takes the player from a chosen kind of account to the pre-login request, and back to the choice
// after a sign-out. The routes end in LoginAs, directly when the service already has a session and
// otherwise from its callback, while a refusal goes to OnCancelled or straight back to the sub
// panel. isSigningIn_ is the state they share: once LoginAs has set it, later answers and
// cancellations change nothing.
constexpr const char* gameServices = "GOOGLE";
constexpr float patience = 20;  // seconds for the game services to answer

void Toast(const char* message, float seconds) {
  if (UIToastMsg* toast = UIToastMsg::Instance()) toast->ShowToolTip(ResManagerMessage::GetMsg(message), seconds);
}
}  // namespace

void KxGameLoadData::LoginAs(_tagLOGINTYPE type) {
  // The exchange reads and sets the flag in one step, so the first caller wins. If a guest login
  // has begun and the game services answer late, that second call ends here and no second
  // pre-login request goes out.
  if (std::exchange(isSigningIn_, true)) return;
  ShowLoginPanel(Panel::None);
  PlayerPrefManager::Instance()->Setting_LoginType = static_cast<std::int32_t>(type);
  RequestPreLogin();
}

void KxGameLoadData::OnCancelled() {
  // A cancellation that arrives after another route has started must not bring the choices back
  // over the sign-in under way.
  if (isSigningIn_) return;
  ShowLoginPanel(Panel::Sub);
  Toast("System_LoginSelect_canceled", 2);
}

// --- A social account

void KxGameLoadData::LoginFacebook() {
  Trace("{0}, LoginFacebook()", object->Name());
  Indicator_StepText(signingIn, "-211");
  if (Services().social->LoggedIn()) return LoginAs(_tagLOGINTYPE::FACEBOOK);
  ShowLoginPanel(Panel::None);
  // The answer may come after this component is gone, so the callback holds a Ref and tests it
  // before touching anything.
  Services().social->LogIn({"public_profile"}, [self = Ref<KxGameLoadData>(this)](const SocialSignIn::Result& result) {
    if (!self) return;
    // The raw answer holds the access token: only the outcome is told.
    const auto end = [&](const char* code, const std::string& outcome) {
      self->Indicator_StepText(signingIn, code);
      VPUtils::Log(outcome);
    };
    // The order decides when several fields are filled: an error outranks a cancellation, and raw
    // data counts only without either. Just the success branch returns early; the other three fall
    // through to OnCancelled, which offers the choices again.
    if (!result.error.empty()) {
      end("-213", "Error Response:\n" + result.error);
    } else if (result.cancelled) {
      end("-214", "Cancelled Response");
    } else if (!result.raw.empty()) {
      end("-215", "Success Response");
      return self->LoginAs(_tagLOGINTYPE::FACEBOOK);
    } else {
      end("-216", "Empty Response");
    }
    self->OnCancelled();
  });
}

// --- The platform's game services

void KxGameLoadData::LoginGamePlay() {
  Indicator_StepText(signingIn, "-221");
  if (Services().games->Authenticated()) return LoginAs(_tagLOGINTYPE::GOOGLEPLAY);
  ShowLoginPanel(Panel::None);
  // A timer left from an earlier try would otherwise run out during this one and show the panel
  // too soon.
  m_coroutine_SocialLogin.Stop();
  m_coroutine_SocialLogin = Start(SocialLogin(gameServices));
}

// The routine is only the timer; the answer arrives through the callback, which stops it. The
// provider is taken by value because the routine outlives the call that started it.
Routine KxGameLoadData::SocialLogin(std::string provider) {
  Indicator_StepText(signingIn, "-222");
  Services().games->Authenticate([self = Ref<KxGameLoadData>(this), provider](bool isSuccess) {
    if (self) self->OnSocialLogin(provider, isSuccess);
  });
  // The time is checked once a second, so with a patience of 20 the timeout comes at the first
  // check after 20 seconds.
  const float deadline = LogTime() + patience;
  while (LogTime() <= deadline) co_await Seconds(1);
  Indicator_StepText(signingIn, "-229");
  LogWarning(Format("*** Error Timeout, name={0}, SocialLogin()", object->Name()));
  ShowLoginPanel(Panel::Sub);
}

/// Also counts when it comes late.
void KxGameLoadData::OnSocialLogin(const std::string& provider, bool isSuccess) {
  Indicator_StepText(signingIn, "-223");
  m_coroutine_SocialLogin.Stop();
  Indicator_StepText(signingIn, isSuccess ? "-224" : "-225");
  if (!isSuccess) return OnCancelled();
  LoginAs(provider == gameServices ? _tagLOGINTYPE::GOOGLEPLAY : _tagLOGINTYPE::GAMECENTER);
}

// --- The account of another platform's devices

void KxGameLoadData::LoginAppleID() {
  ::LoginAppleID(this, [this] { LoginAs(_tagLOGINTYPE::APPLEID); }, [this] { ShowLoginPanel(Panel::Sub); });
}

// --- Guests, and players who come from another device

void KxGameLoadData::OnButtonGuestLogin() {
  // The popup receives this as its third argument, so the guest login starts from there and not
  // from the button itself.
  const Value::Callback login = [self = Ref<KxGameLoadData>(this)](const Value&) {
    if (self) self->LoginGuest();
  };
  if (RvSceneManager* stack = RvSceneManager::Instance())
    stack->PopUp("KxGamePopup_SystemDesc", Value::List{ResManagerMessage::GetMsg("System_Guest_Title"),
                                                       ResManagerMessage::GetMsg("System_Guest_Text"), login});
}

void KxGameLoadData::LoginGuest() {
  Indicator_StepText(signingIn, "-231");
  LoginAs(_tagLOGINTYPE::GUEST);
}

void KxGameLoadData::OnButtonDravelIDLogin() {
  if (RvSceneManager* stack = RvSceneManager::Instance()) stack->PopUp("KxGamePopup_ChangeDevice");
}

// --- Signing out

void KxGameLoadData::SnsLogout() {
  Net::SignOutOfServices();
  PlayerPrefManager::Instance()->Setting_LoginType = static_cast<std::int32_t>(_tagLOGINTYPE::SELECT);
}

void KxGameLoadData::OnButtonLogout() {
  SnsLogout();
  NetworkModule::UserData::ClearUserKey();
  Start(UpdateLogout());
}

Routine KxGameLoadData::UpdateLogout() {
  SetUI_ActiveSelf(m_ButtonTouchLogin, false);
  ShowLoginPanel(Panel::None);
  Toast("System_Login_Logout", 1);
  co_await Seconds(1);
  // Set once more after the wait, in case the button was shown again during that second.
  SetUI_ActiveSelf(m_ButtonTouchLogin, false);
  ShowLoginPanel(Panel::Sub);
}
