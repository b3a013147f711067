#pragma once

#include <gmock/gmock.h>

#include <cstdint>
#include <string>
#include <vector>

#include "core/settings/AccountKeys.h"
#include "data/table/TableBase.h"
#include "engine/base/Clock.h"
#include "engine/objects/App.h"
#include "engine/objects/Object.h"
#include "net/session/UserData.h"
#include "net/wire/BlockingSocket.h"
#include "net/wire/NetworkManager.h"
#include "standin/Account.h"
#include "standin/PacketServer.h"
#include "support/ScreenHarness.h"

/// A record of the server's account goes to the session the way it always does: as bytes.
template <class Theirs, class Mine>
void CopyAsSent(const Theirs& theirs, const Mine& mine) {
  OutPacket written(PacketProtocol::ECLIENTINTER{});  // any number will do
  theirs->EncodeData(written);
  InPacket read({written.Written().begin(), written.Written().end()});
  read.Decode2();
  mine->DecodeData(read);
}

/// The client with a screen stack, connected to a game server of its own.
class ServerHarness : public ScreenHarness {
 public:
  explicit ServerHarness(bool isNewAccount = false, int width = 1138, int height = 640)
      : ScreenHarness(width, height), account(isNewAccount), server(account) {
    TableBase::ForgetAll();  // another test may have read them from its bundles
    NetworkModule::UserData::ClearUserKey();
    AccountKeys::SessionKey = 0;
    Clock::SetUtc(1'700'000'000);
    AccountKeys::nDiffGameServerTime = Account::Now() - 1'700'000'000;  // as a login tells it
    account.Begin();
    network = Object::Create("NetworkManager")->Add<NetworkManager>();
    network->SetAddressInfo("127.0.0.1", server.Port());
  }
  ~ServerHarness() { EXPECT_THAT(server.TakeComplaints(), testing::IsEmpty()); }

  /// Later than the pause that the client keeps between two requests.
  void Pause() { Run(1.1f); }
  /// Runs until the condition holds, a minute of real time at most: for what other threads or the network do.
  bool Await(const std::function<bool()>& holds) {
    for (const double begin = Clock::Stopwatch(); !holds() && Clock::Stopwatch() < begin + 60;) {
      Clock::Sleep(0.001f);
      Step(0.001f);
    }
    return holds();
  }
  /// The server ends all connections and is there again at once. Returns when the client has noticed.
  void Restart() {
    server.Close();
    server.Open();
    EXPECT_TRUE(Await([] { return !NetworkManager::m_clientSocket.isConnected(); }));
  }

  Account account;
  PacketServer server;
  Ref<NetworkManager> network;

 private:
  /// Frames take no time here, but what is sent may take some on a busy machine: the server waits for requests.
  struct Patience {
    explicit Patience(const PacketServer& server) { of = &server; }
    ~Patience() { of = nullptr; }
    static inline const PacketServer* of = nullptr;
    static inline const AtPhase wait{Phase::Input, 99, [] {
                                       if (of && NetworkManager::m_clientSocket.IsAwaited()) of->Wait(1);
                                     }};
  } patience_{server};
};
