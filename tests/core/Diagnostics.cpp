/*
 * Checks what the game reports about itself: the testers' configuration, log files, mailed errors,
 * start records and the console. Mails go to an in-memory Post instead of a server, and from
 * another thread, so tests wait for them with AfterAWhile. An error is written to a file and then
 * mailed with what the file holds; the file goes once the mail is accepted. Much of this state is
 * global, so the fixture resets it around each test.
 */
#include <gtest/gtest.h>
#include <sys/stat.h>

#include <algorithm>
#include <atomic>
#include <mutex>

#include "core/Upward.h"
#include "core/UtilFunctionShell.h"
#include "core/log/DebugConsole.h"
#include "core/log/ErrorReport.h"
#include "core/log/Log.h"
#include "core/log/LogFiles.h"
#include "core/log/Memory.h"
#include "core/settings/GameConfig.h"
#include "core/settings/Region.h"
#include "core/time/ServerTime.h"
#include "engine/base/Cipher.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/device/Device.h"
#include "engine/device/Mail.h"
#include "engine/widgets/Text.h"
#include "support/Harness.h"

using namespace UtilFunction;

namespace {
struct Post {
  std::mutex mutex;
  std::vector<Mail> mails;
  // False refuses a mail, but it is kept in the list all the same, so Count tells attempts and not
  // successes.
  bool isOpen = true;
  std::size_t Count() {
    const std::lock_guard lock(mutex);
    return mails.size();
  }
};
Post post;

// The mail settings are held enciphered and then as Base64; this makes such values from plain
// text.
std::string Enciphered(const std::string& plain) {
  std::string bytes;
  Cipher::Encrypt(plain, "sample-deployment-mail-key-00001", "sample-deployment-mail-start-001", bytes);
  return ToBase64(bytes);
}

class DiagnosticsTest : public testing::Test {
 public:
  DiagnosticsTest() {
    ForgetRegion();
    SetUserDebugCode(0);
    // No answer is expected from here, which is why a mailed log reads NetworkTime=unknown.
    SetNetworkTimeServers({"127.0.0.1:1"});
    post.mails.clear();
    post.isOpen = true;
    SetMailSender([](const Mail& mail, std::string& error) {
      const std::lock_guard lock(post.mutex);
      post.mails.push_back(mail);
      error = "closed";
      return post.isOpen;
    });
  }
  ~DiagnosticsTest() override {
    SetUserDebugCode(0);
    StepGameConfig = retCheckAvailable = checkRecordStep = 0;
    logmsg_From = logmsg_To = logmsg_Server = logmsg_ID = logmsg_PW = "";
    ForgetRegion();
    // A test may have put in a function that refers to its own local variables, which are gone by
    // now.
    Upward() = UpwardCalls();
  }
  static void KnowMailServer() {
    logmsg_From = Enciphered("game@example.com");
    logmsg_To = Enciphered("team@example.com");
    logmsg_Server = Enciphered(" mail.example.com ");
    logmsg_ID = Enciphered("game");
    logmsg_PW = Enciphered("secret");
  }
  /// What another thread does takes real time.
  bool AfterAWhile(const std::function<bool()>& holds) {
    // Half a millisecond of real sleep after each failed look gives the other thread time;
    // stepping the game alone could outrun it.
    const auto waits = [&holds] {
      if (holds()) return true;
      Clock::Sleep(0.0005f);
      return false;
    };
    return app.RunUntil(waits, 1000);
  }
  std::string Config() const { return app.Home() + "/GameConfig.ini"; }
  Harness app;
};

TEST_F(DiagnosticsTest, TheConfigurationOfTesters) {
  struct Case {
    const char* text;
    int code, port;
    const char* server;
  };
  // The first case finds [client] in small letters and keeps the first of two codes, 13. In the
  // second the keys stand outside [Client] and count for nothing. In the third 300 doesn't fit
  // into eight bits and gives 0, not the 44 that cutting would leave, and port -1 gives way to
  // 27001. The last is broken text and leaves the defaults.
  for (const Case& c :
       {Case{"[client]\ndebugcode = 13\nDebugCode=1\nDebugGameServerIp=10.0.0.1\nDebugGameServerPort=5", 13, 5,
             "10.0.0.1"},
        Case{"DebugCode=5\n[Other]\nDebugCode=5\n", 0, 27001, "127.0.0.1"},
        Case{"[Client]\r\nDebugCode=300\r\nDebugGameServerIp=x\r\nDebugGameServerPort=-1\r\n", 0, 27001, "x"},
        Case{"\xFF\x01[[[=\n]\n[Client\nDebugCode", 0, 27001, "127.0.0.1"}}) {
    // Otherwise a server or port from the case before could remain.
    ForgetRegion();
    Files::WriteWhole(Config(), c.text);
    ReadGameConfig();
    EXPECT_EQ(StepGameConfig, 1);
    EXPECT_EQ(UserDebugCode(), c.code) << c.text;
    SetUserDebugCode(0);
    isEdit_LocalServer = true;
    SetInitServer();  // as each start does
    EXPECT_EQ(getSelectServerUrl().serverIp_Dev, c.server);
    EXPECT_EQ(getSelectServerUrl().serverPort_Dev, c.port);
  }
}

TEST_F(DiagnosticsTest, AnUnreadableConfigurationIsOneWarning) {
  Files::MakeFolder(Config());  // no file
  ReadGameConfig();
  EXPECT_EQ(StepGameConfig, 9);
  EXPECT_EQ(UserDebugCode(), 0);
  EXPECT_TRUE(app.Logged("can't read"));
}

TEST_F(DiagnosticsTest, TheCodeOpensTheLog) {
  // Of these, 5 alone opens it: neither 4, which shares a bit with it, nor the greater 8 does.
  for (const int code : {0, 4, 8, 5}) {
    SetUserDebugCode(static_cast<std::uint8_t>(code));
    LogTrace(UtilFunctionShell::Instance(), Format("code{0}", code));
    EXPECT_EQ(app.Logged(Format("DebugLoadTime, name=UtilFunction, TestBody() code{0}\n logtime=", code)), code == 5);
  }
}

TEST_F(DiagnosticsTest, ThereIsOneShell) {
  const Ref<UtilFunctionShell> shell = UtilFunctionShell::Instance();
  EXPECT_EQ(shell->object->Name(), "UtilFunction");
  const Ref<Object> second = Object::Create("Second");
  second->Add("UtilFunction");
  // The surplus shell's object is destroyed during a step, and a Ref to a destroyed object counts
  // as false.
  app.Step();
  EXPECT_FALSE(second);
  EXPECT_EQ(UtilFunctionShell::Instance(), shell);
  const int before = nPauseCount;
  Device::SetPaused(true);
  EXPECT_EQ(nPauseCount, before);
  Device::SetPaused(false);
  EXPECT_EQ(nPauseCount, before + 1);
}

TEST_F(DiagnosticsTest, ErrorsWaitInAFileUntilTheyAreMailed) {
  const std::string path = LogFilePath("Client_Log_Error");
  LogError("*** Error not kept");
  EXPECT_FALSE(Files::Exists(path));
  // Until here the value was 0 and errors weren't kept in the file.
  retCheckAvailable = 2;
  LogError("*** Error first");
  EXPECT_TRUE(app.Logged("*** Error first"));
  const std::string kept = Files::Read(path).value_or("");
  EXPECT_TRUE(kept.starts_with("[Client_Log_Error] CheckLogError, Cendral_v1.11.001_43_b152L")) << kept;
  EXPECT_TRUE(Contains(kept, "LogError: *** Error first\n logtime="));
  EXPECT_EQ(post.Count(), 0u) << "nobody to write to yet";

  // The server doesn't take it: the file stays, and later errors follow.
  KnowMailServer();
  post.isOpen = false;
  // Longer than the three seconds between mails, so the next error can be mailed at once.
  app.Run(4);
  LogError("*** Error second");
  LogError("*** Error third");  // at most one mail in three seconds
  ASSERT_TRUE(AfterAWhile([] { return post.Count() == 1 && !IsMailing(); }));
  // Time alone brings no second try; it takes another error.
  app.Run(4);
  EXPECT_EQ(post.Count(), 1u);
  EXPECT_TRUE(Contains(Files::Read(path).value_or(""), "first"));

  post.isOpen = true;
  LogError("*** Error fourth");
  // The vanished file is the sign that the mail was accepted. That one mail carries all four
  // errors, including those that were refused before.
  ASSERT_TRUE(AfterAWhile([&] { return !Files::Exists(path); }));
  const Mail& mail = post.mails.back();
  EXPECT_EQ(mail.to, "team@example.com");
  EXPECT_EQ(mail.server, "mail.example.com");
  EXPECT_EQ(mail.password, "secret");
  for (const char* part : {"first", "second", "third", "fourth", "NetworkTime=unknown", "... File End ..."})
    EXPECT_TRUE(Contains(mail.body, part)) << part;
  EXPECT_FALSE(Contains(mail.body, Device::Id())) << "a guest's only key";
  for (const char* error : {"not kept", "second", "third", "fourth"}) app.Logged(error);
}

TEST_F(DiagnosticsTest, AFolderThatCantBeWrittenIsOneLine) {
  retCheckAvailable = 2;
  KnowMailServer();
  // Makes the log's path a folder with something in it, so no file can be opened there.
  Files::MakeFolder(LogFilePath("Client_Log_Error") + "/in the way");
  app.Run(4);
  LogError("*** Error one");
  EXPECT_TRUE(app.Logged("can't write"));
  EXPECT_TRUE(app.Logged("*** Error one"));
  ASSERT_TRUE(AfterAWhile([] { return post.Count() == 1; }));
  EXPECT_TRUE(Contains(post.mails.back().body, "LogError: *** Error one")) << "it is mailed all the same";
}

TEST_F(DiagnosticsTest, WhatEarlierRunsLeftIsMailedOnceTheServerListHasCome) {
  // The order matters, since the first mail is compared with the first log and so on.
  const std::vector<std::string> logs = {"Client_Log_Exception", "Client_Log_Error", "Client_Log"};
  for (const std::string& log : logs) Files::WriteWhole(LogFilePath(log), "left in " + log + ".\n");
  MailLeftOverLogs();
  app.Run(0.1f);
  EXPECT_EQ(post.Count(), 0u) << "nobody to write to yet";
  KnowMailServer();
  MailLeftOverLogs();
  const auto isLeft = [](const std::string& log) { return Files::Exists(LogFilePath(log)); };
  ASSERT_TRUE(AfterAWhile([&] { return std::ranges::none_of(logs, isLeft); }));
  ASSERT_EQ(post.Count(), logs.size());
  for (std::size_t i = 0; i < logs.size(); ++i)
    EXPECT_TRUE(Contains(post.mails[i].body, "left in " + logs[i] + ".")) << logs[i];
}

TEST_F(DiagnosticsTest, LongLogsAreAttached) {
  KnowMailServer();
  const std::string path = app.Home() + "/long.txt";
  // With 2048 lines the log goes into the text of the mail, with carriage returns added; one line
  // more and it is attached unchanged.
  for (const int count : {2048, 2049}) {
    std::string text;
    for (int i = 1; i <= count; ++i) text += Format("line{0}\n", i);
    Files::WriteWhole(path, text);
    post.mails.clear();
    ASSERT_TRUE(CreateMessageWithAttachment("subject", "body", path, true));
    ASSERT_TRUE(AfterAWhile([&] { return !Files::Exists(path); }));
    const Mail& mail = post.mails.back();
    EXPECT_EQ(Contains(mail.body, "\r\nline1\r\n"), count == 2048);
    EXPECT_EQ(mail.attachment.bytes, count == 2048 ? "" : text);
    app.Step();
  }
  logmsg_PW = "damaged";
  EXPECT_FALSE(CreateMessageWithAttachment("subject", "body", path, true));
  EXPECT_TRUE(app.Logged("*** Error DecryptMessage"));
}

TEST_F(DiagnosticsTest, StepsOfTheStart) {
  std::string record;
  Upward().SendLogRecord = [&](const std::string&, const std::string& json) { record = json; };
  sLoadingDeltaTime = "";
  checkRecordStep = 1 | 4;
  RecordLoadingStep({.step = 1, .seconds = 2.34f, .isDownload = true});
  RecordLoadingStep({.step = 2, .seconds = 0.5f});
  // 12,000,000 bytes in 4 seconds make 3,000,000 a second, filled up to nine digits. Quotation
  // marks and the line break have to be escaped, or the record couldn't be parsed.
  RecordLoadingStep({.step = 992, .seconds = 4, .fileName = "a \"b\"", .fileSize = 12000000, .error = "no\nspace"});
  // Holds step, download flag and seconds to one decimal, so 2.34 becomes 2.3. Step 992 is sent as
  // a record but isn't added here.
  EXPECT_EQ(sLoadingDeltaTime, "1|1|2.3~2|0|0.5~");
  Json json;
  ASSERT_TRUE(Json::Parse(record, json)) << record;
  EXPECT_EQ(json["step"].Text(), "00992");
  EXPECT_EQ(json["down_speed"].Text(), "003000000");
  EXPECT_EQ(json["time"].Text(), "0004");
  EXPECT_EQ(json["download_error"].Text(), "no\nspace");
  EXPECT_EQ(json["file_name"].Text(), "a \"b\"");
}

TEST_F(DiagnosticsTest, SizesAsText) {
  EXPECT_EQ(GetMemorySize(0, false), "0 Byte");
  EXPECT_EQ(GetMemorySize(1023, false), "1,023 Byte");
  // 1536 is 1.5 times 1024: shown with three decimals, or as 2 when the second argument is true.
  EXPECT_EQ(GetMemorySize(1536, false), "1.500 KB");
  EXPECT_EQ(GetMemorySize(1536, true), "2 KB");
  EXPECT_EQ(GetMemorySize(1 << 20, false), "1.000 MB");
}

TEST_F(DiagnosticsTest, TheConsole) {
  UtilFunctionShell::Instance();
  app.Type(Key::BackQuote);
  EXPECT_FALSE(DebugConsole::IsDisplayed()) << "only for testers";
  SetUserDebugCode(9);
  // That makes 4347 lines, more than may be kept. The window shows the last 200, so its first row
  // is 4347 - 200 + 1 = 4148.
  for (int i = 1; i <= 4097 + 250; ++i) DebugConsole::HandleLog(Format("line {0}", i), "", LogLevel::Log);
  EXPECT_LE(DebugConsole::listlogs().size(), 4250u);
  app.Type(Key::BackQuote);
  ASSERT_TRUE(DebugConsole::IsDisplayed());
  const Object* rows = app.At("DebugConsole/Lines");
  EXPECT_EQ(rows->ChildCount(), 200);
  EXPECT_EQ(app.TextOf("Lines/Line"), "line 4148");
  LogWarning(
      "*** Warning a yellow one, long enough for more than a single line of the console's window, which it wraps "
      "at the right edge so that testers can read all of it");
  Log::Error("a red one");
  EXPECT_TRUE(app.Logged("a red one"));
  app.Run(0.1f);
  EXPECT_TRUE(Contains(rows->Child(199)->Get<Text>()->GetText(), "a red one"));
  EXPECT_EQ(rows->ChildCount(), 200);
  app.Picture("DebugConsole");

  app.Tap("DebugConsole/LogClear");
  EXPECT_EQ(DebugConsole::listlogs().size(), 0u);
  app.Type(Key::Escape);
  EXPECT_FALSE(DebugConsole::IsDisplayed());

  // A shake toggles once a second.
  Device::SetAcceleration({2, 0, 0});
  // Half a second of shaking gives one toggle; if it went on past a second, the console could
  // close again.
  app.Run(0.5f);
  EXPECT_TRUE(DebugConsole::IsDisplayed());
  Device::SetAcceleration({});
  app.Tap("DebugConsole/ConsoleSwitch");
  EXPECT_FALSE(DebugConsole::IsDisplayed());
  app.Type(Key::BackQuote);
  // The switch does more than Escape: after it the key no longer opens the console.
  EXPECT_FALSE(DebugConsole::IsDisplayed());
}
}  // namespace
