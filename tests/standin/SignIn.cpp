#include <gmock/gmock.h>

#include <algorithm>
#include <cstring>

#include "boot/login/KxGameLoadData.h"
#include "core/JsonHelper.h"
#include "core/log/ErrorReport.h"
#include "core/log/Log.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "core/settings/ServerStatus.h"
#include "core/settings/UserPrefs.h"
#include "engine/device/DesktopServices.h"
#include "engine/device/Device.h"
#include "engine/objects/App.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "net/records/Account.h"
#include "net/records/Heroes.h"
#include "net/records/Quests.h"
#include "net/records/StageProgress.h"
#include "net/session/PreLocalStatus.h"
#include "net/wire/PacketProtocol.h"
#include "standin/device/SdkDevice.h"
#include "support/ServerHarness.h"

// The login as a player meets it: the screen, the game server, the phone with its services.

using namespace PacketProtocol;
using NetworkModule::UserData;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {
constexpr const char* lobbyScreen = "KxGameScreen02";

class LoginApp : public ServerHarness {
 public:
  explicit LoginApp(bool isNewAccount = false) : ServerHarness(isNewAccount) {
    ResetDesktop();
    SdkDevice::Instance().Reset();
    UserData::USN = UserData::CSN = 0;
    UserData::GlimoID.clear();
    UtilFunction::ForgetRegion();
    UtilFunction::SetRegion_Server("jp");
    UtilFunction::retServerStatus = 0;
    UtilFunction::SetUserDebugCode(7);  // every trace there is
    UtilFunction::stServerUrl& servers = UtilFunction::getSelectServerUrl();
    servers.serverIp_Dev = servers.chatserverIp_Dev = "127.0.0.1";
    servers.serverPort_Dev = server.Port();
    App::SetQuitHandler([this](int) { hasQuit = true; });
    Device::SetBrowser([this](const std::string& address) { page = address; });
  }
  ~LoginApp() {
    for (const std::string& secret :
         {Device::Id(), std::string("token-1"), std::string("sample-access-token"), std::string("9000000001")})
      EXPECT_FALSE(Logged(secret)) << "a secret stands in the log";
    UtilFunction::SetUserDebugCode(0);
    Clock::SetZone("");
    App::SetQuitHandler({});
    Device::SetBrowser({});
    UtilFunction::ForgetRegion();
  }

  void Open(_tagLOGINTYPE saved = _tagLOGINTYPE::GUEST) {
    Settings().Setting_LoginType = static_cast<std::int32_t>(saved);
    login = &Screen<KxGameLoadData>();
  }
  /// Waits until the element can be seen, and touches it.
  void TapWhenThere(std::string_view name) {
    ASSERT_TRUE(RunUntil([&] { return IsShown(name.substr(0, name.find('/'))); }, 30)) << name;
    Run(2);  // toasts go
    Tap(name);
  }
  bool ReachesHome() {
    return RunUntil([this] { return Stack().IsSceneActive(lobbyScreen) && !Stack().m_IsBusy(); }, 30);
  }
  static bool IsShown(std::string_view name) { return FindObject(name) != nullptr; }
  std::string Step() const { return TextOf("KxGameLoadData/StepText"); }
  static PlayerPrefManager& Settings() { return *PlayerPrefManager::Instance(); }
  static std::vector<std::string> Events() {
    std::vector<std::string> names;
    for (const auto& [name, values] : Desktop().attribution.events) names.push_back(name);
    return names;
  }

  Ref<KxGameLoadData> login;
  bool hasQuit = false;
  std::string page;
};
}  // namespace

TEST(SignIn, ANewGuestMakesACharacter) {
  LoginApp app(true);
  app.Open(_tagLOGINTYPE::NONE);
  app.TapWhenThere("AgreeAll");
  ASSERT_TRUE(app.RunUntil([] { return LoginApp::IsShown("MainLoginPanel"); }));
  app.Run(1);
  app.Picture("KxGameLoadData");
  app.Tap("MainLoginPanel/Login");
  app.Run(0.5f);
  app.Picture("login_ways");
  app.Tap("m_GuestButton");
  app.Rest();
  app.Tap("KxGamePopup_SystemDesc/Ok");
  app.TapWhenThere("m_ButtonTouchLogin");
  ASSERT_TRUE(app.ReachesHome());

  EXPECT_THAT(app.server.TakeRequests(), testing::IsSupersetOf({2, 3, 0}));
  EXPECT_TRUE(app.account.isRegistered);
  EXPECT_EQ(app.account.sOptionData->Country, "KR") << "as the account service knows the player";
  EXPECT_EQ(app.Settings().Setting_LoginType(), 1);
  EXPECT_EQ(app.Settings().Setting_LastLoginUSN(), Account::number);
  EXPECT_EQ(app.Settings().Setting_SavedDeviceID(), Device::Id());
  InPacket sent(app.server.LastFields(CI_PreLogin));
  sent.DecodeStr();
  for (int number = 0; number < 3; ++number) sent.Decode4();
  sent.DecodeStr();
  EXPECT_EQ(sent.DecodeStr(), Device::Id());
  EXPECT_THAT(LoginApp::Events(), testing::IsSupersetOf({"af_App", "af_Login", "af_TrackScene"}));
  EXPECT_TRUE(SdkDevice::Instance().adTerms) << "the consent has been passed on";
}

TEST(SignIn, AKnownGuestOnlyTouchesTheScreen) {
  LoginApp app;
  app.Settings().Setting_LastLoginUSN = Account::number;
  app.account.dOnceQuestValueDatas->SetData("911|0|0|0|0", 3);
  constexpr std::int32_t day = 7, told = 8, ofLastSeason = 100111;
  UserData::CSN = Account::character;
  UtilFunction::SaveJsonListInt(GameUserData::Setting::UserPrefs_DailyQuestAlarmIndex, {day});
  UtilFunction::SaveJsonListInt(GameUserData::Setting::UserPrefs_OnceQuestAlarmIndex, {told, ofLastSeason});
  GameUserData::UserPrefs::PreSetString(GameUserData::Setting::UserPrefs_ChatBlockTime, "soon");
  GameUserData::UserPrefs::PreSetString(GameUserData::Setting::UserPrefs_IngameSetting, "{");
  UserData::CSN = 0;
  app.Open();
  ASSERT_TRUE(app.RunUntil([] { return LoginApp::IsShown("m_ButtonTouchLogin"); }));
  app.Run(1);
  app.Picture("login_touch");
  EXPECT_EQ(app.Stack().GetPopUpCount(), 0);
  app.Tap("m_ButtonTouchLogin");
  ASSERT_TRUE(app.ReachesHome());

  EXPECT_EQ(UserData::CSN, Account::character);
  EXPECT_GE(UserData::dHeroDatas->Datas.Count(), 6);
  EXPECT_EQ(UserData::nDiffGameServerTime, Account::Now() - Clock::UtcSeconds());
  const PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
  EXPECT_THAT(selected.lDailyQuestAlarmIndex, ElementsAre(day));
  EXPECT_THAT(selected.lOnceQuestAlarmIndex, ElementsAre(told)) << "a new season's quests are announced anew";
  EXPECT_EQ(selected.nSendChatBlockCoolTime, 0) << "what can't be read is left out";
  EXPECT_THAT(LoginApp::Events(), ElementsAre("af_Login_3"));
  EXPECT_TRUE(app.Logged("UserPrefs_ChatBlockTime"));
  EXPECT_TRUE(app.Logged("IngameSetting") || app.Logged("{"));
}

TEST(SignIn, ADamagedAnswerIsAskedForAgain) {
  using Bytes = std::vector<std::uint8_t>;
  struct Case {
    const char* name;
    std::int32_t answer;
    void (*damage)(Bytes&);
  };
  constexpr std::size_t characterNumber = 14;  // behind result, address, port and account number
  for (const Case& c : {Case{"empty", IC_PreLogin, [](Bytes& b) { b.clear(); }},
                        Case{"cut inside a list", IC_PreLogin, [](Bytes& b) { b.resize(b.size() / 2 | 1); }},
                        Case{"cut inside the heroes", IC_PostLogin, [](Bytes& b) { b.resize(b.size() / 3 | 1); }},
                        Case{"no character", IC_PostLogin, [](Bytes& b) { std::fill_n(&b[characterNumber], 4, 0); }}}) {
    SCOPED_TRACE(c.name);
    LoginApp app;
    app.Settings().Setting_LastLoginUSN = Account::number;
    app.server.tamper = [&](std::int32_t id, Bytes& fields) {
      if (id == c.answer) c.damage(fields);
    };
    app.Open();
    if (c.answer == IC_PostLogin) app.TapWhenThere("m_ButtonTouchLogin");
    ASSERT_TRUE(app.RunUntil([&] { return app.Stack().IsSceneActive("OpTypedPopup"); }));
    app.server.tamper = {};
    app.TapWhenThere("OpTypedPopup/Message/Yes");
    if (c.answer == IC_PreLogin) app.TapWhenThere("m_ButtonTouchLogin");
    EXPECT_TRUE(app.ReachesHome());
    EXPECT_THAT(app.server.TakeRequests(), Not(Contains(CI_NewCharacter)));
  }
}

TEST(SignIn, ALateAnswerOfTheAccountServiceCounts) {
  LoginApp app;
  app.Settings().Setting_LastLoginUSN = Account::number;
  SdkDevice::Instance().Next("LoginByProviderSNS", SdkDevice::Answer::Held);
  app.Open();
  app.TapWhenThere("m_ButtonTouchLogin");
  ASSERT_TRUE(app.ReachesHome());
  app.Run(1);
  SdkDevice::Instance().Release();
  app.Run(0.2f);
  EXPECT_NE(UserData::GlimoID, "");
}

TEST(SignIn, ServersOnThisMachineNeedNoNetwork) {
  LoginApp app;
  Device::SetNetwork(Reachability::None);
  app.Open();
  app.TapWhenThere("m_ButtonTouchLogin");
  EXPECT_TRUE(app.ReachesHome());
  Device::SetNetwork(Reachability::Lan);
}

TEST(SignIn, ARefusalEndsTheGame) {
  struct Case {
    std::int32_t code;
    const char* text;
    const char* page;  // opened by OK
  };
  for (const bool isPostLogin : {false, true})
    for (const Case& c : {Case{996, "new version", "https://store.example/app"}, Case{50038, "new version", ""},
                          Case{21331, "could not be opened", ""}, Case{50037, "does not exist", ""},
                          Case{21014, "at the moment", ""}}) {
      SCOPED_TRACE(testing::Message() << c.code << isPostLogin);
      LoginApp app;
      UtilFunction::SetRegion_UpgradeUrl(c.page);
      if (!isPostLogin) app.account.refusal = c.code;
      app.Open();
      if (isPostLogin) {
        ASSERT_TRUE(app.RunUntil([] { return LoginApp::IsShown("m_ButtonTouchLogin"); }));
        app.account.refusal = c.code;
        app.Tap("m_ButtonTouchLogin");
      }
      ASSERT_TRUE(app.RunUntil([&] { return app.Stack().IsSceneActive("OpTypedPopup"); }));
      app.Rest();
      EXPECT_THAT(app.TextOf("OpTypedPopup/Message/Message"), HasSubstr(c.text));
      EXPECT_FALSE(app.hasQuit);
      EXPECT_THAT(app.login->GoOn(), HasSubstr(c.text)) << "a run without a player tells why it ends";
      app.Type(Key::Escape);
      app.Run(0.5f);
      EXPECT_TRUE(app.hasQuit);
      EXPECT_EQ(app.page, c.page);
      EXPECT_EQ(UserData::CSN, 0);
    }
}

TEST(SignIn, ABarredPlayerIsToldUntilWhen) {
  LoginApp app;
  Clock::SetZone("Asia/Tokyo");
  app.server.tamper = [](std::int32_t answer, std::vector<std::uint8_t>& fields) {
    if (answer != IC_PreLogin) return;
    const std::int32_t told[] = {21014, 1'700'003'600, 0};
    fields.resize(sizeof told);
    std::memcpy(fields.data(), told, sizeof told);
  };
  app.Open();
  ASSERT_TRUE(app.RunUntil([&] { return app.Stack().IsSceneActive("OpTypedPopup"); }));
  app.Rest();
  EXPECT_THAT(app.TextOf("OpTypedPopup/Message/Message"), HasSubstr("11/15/2023 08:13:20"));
}

TEST(SignIn, AProviderMaySayNo) {
  struct Case {
    const char *name, *button;
    SocialSignIn::Result social;
    std::optional<bool> games;
    float seconds;  // until the ways to sign in are shown again
    const char* code;
  };
  for (const Case& c : {Case{"cancelled", "m_FacebookButton", {"", "", true}, true, 1, "-214"},
                        Case{"fault", "m_FacebookButton", {"", "no network", false}, true, 1, "-213"},
                        Case{"silent", "m_FacebookButton", {"", "", false}, true, 1, "-216"},
                        Case{"refused", "m_GoogleButton", {}, false, 1, "-225"},
                        Case{"never answers", "m_GoogleButton", {}, std::nullopt, 22, "-229"}}) {
    SCOPED_TRACE(c.name);
    LoginApp app;
    Desktop().social.result = c.social;
    Desktop().games.answer = c.games;
    app.Open(_tagLOGINTYPE::SELECT);
    app.TapWhenThere("AgreeAll");
    app.TapWhenThere("MainLoginPanel/Login");
    app.Run(0.3f);
    app.Tap(c.button);
    app.Run(c.seconds);
    EXPECT_TRUE(LoginApp::IsShown("SubLoginPanel"));
    EXPECT_THAT(app.Step(), testing::EndsWith(c.code));
    EXPECT_EQ(app.Settings().Setting_LoginType(), 100) << "nothing is remembered";
    EXPECT_THAT(app.server.TakeRequests(), Not(Contains(2)));
  }
}

TEST(SignIn, OnlyTheFirstOfTwoWaysCounts) {
  struct SlowGames final : GameServices {
    std::function<void(bool)> answer;
    void Activate() override {}
    bool Authenticated() const override { return false; }
    std::string UserId() const override { return ""; }
    void Authenticate(std::function<void(bool)> done) override { answer = std::move(done); }
    void SignOut() override {}
  };
  for (const bool isSuccess : {true, false}) {
    SCOPED_TRACE(isSuccess);
    LoginApp app(true);
    SlowGames games;
    GameServices* const before = std::exchange(Services().games, &games);
    app.Open(_tagLOGINTYPE::SELECT);
    app.TapWhenThere("AgreeAll");
    app.TapWhenThere("MainLoginPanel/Login");
    app.Run(0.3f);
    app.Tap("m_GoogleButton");
    app.Run(1);
    EXPECT_FALSE(LoginApp::IsShown("SubLoginPanel")) << "no other way while one is tried";
    app.TapWhenThere("m_GuestButton");
    app.Rest();
    app.Tap("KxGamePopup_SystemDesc/Ok");
    app.Run(0.1f);
    EXPECT_FALSE(LoginApp::IsShown("m_GuestButton"));
    games.answer(isSuccess);
    app.TapWhenThere("m_ButtonTouchLogin");
    EXPECT_TRUE(app.ReachesHome());
    EXPECT_EQ(app.Settings().Setting_LoginType(), 1);
    const std::vector<std::int32_t> requests = app.server.TakeRequests();
    for (const std::int32_t once : {2, 3, 0}) EXPECT_THAT(requests, Contains(once).Times(1));
    Services().games = before;
  }
}

TEST(SignIn, ASocialAccountProvesItselfToTheAccountService) {
  LoginApp app;
  app.Open(_tagLOGINTYPE::FACEBOOK);
  app.TapWhenThere("m_ButtonTouchLogin");
  ASSERT_TRUE(app.ReachesHome());
  const auto& asked = Desktop().sdk.asked;
  const auto login = std::ranges::find(asked, "LoginByProviderSNS", &ScriptedSdk::Asked::method);
  ASSERT_NE(login, asked.end());
  EXPECT_THAT(login->values, testing::IsSupersetOf({SdkValue("FB"), SdkValue("social-1"), SdkValue("token-1")}));
  EXPECT_EQ(UserData::sCharacterData->FacebookID, "social-1") << "else the options would offer to bind it";
}

TEST(SignIn, WithoutTheAccountServiceANewPlayerChoosesAgain) {
  LoginApp app(true);
  SdkDevice::Instance().Next("LoginByProviderSNS", SdkDevice::Answer::Refused);
  app.Open();
  ASSERT_TRUE(app.RunUntil([] { return LoginApp::IsShown("MainLoginPanel"); }));
  EXPECT_EQ(app.Settings().Setting_LoginType(), 100);
  app.Run(3);
  EXPECT_THAT(app.server.TakeRequests(), ElementsAre(2)) << "no character without an account";

  app.Tap("MainLoginPanel/Login");
  app.Run(0.3f);
  app.Tap("m_GuestButton");
  app.Rest();
  app.Tap("KxGamePopup_SystemDesc/Ok");
  app.TapWhenThere("m_ButtonTouchLogin");
  EXPECT_TRUE(app.ReachesHome());
}

TEST(SignIn, ClosedServersAskForTheDevice) {
  LoginApp app;
  UtilFunction::retServerStatus = 1;
  app.Open();
  app.TapWhenThere("m_ButtonTouchLogin");
  EXPECT_EQ(UtilFunction::retServerStatus, 0);
  EXPECT_THAT(app.server.TakeRequests(), testing::IsSupersetOf({9999, 2}));
}

TEST(SignIn, DungeonsAreClearedUpToTheirProgress) {
  LoginApp app;
  const auto clear = [&](std::int32_t area, std::int32_t stage) {
    const Ptr<StageClearAreaProgressData> progress = Make<StageClearAreaProgressData>();
    progress->nModeAreaIndex = area;
    progress->nHighStageIndex = stage;
    app.account.dStageClearAreaProgressDatas->Datas.Set(area, progress);
  };
  clear(60000, 2'000'000'000);
  app.Open();
  app.TapWhenThere("m_ButtonTouchLogin");
  ASSERT_TRUE(app.ReachesHome());
  EXPECT_LT(UserData::dStageClearGrades->Datas.Count(), 5000);
}

TEST(SignIn, AnAccountMovesToThisDevice) {
  struct Case {
    const char *number, *code, *says;
  };
  LoginApp app;
  app.account.sCharacterData->Password = "move1";
  app.Open(_tagLOGINTYPE::SELECT);
  app.TapWhenThere("AgreeAll");
  app.TapWhenThere("MainLoginPanel/Login");
  app.Run(0.3f);
  app.Tap("m_DravelIDButton");
  app.Rest();
  app.Picture("KxGamePopup_ChangeDevice");
  const auto enter = [&](const std::string& field, const char* text) {
    app.At<InputField>("KxGamePopup_ChangeDevice/" + field)->SetText(text);
  };
  for (const Case& c : {Case{"12a", "move1", "not an account number"}, Case{"0", "move1", "does not exist"}}) {
    SCOPED_TRACE(c.number);
    enter("m_USNInputField", c.number);
    enter("m_PasswordInputField", c.code);
    app.Tap("KxGamePopup_ChangeDevice/Ok");
    app.Rest();
    EXPECT_THAT(app.TextOf("OpTypedPopup/Message/Message"), HasSubstr(c.says));
    app.Type(Key::Escape);
    app.Rest();
  }
  enter("m_USNInputField", "1001");
  app.Tap("KxGamePopup_ChangeDevice/Ok");
  app.TapWhenThere("m_ButtonTouchLogin");
  EXPECT_TRUE(app.ReachesHome());
  EXPECT_EQ(app.Settings().Setting_LoginType(), 1);
}

TEST(SignIn, DeletingTheAccountTakesItsWord) {
  LoginApp app;
  app.Stack().PopUp("KxGamePopup_Resign");
  app.Rest();
  InputField& word = *app.At<InputField>("KxGamePopup_Resign/m_InputField");
  const auto isOpen = [&] {
    app.Harness::Step();
    return app.At<Button>("KxGamePopup_Resign/m_OkButton")->Interactable();
  };
  EXPECT_FALSE(isOpen());
  word.SetText("delete ");
  EXPECT_FALSE(isOpen());
  word.SetText("delete");
  EXPECT_TRUE(isOpen());
  app.Picture("KxGamePopup_Resign");
  app.Tap("KxGamePopup_Resign/m_OkButton");
  app.Rest();
  EXPECT_THAT(app.server.TakeRequests(), ElementsAre(13));
  EXPECT_FALSE(app.account.isRegistered);
}
