#pragma once

#include <string>

#include "core/Upward.h"
#include "net/wire/NetworkManager.h"
#include "standin/Account.h"
#include "standin/PacketServer.h"
#include "support/Harness.h"

/// The client behind its login, with a server of its own and a stack that opens nothing: it writes down what it is
/// asked for, and popups close at once. For what a table of cases can't say:
///
///   RequestHarness app;
///   app.account.sArenaData->nSeason = 3;
///   app.Login();
///   Net::SendPacket_ArenaMatchUserList();
///   app.Await();
///   EXPECT_EQ(app.Told(), "screen KxGameScreen_Arena_DefenseLobby 0");
class RequestHarness : public Harness {
 public:
  RequestHarness();
  ~RequestHarness();

  /// The session begins with what the server holds.
  void Login();
  /// Until the answer has been handled, however short that takes.
  void Await() { Run(0.2f); }
  /// To the last question.
  void SayYes();
  /// What screens and player have learnt since the last call; see RequestCase.
  std::string Told();

  Account account;
  PacketServer server;
  Ref<NetworkManager> network;
};
