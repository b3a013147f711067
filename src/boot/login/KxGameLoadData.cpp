/*
 * Carries the login screen from its first frame to the start of a sign-in, and handles the ways to
 * quit. OnFrame calls InitNetworkManager until the network manager exists; that registers the
 * answers, sets the addresses and leads to waitForWebLoading. This routine gets the terms
 * accepted, lets LoginBySavedType choose the way in, directly or after the server has allowed the
 * device, and waits for the session. Buttons, answers and the routine don't call each other back
 * but meet in flags: isTermsAgree and isNetworkLoginSuccess end its two waits.
 */
#include "boot/login/KxGameLoadData.h"

#include "boot/KxGameManager.h"
#include "boot/loading/GameLoadingUI.h"
#include "core/UtilFunctionShell.h"
#include "core/log/Memory.h"
#include "core/log/Trace.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "core/settings/ServerStatus.h"
#include "core/settings/UserVersion.h"
#include "data/resources/MessageData_StringSystem.h"
#include "data/resources/ResManagerDataText.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/device/Device.h"
#include "engine/device/DeviceServices.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Text.h"
#include "net/records/Account.h"
#include "net/requests/Login.h"
#include "net/session/UserData.h"
#include "net/wire/BlockingSocket.h"
#include "net/wire/NetworkChatManager.h"
#include "net/wire/NetworkManager.h"
#include "net/wire/PacketProtocol.h"
#include "ui/Fonts.h"
#include "ui/UiSetters.h"
#include "ui/overlays/NoticeLine.h"
#include "ui/overlays/OpTypedPopup.h"
#include "ui/overlays/UILoading.h"
#include "ui/overlays/UIWaiter.h"
#include "ui/stack/Restart.h"
#include "ui/stack/ScreenMenu.h"
#include "ui/stack/UISettingLogic.h"

REGISTER_COMPONENT(KxGameLoadData);

using namespace UtilFunction;
using NetworkModule::UserData;

namespace {
constexpr const char* dialog = "OpTypedPopup";
constexpr float lookAgain = 0.1f;  // seconds between two looks at what others set

using Style = OpTypedPopupMsg::PopupStyle;
}  // namespace

void KxGameLoadData::Describe(Fields& f) {
  RvController::Describe(f);
  OPTIONAL_FIELDS(f, _canvas);
  FIELDS(f, _gameloadingUI, _logo_kr, _logo_tw);
  OPTIONAL_FIELDS(f, _loadingText, _loginButtons, m_MainLoginPanel, m_SubLoginPanel);
  FIELDS(f, m_AppleIDButton, m_FacebookButton, m_GoogleButton, m_GameCenterButton, m_DravelIDButton, m_GuestButton,
         m_ButtonTouchLogin, textFontPanel, bottomPanel, StepText, VersionText, buildCount);
  OPTIONAL_FIELDS(f, _memText, m_NameInputField);
  FIELDS(f, prefabNetworkChatManager);

  CALLS(f, OnButtonLogin, OnButtonCloseSubLoginPanel, OnButtonFacebookLogin, OnButtonGamePlayLogin,
        OnButtonAppleIDLogin, OnButtonGuestLogin, OnButtonDravelIDLogin, OnButtonLogout, OnButtonTouchLogin,
        OnNetworkClickSkip, OnTestButton, OnGameQuitButton, CallNotify_Kickout, afterLogin, afterLoginCallback);
}

// --- Life

void KxGameLoadData::OnCreate() {
  Trace(" ---> DebugLoadTime, name={0}, Awake(), GetSubRegion={1}", object->Name(), ResManagerDataText::GetSubRegion());
  RvController::OnCreate();
  if (!isFindObjects) FindObjects();
  // This screen shows the same picture as the one that has stood there until now.
  RvSceneManager* stack = RvSceneManager::Instance();
  if (KxGameManager* manager = stack ? stack->object->Get<KxGameManager>() : nullptr) manager->DestroyGameLoading();
}

void KxGameLoadData::OnEnable() {
  Indicator_StepText(signingIn, "-200");
  RvController::OnEnable();
  if (!isFindObjects) FindObjects();
  _isPlatformManager = false;
  if (RvSceneManager* stack = RvSceneManager::Instance()) {
    // Shields, banner, menu, waiter and loading sign may still stand from the screen before; they
    // are all put away here, so that the login is not covered.
    stack->AllShieldsOff();
    if (ScreenMenu* menu = ScreenMenu::Current()) menu->HideBanner();
    stack->HideMenu();
  }
  if (UIWaiter* waiter = UIWaiter::Existing()) waiter->ShowWaiter(false, "KxGameLoadData");
  if (UILoading* loading = UILoading::Existing()) loading->ShowLoading(false);
  if (_gameloadingUI) _gameloadingUI->ShowHiddenUIobj();
  isNetworkLoginSuccess = false;
}

void KxGameLoadData::OnDisable() {
  RvController::OnDisable();
  memRoutine.Stop();
}

void KxGameLoadData::OnFrame() {
  ShowLoading();
  if (!m_isInitNetworkManager) InitNetworkManager();
}

void KxGameLoadData::OnLateFrame() {
  if (!isFindObjects) FindObjects();
}

void KxGameLoadData::OnKeyBack() {
  if (CheckSceneWaitKey()) return;
  const RvSceneManager* stack = RvSceneManager::Instance();
  // With no popup open the key asks whether to quit; otherwise the base class deals with it.
  if (stack && stack->GetPopUpCount() < 1)
    OnGameQuitButton();
  else
    RvController::OnKeyBack();
}

void KxGameLoadData::FindObjects() {
  // OnCreate, OnEnable and OnLateFrame each call this only while the flag is false, so the title
  // music starts and the panels are reset once, whichever comes first.
  isFindObjects = true;
  if (_gameloadingUI) {
    // The Taiwan logo needs both the server region "tw" and a layout that has the logo; in any
    // other case the Korean one is shown.
    const bool isTaiwan = Region_Server() == "tw" && _logo_tw;
    SetUI_ActiveSelf(_logo_kr, !isTaiwan);
    SetUI_ActiveSelf(_logo_tw, isTaiwan);
    // The Taiwan picture brings its own bottom panel. Its texts must replace those of the layout
    // before the version and build are written further down, or these would land in the wrong
    // panel.
    if (Object* bottom = isTaiwan ? _gameloadingUI->object->Find("BottomPanel") : nullptr) {
      bottomPanel = bottom;
      StepText = bottom->Find<Text>("StepText");
      VersionText = bottom->Find<Text>("VersionText");
      buildCount = bottom->Find<Text>("buildCount");
    }
  }
  if (RvSceneManager* stack = RvSceneManager::Instance()) {
    // Set before the music starts, so that it begins at the volume the player has chosen.
    UISettingLogic::Instance()->SetSoundVolume(PlayerPrefManager::Instance()->Setting_SoundBGM(),
                                               PlayerPrefManager::Instance()->Setting_SoundEFX(),
                                               PlayerPrefManager::Instance()->Setting_SoundVoice());
    stack->Audio_PlayMusic("bgm_title");
  }
  if (!_canvas) _canvas = object->Find<Canvas>();
  if (_canvas) {
    Object& canvas = *_canvas->object;
    // What the layout has named is kept; only the gaps are filled by a search for the name.
    if (!_loadingText) _loadingText = canvas.Find("LoadingText");
    if (!_loginButtons) _loginButtons = canvas.Find("LoginButtons");
    if (!m_MainLoginPanel) m_MainLoginPanel = canvas.Find("MainLoginPanel");
    if (!m_SubLoginPanel) m_SubLoginPanel = canvas.Find("SubLoginPanel");
    canvas.SetActive(true);
  }
  if (!utilFunction) utilFunction = UtilFunctionShell::Instance();

  // Everything the player could press to sign in starts hidden. The routine, or an answer, brings
  // up the right panel later.
  ShowLoginPanel(Panel::None);
  SetUI_ActiveSelf(m_ButtonTouchLogin, false);
  SetUI_ActiveSelf(_loginButtons, false);
  SetUI_ActiveSelf(bottomPanel, true);
  SetUI_ActiveSelf(textFontPanel, true);
  PrepareFont();
  SetUI_ActiveSelf(_memText, isConsoleLog);
  // The handle is kept so that OnDisable can stop the display.
  if (isConsoleLog && _memText) memRoutine = Start(showTotalMemory(_memText));
  SetUI_ActiveSelf(m_NameInputField, false);
  SetUI_ActiveSelf(m_AppleIDButton, false);
  SetUI_ActiveSelf(m_GameCenterButton, false);
  SetUI_ActiveSelf(m_GoogleButton, true);
  SetUI_Text(VersionText, Format("v{0}", UserVersion_jp::bundleVersion));
  SetUI_Text(buildCount, strBuildCount());
  // Sent only while no last login is saved on the device, that is, while the saved USN is 0.
  if (PlayerPrefManager::Instance()->Setting_LastLoginUSN() == 0)
    Services().attribution->Send("af_App", {{"Status", "Open"}});
}

/// Draws the letters beforehand, so that the first texts of the login don't stall.
void KxGameLoadData::PrepareFont() {
  constexpr const char* letters =
      "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789!@#$%^&*()-_+=~`[]{}|\\:;\"'<>,.?/ ";
  // The font is changed first, because the letters must be prepared in the font that the panel
  // ends up with.
  ChangeTextFont(textFontPanel);
  Text* text = textFontPanel ? textFontPanel->Find<Text>() : nullptr;
  if (!text) return;
  // Prepared at the text's own size. A text without a font of its own is drawn with the default
  // one, so that is prepared instead.
  if (Font* font = text->GetFont() ? text->GetFont() : Text::DefaultFont()) font->Prepare(letters, text->Size());
  text->SetText(letters);
}

// Runs in each frame, so the bar and the step text follow the panels without a call from whoever
// opens or closes them.
void KxGameLoadData::ShowLoading() {
  // Nothing loads while the player is the one who is waited for.
  const bool awaitsPlayer =
      GetUI_ActiveSelf(m_ButtonTouchLogin) || GetUI_ActiveSelf(m_MainLoginPanel) || GetUI_ActiveSelf(m_SubLoginPanel);
  if (bottomPanel) SetUI_ActiveSelf(bottomPanel->Find("Bar"), !awaitsPlayer);
  SetUI_ActiveSelf(StepText, !awaitsPlayer);
  if (_gameloadingUI && _gameloadingUI->object->ActiveInHierarchy()) _gameloadingUI->ShowGuageLoading();
}

void KxGameLoadData::ShowLoginPanel(Panel panel) {
  SetUI_ActiveSelf(m_MainLoginPanel, panel == Panel::Main);
  SetUI_ActiveSelf(m_SubLoginPanel, panel == Panel::Sub);
  // None leaves the flag alone: hiding the panels in the middle of a sign-in must not make room
  // for a second one.
  if (panel != Panel::None) isSigningIn_ = false;
}

void KxGameLoadData::ShowTouchLogin() {
  ShowLoginPanel(Panel::None);
  SetUI_ActiveSelf(m_ButtonTouchLogin, true);
  SetUI_ActiveSelf(textFontPanel, false);
}

void KxGameLoadData::Indicator_StepText(const std::string& stepString, const std::string& subString) {
  Trace(" ---> DebugLoadTime , name={0}, Indicator_StepText(), stepString={1}, subString={2}", object->Name(),
        stepString, subString);
  // The key "System_Client_Status_Text_11" with "-204" shows that key's message with -204 right
  // behind it; a text without the prefix is shown as it is.
  const bool isMessage = stepString.starts_with("System_");
  SetUI_Text(StepText, (isMessage ? MessageData_StringSystem::GetSystemMsg(stepString) : stepString) + subString);
}

// --- Connections

void KxGameLoadData::InitNetworkManager() {
  if (!NetworkManager::Instance()) return;
  Indicator_StepText(signingIn, "-201");
  // Set only once the manager is there. Until then the return above leaves it false and OnFrame
  // tries again in the next frame.
  m_isInitNetworkManager = true;
  UserData::ClearUserKey();
  // Comes before anything below can send a request, so that no answer arrives without its handler.
  InitPacketHandler();
  ShowLoginPanel(Panel::None);
  SetServerAddress();
  // A chat manager that already exists is left as it is, with its address. Only a new copy is
  // given the address of the selected server, and it is asked for again because the first look
  // found none.
  if (!NetworkChatManager::Instance() && prefabNetworkChatManager) {
    Object::Copy(prefabNetworkChatManager);
    const stServerUrl& server = getSelectServerUrl();
    if (NetworkChatManager* chat = NetworkChatManager::Instance())
      chat->SetAddressInfo(server.chatserverIp_Dev, server.chatserverPort_Dev);
  }
  const std::string& platform = Device::ReportedPlatform();
  // Only these two platforms check the network first; the others go straight into the routine.
  if (platform == "Android" || platform == "iOS") {
    _isPlatformManager = true;
    checkInternet();
  } else {
    _lastRoutine = Start(waitForWebLoading(false));
  }
}

/// The answers outlive this screen; without it nobody needs them.
void KxGameLoadData::InitPacketHandler() {
  if (!NetworkManager::Instance()) {
    LogError(Format("*** Error NetworkManager , name={0}, InitPacketHandler() #1-3", object->Name()));
    return;
  }
  const auto handle = [this](PacketProtocol::EINTERCLIENT answer, void (KxGameLoadData::*handler)(InPacket&)) {
    Net::AddPacketHandler(answer, [self = Ref<KxGameLoadData>(this), handler](InPacket& iPacket) {
      if (self) (self.Get()->*handler)(iPacket);
    });
  };
  handle(PacketProtocol::IC_PostLogin, &KxGameLoadData::OnResponsePostLogin);
  handle(PacketProtocol::IC_PreLogin, &KxGameLoadData::OnResponsePreLogin);
  handle(PacketProtocol::IC_NewCharacter, &KxGameLoadData::OnResponseNewCharacter);
  handle(PacketProtocol::IC_ChangeDevice, &KxGameLoadData::OnResponseChangeDevice);
  handle(PacketProtocol::IC_CheckTestDevice, &KxGameLoadData::OnResponseCheckTestDevice);
}

// Needs the NetworkManager to exist, as it is dereferenced unchecked; InitNetworkManager makes
// sure of that before the call.
void KxGameLoadData::SetServerAddress() {
  const stServerUrl& server = getSelectServerUrl();
  NetworkManager& manager = *NetworkManager::Instance();
  manager.SetAddressInfo(server.serverIp_Dev, server.serverPort_Dev);
  manager.SetDirectAddressInfo("", 0);
  Trace(" ---> DebugLoadTime , name={0}, SetServerAddress(), serverDesc={1}, serverIp={2}", object->Name(),
        server.server_Desc, server.serverIp_Dev);
}

void KxGameLoadData::checkInternet() {
  const std::string& server = getSelectServerUrl().serverIp_Dev;
  // A server on this machine can be reached without a network, so the device's reachability
  // doesn't matter for it.
  const bool isOnThisMachine = server.starts_with("127.") || server == "localhost" || server == "::1";
  if (isOnThisMachine || Device::Network() != Reachability::None) return StartWebLoading(false);
  LogError(Format("*** Error, name={0}, checkInternet(), internetReachability=NotReachable", object->Name()));
  // The road ends here: no routine is started, and the dialog leads only to quitting.
  showExitPopup();
}

// --- The road to a sign-in

void KxGameLoadData::StartWebLoading(bool memberIdChanged) {
  if (UIWaiter* waiter = UIWaiter::Existing()) waiter->ShowWaiter(false, "KxGameLoadData");
  _lastRoutine = Start(waitForWebLoading(memberIdChanged));
}

// Waits by looking at flags every 0.1 seconds: first for the terms, if they are due, then for the
// session. The sign-in itself runs elsewhere, so cancelling or choosing another way leaves this
// routine waiting.
Routine KxGameLoadData::waitForWebLoading(bool memberIdChanged) {
  Indicator_StepText(signingIn, "-202");
  SetUI_ActiveSelf(_loginButtons, false);
  const auto saved = static_cast<_tagLOGINTYPE>(PlayerPrefManager::Instance()->Setting_LoginType());
  // Someone who has signed out is stored as SELECT and so sees the terms again, like a new player.
  if (saved == _tagLOGINTYPE::NONE || saved == _tagLOGINTYPE::SELECT) {
    Trace("{0}, waitForWebLoading() #3 -> KxGamePopup_EULA", object->Name());
    co_await Seconds(0.5f);
    // Cleared before the popup opens; a consent from an earlier pass would otherwise end the wait
    // below at once.
    isTermsAgree = false;
    const Value::Callback agree = [self = Ref<KxGameLoadData>(this)](const Value& nightPush) {
      if (self) self->OnButtonTermsAgree(nightPush.Int());
    };
    if (RvSceneManager* stack = RvSceneManager::Instance()) stack->PopUp("KxGamePopup_EULA", agree);
    while (!isTermsAgree) co_await Seconds(lookAgain);
  }

  ShowLoginPanel(Panel::None);
  Indicator_StepText(signingIn, "-204");
  Trace("{0}, waitForWebLoading() #5,  Setting_LastLoginUSN={1},  Setting_LoginType={2}", object->Name(),
        PlayerPrefManager::Instance()->Setting_LastLoginUSN(), PlayerPrefManager::Instance()->Setting_LoginType());
  // Both must be false before a sign-in begins. An old isNetworkLoginSuccess would end the last
  // wait before any session has come.
  isSigningIn_ = isNetworkLoginSuccess = false;
  // At 0 or below the saved way is taken directly. Above 0 the server is first asked about this
  // device, and OnResponseCheckTestDevice goes on from there while this routine waits.
  if (retServerStatus <= 0) {
    Indicator_StepText(signingIn, "-206");
    LoginBySavedType("-206_");
  } else {
    Indicator_StepText(signingIn, "-205");
    if (IsDebugTime)
      LogWarning(
          Format("*** Warning KxGameLoadData::SendPacket_CheckTestDevice(), retServerStatus={0}", retServerStatus));
    Net::SendPacket_CheckTestDevice();
  }
  while (!isNetworkLoginSuccess) co_await Seconds(lookAgain);

  ShowLoginPanel(Panel::None);
  Indicator_StepText(signingIn, "-290");
  // The message stays for 5 seconds, of which the routine waits 3 before it ends.
  if (memberIdChanged) {
    if (UIToastMsg* toast = UIToastMsg::Instance())
      toast->ShowToolTip(ResManagerMessage::GetMsg("System_PlayData_Relogin_pop-up"), 5);
    co_await Seconds(3);
  }
  _lastRoutine = {};
}

void KxGameLoadData::LoginBySavedType(const char* unknownCode) {
  const std::int32_t saved = PlayerPrefManager::Instance()->Setting_LoginType();
  switch (static_cast<_tagLOGINTYPE>(saved)) {
    case _tagLOGINTYPE::NONE:
    case _tagLOGINTYPE::SELECT: return ShowLoginPanel(Panel::Main);
    case _tagLOGINTYPE::FACEBOOK: return LoginFacebook();
    case _tagLOGINTYPE::GAMECENTER:
    case _tagLOGINTYPE::GOOGLEPLAY: return LoginGamePlay();
    case _tagLOGINTYPE::APPLEID: return LoginAppleID();
    case _tagLOGINTYPE::GUEST: return LoginGuest();
  }
  // Each named type has returned by now. A saved number outside the enum, say 7, ends here with
  // the code "-206_7" and starts no sign-in, so the status line is the only trace of it.
  Indicator_StepText(signingIn, unknownCode + std::to_string(saved));
}

void KxGameLoadData::OnResponseCheckTestDevice(InPacket& iPacket) {
  const std::int32_t isAllow = iPacket.Decode4();
  // Anything below 1 is a refusal: an open dialog is closed and the app quits.
  if (isAllow < 1) {
    Indicator_StepText(signingIn, "-209");
    Trace("{0}::OnResponseCheckTestDevice(), isAllow={1}, isShuttingDown={2}", object->Name(), isAllow,
          isShuttingDown());
    if (RvSceneManager* stack = RvSceneManager::Instance()) stack->CheckSceneClose(dialog);
    AppQuit();
    return;
  }
  Indicator_StepText(signingIn, "-208");
  // From now on the server counts as open for this device, so a later pass of waitForWebLoading
  // signs in without asking again.
  retServerStatus = 0;
  LoginBySavedType("-208_");
}

void KxGameLoadData::OnButtonTermsAgree(std::int32_t nightPush) {
  UserData::sOptionData->PushNight = nightPush;
  // Releases the wait in waitForWebLoading, which goes on at its next look.
  isTermsAgree = true;
}

// --- Leaving

void KxGameLoadData::OnTestButton() { GameReStart(true); }

void KxGameLoadData::showExitPopup() {
  constexpr std::int32_t noNetwork = 20418;
  if (UIWaiter* waiter = UIWaiter::Existing()) waiter->ShowWaiter(false, "KxGameLoadData");
  // AppQuit is handed to PopUp itself, not to the dialog's buttons as in OnGameQuitButton.
  if (RvSceneManager* stack = RvSceneManager::Instance())
    stack->PopUp(dialog, MakeDialog<OpTypedPopupMsg>(Style::OkCancel, ResManagerMessage::GetMsg(noNetwork)), {},
                 [](RvController*) { AppQuit(); });
}

void KxGameLoadData::OnGameQuitButton() {
  RvSceneManager* stack = RvSceneManager::Instance();
  if (!stack) return;
  const UIWaiter* waiter = UIWaiter::Existing();
  // Noted before the dialog opens, because the answer "no" brings the waiter back only if it was
  // there at this moment.
  const bool isWaiting = waiter && waiter->IsShowingWaiter();
  // Looks the manager up anew, since it runs only when the player answers and the manager may be
  // gone by then.
  const auto close = [] {
    if (RvSceneManager* screens = RvSceneManager::Instance()) screens->CheckSceneClose(dialog);
  };
  const auto yes = [close](OpTypedPopupData&) {
    close();
    AppQuit();
  };
  const auto no = [close, isWaiting](OpTypedPopupData&) {
    // An answer that has come meanwhile would not take it away again.
    if (isWaiting && !isShuttingDown() && NetworkManager::m_clientSocket.IsAwaited())
      if (UIWaiter* shown = UIWaiter::Instance()) shown->ShowWaiter(true, "KxGameLoadData_OnGameQuitButton");
    close();
  };
  stack->PopUp(dialog,
               MakeDialog<OpTypedPopupMsg>(Style::YesNoCancel, ResManagerMessage::GetMsg("System_Exit_Game"), yes, no));
}

void KxGameLoadData::CallNotify_Kickout() {
  RvSceneManager* stack = RvSceneManager::Instance();
  // Without a scene manager no dialog can be shown, so the app quits at once.
  if (!stack) return OnKickoutButton_OK();
  stack->PopUp(dialog, MakeDialog<OpTypedPopupMsg>(Style::OkCancel, ResManagerMessage::GetMsg("System_Lickout_Game")),
               {}, [self = Ref<KxGameLoadData>(this)](RvController*) {
                 if (self) self->OnKickoutButton_OK();
               });
}

void KxGameLoadData::OnKickoutButton_OK() {
  Trace("OnKickoutButton_OK() UserCode={0}", static_cast<std::int32_t>(UserDebugCode()));
  AppQuit();
}

std::string KxGameLoadData::GoOn() {
  const RvSceneManager* stack = RvSceneManager::Instance();
  const auto* popup = stack ? dynamic_cast<OpTypedPopup*>(stack->GetController(dialog)) : nullptr;
  // An open message dialog comes first: its text is returned and nothing is touched. An empty
  // result means that no such dialog was found, whether or not the button was there to touch.
  if (const auto* message = popup ? dynamic_cast<OpTypedPopupMsg*>(popup->_popupData.get()) : nullptr)
    return message->_text;
  // Asks for the whole hierarchy, so a button under a hidden parent is not touched.
  if (GetUI_ActiveInHierarchy(m_ButtonTouchLogin)) OnButtonTouchLogin();
  return {};
}
