#include "core/log/Log.h"
#include "data/resources/ResManagerMessage.h"
#include "net/wire/PacketProtocol.h"
#include "support/LogLines.h"
#include "support/ServerHarness.h"
#include "support/TableFile.h"
#include "ui/stack/Restart.h"

using namespace PacketProtocol;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {
constexpr const char* question = "OpTypedPopup";

/// Answers in the order they reached their handlers.
struct Answered {
  Answered() {
    for (const EINTERCLIENT type : {IC_CheckTestDevice, IC_Resign})
      Net::AddPacketHandler(type, [this, type](InPacket&) { types.push_back(type); });
  }
  ~Answered() {
    for (const EINTERCLIENT type : {IC_CheckTestDevice, IC_Resign}) Net::AddPacketHandler(type, [](InPacket&) {});
  }
  std::vector<std::int32_t> types;
};

bool AskTestDevice() {
  OutPacket oPacket(CI_CheckTestDevice);
  oPacket.EncodeStr("device");
  oPacket.EncodeStr("name");
  return Net::SendPacket(std::move(oPacket), IC_CheckTestDevice);
}
bool AskResign() { return Net::SendPacket(OutPacket(CI_Resign), IC_Resign); }
}  // namespace

TEST(GameConnection, AnswersReachTheirHandlersWhateverTheLineDoes) {
  struct Case {
    const char* name;
    PacketServer::Fault fault;
  };
  for (const Case& c : {Case{"whole", PacketServer::Fault::None}, Case{"bytewise", PacketServer::Fault::Bytewise},
                        Case{"two in one read", PacketServer::Fault::Held}}) {
    SCOPED_TRACE(c.name);
    ServerHarness app;
    const Answered answered;
    app.Pause();
    app.server.Misbehave(c.fault);
    EXPECT_TRUE(AskTestDevice());
    EXPECT_FALSE(AskResign());  // too soon
    app.Pause();
    EXPECT_TRUE(AskResign());
    EXPECT_TRUE(app.RunUntil([&] { return answered.types.size() == 2; }));
    EXPECT_THAT(answered.types, ElementsAre(IC_CheckTestDevice, IC_Resign));
    EXPECT_THAT(app.server.TakeRequests(), ElementsAre(CI_CheckTestDevice, CI_Resign));
    EXPECT_EQ(app.Logged("RemainPacket"), c.fault == PacketServer::Fault::Held);
    app.Run(31);
    EXPECT_EQ(app.Stack().GetPopUpCount(), 0);
  }
}

/// On a slow line a long answer takes longer than the client waits for one that doesn't come at all.
TEST(GameConnection, AnAnswerMayArriveSlowly) {
  ServerHarness app;
  const Answered answered;
  app.server.Misbehave(PacketServer::Fault::Bytewise);
  AskTestDevice();
  for (int bytes = 0; bytes < 100 && answered.types.empty(); ++bytes) app.Step(1);
  EXPECT_THAT(answered.types, ElementsAre(IC_CheckTestDevice));
  EXPECT_FALSE(app.Stack().IsSceneActive(question));
  EXPECT_TRUE(app.Logged("UIWaiter -> TimeOver"));  // its wheel turns no longer than the player may be kept waiting
}

/// Whatever keeps the answer from coming, the player is asked, and the request goes out again when wished.
TEST(GameConnection, AsksThePlayerWhenNoAnswerComes) {
  struct Case {
    const char* name;
    PacketServer::Fault fault;
    bool isRefused;  // nobody listens
    int sent;        // until it is answered
  };
  for (const Case& c :
       {Case{"refused", PacketServer::Fault::None, true, 1}, Case{"silent", PacketServer::Fault::Silent, false, 2},
        Case{"cut off within the answer", PacketServer::Fault::CutOff, false, 2},
        Case{"hung up", PacketServer::Fault::HangUp, false, 2}}) {
    SCOPED_TRACE(c.name);
    ServerHarness app;
    const Answered answered;
    app.server.Misbehave(c.fault);
    if (c.isRefused) app.server.Close();
    EXPECT_EQ(AskTestDevice(), !c.isRefused);
    ASSERT_TRUE(app.RunUntil([&] { return app.Stack().IsSceneActive(question); }, 15));
    app.server.Open();
    app.Rest();
    app.Run(1);             // it takes no back key at once
    app.Type(Key::Escape);  // nor is one ever a "No", for a slip beside the question counts as such
    app.Tap("OpTypedPopup/Message/Yes");
    EXPECT_TRUE(app.RunUntil([&] { return !answered.types.empty(); }));
    EXPECT_TRUE(app.network->m_bRetryPacket);
    app.Run(31);
    EXPECT_THAT(answered.types, ElementsAre(IC_CheckTestDevice));
    EXPECT_EQ(app.server.TakeRequests().size(), static_cast<std::size_t>(c.sent));
    EXPECT_FALSE(app.Stack().IsSceneActive(question));
  }
}

TEST(GameConnection, AFrameThatNobodyKnowsIsNoAnswer) {
  ServerHarness app;
  const Answered answered;
  app.server.Misbehave(PacketServer::Fault::Silent);
  AskTestDevice();
  app.Run(1);
  app.server.Push(OutPacket(static_cast<ECLIENTINTER>(7777)));
  EXPECT_TRUE(app.RunUntil([&] { return app.Stack().IsSceneActive(question); }, 15));
}

/// A field too many or too few is told without any setting, and a server that goes on so doesn't fill the log.
TEST(GameConnection, TheLogTellsOnceWhatIsWrongWithAnAnswer) {
  struct Case {
    ECLIENTINTER type;
    int bytes;
    const char* told;
  };
  ServerHarness app;
  Net::AddPacketHandler(IC_CheckTestDevice, [](InPacket& iPacket) {
    for (int number = 0; number < 2; ++number) iPacket.Decode4();
  });
  AskTestDevice();
  app.Run(1);
  for (const Case& c :
       {Case{static_cast<ECLIENTINTER>(7777), 0, "Unknown packetType[7777]"},
        Case{CI_CheckTestDevice, 10, "2 bytes were not read"}, Case{CI_CheckTestDevice, 6, "is damaged"}}) {
    LogLines log;
    OutPacket packet(c.type);
    for (int byte = 0; byte < c.bytes; ++byte) packet.Encode1(0);
    for (int time = 0; time < 3; ++time) app.server.Push(packet);
    app.Run(1);
    EXPECT_THAT(log.Take(), testing::Contains(testing::HasSubstr(c.told)).Times(1)) << c.told;
    app.Logged("RemainPacket");
  }
  Net::AddPacketHandler(IC_CheckTestDevice, [](InPacket&) {});
}

/// Several under way at once: each is answered in the end, in order, and none twice.
TEST(GameConnection, ForgetsNoRequestForTheSakeOfAnother) {
  struct Case {
    const char* name;
    PacketServer::Fault first, second;
    bool leaves;  // the second
    std::vector<std::int32_t> requests;
  };
  using enum PacketServer::Fault;
  for (const Case& c :
       {Case{"only the first is answered", Bytewise, Silent, true, {CI_CheckTestDevice, CI_Resign, CI_Resign}},
        Case{"the line is cut under the first",
             HangUp,
             None,
             false,
             {CI_CheckTestDevice, CI_CheckTestDevice, CI_Resign}}}) {
    SCOPED_TRACE(c.name);
    ServerHarness app;
    const Answered answered;
    app.server.Misbehave(c.first);
    EXPECT_TRUE(AskTestDevice());
    ASSERT_TRUE(app.RunUntil(
        [&] { return c.leaves ? NetworkManager::CONNECTED() : !NetworkManager::m_clientSocket.isConnected(); }));
    app.Pause();
    app.server.Misbehave(c.second);
    EXPECT_EQ(AskResign(), c.leaves);
    ASSERT_TRUE(app.RunUntil([&] { return app.Stack().IsSceneActive(question); }, 15));
    app.Rest();
    app.Run(1);
    app.Tap("OpTypedPopup/Message/Yes");
    EXPECT_TRUE(app.RunUntil([&] { return answered.types.size() == 2; }));
    app.Run(31);
    EXPECT_THAT(answered.types, ElementsAre(IC_CheckTestDevice, IC_Resign));
    EXPECT_EQ(app.server.TakeRequests(), c.requests);
    app.Logged("RemainPacket");
  }
}

TEST(GameConnection, WhatWaitsItsTurnIsNotDropped) {
  ServerHarness app;
  const Answered answered;
  app.Pause();  // in a program's first moment nothing is too soon
  EXPECT_TRUE(AskTestDevice());
  EXPECT_FALSE(AskResign());
  Net::SendPacketInTurn(OutPacket(CI_Resign));
  EXPECT_TRUE(app.RunUntil([&] { return answered.types.size() == 2; }));
  EXPECT_THAT(answered.types, ElementsAre(IC_CheckTestDevice, IC_Resign));
  app.Logged("RemainPacket");
}

/// Each try to connect stops the game for seconds: only the first may.
TEST(GameConnection, RequestsInTurnWaitBehindTheQuestion) {
  ServerHarness app;
  const Answered answered;
  app.server.Close();
  for (int request = 0; request < 4; ++request) Net::SendPacketInTurn(OutPacket(CI_Resign));
  ASSERT_TRUE(app.RunUntil([&] { return app.Stack().IsSceneActive(question); }, 15));
  UtilFunction::IsDebugLog = true;
  app.Run(6);
  UtilFunction::IsDebugLog = false;
  EXPECT_FALSE(app.Logged("BlockingSocket::Connect"));
  app.server.Open();
  app.Tap("OpTypedPopup/Message/Yes");
  EXPECT_TRUE(app.RunUntil([&] { return answered.types.size() == 4; }));
  app.Logged("RemainPacket");
}

/// What lies above the question may close only with an answer.
TEST(GameConnection, APopupAboveTheQuestionStillReachesTheServer) {
  ServerHarness app;
  const Answered answered;
  app.server.Close();
  EXPECT_FALSE(AskTestDevice());
  ASSERT_TRUE(app.RunUntil([&] { return app.Stack().IsSceneActive(question); }, 3));
  app.Stack().PopUp("KxGamePopup_Pause", {});
  app.Rest();
  ASSERT_EQ(app.Stack().GetTopSceneName(), "KxGamePopup_Pause");
  app.server.Open();
  app.Pause();
  EXPECT_TRUE(AskResign());
  EXPECT_TRUE(app.RunUntil([&] { return !answered.types.empty(); }));
}

/// Its answer tells nothing of the lost one.
TEST(GameConnection, WhatIsAskedAgainBehindAnotherRequestIsDoneOnce) {
  constexpr std::int32_t first = 600001, second = 600002;
  ServerHarness app;
  const auto sell = [&](std::int32_t material) {
    const Ptr<InventoryData> thing = app.account.Entry(material)->Clone();
    thing->Amount = 1;
    OutPacket request(CI_ItemSell);
    thing->EncodeData(request);
    return Net::SendPacket(std::move(request), IC_ItemSell);
  };
  const std::int32_t before = app.account.Amount(first);
  app.server.Misbehave(PacketServer::Fault::HangUp);
  EXPECT_TRUE(sell(first));
  ASSERT_TRUE(app.RunUntil([&] { return app.Stack().IsSceneActive(question); }, 15));
  app.Stack().PopUp("KxGamePopup_Pause", {});
  app.Rest();
  app.Pause();
  EXPECT_TRUE(sell(second));
  app.Pause();
  app.Stack().CheckSceneClose("KxGamePopup_Pause");
  app.Rest();
  app.Tap("OpTypedPopup/Message/Yes");
  app.Pause();
  EXPECT_THAT(app.server.TakeRequests(), ElementsAre(CI_ItemSell, CI_ItemSell, CI_ItemSell));
  EXPECT_EQ(app.account.Amount(first), before - 1);
}

/// Else the request would leave unasked with the next question, however much later.
TEST(GameConnection, AsksAnewWhenTheQuestionWasClosedBeforeItWasThere) {
  ServerHarness app;
  const Answered answered;
  app.server.Close();
  EXPECT_FALSE(AskTestDevice());
  while (app.Stack().GetPopUpCount() == 0) app.Step();
  app.Stack().CloseAllPopUp();
  EXPECT_FALSE(app.Stack().IsSceneActive(question));
  ASSERT_TRUE(app.RunUntil([&] { return app.Stack().IsSceneActive(question); }, 3));
  app.server.Open();
  app.Pause();
  app.Tap("OpTypedPopup/Message/Yes");
  EXPECT_TRUE(app.RunUntil([&] { return !answered.types.empty(); }));
  app.Rest();
  EXPECT_EQ(app.Stack().GetPopUpCount(), 0);
}

/// More than the line takes at once leaves bit by bit, while the game goes on.
TEST(GameConnection, SendsWithoutWaiting) {
  ServerHarness app;
  const Answered answered;
  EXPECT_TRUE(AskTestDevice());
  ASSERT_TRUE(app.RunUntil([&] { return !answered.types.empty(); }));
  constexpr std::size_t count = 60;
  const std::string longText(65535, 'x');
  for (std::size_t i = 0; i < count; ++i) {  // the server reads none of it yet: who waited for that would fail
    const auto request = Make<OutPacket>(CI_CheckTestDevice);
    for (int text = 0; text < 2; ++text) request->EncodeStr(longText);
    ASSERT_TRUE(NetworkManager::m_clientSocket.SendPacket(request, IC_CheckTestDevice));
  }
  EXPECT_TRUE(app.RunUntil([&] { return answered.types.size() == count + 1; }, 15));
  app.Logged("RemainPacket");
}

/// An operator may have the connection end with each answer: not under a request that the answer before has set off.
TEST(GameConnection, EndsWithTheLastAnswer) {
  ServerHarness app;
  const ConfigValues config({{"c_session_sustain", 0}});
  const Answered answered;
  Net::AddPacketHandler(IC_CheckTestDevice, [&](InPacket&) {
    app.server.Dawdle(0.5f);  // it greets late
    EXPECT_TRUE(AskResign());
  });
  app.server.Misbehave(PacketServer::Fault::Held);
  EXPECT_TRUE(AskTestDevice());
  app.Pause();
  EXPECT_TRUE(AskResign());
  EXPECT_TRUE(app.RunUntil([&] { return answered.types.size() == 2; }));
  EXPECT_FALSE(NetworkManager::m_clientSocket.isConnected());
  app.Logged("RemainPacket");
}

/// Nor is a line idle while an answer takes its time.
TEST(GameConnection, IsNotIdleUnderARequest) {
  ServerHarness app;
  const ConfigValues config({{"c_session_sustain", 1}});
  const Answered answered;
  app.server.Misbehave(PacketServer::Fault::Held);
  EXPECT_TRUE(AskTestDevice());
  app.Run(2);
  EXPECT_TRUE(AskResign());
  EXPECT_TRUE(app.RunUntil([&] { return answered.types.size() == 2; }));
  app.Logged("RemainPacket");
}

/// Putting the game away closes the connection, but what the server has said counts.
TEST(GameConnection, AnswersThatHaveComeSurviveAPause) {
  ServerHarness app;
  const Answered answered;
  app.server.Misbehave(PacketServer::Fault::Held);
  EXPECT_TRUE(AskTestDevice());
  app.Pause();
  EXPECT_TRUE(AskResign());
  ASSERT_TRUE(app.RunUntil([&] { return !answered.types.empty(); }));
  EXPECT_EQ(answered.types.size(), 1u);
  app.network->Disconnect();
  app.Run(1);
  EXPECT_THAT(answered.types, ElementsAre(IC_CheckTestDevice, IC_Resign));
  app.Logged("RemainPacket");
}

TEST(GameConnection, ARestartedServerIsFoundAgain) {
  ServerHarness app;
  const Answered answered;
  EXPECT_TRUE(AskTestDevice());
  app.Pause();
  app.Restart();
  EXPECT_TRUE(AskResign());
  app.Pause();
  EXPECT_THAT(answered.types, ElementsAre(IC_CheckTestDevice, IC_Resign));
}

/// A request that waits for the server's greeting leaves with the next connection, once.
TEST(GameConnection, WhatWaitsForTheGreetingIsNotLost) {
  ServerHarness app;
  const Answered answered;
  EXPECT_TRUE(AskTestDevice());
  app.Restart();  // before it has greeted
  EXPECT_TRUE(AskResign());
  app.Pause();
  app.Run(31);
  EXPECT_THAT(answered.types, ElementsAre(IC_CheckTestDevice, IC_Resign));
  EXPECT_THAT(app.server.TakeRequests(), ElementsAre(CI_CheckTestDevice, CI_Resign));
  app.Logged("RemainPacket");  // when both answers come at once
}

TEST(GameConnection, ALostSessionBeginsAnew) {
  for (const bool isRetry : {false, true}) {
    SCOPED_TRACE(isRetry);
    ServerHarness app;
    const Answered answered;
    EXPECT_TRUE(AskTestDevice());
    ASSERT_TRUE(app.RunUntil([&] { return !answered.types.empty(); }));
    app.network->m_bRetryPacket = isRetry;
    OutPacket notice(CI_ReLogin);
    notice.Encode1(0);
    app.server.Push(notice);
    ASSERT_TRUE(app.RunUntil([&] { return app.Stack().IsSceneActive(question); }));
    EXPECT_EQ(app.TextOf("OpTypedPopup/Message/Message"), ResManagerMessage::GetMsg(isRetry ? 20924 : 20417));
    app.Rest();
    app.Run(1);
    EXPECT_FALSE(UtilFunction::IsRestarting());
    app.Tap("OpTypedPopup/Message/Ok");
    EXPECT_TRUE(app.RunUntil([] { return UtilFunction::IsRestarting(); }));
    EXPECT_FALSE(NetworkManager::CONNECTED());
  }
}
