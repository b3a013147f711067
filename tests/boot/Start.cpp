/*
 * Takes the game's start from the boot scene to the hand-over to the scene manager, against a
 * local download host and a simulated phone. The full path asks for the region, checks the server
 * list, offers the download, plays the film and then hands over. Tests of that path use Open and
 * wait with StepUntil; tests of a single popup use OpenStill and call the popup themselves.
 * Region, clock, language and device handlers are global, so the fixture sets them up and puts
 * several back. The last tests need no download and cover screen turning and canvas fitting.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "boot/download/KxGameResAssetBundles.h"
#include "boot/title/ForceLandscape.h"
#include "boot/title/KxGameIntro.h"
#include "core/Upward.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "core/settings/ServerStatus.h"
#include "core/settings/UserPrefs.h"
#include "core/time/ServerTime.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/device/Device.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/ScreenOrientation.h"
#include "engine/device/Window.h"
#include "engine/objects/App.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Text.h"
#include "standin/DownloadHost.h"
#include "standin/device/SdkDevice.h"
#include "support/Harness.h"
#include "ui/stack/Restart.h"
#include "ui/stack/RvSceneManager.h"

// The start as a player meets it: the boot scene, the phone's services and the download host.

namespace {
class Start : public testing::Test {
 protected:
  // The members are built before this body runs, so the host's address is already known. The
  // region is forgotten to make each test begin like a first start.
  Start() {
    Upward().LoadLanguage();  // of this data folder
    SdkDevice::Instance().Reset();
    UtilFunction::ForgetRegion();
    UtilFunction::SetBundlesBaseUrlDown(host_.Url());
    UtilFunction::SetNetworkTimeServers({"127.0.0.1:1"});  // nobody: the device's own time
    App::SetQuitHandler([this](int) { hasQuit_ = true; });
    Device::SetBrowser([this](const std::string& page) { page_ = page; });
  }
  // The two handlers capture this fixture and must not outlive it. The language is put back
  // because a test changes it.
  ~Start() override {
    App::SetQuitHandler({});
    Device::SetBrowser({});
    Device::SetLanguage(SystemLanguage::English);
    UtilFunction::SetNetworkTimeServers({});
    UtilFunction::ForgetRegion();
  }

  KxGameIntro& Open() {
    app_.Open("KxGameIntro");
    return *KxGameIntro::Instance();
  }
  /// Only the boot scene: nothing goes on by itself.
  KxGameIntro& OpenStill() {
    // One frame lets the scene set itself up before its routines are stopped. Without the stop,
    // the start would go on and could open popups of its own over the one under test.
    KxGameIntro& intro = Open();
    app_.Step();
    intro.StopAllRoutines();
    return intro;
  }
  /// Frames by the stepped clock while the other side answers in real time.
  bool StepUntil(const std::function<bool()>& holds, int frames = 20000) {
    // The pause gives the host real time to answer: 20000 frames of at least 200 microseconds
    // allow 4 seconds or more. The condition is asked once more on return, so one with side
    // effects must bear being repeated.
    for (int i = 0; i < frames && !holds(); ++i) {
      app_.Step();
      std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    return holds();
  }
  static bool IsShown(std::string_view name) { return FindObject(name) != nullptr; }
  // Empty when no notice is open, so the tests use it both to wait for a notice and to see that
  // none is there.
  std::string Notice() { return IsShown("popupNoticeFrame") ? app_.TextOf("popupNoticeFrame/TextContent1") : ""; }

  Harness app_;
  DownloadHost host_{BUILD_FOLDER "/content"};
  bool hasQuit_ = false;
  std::string page_;
};
}  // namespace

TEST_F(Start, AsksForTheRegionDownloadsAndHandsOver) {
  // Must be set before the scene opens, since the proposed server follows from the phone's
  // language.
  Device::SetLanguage(SystemLanguage::ChineseTraditional);
  Open();
  ASSERT_TRUE(StepUntil([] { return IsShown("popupRegionServer"); }));
  // Country and server come from different sources: the country is kr although the language leads
  // to tw.
  EXPECT_EQ(UtilFunction::Region_CountryCode(), "kr");
  EXPECT_EQ(UtilFunction::Region_Server(), "tw") << "the likely one is chosen before the player does anything";
  const std::string setting = "Setting_ResionServer_1";
  EXPECT_FALSE(GameUserData::UserPrefs::PreHasKey(setting)) << "who ends the game now is asked again";
  app_.Run(1);  // the picture behind it comes out of the dark
  app_.Picture("start_region");
  // Chooses another server than the proposed one, so the checks below can tell the player's choice
  // from the guess.
  app_.Tap("popupRegionServer/jp");
  app_.Tap("popupRegionServer/OkButton");
  EXPECT_EQ(UtilFunction::Region_Server(), "jp");
  EXPECT_EQ(GameUserData::UserPrefs::PreGetString(setting), "jp");

  ASSERT_TRUE(StepUntil([this] { return !Notice().empty(); }));
  app_.Picture("KxGameIntro");
  app_.Tap("popupNoticeFrame/OkButton");
  // The film may or may not be showing in a given frame, so the skip button is tapped whenever it
  // is found. The existence of the scene manager marks the hand-over.
  ASSERT_TRUE(StepUntil([this] {
    if (Object* skip = FindObject("skipOpeningButton")) app_.Tap(skip);
    return RvSceneManager::Instance() != nullptr;
  }));
  EXPECT_FALSE(KxGameIntro::Instance());
  EXPECT_EQ(PlayerPrefManager::Instance()->Setting_GameRunCount(), 1);

  // A restart has nothing to ask.
  UtilFunction::GameReStart();
  ASSERT_TRUE(StepUntil([] { return KxGameIntro::Instance() != nullptr; }));
  app_.Step();
  // The checks sit inside the condition so that they hold in all frames, not only at the end.
  // HasFailure ends the wait at the first failure instead of repeating it for thousands of frames.
  ASSERT_TRUE(StepUntil([&] {
    EXPECT_FALSE(IsShown("popupRegionServer"));
    EXPECT_EQ(Notice(), "");
    return HasFailure() || RvSceneManager::Instance();
  }));
  EXPECT_EQ(PlayerPrefManager::Instance()->Setting_GameRunCount(), 2);

  // A new version of one bundle; its first download hardly moves and is begun anew.
  host_.Renew("resuisprite");
  host_.Misbehave("resuisprite", DownloadHost::Fault::Slow, 1);
  // The manager of the last run must go first, or the wait for a new one below would be over at
  // once.
  Object::DestroyNow(RvSceneManager::Instance()->object);
  Open();
  ASSERT_TRUE(StepUntil([this] { return !Notice().empty(); }));
  // Empties the host's record, so that the last check sees only what is asked for after the tap.
  // The same name twice is the slow attempt and its repetition.
  host_.TakeAsked();
  app_.Tap("popupNoticeFrame/OkButton");
  ASSERT_TRUE(StepUntil([] { return IsShown("tooltip_Panel"); }));
  app_.Run(1);
  app_.Picture("KxGameResAssetBundles");
  ASSERT_TRUE(StepUntil([] { return RvSceneManager::Instance() != nullptr; }));
  EXPECT_EQ(host_.TakeAsked(), (std::vector<std::string>{"resuisprite", "resuisprite"}));
  app_.Logged("KxGameLoadData");  // the login is no part of this
}

TEST_F(Start, TheQuestionAboutTheFilmsMusicGoesWithTheFilm) {
  Open();
  ASSERT_TRUE(StepUntil([] { return IsShown("popupRegionServer"); }));
  app_.Tap("popupRegionServer/OkButton");
  ASSERT_TRUE(StepUntil([this] { return !Notice().empty(); }));
  app_.Tap("popupNoticeFrame/OkButton");
  ASSERT_TRUE(StepUntil([] { return IsShown("uifx_Opening"); }));
  // The film and its sound question belong to the download component, whose handlers are called
  // directly here instead of through buttons.
  KxGameResAssetBundles& download = *FindInScenes<KxGameResAssetBundles>();
  download.OnButton_ChangeSound();
  EXPECT_NE(Notice(), "");
  download.OnSkipOpeningButton();
  EXPECT_EQ(Notice(), "") << "else the terms take its place under the player's finger";
}

TEST_F(Start, DoesWithoutAnyOfThePhonesServices) {
  // Fails in the very first call the start makes to this service. The exception has to be caught
  // and logged, and the start must go on to find the country.
  struct Broken : Attribution {
    void Start(const std::string&, const std::string&, const std::string&) override { throw std::runtime_error("no"); }
    void Send(const std::string&, const Values&) override {}
  } broken;
  Attribution* const before = std::exchange(Services().attribution, &broken);
  Open();
  app_.Step();
  // Put back before the checks, since the broken service is a local object and the pointer to it
  // must not outlast this test.
  Services().attribution = before;
  EXPECT_TRUE(app_.Logged("InitInstallAttribution"));
  EXPECT_TRUE(StepUntil([] { return !UtilFunction::Region_CountryCode().empty(); })) << "the start goes on";
}

TEST_F(Start, KnowsTheCountryOnceAndForAll) {
  // The refusal leads to the code xx. The second opening has no refusal prepared, yet the country
  // must stay xx instead of being looked up again.
  SdkDevice::Instance().Next("request", SdkDevice::Answer::Refused);
  Open();
  ASSERT_TRUE(StepUntil([] { return !UtilFunction::Region_CountryCode().empty(); }));
  EXPECT_EQ(UtilFunction::Region_CountryCode(), "xx");
  app_.Run(0.5f);
  Open();
  app_.Run(0.5f);
  EXPECT_EQ(UtilFunction::Region_CountryCode(), "xx");
}

TEST_F(Start, GoesByTheServerList) {
  constexpr std::int64_t now = 1'700'000'000;  // 2023-11-14 22:13:20
  // An empty list stands for a failed download. The last case begins at 23:00, which is 2800
  // seconds after now and within its noticeTime of 3600, so it is announced and OK goes on. The
  // case before it spans 22:00 to 23:00 and so has already begun.
  struct Case {
    const char *name, *list, *shown;
    bool goesOn = false;
  };
  for (
      const Case& c :
      {Case{"no network", "", "unstable.\nPlease try again in a moment. [CheckServer]"},
       Case{"outdated client", R"({"minVersion":999,"maxVersion":1999,"checkVersion":"2.0 of May"})",
            "There is a new version.\nPlease get it from the store. [2.0]"},
       Case{
           "maintenance",
           R"({"minVersion":100,"maxVersion":999,"serverStatus":1,"checktimeFrom":"2023-11-14 22:00","checktimeTo":"2023-11-14 23:00"})",
           "down for maintenance"},
       Case{
           "maintenance to come",
           R"({"minVersion":100,"maxVersion":999,"serverStatus":1,"noticeTime":3600,"checktimeFrom":"2023-11-14 23:00","checktimeTo":"2023-11-14 23:30"})",
           "maintenance soon", true}}) {
    SCOPED_TRACE(c.name);
    // Set anew in each round, because the frames of the previous one moved the clock. The times in
    // the list carry no zone, so the device's zone is fixed as well.
    Clock::SetUtc(now);
    Clock::SetZone("UTC0");
    // With country and server known, the region popup does not come before the server check.
    UtilFunction::SetRegion_CountryCode("jp");
    UtilFunction::SetRegion_Server("jp");
    hasQuit_ = false;
    Json list;
    Json::Parse(c.list, list);
    host_.SetServerList(list);
    // Fault::None also lifts the cut-off that the first case left on the host.
    host_.Misbehave("gameserver_android.txt", *c.list ? DownloadHost::Fault::None : DownloadHost::Fault::CutOff);
    Open();
    ASSERT_TRUE(StepUntil([this] { return !Notice().empty(); }));
    EXPECT_TRUE(Contains(Notice(), c.shown)) << Notice();
    app_.Tap("popupNoticeFrame/OkButton");
    // OK either quits or goes on, so the two flags must differ.
    EXPECT_NE(hasQuit_, c.goesOn);
    if (c.goesOn) EXPECT_TRUE(StepUntil([this] { return Contains(Notice(), "download"); })) << "and then asks for more";
    app_.Logged("CheckGameServer");
  }
}

TEST_F(Start, EndsWhereTheReasonAsksForIt) {
  struct Case {
    const char *reason, *text, *end, *page;
  };
  UtilFunction::SetRegion_Server("jp");
  // The notice ends with the first word of the reason in brackets: "Download_1 timeout" gives
  // [Download_1]. A page is opened only where an address is set; without one, OK still quits.
  for (const Case& c : {Case{"Download_1 timeout", "unstable", "[Download_1]", ""},
                        Case{"CheckServer", "unstable", "[CheckServer]", ""},
                        Case{"Versions.txt", "new version", "[Versions.txt]", "https://store.example/app"},
                        Case{"Versions.txt", "new version", "[Versions.txt]", ""}}) {
    SCOPED_TRACE(c.reason);
    // The fixture lives through all the cases, so what the last one left behind is cleared by
    // hand.
    hasQuit_ = false;
    page_.clear();
    UtilFunction::SetRegion_UpgradeUrl(c.page);
    OpenStill().OpenPopup_Upgrade(c.reason);
    app_.Run(0.1f);
    EXPECT_TRUE(Contains(Notice(), c.text)) << Notice();
    EXPECT_TRUE(Notice().ends_with(c.end)) << Notice();
    app_.Tap("popupNoticeFrame/OkButton");
    EXPECT_TRUE(hasQuit_);
    EXPECT_EQ(page_, c.page);
  }
}

TEST_F(Start, LetsNoForeignAddressIntoTheSystem) {
  UtilFunction::SetRegion_Server("jp");
  // An address of this kind must not reach the browser, but the button still ends the game.
  UtilFunction::SetRegion_UpgradeUrl("file:///etc/passwd");
  OpenStill().OnUpgradeButton_OK();
  EXPECT_TRUE(hasQuit_);
  EXPECT_EQ(page_, "");
}

TEST_F(Start, TellsOfClosedServers) {
  constexpr std::int64_t now = 1'700'000'000;
  struct Case {
    const char* name;
    std::int8_t status;
    // Added to now below, so -60 and 60 describe a closure that began a minute ago and ends in a
    // minute.
    int begins, ends;  // seconds from now
    int min, max, noticeTime;
    const char* notice;
    // What the check returns: 0 when nothing stands in the way, 2 for a build that is too new, and
    // otherwise the status given.
    int result;
    const char* shown;  // empty: nothing
    int goesOn;         // with which status OK goes on; -1: it quits
    bool hasStore = false;
  };
  // The limits place this build between 150 and 199: a highest of 140 makes it too new, a lowest
  // of 200 too old, while 150 does not send it to the store. A highest below the lowest counts as
  // no limit, hence status 3 there and not 2. A closure 60 seconds away is told with a noticeTime
  // of 90 but not with 30. The unmatched brace in the last notice must not upset the formatting.
  for (const Case& c : {
           Case{"under way", 1, -60, 60, 100, 999, 0, "", 1, "down for maintenance", -1},
           Case{"over", 1, -120, -60, 100, 999, 0, "", 0, "", 0},
           Case{"to come, and not to be told", 1, 60, 120, 100, 999, 0, "", 0, "", 0},
           Case{"to come later than told", 1, 60, 120, 100, 999, 30, "", 0, "", 0},
           Case{"soon", 1, 60, 120, 100, 999, 90, "", 1, "soon", 0},
           Case{"this build is too new", 0, 0, 0, 100, 140, 0, "", 2, "down for maintenance", -1},
           Case{"no highest build", 3, 0, 0, 150, 140, 0, "why", 3, "Please try again later. [3, why]", -1},
           Case{"too old as well", 1, -60, 60, 200, 999, 0, "", 1, "down for maintenance", -1, true},
           Case{"a notice by its key", 9, 0, 0, 100, 999, 0, "System_Exit_Game", 9, "Leave the game?", -1},
           Case{"a notice of its own", 10, 0, 0, 100, 999, 0, "Closed {2} for {now", 10, "Closed", -1},
       }) {
    SCOPED_TRACE(c.name);
    Clock::SetUtc(now);
    Clock::SetZone("UTC0");
    UtilFunction::SetRegion_Server("jp");
    hasQuit_ = false;
    OpenStill();
    KxGameServer_Info::GameServerDataStatus list;
    list.minVersion = c.min;
    list.maxVersion = c.max;
    list.noticeTime = c.noticeTime;
    list.noticeString = c.notice;
    list.checkVersion = "2.0";
    UtilFunction::retServerStatus = c.status;
    // Stays -1 if the callback is not called, which is also the value the cases use for quitting.
    int wentOn = -1;
    const int result = KxGameServer_Info::OpenPopup_CheckServer(
        c.status, DateTime(now + c.begins), DateTime(now + c.ends), [&](std::int8_t status) { wentOn = status; }, list);
    EXPECT_EQ(result, c.result);
    app_.Run(0.1f);
    EXPECT_EQ(Notice().empty(), !*c.shown);
    EXPECT_TRUE(Contains(Notice(), c.shown)) << Notice();
    // Without a notice there is no button to tap, so the goesOn of those cases is not checked.
    if (Notice().empty()) continue;
    EXPECT_EQ(IsShown("StoreButton"), c.hasStore);
    EXPECT_EQ(IsShown("DebugButton"), !c.hasStore);
    app_.Tap("popupNoticeFrame/OkButton");
    EXPECT_EQ(wentOn, c.goesOn);
    EXPECT_EQ(hasQuit_, c.goesOn < 0);
    // True for the first case only. The popup is opened again with an hour on either side of now,
    // for the picture.
    if (c.result == 1 && c.goesOn < 0 && !c.hasStore) {
      app_.Run(0.3f);
      KxGameServer_Info::OpenPopup_CheckServer(c.status, DateTime(now - 3600), DateTime(now + 3600), {}, list);
      app_.Run(0.5f);
      app_.Picture("start_maintenance");
    }
  }
}

TEST_F(Start, OffersVoices) {
  CheckBundle voice;
  voice.bundleName = "audiovoice01_jp";
  // 3 MB of voices on top of 5 MB of other data: the choice with voices reads 8 MB, the one
  // without reads 5 MB.
  voice.size = 3 << 20;
  voice.isUpdateData = voice.isVoiceData = true;
  UtilFunction::SetRegion_Server("jp");
  KxGameIntro& intro = OpenStill();
  std::string chosen;
  // Keeps the answer as one text: the position in the list of voices and its region, or -1 when no
  // voice is taken.
  const auto call = [&](int position, const std::string& region) { chosen = Format("{0} {1}", position, region); };

  intro.OpenPopup_BundlesNotice(5 << 20, {voice}, "", call);
  app_.Run(0.5f);
  app_.Picture("start_voices");
  EXPECT_EQ(app_.TextOf("ToggleSize1"), "[8 MB]");
  EXPECT_EQ(app_.TextOf("ToggleSize0"), "[5 MB]");
  app_.Tap("popupNoticeFrame/OkButton");
  EXPECT_EQ(chosen, "0 jp") << "the last one, when none was chosen before";

  intro.OpenPopup_BundlesNotice(5 << 20, {voice}, "", call);
  app_.Run(0.1f);
  app_.Tap("VoicePanel/none");
  app_.Tap("popupNoticeFrame/OkButton");
  EXPECT_EQ(chosen, "-1 none");

  // With 4 KB of voices and 8 KB less of other data, the sums are 5 MB less 8 KB and 5 MB less 4
  // KB. Both are shown as 5 MB, so a single size replaces the two.
  voice.size = 4 << 10;
  intro.OpenPopup_BundlesNotice((5 << 20) - (8 << 10), {voice}, "", call);
  app_.Run(0.1f);
  app_.Picture("start_small_voices");
  EXPECT_EQ(app_.TextOf("TextContent2"), "[5 MB]");
  EXPECT_FALSE(IsShown("ToggleSize0") || IsShown("ToggleSize1")) << "they would read the same";
  app_.Tap("popupNoticeFrame/OkButton");

  // With no voices and nothing to measure, both the panel and the size are left out. The region
  // handed back is empty, which leaves the blank after -1.
  intro.OpenPopup_BundlesNotice(0, {}, "", call);
  app_.Run(0.1f);
  EXPECT_FALSE(IsShown("VoicePanel"));
  EXPECT_FALSE(IsShown("TextContent2"));
  app_.Tap("popupNoticeFrame/OkButton");
  EXPECT_EQ(chosen, "-1 ");
}

TEST_F(Start, FitsTheLanguageToTheRegion) {
  struct Case {
    const char *region, *before, *after;
  };
  KxGameIntro& intro = OpenStill();
  PlayerPrefManager& settings = *PlayerPrefManager::Instance();
  // English stays with jp and simplified Chinese with tw, while Korean and Japanese give way to
  // the region's own language. The last case must remain last, because the notice opened after the
  // loop is read in the language it leaves behind.
  for (const Case& c : {Case{"tw", "ChineseSimplified", "ChineseSimplified"}, Case{"jp", "Korean", "Japanese"},
                        Case{"jp", "English", "English"}, Case{"tw", "Japanese", "ChineseTraditional"}}) {
    SCOPED_TRACE(c.region + std::string(c.before));
    UtilFunction::SetRegion_Server(c.region);
    settings.Setting_Language = c.before;
    // The call returns true when the language could stay as it was, and false when it was changed.
    EXPECT_EQ(intro.CheckLanguge_RegionServer(), std::string(c.before) == c.after);
    EXPECT_EQ(settings.Setting_Language(), c.after);
  }
  intro.OpenPopup_BundlesNotice(5 << 20, {}, "", [](int, const std::string&) {});
  app_.Run(0.5f);
  EXPECT_EQ(app_.TextOf("popupNoticeFrame/TitleText"), "提示");
}

TEST(ForceLandscape, TurnsTheScreenOrGivesUp) {
  // The second round has a device that will not turn. The callback must still come and isLandscape
  // must still be set, or the start would wait for ever, although the screen stays upright.
  for (const bool turns : {true, false}) {
    SCOPED_TRACE(turns);
    Harness app(360, 640);
    Device::SetTurning(turns);
    ForceLandscape& lock = *Object::Create("Lock")->Add<ForceLandscape>();
    bool hasEnded = false;
    lock.ForceLandscapeLeft([&] { hasEnded = true; });
    EXPECT_FALSE(hasEnded);
    app.Run(2.2f);
    EXPECT_TRUE(hasEnded && lock.isLandscape);
    EXPECT_EQ(Device::ScreenWidth() > Device::ScreenHeight(), turns);
    if (!turns) continue;
    hasEnded = false;
    // The screen already lies on its side, so the callback runs before the call returns and no
    // frame is needed.
    lock.ForceLandscapeLeft([&] { hasEnded = true; });
    EXPECT_TRUE(hasEnded) << "at once";
  }
  // The device is shared by all tests, so turning is allowed again for those that follow.
  Device::SetTurning(true);
}

TEST(UICanvasIntro, FitsTheShapeOfTheScreen) {
  struct Case {
    int width, height;
    float match;
  };
  // The shapes are 1.6, about 1.78 and 2 times as wide as high. The first two get 0.8 and the last
  // 0, so the change lies somewhere between 1.78 and 2.
  for (const Case& c : {Case{1024, 640, 0.8f}, Case{1280, 720, 0.8f}, Case{1280, 640, 0}}) {
    Harness app(c.width, c.height);
    app.Show("<Object><Canvas name='Fitted' with='UICanvasIntro'><Panel/></Canvas></Object>");
    app.Step();
    EXPECT_FLOAT_EQ(app.At<CanvasScaler>("Fitted")->Match(), c.match) << c.width << "x" << c.height;
  }
}

TEST(UICanvasIntro, StillCoversAWindowThatGrowsWide) {
  Harness app;
  app.Show(R"(<Canvas name="Fitted" with="UICanvasIntro"><Panel/></Canvas>)");
  // About 2.22 times as wide as high, reached only after the canvas has been set up, so the fit
  // must follow the window.
  Window::Resize(1422, 640);
  app.Run(0.1f);
  const Object* const canvas = app.At("Fitted");
  // The size is in the canvas's own units; times the world scale it gives pixels, which must fill
  // the window's width to within one.
  EXPECT_NEAR(canvas->Size().x * canvas->WorldScale().x, 1422, 1);
}
