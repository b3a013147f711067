/*
 * Checks the lobby's options at two levels. The first tests call the rules for notice switches,
 * offered languages and time zones directly, with tables of cases. The others go through the
 * Options fixture, which fills the client's records from the harness's account; they open a tab or
 * popup, touch what is there, then look at the screen, the records, the requests that went out or
 * the state of the device. Region, browser and chosen tab are shared by the whole process, so the
 * fixture sets them anew for each test. The last test takes pictures in three window sizes.
 */
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Clock.h"
#include "engine/device/DesktopServices.h"
#include "engine/device/Device.h"
#include "engine/objects/App.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Toggle.h"
#include "lobby/options/KxGamePopup_InputText.h"
#include "lobby/options/KxGamePopup_Language.h"
#include "lobby/options/KxGamePopup_Option_RegionServer.h"
#include "lobby/options/KxGamePopup_Push.h"
#include "lobby/options/KxGameScreen_Option.h"
#include "lobby/options/Languages.h"
#include "lobby/options/PushSettings.h"
#include "lobby/options/PushSwitches.h"
#include "net/records/Account.h"
#include "net/records/Banners.h"
#include "net/records/Heroes.h"
#include "net/records/Quests.h"
#include "net/session/Notifications.h"
#include "net/session/Selection.h"
#include "net/wire/PacketProtocol.h"
#include "standin/device/SdkDevice.h"
#include "support/ServerHarness.h"
#include "ui/stack/Restart.h"

using namespace PacketProtocol;
using NetworkModule::UserData;
using testing::ElementsAre;
using testing::IsEmpty;

// --- Rules

TEST(PushSwitches, TurnWhatBelongsTogether) {
  using enum PushSwitches::Switch;
  // Turning All leaves the fifth switch, SpecialDungeon, as it was, so all off makes 00001000 of
  // 11111111. When the last single notice goes off, All goes with it: 11101000 without Friend
  // becomes 01001000. In Korea Night counts as one of those notices, so there the same step gives
  // 11001000, and All stays on until Night goes too.
  const struct {
    const char *name, *region, *before;  // a digit for each switch, in their order
    // A plain number, so that the last case can pass 8, one past the last switch; Turn then
    // changes nothing and returns false.
    std::int32_t index;
    bool isOn;
    const char* after;
    // What Turn returns: true in the cases where All or Night changes, false where just a single
    // notice does.
    bool isGreat;
    // The numbers of the local notices to take back. Unwanted goes by the switch that was touched:
    // Friend gives an empty list even in the case where All goes off with it.
    std::vector<std::int32_t> unwanted;
  } cases[] = {
      {"all off", "jp", "11111111", All, false, "00001000", true, {600, 500, 700, 701, 702, 703, 704}},
      {"all on", "jp", "00000000", All, true, "11110111", true, {}},
      {"one of many", "jp", "11111111", Friend, false, "11011111", false, {}},
      {"free draws", "jp", "11111111", HappyGift, false, "11111101", false, {600}},
      {"training", "jp", "11111111", TrainingCenter, false, "11111110", false, {500, 700, 701, 702, 703, 704}},
      {"night", "jp", "11111111", Night, false, "10111111", true, {600, 500, 700, 701, 702, 703, 704}},
      {"the last one ends all", "jp", "11101000", Friend, false, "01001000", true, {}},
      {"in Korea the night holds them", "kr", "11101000", Friend, false, "11001000", false, {}},
      {"and lets go as the last",
       "kr",
       "11001000",
       Night,
       false,
       "00001000",
       true,
       {600, 500, 700, 701, 702, 703, 704}},
      {"no such switch", "jp", "11111111", 8, false, "11111111", false, {}},
  };
  for (const auto& at : cases) {
    OptionData options;
    // In the order of the enum, so that digit i of before and IsOn(options, i) speak of the same
    // field.
    std::int32_t* const fields[] = {&options.PushAll,       &options.PushNight,          &options.PushFriend,
                                    &options.PushRift,      &options.PushSpecialDungeon, &options.PushGuildWar,
                                    &options.PushHappyGift, &options.PushTrainingCenter};
    for (std::size_t i = 0; i < 8; ++i) *fields[i] = at.before[i] - '0';
    EXPECT_EQ(PushSwitches::Turn(options, at.index, at.isOn, at.region), at.isGreat) << at.name;
    std::string after;
    for (std::int32_t i = 0; i < 8; ++i) after += PushSwitches::IsOn(options, i) ? '1' : '0';
    EXPECT_EQ(after, at.after) << at.name;
    EXPECT_EQ(PushSwitches::Unwanted(options, at.index), at.unwanted) << at.name;
  }
}

TEST(Languages, AreOfferedByRegion) {
  // The expected text lists values of SystemLanguage in the order of the menu, with a space after
  // each. In jp, 41 and 40 are added only if the server may be chosen; in tw they come first.
  const struct {
    const char* region;
    bool mayChooseServer;
    const char* offered;
  } cases[] = {
      {"kr", false, "23 10 "}, {"jp", false, "22 10 "}, {"jp", true, "22 10 41 40 "}, {"tw", true, "41 40 10 22 "}};
  for (const auto& at : cases) {
    std::string offered;
    for (const SystemLanguage language : Languages::OrderIn(at.region))
      if (Languages::IsOffered(language, at.region, at.mayChooseServer))
        offered += std::to_string(static_cast<int>(language)) + " ";
    EXPECT_EQ(offered, at.offered) << at.region << at.mayChooseServer;
  }
}

TEST(Languages, TellTimeZones) {
  // Only whole hours are shown: 32400 / 3600 is 9, while 19800 / 3600 is 5.5 and gives +5. Zero
  // has no sign. The first entry names std::pair because the type of the list is deduced from it.
  for (const auto& [seconds, text] : {std::pair{32400, "GMT +9"}, {0, "GMT 0"}, {-18000, "GMT -5"}, {19800, "GMT +5"}})
    EXPECT_EQ(TimeZoneText(seconds), text);
}

// --- The screen

namespace {
class Options : public testing::Test {
 protected:
  // app is built before this body runs, so its account is there to be copied into UserData without
  // a login. The region jp decides what the tests find later: no Korean among the languages, and
  // no row for the night.
  explicit Options(int width = 1138, int height = 640) : app(false, width, height) {
    ResetDesktop();
    SdkDevice::Instance().Reset();
    UtilFunction::ForgetRegion();
    UtilFunction::SetRegion_Server("jp");
    UtilFunction::isRegion_SelectServer = true;
    Selection::selectOptionTab = -1;
    CopyAsSent(app.account.sCharacterData, UserData::sCharacterData);
    CopyAsSent(app.account.sOptionData, UserData::sOptionData);
    CopyAsSent(app.account.dHeroDatas, UserData::dHeroDatas);
    CopyAsSent(app.account.lBannerDatas, UserData::lBannerDatas);
    // Keeps the address for the test to compare. The lambda holds this, so it must not outlive the
    // fixture.
    Device::SetBrowser([this](const std::string& address) { page = address; });
  }
  ~Options() override {
    // This body runs before page and app are destroyed, so nothing can write to page once it is
    // gone.
    Device::SetBrowser({});
    UtilFunction::isRegion_SelectServer = false;
    UtilFunction::ForgetRegion();
  }

  void Open(const char* tab) {
    app.Screen<KxGameScreen_Option>();
    app.Tap(tab);
    app.Run(0.1f);
  }
  /// Touches something and waits for what the server makes of it.
  void Tap(const std::string& path) {
    // Tests call app.Tap directly where a restart follows or where they time the reply themselves.
    app.Tap(path);
    app.Run(0.3f);
    app.Rest();
  }
  void Type(const char* text) {
    // A failed ASSERT leaves only this helper; the test that called it goes on.
    ASSERT_TRUE(app.Stack().IsSceneActive("KxGamePopup_InputText"));
    app.At<InputField>("KxGamePopup_InputText/m_InputField")->SetText(text);
    Tap("KxGamePopup_InputText/Ok");
  }
  std::string Message() const { return app.TextOf("OpTypedPopup/Message/Message"); }

  ServerHarness app;
  std::string page;
};
}  // namespace

TEST_F(Options, ChangeTheNameOnce) {
  Open("Account");
  EXPECT_TRUE(FindObject("m_ChangeNameRedDot"));
  EXPECT_EQ(app.TextOf("m_ChangeNameButton"), ResManagerMessage::GetMsg("option_change_once"));
  Tap("m_ChangeNameButton");
  Type("A");
  EXPECT_EQ(Message(), ResManagerMessage::GetMsg(20542));
  EXPECT_THAT(app.server.TakeRequests(), IsEmpty());
  Tap("OpTypedPopup/Ok");
  Tap("m_ChangeNameButton");
  Type("Nerida");
  EXPECT_EQ(app.TextOf("m_NameText"), "Nerida");
  EXPECT_FALSE(FindObject("m_ChangeNameButton"));
  EXPECT_FALSE(FindObject("m_ChangeNameRedDot"));
}

TEST_F(Options, ShowAndCopyWhatBringsTheAccountToAnotherDevice) {
  Open("Account");
  EXPECT_TRUE(FindObject("m_ChangePasswordRedDot"));
  Tap("ChangePassword");
  // Typed into the field, not set as a whole as the fixture's Type does. Of the nine characters
  // the blank and the exclamation mark are dropped.
  app.Type("new pass!");
  EXPECT_EQ(app.TextOf("KxGamePopup_InputText/m_InputField/Text"), "newpass") << "letters and digits only";
  Tap("KxGamePopup_InputText/Ok");
  // Eight dots for seven letters: their number does not follow the length.
  EXPECT_EQ(app.TextOf("m_PasswordText"), "••••••••");
  app.Run(4);  // the toast goes
  Tap("ShowPassword");
  EXPECT_EQ(app.TextOf("m_PasswordText"), "newpass");
  app.Tap("Settings");
  app.Tap("Account");
  app.Run(0.1f);
  EXPECT_EQ(app.TextOf("m_PasswordText"), "••••••••") << "as before";
  EXPECT_FALSE(FindObject("m_ChangePasswordRedDot"));
  Tap("CopyBoth");
  EXPECT_EQ(Device::Clipboard(), "1001 / newpass");
  Tap("CopyNumber");
  EXPECT_EQ(Device::Clipboard(), "1001");
}

TEST_F(Options, SendCouponsOfUpToFiftyLetters) {
  Open("Account");
  // 51 comes first, so that the message checked after the loop belongs to the 50 letters that were
  // sent. The comparison below yields 0 or 1, the number of requests expected.
  for (const std::size_t length : {51, 50}) {
    Device::SetClipboard(std::string(length, 'x'));
    Tap("Coupon");
    Tap("m_PasteButton");
    Tap("KxGamePopup_InputText/Ok");
    EXPECT_EQ(app.server.TakeRequests().size(), length == 50) << length;
  }
  EXPECT_EQ(Message(), ResManagerMessage::GetMsg(20770));
}

TEST_F(Options, LeaveTheAccount) {
  PlayerPrefManager& settings = *PlayerPrefManager::Instance();
  settings.Setting_LoginType = 1;
  Desktop().social.loggedIn = true;
  // Gives the logout a notice to cancel; without it the last check would prove nothing.
  UtilFunction::SetLocalPush(600, 3600, "a free draw");
  Open("Account");
  app.Tap("Logout");
  EXPECT_TRUE(UtilFunction::IsRestarting());
  EXPECT_EQ(settings.Setting_LoginType(), 100) << "the next start asks";
  EXPECT_FALSE(Desktop().social.loggedIn);
  EXPECT_THAT(Desktop().notifications.waiting, IsEmpty());
}

TEST_F(Options, BindTheAccountToAnother) {
  Open("Account");
  EXPECT_FALSE(FindObject("m_AppleButton"));
  Tap("m_GoogleButton");
  EXPECT_EQ(UserData::sCharacterData->GooglePlayID, "player-1");
  EXPECT_EQ(app.TextOf("m_GoogleButton"), "Connected");
  EXPECT_EQ(app.TextOf("m_FacebookButton"), "Connect");
  EXPECT_FALSE(app.At<Button>("m_FacebookButton")->Interactable()) << "one is enough";
}

TEST_F(Options, KeepTheSettingsOfTheDevice) {
  PlayerPrefManager& settings = *PlayerPrefManager::Instance();
  Open("Settings");
  EXPECT_TRUE(app.At("m_FrameRate")->Child(2)->Get<Toggle>()->IsOn());
  // The setting holds the place of the toggle, not the rate: the first toggle stores 0 and gives
  // 30 frames a second.
  app.Tap(app.At("m_FrameRate")->Child(0));
  EXPECT_EQ(App::TargetFrameRate(), 30);
  EXPECT_EQ(settings.Setting_FrameRate(), 0);
  app.Tap(app.At("m_Quality")->Child(2));
  EXPECT_EQ(Device::QualityLevel(), 2);
  app.At("m_BGMSlider")->Find<Slider>()->SetValue(0.25f);
  EXPECT_EQ(settings.Setting_SoundBGM(), 0.25f);
  EXPECT_TRUE(FindObject("m_SleepTimePanel"));
  app.Tap(app.At("m_SleepMode_Type")->Child(0));
  EXPECT_EQ(settings.Setting_SleepMode_Type(), 0);
  EXPECT_FALSE(FindObject("m_SleepTimePanel")) << "it never sleeps";
}

TEST_F(Options, ChangeTheLanguageWithARestart) {
  Open("Settings");
  EXPECT_EQ(app.TextOf("m_Language"), "English");
  Tap("Language");
  EXPECT_FALSE(FindObject("Korean"));
  Tap("KxGamePopup_Language/Ok");
  EXPECT_THAT(app.server.TakeRequests(), IsEmpty()) << "it is the same";
  Tap("Language");
  app.Tap("Japanese");
  app.Tap("m_TestFontPanel/dropDownList/MainButton");
  app.Tap(app.At("dropDownList/Items")->Children().back()->Child(0));  // its left end
  Tap("KxGamePopup_Language/Ok");
  EXPECT_EQ(PlayerPrefManager::Instance()->Setting_JapaneseFont(), "NanumGothic");
  // The choice is held twice, as a number in the option record and by name in the device's
  // settings.
  EXPECT_EQ(UserData::sOptionData->Language, 22);
  EXPECT_EQ(PlayerPrefManager::Instance()->Setting_Language(), "Japanese");
  EXPECT_EQ(app.TextOf("m_Language"), "日本語");
  EXPECT_FALSE(FindObject("OpTypedPopup/No")) << "the language is another already";
  app.Tap("OpTypedPopup/Ok");
  EXPECT_TRUE(UtilFunction::IsRestarting());
}

TEST_F(Options, ChangeTheServerOnlyIfThePlayerAgrees) {
  app.Popup<KxGamePopup_Option_RegionServer>();
  Tap("KxGamePopup_Option_RegionServer/Ok");
  EXPECT_EQ(app.Stack().GetPopUpCount(), 0) << "nothing has changed";
  app.Popup<KxGamePopup_Option_RegionServer>();
  app.Tap("tw");
  Tap("KxGamePopup_Option_RegionServer/Ok");
  Tap("OpTypedPopup/No");
  EXPECT_TRUE(app.Stack().IsSceneActive("KxGamePopup_Option_RegionServer"));
  EXPECT_EQ(UtilFunction::Region_Server(), "jp");
  // tw is still chosen, because No left the popup open.
  Tap("KxGamePopup_Option_RegionServer/Ok");
  app.Tap("OpTypedPopup/Yes");
  EXPECT_EQ(UtilFunction::Region_Server(), "tw");
  EXPECT_TRUE(UtilFunction::IsRestarting());
}

TEST_F(Options, WaitForTheServerBeforeTheNextNoticeIsSwitched) {
  Open("Notices");
  const auto turnOff = [this](int row) { app.Tap(app.At("m_PushSettings")->Child(row)->Find("m_OnOff")->Child(1)); };
  turnOff(0);
  // Called directly while the request for All is under way. All leaves SpecialDungeon alone, so
  // the 1 expected below shows that this second call was dropped, as does the single CI_Option.
  app.At<PushSettings>("m_PushSettings")->OnButtonPush(PushSwitches::SpecialDungeon, false);
  app.Run(0.3f);
  EXPECT_EQ(UserData::sOptionData->PushAll, 0);
  EXPECT_EQ(UserData::sOptionData->PushSpecialDungeon, 1);
  EXPECT_THAT(app.server.TakeRequests(), ElementsAre(CI_Option));
  EXPECT_FALSE(app.At("m_PushSettings")->Child(4)->Find<Toggle>()->Interactable());
}

/// The arena's reminder comes three hours before the week ends at midnight.
TEST_F(Options, KeepTheArenasReminderQuietAtNight) {
  const auto isReminded = [] { return Desktop().notifications.waiting.contains(610); };
  // Three hours before midnight is 21:00 in the server's zone. At UTC+9 that is 22:00 in Brisbane,
  // which keeps UTC+10 all year.
  Clock::SetZone("Australia/Brisbane");  // it is due at ten in the evening
  Open("Notices");
  // The second off shows that a reminder already set is taken back, not merely that none was set.
  for (const bool isOn : {false, true, false}) {
    app.Tap(app.At("m_PushSettings")->Child(PushSwitches::Night)->Find("m_OnOff")->Child(isOn ? 0 : 1));
    app.Run(0.3f);
    app.Rest();
    EXPECT_EQ(isReminded(), isOn);
  }
  Clock::SetZone("");
}

TEST_F(Options, TakeBackWhatTheServerRefuses) {
  app.Popup<KxGamePopup_Push>();
  EXPECT_FALSE(app.At("m_PushSettings")->Child(1)->Active()) << "only Korea asks about the night";
  // Set before the touch, so that the request it sends is refused. Record and toggle must then
  // both be on again.
  app.account.refusal = 29001;
  app.Tap(app.At("m_PushSettings")->Child(0)->Find("m_OnOff")->Child(1));
  app.Run(0.5f);
  EXPECT_EQ(UserData::sOptionData->PushAll, 1);
  EXPECT_TRUE(app.At("m_PushSettings")->Child(0)->Find("m_OnOff")->Child(0)->Get<Toggle>()->IsOn());
}

TEST_F(Options, LeadElsewhere) {
  Open("Links");
  EXPECT_EQ(app.At("m_BannerScrollRect")->Child(0)->ChildCount(), 6);
  Tap("SlotBannerCard");
  EXPECT_EQ(page, "https://portal.cendral.example");
}

namespace {
struct WindowSize {
  int width, height;
};
class OptionPictures : public Options, public testing::WithParamInterface<WindowSize> {
 protected:
  // gtest sets the parameter before it builds the fixture, so GetParam can be used here already.
  OptionPictures() : Options(GetParam().width, GetParam().height) {}
  void Picture(const std::string& name) {
    app.Picture(GetParam().width == 1136 ? name : Format("{0}_{1}", name, GetParam().width));
  }
};
}  // namespace

/// For looking at: pictures/LAYOUT.png, and LAYOUT_WIDTH.png in larger windows.
TEST_P(OptionPictures, ShowPagesAndPopups) {
  app.Stack().LoadMenu("KxGameLobbyMenu");
  app.Rest();
  // Account's picture gets the bare name of the screen; the other tabs add theirs, as in
  // KxGameScreen_Option_Links.
  for (const std::string tab : {"Account", "Settings", "Notices", "Links"}) {
    Open(tab.c_str());
    app.Run(0.5f);
    Picture(tab == "Account" ? "KxGameScreen_Option" : "KxGameScreen_Option_" + tab);
  }
  app.Popup<KxGamePopup_Language>(Value::List{22, {}});
  Picture("KxGamePopup_Language");
  Tap("Close");
  app.Popup<KxGamePopup_Option_RegionServer>();
  Picture("KxGamePopup_Option_RegionServer");
  Tap("Close");
  app.Popup<KxGamePopup_InputText>(Value::List{"Coupon", "Type in the number of your coupon.", "", 0, true, {}});
  Picture("KxGamePopup_InputText");
  Tap("Close");
  app.Popup<KxGamePopup_Push>();
  Picture("KxGamePopup_Push");
}
INSTANTIATE_TEST_SUITE_P(Screens, OptionPictures,
                         testing::Values(WindowSize{1136, 640}, WindowSize{1280, 720}, WindowSize{2400, 1080}));
