/*
 * Checks what the game takes from its device and surroundings: local alarms, permission for
 * notices, time from public servers, and settings for screen, drawing, sound and touch. A shared
 * fixture fixes the zone to Tokyo and puts back global state, since options, clock and upward
 * calls outlive a single test. A test sets the clock or an option, calls the function in question
 * and reads what arrived in SdkDevice, Desktop() or the engine. The time tests instead talk over
 * loopback to a small UDP server that runs in its own thread.
 */
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <map>
#include <thread>

#include "core/DeviceInput.h"
#include "core/Upward.h"
#include "core/UtilEventManager.h"
#include "core/log/ErrorReport.h"
#include "core/settings/AccountKeys.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "core/time/ServerTime.h"
#include "engine/base/Clock.h"
#include "engine/base/Json.h"
#include "engine/device/DesktopServices.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/device/Sound.h"
#include "engine/objects/App.h"
#include "engine/objects/Object.h"
#include "net/EmptyAccount.h"
#include "net/records/Account.h"
#include "net/records/ServerEvents.h"
#include "net/requests/QuestCount.h"
#include "net/session/Notifications.h"
#include "standin/device/SdkDevice.h"
#include "support/Harness.h"
#include "support/TableFile.h"
#include "ui/stack/UISettingLogic.h"

using namespace UtilFunction;

namespace {
class DeviceServicesTest : public testing::Test {
 public:
  DeviceServicesTest() {
    ForgetRegion();
    Clock::SetZone("Asia/Tokyo");
    SdkDevice::Instance().Reset();
  }
  ~DeviceServicesTest() override {
    Upward() = before;
    Clock::SetZone("");
    ForgetRegion();
    SetNetworkTimeServers({});
  }
  Harness app;
  const EmptyAccount account;
  // Copied once `app` is built and put back by the destructor, so a test may replace an upward
  // call with a lambda on its own locals without the next test calling into them.
  const UpwardCalls before = Upward();
  OptionData& options = *NetworkModule::UserData::sOptionData;
  // ResetDesktop runs within this initializer, before the reference is bound, so a test starts
  // from the alarms as a reset leaves them.
  decltype(Desktop().notifications.waiting)& alarms = (ResetDesktop(), Desktop()).notifications.waiting;
  std::int64_t DueIn(std::int32_t id) { return alarms.at(id).dueMilliseconds - Clock::UtcSeconds() * 1000; }
};

/// What the device's clock shows in Tokyo.
void SetClock(const DateTime& shown) { Clock::SetUtc(shown.seconds - 9 * 3600); }

TEST_F(DeviceServicesTest, NobodyIsWokenAtNight) {
  SetClock({2024, 2, 29, 12});
  const std::int32_t noon = 12 * 3600;
  struct Case {
    int hour, minute;
    bool comes;
  };
  // Hours count on from midnight of the current day, so 33 is nine the next morning, and taking
  // noon off gives the delay: 20:59 is 32340 seconds ahead. The cases stand on both sides of the
  // edges, which puts the quiet time from 21:00 up to, but not including, 09:00. With PushNight
  // on, all of them come.
  for (const Case& c : {Case{20, 59, true}, Case{21, 0, false}, Case{23, 59, false}, Case{24, 0, false},
                        Case{32, 59, false}, Case{33, 0, true}}) {
    for (const bool night : {false, true}) {
      options.PushNight = night;
      alarms.clear();
      SetLocalPush(500, c.hour * 3600 + c.minute * 60 - noon, "done");
      EXPECT_EQ(alarms.count(500) == 1, c.comes || night) << c.hour;
    }
  }
  // The last round was 33:00 with PushNight on, so alarm 500 is still waiting and its text can be
  // read.
  Json json;
  ASSERT_TRUE(Json::Parse(alarms[500].json, json));
  EXPECT_EQ(json["content"].Text(), "done");
  alarms.clear();
  SetLocalPush(500, 0, "done");
  SetLocalPush(500, 5, "");
  EXPECT_TRUE(alarms.empty());
  // Thirty days are 2592000000 milliseconds, more than a signed 32-bit number holds, so the due
  // time needs 64 bits.
  SetLocalPush(500, 30 * 86400, "in a month");
  EXPECT_EQ(DueIn(500), 2592000000);
}

TEST_F(DeviceServicesTest, RemindersOfRewards) {
  options.PushAll = 1;
  SetClock({2024, 2, 29, 0, 30, 0});
  // Planted first to show that SetConsecutiveLoginPush takes an earlier alarm 90 away even when
  // there is no event to remind of.
  SetLocalPush(90, 12 * 3600, "old");
  SetConsecutiveLoginPush();
  EXPECT_TRUE(alarms.empty()) << "no such event";
  const auto event = Make<GMEventData>();
  event->nType = static_cast<_tagGMEVENT_TYPE>(34);
  event->nEndDate = GetNowGmTimeSecond() + 86400;
  event->nValue1 = 1;
  NetworkModule::UserData::lGMEventDatas->Datas.push_back(event);
  NetworkModule::UserData::sCharacterData->WelcomBackEventExpireTime = event->nEndDate;
  Net::OnceCounter(_tagQUESTCATEGORY::CONSECUTIVE_LOGIN)->Flow = 1;
  Net::OnceCounter(_tagQUESTCATEGORY::TOTAL_LOGIN_WELCOMBACK)->Count = 1;
  SetConsecutiveLoginPush();
  SetWelcomeBackPush();
  EXPECT_EQ(alarms.size(), 1u) << "the logins of another run";
  NetworkModule::UserData::sCharacterData->ConsecutiveLoginEventID = 1;
  SetConsecutiveLoginPush();
  // From 00:30, 32 and a half hours lead to 09:00 on the following day, just past the quiet time.
  for (const int id : {90, 100}) EXPECT_EQ(DueIn(id), 32 * 3600000 + 1800000);

  SetClock({2024, 2, 29, 12});
  // The push time is a lead taken off the origin time: 7200 - 3600 leaves 3600 seconds. With a
  // lead of 7200 nothing is left, and the second call must also remove the alarm 610 that the
  // first one set.
  const ConfigValues tuning{{"c_arena_origin_time", GetNowGmTimeSecond() + 7200}, {"c_arena_sunday_push_time", 3600}};
  SetEndArenaPush();
  EXPECT_EQ(DueIn(610), 3600000);
  const ConfigValues earlier{{"c_arena_origin_time", GetNowGmTimeSecond() + 7200}, {"c_arena_sunday_push_time", 7200}};
  SetEndArenaPush();
  EXPECT_EQ(alarms.count(610), 0u);
}

TEST_F(DeviceServicesTest, TheDeviceLearnsWhetherNoticesAreWanted) {
  for (const bool isAllowed : {false, true}) {
    options.PushAll = isAllowed;
    SetPushAllow();
    EXPECT_EQ(SdkDevice::Instance().pushAllowed, isAllowed);
    EXPECT_EQ(SdkDevice::Instance().localPushAllowed, isAllowed);
  }
}

/// A time server that sends the same reply to everybody, but for the time of the question.
class TimeServer {
 public:
  explicit TimeServer(std::string reply, bool isForged = false)
      : reply_(std::move(reply)), socket_(socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    // The port in `address` is still 0, so the system picks a free one, and getsockname reads it
    // back for `name`. The thread starts last and finds a bound socket.
    if (bind(socket_, reinterpret_cast<sockaddr*>(&address), size) != 0) std::abort();
    getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
    name = "127.0.0.1:" + std::to_string(ntohs(address.sin_port));
    thread_ = std::thread([this, isForged] {
      char question[64];
      sockaddr_in peer{};
      socklen_t peerSize = sizeof peer;
      recvfrom(socket_, question, sizeof question, 0, reinterpret_cast<sockaddr*>(&peer), &peerSize);
      // In an NTP packet the client's send time stands at byte 40, and the server returns it at
      // byte 24 so that the client can recognise the answer to its own question. The test of the
      // size keeps replace away from replies such as "?", where position 24 would throw.
      constexpr std::size_t asked = 40, repeated = 24, size = 8;
      if (reply_.size() > asked && !isForged) reply_.replace(repeated, size, question + asked, size);
      sendto(socket_, reply_.data(), reply_.size(), 0, reinterpret_cast<sockaddr*>(&peer), peerSize);
    });
  }
  // The thread blocks in recvfrom until a question comes, so a server has to be asked before it
  // goes out of scope. The socket is closed after the join because the thread still sends through
  // it.
  ~TimeServer() {
    thread_.join();
    close(socket_);
  }
  std::string name;

 private:
  std::string reply_;
  int socket_;
  std::thread thread_;
};
// Builds the 48 bytes of an NTP reply. The seconds go in with the highest byte first: 1000 becomes
// 00 00 03 E8 at bytes 40 to 43. Byte 44 opens the fraction, and 0x80 there is half a second, the
// 500 at the end of the expected milliseconds.
std::string Reply(std::uint32_t seconds, char mode = 0x1C, char stratum = 2) {
  std::string reply(48, '\0');
  reply[0] = mode;
  for (int i = 0; i < 4; ++i) reply[40 + i] = static_cast<char>(seconds >> (24 - 8 * i));
  reply[44] = static_cast<char>(0x80);
  reply[1] = stratum;
  return reply;
}

TEST_F(DeviceServicesTest, PublicTimeServers) {
  struct Case {
    const char* name;
    std::string reply;
    std::int64_t utc;  // milliseconds; 0: refused
  };
  // NTP counts from 1900, 2208988800 seconds before the Unix epoch: 3800000000 - 2208988800 =
  // 1591011200. Its 32 bits run over in 2036, so a small count belongs to the next round: 1000 +
  // 4294967296 - 2208988800 = 2085979496. Each refused reply breaks one point alone: length, mode,
  // seconds, the two top bits of byte 0, or the stratum.
  for (const Case& c :
       {Case{"usual", Reply(3800000000), 1591011200500}, Case{"after 2036", Reply(1000), 2085979496500 + 0},
        Case{"short", Reply(3800000000).substr(0, 47), 0}, Case{"no server", Reply(3800000000, 0x1B), 0},
        Case{"without a time", Reply(0), 0}, Case{"not in step", Reply(3800000000, 0xDC), 0},
        Case{"go away", Reply(3800000000, 0x1C, 0), 0}, Case{"without a source", Reply(3800000000, 0x1C, 16), 0}}) {
    const TimeServer server(c.reply);
    EXPECT_EQ(AskTimeServer(server.name).value_or(0), c.utc) << c.name;
  }
  const TimeServer forged(Reply(3800000000), true);
  EXPECT_FALSE(AskTimeServer(forged.name)) << "it has not seen the question";

  // The first is of no use, the second answers.
  checkRecordStep = 1;
  std::vector<std::string> steps;
  Upward().SendLogRecord = [&](const std::string&, const std::string& json) {
    Json record;
    Json::Parse(json, record);
    steps.push_back(record["step"].Text());
  };
  {
    // Both servers must be asked, or their destructors would wait. The broken one costs a single
    // record; the good one's 1591011200 seconds are 11:33:20 UTC, hence 20:33:20 in Tokyo.
    const TimeServer broken("?"), good(Reply(3800000000));
    SetNetworkTimeServers({broken.name, good.name});
    EXPECT_EQ(Format("{0:yyyy-MM-dd HH:mm:ss zzz}", GetNetworkTime()), "2020-06-01 20:33:20 +09:00");
  }
  EXPECT_EQ(steps, (std::vector<std::string>{"-00961"}));
  SetClock({2024, 2, 29, 12});
  SetNetworkTimeServers({"127.0.0.1:1"});
  EXPECT_EQ(GetNetworkTime(), DateTime(2024, 2, 29, 12)) << "the device's own";
  // The fixture doesn't restore this global, so the test does.
  checkRecordStep = 0;

  const DateTime now(2024, 2, 29, 12);
  // The device runs 90 seconds ahead of the server, so one conversion subtracts 90 and the other
  // adds it. A missing time is taken as midnight of the day before, the 28th, and then shifted
  // like the rest.
  EXPECT_EQ(Set_ServerTime(now.Plus(-90)), 90);
  EXPECT_EQ(ConvertTime_LocalToServer(now), now.Plus(-90));
  EXPECT_EQ(ConvertTime_ServerToLocal(DateTime::None()), DateTime(2024, 2, 28).Plus(90));
  // The lower four bytes alone, 55 66 77 88, take part and come out reversed.
  EXPECT_EQ(SwapEndianness(0x1122334455667788), 0x88776655u);
}

TEST_F(DeviceServicesTest, SettingsComeIntoForce) {
  UISettingLogic& logic = *UISettingLogic::Instance();
  PlayerPrefManager& prefs = *PlayerPrefManager::Instance();
  logic.GetScreenRatio();
  int updates = 0;
  UtilEventManager::Instance();
  const auto token = UtilEventManager::checkCanvasUpdate.Add([&] { ++updates; });
  Device::SetScreenSize(2400, 1080);
  EXPECT_FLOAT_EQ(logic.GetScreenRatio(), 2400.0f / 1080);
  EXPECT_EQ(logic.GetScreenHeight(), 640);
  app.Run(0.1f);
  EXPECT_EQ(updates, 1);
  // The width follows from the height of 640 and the ratio: 640 * 2400 / 1080 = 1422. A screen of
  // 600 lines is already lower than 640, and the call returns false.
  EXPECT_TRUE(logic.SetResolution(0));
  EXPECT_EQ(Device::ScreenWidth(), 1422);
  Device::SetScreenSize(1280, 600);
  EXPECT_FALSE(logic.SetResolution(0));
  EXPECT_EQ(App::TargetFrameRate(), 60);
  prefs.Setting_FrameRate = 1;
  logic.ApplyFrameRate();
  prefs.Setting_FrameRate = 7;
  logic.ApplyFrameRate();
  EXPECT_EQ(App::TargetFrameRate(), 40);
  prefs.Setting_GraphicQuality = 2;
  logic.ApplyShaderLOD(true);
  EXPECT_EQ(logic.ShaderLOD(), 300);
  logic.ApplyShaderLOD(false);
  EXPECT_EQ(logic.ShaderLOD(), 100);

  logic.SetSoundVolume(0.2f, 0.3f, 0.4f);
  // Three zeros switch the sound off in the settings but leave the category volumes, so Music
  // still reads 0.2. Once one value is above zero the volumes are applied again, the zero for
  // Music included.
  logic.SetSoundVolume(0, 0, 0);
  EXPECT_EQ(prefs.Setting_Sound(), 0);
  EXPECT_FLOAT_EQ(Sound::CategoryVolume("Music"), 0.2f);
  logic.SetSoundVolume(0, 0, 0.5f);
  EXPECT_EQ(prefs.Setting_Sound(), 1);
  EXPECT_FLOAT_EQ(Sound::CategoryVolume("Music"), 0);
  EXPECT_FLOAT_EQ(Sound::CategoryVolume("AudioHeroVoice01"), 0.5f);
  EXPECT_FLOAT_EQ(Sound::GlobalVolume(), 1);
  // The listener counts into a local variable and has to go before that does. Frame rate, sync and
  // volumes are global, and the fixture doesn't reset them.
  UtilEventManager::checkCanvasUpdate.Remove(token);
  App::SetTargetFrameRate(-1);
  App::SetVSyncCount(1);
  logic.SetSoundVolume(1, 1, 1);
}

TEST_F(DeviceServicesTest, TheMousePlaysATouch) {
  Object::Create("Touch")->Add<iPhoneTouchMouse>();
  using Phase = iPhoneTouch::Phase;
  struct Case {
    float x;
    bool held;
    Phase phase;
  };
  // Each case is one frame and builds on the one before: held at the same x is Stationary, from 5
  // to 9 is Moved. The frame of the release still counts one touch, with Ended; the frame after it
  // brings touchCount down to zero.
  for (const Case& c : {Case{5, true, Phase::Began}, Case{5, true, Phase::Stationary}, Case{9, true, Phase::Moved},
                        Case{9, true, Phase::Stationary}, Case{9, false, Phase::Ended}, Case{9, false, Phase::Canceled},
                        // A quick click ends as well.
                        Case{9, true, Phase::Began}, Case{9, false, Phase::Ended}, Case{9, false, Phase::Canceled}}) {
    Input::FeedPointer({c.x, 5}, c.held);
    app.Step();
    EXPECT_EQ(iPhoneInput::GetTouch(0).phase, c.phase);
    EXPECT_EQ(iPhoneInput::touchCount, c.phase == Phase::Canceled ? 0 : 1);
  }
}
}  // namespace
