// What players change about their account, and how they leave it.
#include "core/Helpers.h"
#include "core/IndicatorTypes.h"
#include "core/settings/PlayerPrefManager.h"
#include "engine/device/DeviceServices.h"
#include "net/records/Account.h"
#include "net/records/Missions.h"
#include "net/records/Shop.h"
#include "net/requests/Account.h"
#include "net/requests/Login.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Requests.h"
#include "net/session/Notifications.h"
#include "net/session/UserData.h"
#include "platform/VPPlugController.h"
#include "ui/overlays/OpTypedPopup.h"
#include "ui/stack/Restart.h"
#include "ui/stack/RvSceneManager.h"

using namespace Net;
using namespace PacketProtocol;
using NetworkModule::UserData;

void Net::SendPacket_ChangeName(const std::string& sName) {
  // The present name goes along with the wanted one. The session keeps the old name until the
  // answer brings the new one.
  Send(CI_ChangeName, UserData::sCharacterData->Name, sName);
}
void Net::SendPacket_ChangePassword(const std::string& sPassword) {
  Send(CI_ChangePassword, UserData::sCharacterData->Password, sPassword);
}
void Net::SendPacket_ChangeLanguage(std::int32_t nLanguage) { Send(CI_ChangeLanguage, nLanguage); }
void Net::SendPacket_ChangeGlimoID() { Send(CI_ChangeGlimoID, GetPlatform(), UserData::GlimoID); }
void Net::SendPacket_Coupon(const std::string& sCode) { Send(CI_Coupon, sCode); }
void Net::SendPacket_GetBuyCrystal() { Send(CI_GetBuyCrystal); }
void Net::SendPacket_Resign() { Send(CI_Resign); }

void Net::SignOutOfServices() {
  const DeviceServices& services = Services();
  // Each service is asked first, so one that isn't signed in gets no sign-out call. The Apple id
  // has no such question and is simply emptied.
  if (services.social->LoggedIn()) services.social->LogOut();
  if (services.games->Authenticated()) services.games->SignOut();
  PlayerPrefManager::Instance()->Setting_AppleID = "";
}

namespace {
constexpr std::int32_t saved = 20254;

/// The next start asks who plays. What else the device forgets differs.
void LeaveAccount(const std::function<void()>& forget) {
  constexpr std::int32_t askHow = 100;
  VPPlugController::Instance()->LogoutByProviderSNS();
  SignOutOfServices();
  // Runs before the login type is written: resigning deletes the preferences here, and in the
  // other order the mark for the next start could be deleted with them. The restart comes last
  // because everything before it has to be done by then.
  forget();
  PlayerPrefManager::Instance()->Setting_LoginType = askHow;
  UtilFunction::GameReStart(true);
}

void UpdateOptionBadge() { Raise(&UtilEventManager::hitCheckIndicator, IndicatorTypes::OptionCount); }

void OnResponseChangeName(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  // The name is taken from the answer, not from what was typed, so the session holds what the
  // server stored.
  UserData::sCharacterData->Name = iPacket.DecodeStr();
  // Set before the badge is refreshed below, so that the refresh finds the name already marked as
  // changed.
  UserData::sOptionData->ChangeName = 1;
  Dialogs::ShowToast(saved);
  Answered(IC_ChangeName, 0, {0});
  UpdateOptionBadge();
  CountQuest(_tagQUESTCATEGORY::CHANGE_NAME);
}

void OnResponseChangePassword(InPacket& iPacket) {
  // After a refusal the rest of the packet isn't read and the old password stays in the session.
  if (ReadResult(iPacket) != 0) return;
  UserData::sCharacterData->Password = iPacket.DecodeStr();
  Dialogs::ShowToast(saved);
  CountQuest(_tagQUESTCATEGORY::CHANGE_PASSWORD);
  UpdateOptionBadge();
  Answered(IC_ChangePassword, 0, {0});
}

/// No screen that was made before is shown again; the options come back above a new home screen.
void MakeScreensAnew() {
  constexpr const char* options = "KxGameScreen_Option";
  RvSceneManager* const stack = RvSceneManager::Instance();
  // Without a scene manager there are no screens to rebuild, and the rows below aren't looked up
  // again either.
  if (!stack) return;
  // These keep the rows of their tables, which hold the texts of one language.
  for (const auto& [slot, mission] : UserData::dRequestMissionDatas->Datas) mission->FindBaseData();
  for (const Ptr<SilverStoreData>& goods : UserData::lSilverStoreDatas->Datas) goods->FindBaseData();
  for (const Ptr<ShopData>& product : UserData::lShopDatas->Datas) product->FindBaseData();
  // Has to be asked before the stack is taken down, since afterwards the option screen wouldn't be
  // found active.
  const bool isInOptions = stack->IsSceneActive(options);
  stack->CloseAllPopUp();
  stack->DestroyCurrentStack();
  stack->DestroyInactiveScenes({stack->GetMenu() ? stack->GetMenu()->Name() : std::string()});
  // The home screen goes first so that the options, if they were open, lie above it and going back
  // leads home.
  stack->Screen("KxGameScreen02");
  if (isInOptions) stack->AddScreen(options);
}

/// Labels change at once, all other texts when the player has answered.
void OnResponseChangeLanguage(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  // The language comes from the answer and is stored as a number in the options, while the
  // preference below holds its name. Both are set before anybody is told, so texts looked up from
  // then on can use the new language.
  const std::int32_t language = UserData::sOptionData->Language = iPacket.Decode4();
  PlayerPrefManager::Instance()->Setting_Language = UtilFunction::ToName(static_cast<SystemLanguage>(language));
  Answered(IC_ChangeLanguage, 0, {language});
  // Comes after Answered, so listeners have reacted before the dialog opens.
  AskRestartForLanguage();
}

void OnResponseChangeGlimoID(InPacket& iPacket) {
  // The page opens only on success; on a refusal this handler does nothing more.
  if (ReadResult(iPacket) == 0) OpenCustomerCenter();
}

void OnResponseCoupon(InPacket& iPacket) {
  constexpr std::int32_t accepted = 20770;
  if (ReadResult(iPacket) == 0) Dialogs::ShowMessage(accepted);
}

void OnResponseGetBuyCrystal(InPacket& iPacket) {
  // This answer starts with the amount itself; no result is read, so calling ReadResult here would
  // swallow the number. The amount is stored before the popup opens, which lets the popup show it.
  UserData::sCharacterData->BuyCrystal = iPacket.Decode4();
  Screens::PopUp("KxGamePopup_Crystal");
}

void OnResponseResign(InPacket& iPacket) {
  // Resigning clears the device's preferences, whereas Logout passes a function that cancels the
  // local notifications.
  if (ReadResult(iPacket) == 0) LeaveAccount([] { PlayerPrefManager::Instance()->DeletePlayerPref(); });
}

void InitPacket_AccountChanges() {
  // An answer reaches its handler through this table, so a new request with an answer needs an
  // entry here as well.
  AddPacketHandlers({{IC_ChangeName, OnResponseChangeName},
                     {IC_ChangePassword, OnResponseChangePassword},
                     {IC_ChangeLanguage, OnResponseChangeLanguage},
                     {IC_ChangeGlimoID, OnResponseChangeGlimoID},
                     {IC_Coupon, OnResponseCoupon},
                     {IC_GetBuyCrystal, OnResponseGetBuyCrystal},
                     {IC_Resign, OnResponseResign}});
}
// Constructing this object registers the function above; without it the handlers in this table
// would not be added.
const Family accountChangesFamily(Family::Common, InitPacket_AccountChanges);
}  // namespace

void Net::AskRestartForLanguage() {
  // No question: the language is another by now, and who can't read it would not know what he answers.
  constexpr std::int32_t notice = 20320;
  // Both lambdas ignore the popup's data and capture nothing, so they stay valid however long the
  // dialog is open.
  const auto restart = [](OpTypedPopupData&) { UtilFunction::GameReStart(true); };
  const auto stay = [](OpTypedPopupData&) { MakeScreensAnew(); };  // by the back key
  Screens::PopUp("OpTypedPopup", MakeDialog<OpTypedPopupMsg>(OpTypedPopupMsg::PopupStyle::OkCancel,
                                                             ResManagerMessage::GetMsg(notice), restart, stay));
}
// The login type and the Apple id are reset as when resigning, but DeletePlayerPref isn't called,
// so this path doesn't wipe the other preferences.
void Net::Logout() { LeaveAccount(UtilFunction::CancelAllLocalPush); }
