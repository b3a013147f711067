#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>
#include <string>
#include <vector>

#include "core/log/Log.h"
#include "core/settings/AccountKeys.h"
#include "core/settings/Region.h"
#include "core/time/ServerTime.h"
#include "data/table/TableBase.h"
#include "engine/base/Clock.h"
#include "engine/device/DesktopServices.h"
#include "engine/device/Device.h"
#include "engine/objects/App.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Pointer.h"
#include "engine/widgets/Text.h"
#include "net/requests/Purchase.h"
#include "net/session/UserData.h"
#include "net/wire/BlockingSocket.h"
#include "net/wire/NetworkManager.h"
#include "standin/Standin.h"
#include "standin/device/SdkDevice.h"
#include "support/Harness.h"
#include "ui/stack/Restart.h"
#include "ui/stack/RvSceneManager.h"

// From the icon to the lobby: a player with nothing but a pointer, and all that the client talks to.

namespace fs = std::filesystem;
using Fault = DownloadHost::Fault;
using Texts = std::vector<std::string>;

namespace {
// The screen that IsInLobby looks for in the scene stack.
constexpr const char* home = "KxGameScreen02";

class Road : public testing::Test {
 protected:
  // Clears what an earlier test may have left in global state and fixes time and zone, so that the
  // hours in the maintenance case hold whenever the test runs.
  Road() {
    ResetDesktop();
    SdkDevice::Instance().Reset();
    Clock::SetUtc(1'700'000'000);  // 14 November 2023, 22:13
    Clock::SetZone("UTC0");
    UtilFunction::SetNetworkTimeServers({"127.0.0.1:1"});  // nobody: the device's own time
    App::SetQuitHandler([this](int) { hasQuit_ = true; });
    Device::SetBrowser([this](const std::string& page) { page_ = page; });
  }
  // The handlers set in the constructor hold this fixture's address and must be gone before it is.
  // The game server must have had nothing to complain about in the whole test.
  ~Road() override {
    EXPECT_THAT(servers_.game.TakeComplaints(), testing::IsEmpty());
    App::SetQuitHandler({});
    Device::SetBrowser({});
    UtilFunction::SetNetworkTimeServers({});
    UtilFunction::ForgetRegion();
  }

  // Drops what the client keeps in memory, such as tables, keys and region, as the end of its
  // process would. Downloaded bundles stay on disk, which is why a second start asks for
  // Versions.txt alone. The download address has to be set before the intro opens.
  void TapIcon() {
    app_.StartAgain();
    TableBase::ForgetAll();
    NetworkModule::UserData::ClearUserKey();
    AccountKeys::SessionKey = 0;
    UtilFunction::ForgetRegion();
    UtilFunction::SetBundlesBaseUrlDown(servers_.Url());
    app_.Open("KxGameIntro");
  }

  /// Answers whatever comes up until the lobby stands or the game ends. What it was, in order: notices and dialogs by
  /// their text, all else by the name of what was touched.
  Texts Walk() {
    // What lies in front comes first.
    static constexpr const char* answers[] = {"OpTypedPopup/Ok",
                                              "popupRegionServer/OkButton",
                                              "popupNoticeFrame/OkButton",
                                              "skipOpeningButton",
                                              "AgreeAll",
                                              "KxGamePopup_SystemDesc/Ok",
                                              "m_GuestButton",
                                              "MainLoginPanel/Login",
                                              "m_ButtonTouchLogin"};
    Texts met;
    // Quit flag, page and the host's list of requests are emptied, so that what is checked
    // afterwards belongs to this visit alone.
    hasQuit_ = false;
    page_.clear();
    servers_.downloads.TakeAsked();
    // Has no step of its own: each round waits a frame and answers at most one thing. After 60
    // seconds it gives up with a picture rather than hang.
    for (const double begin = Clock::Stopwatch(); !hasQuit_ && !IsInLobby();) {
      if (Clock::Stopwatch() > begin + 60) {
        ADD_FAILURE() << "neither in the lobby nor at an end; last met: " << (met.empty() ? "nothing" : met.back());
        app_.Picture("road_stuck");
        break;
      }
      Wait();
      for (const std::string answer : answers) {
        Object* const button = Reachable(answer);
        if (!button) continue;
        // The part before the slash names what was met: "MainLoginPanel/Login" becomes
        // "MainLoginPanel". Without a slash the whole name stays. For the two kinds of dialog
        // their text takes its place, read before the tap because the dialog may be gone after it.
        std::string what = answer.substr(0, answer.find('/'));
        if (what == "popupNoticeFrame") what = app_.TextOf("popupNoticeFrame/TextContent1");
        if (what == "OpTypedPopup") what = app_.TextOf("OpTypedPopup/Message/Message");
        // The opening is skipped but not listed, so the expected lists needn't mention it.
        if (answer != "skipOpeningButton") met.push_back(what);
        app_.Tap(button);
        // Gives the touched element up to 60 frames to go away; otherwise the next round would
        // find it still there and list it twice. If it outlasts them, it is tapped and listed
        // again.
        for (int i = 0; i < 60 && !hasQuit_ && Reachable(answer); ++i) Wait();
        // Starts over from the top of the list, so that a popup which has come up meanwhile is
        // answered before what lies behind it.
        break;
      }
    }
    return met;
  }

  // A lobby seen during a restart doesn't count. The language test calls Walk straight after
  // confirming the restart, and Walk would return at once if the old lobby were taken for the new
  // one. The end of the animation and an idle stack make sure that the screen can be used.
  static bool IsInLobby() {
    RvSceneManager* const stack = RvSceneManager::Instance();
    if (!stack || UtilFunction::IsRestarting()) return false;
    const RvController* const lobby = stack->Get_BeforeScreen(home);
    return lobby && lobby->IsAnimEnded && !stack->m_IsBusy();
  }

  /// One thing after the other, each as soon as it can be reached.
  void Touch(std::initializer_list<const char*> things) {
    for (const std::string thing : things) {
      // Waits up to 30 seconds for each element. The ASSERT below leaves only this function, so
      // the remaining things go untouched while the calling test continues.
      for (const double begin = Clock::Stopwatch(); !Reachable(thing) && Clock::Stopwatch() < begin + 30;) Wait();
      if (!Reachable(thing)) app_.Picture("road_stuck");
      ASSERT_TRUE(Reachable(thing)) << thing;
      app_.Tap(Reachable(thing));
    }
  }

  /// Whether any text on the screen reads so.
  static bool Shows(const std::string& words) {
    bool isFound = false;
    // The walk has to end at the first match, since every visit overwrites isFound and a later
    // text would set it back to false.
    WalkScenes(Search::ActiveOnly, [&](Object* at) {
      const Text* const text = at->Get<Text>();
      isFound = text && text->GetText() == words;
      return !isFound;
    });
    return isFound;
  }

  Harness app_;
  // The account is new, so a first walk passes region, terms and guest sign-in. Tests that need an
  // older one replace servers_.account before they tap the icon.
  Standin servers_{{.content = BUILD_FOLDER "/content", .isNewAccount = true}};
  bool hasQuit_ = false;
  std::string page_;

 private:
  /// A frame. The others answer in real time.
  void Wait() {
    // The game server gets its turn only while the client is waiting for it; then the client takes
    // one step. Walk and Touch let time pass only through here, so neither may loop without
    // calling it.
    if (NetworkManager::m_clientSocket.IsAwaited()) servers_.game.Wait(1);
    Clock::Sleep(0.0002f);
    app_.Step();
  }
  /// The element, when a touch of its middle would get to it.
  static Object* Reachable(const std::string& path) {
    // Splits at the first slash: "KxGamePopup_Language/Ok" is looked up as the object
    // KxGamePopup_Language and then as Ok among its active descendants. Without a slash the whole
    // path is the object's name.
    const std::size_t slash = path.find('/');
    Object* at = FindObject(path.substr(0, slash));
    if (at && slash != path.npos) at = at->Find(path.substr(slash + 1), Search::ActiveOnly);
    if (!at || !at->ActiveInHierarchy()) return nullptr;
    // An element without a Selectable may still be touched; one that has it must be interactable.
    const auto* const button = at->Get<Selectable>();
    if (button && !button->Interactable()) return nullptr;
    // Brings the layout up to date first, or the middle could be computed from old positions.
    Canvas::UpdateAll();
    const Object* const hit = Pointers::HitAt(Harness::ScreenPoint(at));
    // The hit may be a part of the element, such as the label on a button. If something else lies
    // in front, the hit is not below the element and it counts as out of reach.
    return hit && hit->IsBelow(at) ? at : nullptr;
  }
};
}  // namespace

// The cases run in order on one client folder and depend on each other: the first downloads the
// bundles that the later ones renew, damage or find in place. A new case has to leave the client
// able to reach the lobby.
TEST_F(Road, LeadsToTheLobbyWhateverHappens) {
  struct Visit {
    // Parts of the texts or names that Walk returns, in order and equal in number.
    std::vector<const char*> meets;
    Texts asked;  // of the download host, after the server list; the tries for one file count once
  };
  struct Case {
    const char* name;
    std::function<void()> happens;  // before the player taps the icon
    // Whether this is set also tells how the first visit must end: with it the game quits, without
    // it the lobby is reached.
    Visit visit;
    // --- Only where the visit ends the game
    std::function<void()> passes = {};  // the cause; then he taps the icon again
    Visit next = {};
    const char* page = "";  // opened at the end
  };
  DownloadHost& host = servers_.downloads;
  // The list as it was at first. tell changes a copy of it, so no case inherits the members that
  // an earlier one set.
  const Json open = host.ServerList();
  const auto tell = [&](std::initializer_list<std::pair<const char*, Json>> members) {
    Json list = open;
    for (const auto& [name, value] : members) list.Set(name, value);
    host.SetServerList(list);
  };
  const Visit usual = {{"m_ButtonTouchLogin"}, {"Versions.txt"}};

  for (const Case& c : {
           Case{"first start",
                [] {},
                {{"popupRegionServer", "ready to download", "AgreeAll", "MainLoginPanel", "m_GuestButton",
                  "KxGamePopup_SystemDesc", "m_ButtonTouchLogin"},
                 {"Versions.txt", "resuifonts", "resmessagedata", "restext_jp", "resstagedata", "resuisprite",
                  "resobjectpath_prefab01", "audiovoice01_jp"}}},
           Case{"second start", [] {}, usual},
           Case{"new version of a bundle",
                [&] { host.Renew("restext_jp"); },
                {{"ready to download", "m_ButtonTouchLogin"}, {"Versions.txt", "restext_jp"}}},
           Case{"damaged bundle",
                [&] {
                  // Cuts the files short on disk without renewing the bundle at the host. The
                  // client has to notice by itself, and it fetches the bundle without asking the
                  // player.
                  for (const auto& file : fs::directory_iterator(app_.Home() + "/bundles/resuisprite"))
                    fs::resize_file(file, 1000);
                },
                {{"m_ButtonTouchLogin"}, {"Versions.txt", "resuisprite"}}},
           Case{"download cut off",
                [&] {
                  // Two bundles are due and only the second is cut off. The first is kept, so the
                  // next visit asks for resuisprite alone.
                  host.Renew("restext_jp");
                  host.Renew("resuisprite");
                  host.Misbehave("resuisprite", Fault::CutOff);
                },
                {{"ready to download", "connection is unstable"}, {"Versions.txt", "restext_jp", "resuisprite"}},
                [&] { host.Misbehave("resuisprite", Fault::None); },
                {{"ready to download", "m_ButtonTouchLogin"}, {"Versions.txt", "resuisprite"}}},
           Case{"maintenance",
                [&] {
                  // The clock stands at 22:13, inside the window from 22:00 to 23:00. An hour
                  // later it is 23:13 and the same list lets the player in. Nothing is asked of
                  // the host beyond the server list, hence the empret second list.
                  tell({{"serverStatus", 1},
                        {"checktimeFrom", "2023-11-14 22:00"},
                        {"checktimeTo", "2023-11-14 23:00"}});
                },
                {{"down for maintenance"}, {}},
                [] { Clock::SetUtc(1'700'003'600); },  // an hour later, by the same list
                usual},
           Case{"outdated client",
                [&] { tell({{"minVersion", 998}, {"checkVersion", "2.0"}}); },
                {{"There is a new version"}, {}},
                [&] { host.SetServerList(open); },
                usual,
                "https://store.cendral.example/android/global"},
           Case{"refused sign-in",
                [&] { servers_.account.refusal = 21014; },
                {{"at the moment"}, {"Versions.txt"}},
                [&] { servers_.account.refusal = 0; },
                usual},
       }) {
    SCOPED_TRACE(c.name);
    const auto tapIcon = [this, &host](const Visit& visit) {
      TapIcon();
      // Compares by containment, so a case needs only a telling part of a long notice. Pointwise
      // hands over pairs of what was met and what was expected.
      const auto contains = testing::Truly(
          [](const auto& pair) { return std::get<0>(pair).find(std::get<1>(pair)) != std::string::npos; });
      EXPECT_THAT(Walk(), testing::Pointwise(contains, visit.meets));
      // Has to come after Walk, which empties the list when it begins.
      Texts asked = host.TakeAsked();
      // The server list is left out of the comparison. unique joins only neighbours: three tries
      // for resuisprite in a row become one, but a file asked for again after another one still
      // shows twice.
      std::erase(asked, "gameserver_android.txt");
      asked.erase(std::ranges::unique(asked).begin(), asked.end());
      EXPECT_EQ(asked, visit.asked);
    };
    c.happens();
    tapIcon(c.visit);
    // Checked before the cause passes, because the second walk clears both the flag and the page.
    EXPECT_EQ(hasQuit_, c.passes != nullptr);
    EXPECT_EQ(page_, c.page);
    if (c.passes) {
      c.passes();
      SCOPED_TRACE("and then");
      tapIcon(c.next);
    }
    // Ends the whole test if a case doesn't arrive, since the next ones build on it.
    ASSERT_TRUE(IsInLobby());
  }
  // Looked up once after all cases; the damaged bundle must have left this line in the log.
  EXPECT_TRUE(app_.Logged("is damaged and will be downloaded again"));
}

// Changes the language from within the lobby and reads the same screen before and after, so the
// text has to come from the other language's table and not merely from a saved setting.
TEST_F(Road, BeginsAnewInAnotherLanguage) {
  servers_.account = Account(false);  // past the tutorials
  servers_.account = Account(false);  // the options open after the first stage
  TapIcon();
  Walk();
  ASSERT_TRUE(IsInLobby());
  EXPECT_TRUE(Shows("Adventure"));

  Touch({"_ButtonOption", "KxGameScreen_Option/Settings", "KxGameScreen_Option/Language",
         "KxGamePopup_Language/Japanese", "KxGamePopup_Language/Ok", "OpTypedPopup/Ok"});
  // There is no TapIcon here: the last Ok makes the client restart by itself. The player should
  // meet nothing but the touch to start, with no new sign-in and no question about a download.
  EXPECT_EQ(Walk(), Texts{"m_ButtonTouchLogin"});
  ASSERT_TRUE(IsInLobby());
  EXPECT_TRUE(Shows("冒険"));
  app_.Picture("road_japanese");
}

/// The player buys crystals, and on the way something goes wrong. The next start brings what was paid, once.
TEST_F(Road, LosesNothingThatWasPaid) {
  servers_.account = Account(false);  // far enough to have been to the shop
  // With full tracing the search for secrets at the end covers as much of the log as there can be.
  UtilFunction::SetUserDebugCode(7);  // every trace there is
  SdkDevice& device = SdkDevice::Instance();
  PacketServer& server = servers_.game;
  // A failed ASSERT in here leaves only the lambda, and the test goes on with the checks after the
  // call.
  const auto start = [&] {
    TapIcon();
    Walk();
    ASSERT_TRUE(IsInLobby());
  };
  start();

  struct Case {
    const char* name;
    std::function<void()> happens;  // between the purchase and the end of the client
  };
  using Fault = PacketServer::Fault;
  // The cases differ in how far the purchase gets before start ends the client: no frame at all, a
  // single one, or enough for the store and perhaps the server. All must come to the same sum.
  for (const Case& c : {
           Case{"stopped before the store answers", [] {}},
           Case{"stopped before the server answers", [&] { app_.Step(); }},
           Case{"not stopped in time",
                [&] {
                  // Here the purchase is finished before the client ends, so the next start must
                  // not bring the crystals a second time.
                  app_.Run(0.1f);
                  EXPECT_TRUE(device.unfinished.empty());
                }},
           Case{"no connection",
                [&] {
                  server.Close();
                  app_.Run(1);
                  server.Open();
                }},
           Case{"the connection ends behind the request",
                [&] {
                  // The single step comes before the connection closes, unlike in the case above,
                  // where the server is gone from the beginning.
                  app_.Step();
                  server.Close();
                  server.Open();
                  app_.Run(1);
                }},
           Case{"the connection ends within the answer",
                [&] {
                  // Fault means the packet server's here; the alias in this test hides the
                  // download host's from the top of the file.
                  server.Misbehave(Fault::CutOff);
                  app_.Run(1);
                }},
           Case{"the next sign-in is refused",
                [&] {
                  // The start after the purchase fails at sign-in and the game quits. The crystals
                  // must then come with the start after that, once the refusal is lifted.
                  servers_.account.refusal = 21014;
                  TapIcon();
                  Walk();
                  EXPECT_TRUE(hasQuit_);
                  servers_.account.refusal = 0;
                }},
           Case{"no answer, nor after the next start",
                [&] {
                  // The purchase has to survive two ends of the client, because it goes unanswered
                  // in the next run as well.
                  server.Misbehave(Fault::Silent);
                  app_.Run(1);
                  start();
                  server.Misbehave(Fault::Silent);
                  app_.Run(1);
                }},
       }) {
    SCOPED_TRACE(c.name);
    // Read anew for each case, as the account keeps what earlier cases brought: from 500 the first
    // must end at 600, the second at 700.
    const std::int32_t before = servers_.account.Amount(_tagITEMID::GEM);
    app_.Run(1.1f);  // requests keep a distance
    Net::Purchase("crystals_100", 401);
    c.happens();
    start();
    // Waits until the device lists no open purchase. The exact sum then shows both faults: too
    // little if the payment was lost, too much if it was credited twice. The server's account and
    // the client's own display value must agree on it.
    EXPECT_TRUE(app_.RunUntil([&] { return device.unfinished.empty(); }));
    EXPECT_EQ(servers_.account.Amount(_tagITEMID::GEM), before + 100);
    EXPECT_EQ(NetworkModule::UserData::myUserInfo->MyPoint_Cash(), before + 100);
  }
  for (const std::string& secret : {Device::Id(), std::string("sample-"), std::string("TRANSACTION")})
    EXPECT_FALSE(app_.Logged(secret)) << secret;
  // The fixture doesn't reset this code, so the test sets it back itself.
  UtilFunction::SetUserDebugCode(0);
}
