#pragma once

#include <cstdint>
#include <string>

#include "ui/stack/RvController.h"

class Button;
class Canvas;
class GameLoadingUI;
class InPacket;
class InputField;
class NetworkChatManager;
class Text;
class UtilFunctionShell;

/// How the player signs in, kept on the device. From GUEST to APPLEID: again in this way, without asking.
enum class _tagLOGINTYPE : std::int32_t {
  NONE = 0,  // never yet
  GUEST = 1,
  FACEBOOK = 2,
  GAMECENTER = 3,
  GOOGLEPLAY = 4,
  APPLEID = 5,
  SELECT = 100  // signed out: the player chooses again
};

/// The login screen. One line at the bottom tells each step with its code. The road:
///
///   OnEnable → InitNetworkManager → waitForWebLoading: terms, a closed server's question, a sign-in
///   → RequestPreLogin: whose account is it → LoginGlimoBySNS: the platform's account service
///   → RequestNewCharacter, or the button "touch to start" at once → RequestPostLogin: the whole session → StartGame
///
/// The device's id and the tokens, with which anybody could sign in, never go into a log.
class KxGameLoadData : public RvController {
 public:
  // --- Buttons and calls of the layout
  void OnButtonLogin() { ShowLoginPanel(Panel::Sub); }
  void OnButtonCloseSubLoginPanel() { ShowLoginPanel(Panel::Main); }
  void OnButtonFacebookLogin() { LoginFacebook(); }
  void OnButtonGamePlayLogin() { LoginGamePlay(); }
  void OnButtonAppleIDLogin() { LoginAppleID(); }
  void OnButtonGuestLogin();
  void OnButtonDravelIDLogin();
  void OnButtonTermsAgree(std::int32_t nightPush);
  void OnButtonLogout();
  void OnButtonTouchLogin();
  void OnNetworkClickSkip() { isNetworkLoginSuccess = true; }
  void OnTestButton();
  void OnGameQuitButton();
  void CallNotify_Kickout();
  void afterLogin(bool memberIdChanged) { StartWebLoading(memberIdChanged); }
  void afterLoginCallback() { StartWebLoading(false); }

  /// The status line: a system message by its key or a text, directly followed by the step's code.
  void Indicator_StepText(const std::string& stepString, const std::string& subString = {});
  /// For runs without a player: touches the start button when it is there. What a dialog says, which nobody can answer.
  std::string GoOn();

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void OnLateFrame() override;
  void OnKeyBack() override;
  void Describe(Fields& f) override;

 private:
  enum class Panel { None, Main, Sub };
  // What the status line says, before the code of the step
  static constexpr const char *signingIn = "System_Client_Status_Text_11", *entering = "System_Client_Status_Text_12";

  // --- The screen (KxGameLoadData.cpp)
  void FindObjects();
  void PrepareFont();
  void ShowLoading();
  void ShowLoginPanel(Panel panel);
  void ShowTouchLogin();
  void InitNetworkManager();
  void InitPacketHandler();
  void SetServerAddress();
  void checkInternet();
  void StartWebLoading(bool memberIdChanged);
  Routine waitForWebLoading(bool memberIdChanged);
  void LoginBySavedType(const char* unknownCode);
  void OnResponseCheckTestDevice(InPacket& iPacket);
  void showExitPopup();
  void OnKickoutButton_OK();

  // --- Signing in (KxGameLoadData_SignIn.cpp)
  void LoginFacebook();
  void LoginGamePlay();
  Routine SocialLogin(std::string provider);
  void OnSocialLogin(const std::string& provider, bool isSuccess);
  void LoginAppleID();
  void LoginGuest();
  /// The first way that tells who the player is counts: one that answers late doesn't begin a second sign-in.
  void LoginAs(_tagLOGINTYPE type);
  void OnCancelled();
  static void SnsLogout();
  Routine UpdateLogout();

  // --- Whose account (KxGameLoadData_Requests.cpp)
  void RequestPreLogin();
  void OnResponsePreLogin(InPacket& iPacket);
  void OnRefused(std::int32_t nErrorCode);
  void LoginGlimoBySNS(const std::string& provider, const std::string& userId, bool isNewCharacter);
  Routine SetPushAllow();
  Routine UpdatePreLogin();
  Routine RequestNewCharacter();
  void OnResponseNewCharacter(InPacket& iPacket);
  void RequestPostLogin();
  void OnResponseChangeDevice(InPacket& iPacket);
  void CallNotify_Upgrade();
  void CallNotify_Upgrade_Message(std::int32_t nErrorCode);
  void CallNotify_Exit_Message(std::int32_t nErrorCode);
  void CallNotify_KickUser_Message(std::int32_t nKickUserString, std::int32_t tPossibleLoginTime,
                                   std::int32_t nErrorCode);
  void ShowLastMessage(const std::string& text, void (KxGameLoadData::*ok)());
  void OnUpgradeButton_OK();
  void OnUpgradeButton_Exit();

  // --- Into the lobby (KxGameLoadData_PostLogin.cpp)
  void OnResponsePostLogin(InPacket& iPacket);
  void LoadCharacterLists(bool isNewDay, bool isNewWeek);
  void ReportLogins();
  Routine ReadLobbyAhead();
  Routine StartGame();

  // --- Told by the layout
  Ref<Canvas> _canvas;
  Ref<GameLoadingUI> _gameloadingUI;
  Ref<Object> _logo_kr, _logo_tw, _loadingText, _loginButtons, m_MainLoginPanel, m_SubLoginPanel;
  Ref<Button> m_AppleIDButton, m_FacebookButton, m_GoogleButton, m_GameCenterButton, m_DravelIDButton, m_GuestButton;
  Ref<InputField> m_NameInputField;
  Ref<Button> m_ButtonTouchLogin;
  Ref<Object> textFontPanel, bottomPanel;
  Ref<Text> StepText, VersionText, buildCount, _memText;
  Ref<Object> prefabNetworkChatManager;

  Ref<UtilFunctionShell> utilFunction;
  RoutineHandle _lastRoutine, memRoutine, m_coroutine_SocialLogin, newCharacter_, consent_;
  bool _isPlatformManager = false;
  bool isFindObjects = false;
  bool m_isInitNetworkManager = false;
  bool isSigningIn_ = false;           // the server is asked whose account it is; until a panel offers the ways again
  bool isNetworkLoginSuccess = false;  // the session has come
  bool isTermsAgree = false;           // in this run of the screen
  bool isFirstLogin = false;           // nobody had signed in on this device before
  std::int32_t m_nDailyGMTInit = 0;    // from 1: a new day since the last login
};
