// Whose account it is, and the first character.
#include "boot/login/KxGameLoadData.h"
#include "core/log/ErrorReport.h"
#include "core/log/Trace.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "core/settings/UserVersion.h"
#include "core/time/ServerTime.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "engine/device/DeviceServices.h"
#include "engine/widgets/Button.h"
#include "net/records/Account.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroStats.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/StageProgress.h"
#include "net/requests/Login.h"
#include "net/requests/events/EventPopups.h"
#include "net/session/Notifications.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkManager.h"
#include "net/wire/PacketProtocol.h"
#include "platform/VPPlugController.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/overlays/NoticeLine.h"
#include "ui/overlays/OpTypedPopup.h"
#include "ui/stack/RvSceneManager.h"

using namespace UtilFunction;
using NetworkModule::UserData;

namespace {
// RequestNewCharacter sleeps this long between looks at GlimoID, so up to half a second can pass
// before it notices the id.
constexpr float requestPause = 0.5f;  // seconds between two looks at what an answer sets

// The saved number is cast unchecked. One that matches no known type falls through all the
// branches of FindUserId and ends as no user.
_tagLOGINTYPE SavedType() { return static_cast<_tagLOGINTYPE>(PlayerPrefManager::Instance()->Setting_LoginType()); }

/// Who the player is to the way he signs in. The code tells which way it was.
struct UserId {
  std::string id;
  // The default stands for "no way found". RequestPostLogin compares with it to tell that case
  // from a way that was found but gave an empty id.
  const char* code = "-306";  // none
};
// Only the way saved at the last sign-in is tried; there is no falling back to another. Callers
// take an empty id as the sign to show the login panel instead of sending a request.
UserId FindUserId() {
  const _tagLOGINTYPE type = SavedType();
  const SocialSignIn& social = *Services().social;
  const GameServices& games = *Services().games;
  if (type == _tagLOGINTYPE::FACEBOOK && social.LoggedIn()) return {social.UserId(), "-302"};
  // Both platforms' game services sit behind the same interface, so the two types share a branch
  // and a code.
  if ((type == _tagLOGINTYPE::GAMECENTER || type == _tagLOGINTYPE::GOOGLEPLAY) && games.Authenticated())
    return {games.UserId(), "-303"};
  // Unlike the ways above, this one asks for no live session: the id saved on the device is
  // enough.
  if (type == _tagLOGINTYPE::APPLEID && !PlayerPrefManager::Instance()->Setting_AppleID().empty())
    return {PlayerPrefManager::Instance()->Setting_AppleID(), "-304"};
  if (type == _tagLOGINTYPE::GUEST) return {Device::Id(), "-305"};
  // Also reached when a type is saved but its service isn't signed in, for example FACEBOOK after
  // a logout.
  return {};
}

/// How the account service calls the ways to sign in, and how the player reads them.
struct Provider {
  _tagLOGINTYPE type;
  // The name goes to the account service as it is, while message is a key that is looked up for
  // the player's language before it is shown.
  const char *name, *message;
};
// OnResponsePreLogin searches this table for the saved type. A type without a row here would get
// no account login and no greeting, so a new way to sign in needs one.
constexpr Provider providers[] = {{_tagLOGINTYPE::GUEST, "GUEST", "System_Login_DravelGuest"},
                                  {_tagLOGINTYPE::FACEBOOK, "FB", "System_Login_Facebook"},
                                  {_tagLOGINTYPE::GAMECENTER, "GAMECENTER", "System_Login_GameCenter"},
                                  {_tagLOGINTYPE::GOOGLEPLAY, "GOOGLE", "System_Login_Google"},
                                  {_tagLOGINTYPE::APPLEID, "APPLE", "System_Login_Apple"}};

void TellConsent(bool hasAgreed) {
  // Without agreement no advertising policy is passed on, but the push setting below is applied in
  // either case.
  if (hasAgreed) {
    const OptionData& option = *UserData::sOptionData;
    VPPlugController::Instance()->SetAdvertisePolicy(
        true, option.PushNight > 0, option.Language == static_cast<std::int32_t>(SystemLanguage::Korean));
  }
  UtilFunction::SetPushAllow();
}

/// What the server said to a request that changes nothing here.
void ShowServerMessage(std::int32_t message) { Dialogs::ShowMessage(ResManagerMessage::GetMsg(message)); }
}  // namespace

// --- Before the character is known

void KxGameLoadData::RequestPreLogin() {
  Indicator_StepText(signingIn, "-260");
  const UserId user = FindUserId();
  // Nothing is sent without an id; the player picks a way to sign in first.
  if (user.id.empty()) return ShowLoginPanel(Panel::Main);
  // The fields have no names in the packet, so their order and number must stay as the server
  // reads them.
  OutPacket oPacket(PacketProtocol::CI_PreLogin);
  oPacket.EncodeStr(Region_Server());
  oPacket.Encode4(Net::GetPlatform());
  oPacket.Encode4(UserVersion_jp::serverVersion);
  oPacket.Encode4(PlayerPrefManager::Instance()->Setting_LoginType());
  oPacket.EncodeStr(user.id);
  oPacket.EncodeStr(Device::Id());
  // The id saved at the last accepted pre-login goes along with the present one, so that the
  // server can see both. OnResponsePreLogin overwrites it only after an answer without an error.
  oPacket.EncodeStr(PlayerPrefManager::Instance()->Setting_SavedDeviceID());
  oPacket.EncodeStr(sLoadingDeltaTime);
  oPacket.Encode4(isTermsAgree ? 1 : 0);
  // Sent only behind a 1 in the field before, which tells the server whether another number
  // follows.
  if (isTermsAgree) oPacket.Encode4(UserData::sOptionData->PushNight);
  Net::SendPacket(std::move(oPacket));
}

// Decides between two paths by the USN: a known account gets its records read here, a new one has
// none in the packet. Both then go on through LoginGlimoBySNS, which starts either the touch
// button or the making of a character.
void KxGameLoadData::OnResponsePreLogin(InPacket& iPacket) {
  Indicator_StepText(signingIn, "-261");
  // Read on, nothing would pass for error 0 and USN 0, and the player would be sent off to make a
  // new character.
  if (iPacket.BytesAvalable() == 0) throw DecodeError("an empty answer would read as no account");
  if (const std::int32_t nErrorCode = iPacket.Decode4()) {
    Indicator_StepText(signingIn, "-262");
    constexpr std::int32_t kicked = 21014;
    if (nErrorCode != kicked) return OnRefused(nErrorCode);
    // Only this refusal carries two more numbers, first the time and then the message. The
    // declarators are evaluated in that order, so they mustn't be swapped.
    const std::int32_t tPossibleLoginTime = iPacket.Decode4(), nKickUserString = iPacket.Decode4();
    return CallNotify_KickUser_Message(nKickUserString, tPossibleLoginTime, nErrorCode);
  }
  // Cleared only once the server has accepted the request; after a refusal the next request sends
  // it again.
  sLoadingDeltaTime.clear();
  UserData::USN = iPacket.Decode4();
  // Negative numbers count as new too, not just 0.
  const bool isNew = UserData::USN < 1;
  if (!isNew) {
    // These records come only with an existing USN and in this order. The inventory read here is
    // not sent again with the post-login.
    UserData::sOptionData->DecodeData(iPacket);
    UserData::dHeroBookDatas->DecodeData(iPacket);
    UserData::dHeroCollectionQuestDatas->DecodeData(iPacket);
    UserData::sMyHeroAccountStat->DecodeData(iPacket);
    UserData::dInventoryDatas->DecodeData(iPacket);
    UserData::dStageClearGrades->DecodeData(iPacket);
    UserData::dHeroDrawDatas->DecodeData(iPacket);
    UserData::dMyHeroCostumeListDatas->DecodeData(iPacket);
  }

  for (const Provider& provider : providers) {
    if (provider.type != SavedType()) continue;
    const bool isGuest = provider.type == _tagLOGINTYPE::GUEST;
    // A guest is passed on with an empty user id, although FindUserId would give the device's.
    // This call also starts the next step, so the toast below appears while that is already under
    // way.
    LoginGlimoBySNS(provider.name, isGuest ? std::string() : FindUserId().id, isNew);
    constexpr std::int32_t welcome = 21974;
    // Only a new guest is welcomed. A returning guest and everyone else read that the login is
    // complete, with the name of their way put into the text.
    const std::string text = isGuest && isNew ? ResManagerMessage::GetMsg(welcome)
                                              : ResManagerMessage::GetMsg("System_Login_Complete",
                                                                          ResManagerMessage::GetMsg(provider.message));
    if (UIToastMsg* toast = UIToastMsg::Instance()) toast->ShowToolTip(text, 1.5f);
  }
  PlayerPrefManager::Instance()->Setting_SavedDeviceID = Device::Id();
}

// --- The platform's account service

void KxGameLoadData::LoginGlimoBySNS(const std::string& provider, const std::string& userId, bool isNewCharacter) {
  // Asks the account service and goes on without waiting for the answer. A returning player needs
  // nothing from it to enter, while a new one is held in RequestNewCharacter until GlimoID is set.
  Indicator_StepText(signingIn, "-270");
  // An old id left here would end the wait of RequestNewCharacter at once, and the new character
  // would be tied to the wrong account.
  UserData::GlimoID.clear();  // that of another account, after a change
  // The provider's name and a user id are no secret: where there is a token, the service can ask the provider.
  std::optional<std::string> accessToken;
  // For every other way the token stays unset, which is not the same as an empty one.
  if (SavedType() == _tagLOGINTYPE::FACEBOOK) accessToken = Services().social->AccessToken();
  // The answer may come after this screen is gone, so the callbacks hold a reference they can test
  // instead of a bare this.
  const Ref<KxGameLoadData> self(this);
  // The agreement is copied now, because the callback may need it when the screen that holds it no
  // longer exists.
  const auto success = [self, hasAgreed = isTermsAgree](const std::string& answer) {
    if (self) self->Indicator_StepText(signingIn, "-271");
    if (!Net::ParseGlimoMemberInfo(answer)) return;
    // The routine is started only on a live, active screen, and its handle is kept so that
    // StartGame can wait for it. Otherwise the consent is passed on directly.
    if (self && self->object->ActiveInHierarchy())
      self->consent_ = self->Start(self->SetPushAllow());
    else
      TellConsent(hasAgreed);  // the player has gone on meanwhile
  };
  const auto fail = [self, isNewCharacter](const std::string&) {
    // Comes before the check of self, so the sign-in is dropped even if the screen has gone.
    SnsLogout();
    if (!self) return;
    self->Indicator_StepText(signingIn, "-272");
    Trace("{0}, Glimo LoginByProviderSNS Fail", self->object->Name());
    // A returning player isn't stopped by the failure, as his account is already known to the game
    // server.
    if (!isNewCharacter) return;
    // The account's id won't come any more, and without it there is no character.
    self->newCharacter_.Stop();
    self->ShowLoginPanel(Panel::Main);
  };
  VPPlugController::Instance()->LoginByProviderSNS(provider, userId, accessToken, std::nullopt, {success, fail});
  if (isNewCharacter) {
    // The handle is kept so that a failure can stop the waiting routine.
    newCharacter_ = Start(RequestNewCharacter());
  } else {
    Indicator_StepText(signingIn);
    Start(UpdatePreLogin());
  }
}

Routine KxGameLoadData::SetPushAllow() {
  // OnResponsePostLogin sets the CSN when the player enters. If one is set already, this passes
  // without waiting for a new login.
  co_await Until([] { return UserData::CSN != 0; });  // the way into the lobby waits for the end of this
  TellConsent(isTermsAgree);
}

Routine KxGameLoadData::UpdatePreLogin() {
  ShowLoginPanel(Panel::None);
  SetUI_ActiveSelf(m_ButtonTouchLogin, false);
  // Started but not awaited: it loads the lobby while the pause below runs, and the button appears
  // after 1.5 seconds whether the loading is done or not.
  Start(ReadLobbyAhead());
  co_await Seconds(1.5f);
  ShowTouchLogin();
}

// --- The first character

Routine KxGameLoadData::RequestNewCharacter() {
  // This loop sets no limit of its own. It ends when the id arrives, or when the failed account
  // login stops the routine from outside.
  Indicator_StepText(signingIn, "-280");
  while (UserData::GlimoID.empty()) co_await Seconds(requestPause);
  Indicator_StepText(signingIn, "-281");
  OptionData& option = *UserData::sOptionData;
  option.Country = UserData::Country;
  // The offset is asked for the present moment, as it can change with daylight saving time. Both
  // options must be filled in before EncodeData writes them below.
  option.TimeZoneOffset = Clock::ZoneOffset(Clock::UtcSeconds());
  OutPacket oPacket(PacketProtocol::CI_NewCharacter);
  oPacket.Encode4(Net::GetPlatform());
  oPacket.Encode4(PlayerPrefManager::Instance()->Setting_LoginType());
  oPacket.EncodeStr(UserData::GlimoID);
  oPacket.EncodeStr(FindUserId().id);
  oPacket.EncodeStr(Device::Id());
  oPacket.EncodeStr(Device::Model());
  oPacket.EncodeStr(Device::SystemText());
  option.EncodeData(oPacket);
  Net::SendPacket(std::move(oPacket));
}

// Reads nothing but the error code. USN and CSN come with the answer to the post-login, which the
// player starts with the touch button shown here.
void KxGameLoadData::OnResponseNewCharacter(InPacket& iPacket) {
  Indicator_StepText(signingIn, "-285");
  const std::int32_t nErrorCode = iPacket.Decode4();
  Trace(" ---> DebugLoadTime , name={0}, OnResponseNewCharacter(), ErrorCode={1}", object->Name(), nErrorCode);
  // After an error the message is all that happens: the button stays hidden, so no one can enter
  // without a character.
  if (nErrorCode != 0) return ShowServerMessage(nErrorCode);
  Indicator_StepText(signingIn, "-289");
  Net::CheckPlayerLevelPackage();
  ShowTouchLogin();
}

// --- On

void KxGameLoadData::OnButtonTouchLogin() {
  // Hidden before the request goes out, so that a second touch can't send a second login.
  SetUI_ActiveSelf(m_ButtonTouchLogin, false);
  RequestPostLogin();
}

void KxGameLoadData::RequestPostLogin() {
  Indicator_StepText(entering, "-301");
  // Looked up afresh instead of being kept from the pre-login, because the player may have been
  // signed out while the title waited for a touch.
  const UserId user = FindUserId();
  Indicator_StepText(entering, user.code);
  if (user.id.empty()) {
    // Tells two failures apart: -306 stays when no way to sign in was found, and -307 replaces the
    // code of a way that was found but had an empty id, such as -305.
    if (user.code != UserId().code) Indicator_StepText(entering, "-307");
    return ShowLoginPanel(Panel::Main);
  }
  OutPacket oPacket(PacketProtocol::CI_PostLogin);
  oPacket.Encode4(Net::GetPlatform());
  oPacket.Encode4(UserVersion_jp::serverVersion);
  oPacket.Encode4(PlayerPrefManager::Instance()->Setting_LoginType());
  oPacket.EncodeStr(user.id);
  oPacket.EncodeStr(Device::Id());
  Net::SendPacket(std::move(oPacket));
}

/// The account is this device's own from now on.
void KxGameLoadData::OnResponseChangeDevice(InPacket& iPacket) {
  if (const std::int32_t nErrorCode = iPacket.Decode4()) return ShowServerMessage(nErrorCode);
  // For a guest, FindUserId answers with the device's id, so from here on the account is found by
  // the device alone.
  LoginAs(_tagLOGINTYPE::GUEST);
}

// --- Refused. Each of these messages ends the game.

void KxGameLoadData::OnRefused(std::int32_t nErrorCode) {
  // These three codes lead to the update page, and all others lead straight out.
  // OnResponsePreLogin takes out the kick before calling this, as it needs the numbers that come
  // with it.
  constexpr std::int32_t tooOld = 996, updateFirst = 21121, newVersion = 50038;
  // This code gets a fixed text by key, whereas the others are themselves the numbers of the
  // messages shown.
  if (nErrorCode == tooOld)
    CallNotify_Upgrade();
  else if (nErrorCode == updateFirst || nErrorCode == newVersion)
    CallNotify_Upgrade_Message(nErrorCode);
  else
    CallNotify_Exit_Message(nErrorCode);
}

void KxGameLoadData::CallNotify_Upgrade() {
  if (IsDebugTime)
    LogWarning(Format("*** Warning KxGameLoadData::OnResponseLogin() APP_UPDATE, serverVersion={0}",
                      UserVersion_jp::serverVersion));
  ShowLastMessage(ResManagerMessage::GetMsg("System_Update_Game"), &KxGameLoadData::OnUpgradeButton_OK);
}
void KxGameLoadData::CallNotify_Upgrade_Message(std::int32_t nErrorCode) {
  ShowLastMessage(ResManagerMessage::GetMsg(nErrorCode), &KxGameLoadData::OnUpgradeButton_OK);
}
void KxGameLoadData::CallNotify_Exit_Message(std::int32_t nErrorCode) {
  ShowLastMessage(ResManagerMessage::GetMsg(nErrorCode), &KxGameLoadData::OnUpgradeButton_Exit);
}

// A time above 0 gives a message with the date from which login is possible again, with noReason
// in place of a missing text number. With a time of 0 or less, the text of the error code itself
// is shown.
void KxGameLoadData::CallNotify_KickUser_Message(std::int32_t nKickUserString, std::int32_t tPossibleLoginTime,
                                                 std::int32_t nErrorCode) {
  if (!RvSceneManager::Instance()) return;
  constexpr std::int32_t noReason = 21597;
  const std::string text = tPossibleLoginTime > 0
                               ? ResManagerMessage::GetMsg(nKickUserString == 0 ? noReason : nKickUserString,
                                                           GetUnixTimeStampToDateTime(tPossibleLoginTime, true))
                               : ResManagerMessage::GetMsg(nErrorCode);
  ShowLastMessage(text, &KxGameLoadData::OnUpgradeButton_Exit);
}

// The message's last step is passed as a pointer to a method, so that updating and leaving share
// one dialog and differ only in what OK does.
void KxGameLoadData::ShowLastMessage(const std::string& text, void (KxGameLoadData::*ok)()) {
  RvSceneManager* stack = RvSceneManager::Instance();
  // With nothing to show the message on, the game ends directly instead of going on after a
  // refusal.
  if (!stack) return OnUpgradeButton_Exit();
  const Ref<KxGameLoadData> self(this);
  const auto onOk = [self, ok](OpTypedPopupData&) {
    // The message can outlive this screen, so the reference is tested before the method is called
    // through it.
    if (self) (self.Get()->*ok)();
  };
  // The back key does what OK does; whatever else closes the message ends the game.
  const auto message =
      MakeDialog<OpTypedPopupMsg>(OpTypedPopupMsg::PopupStyle::OkCancel, text, onOk, OpTypedPopupMsg::Callback(onOk));
  stack->PopUp("OpTypedPopup", message, {}, [self](RvController*) {
    if (self) self->OnUpgradeButton_Exit();
  });
}

/// A desktop window may never be paused and resumed: the game ends at once, whether the store's page opened or not.
void KxGameLoadData::OnUpgradeButton_OK() {
  const std::string link = Region_UpgradeUrl();
  Trace("OnUpgradeButton_OK(), isShuttingDown={0}, UpgradeUrl={1}", isShuttingDown(), link);
  // The order of the conditions matters: the browser is asked only when there is a link and the
  // game isn't already shutting down. The warning therefore appears only if opening failed, not
  // for an empty link.
  if (!link.empty() && !isShuttingDown() && !Device::OpenBrowser(link))
    LogWarning("*** Warning KxGameLoadData::OnUpgradeButton_OK(), not a store's address: " + link);
  AppQuit();
}

void KxGameLoadData::OnUpgradeButton_Exit() {
  Trace("OnUpgradeButton_Exit() isShuttingDown={0}", isShuttingDown());
  AppQuit();
}
