#pragma once

#include <gmock/gmock.h>

#include <cstdint>
#include <string>
#include <vector>

#include "core/AccountKeys.h"
#include "data/TableBase.h"
#include "engine/Clock.h"
#include "engine/Object.h"
#include "net/BlockingSocket.h"
#include "net/NetworkManager.h"
#include "net/UserData.h"
#include "standin/Account.h"
#include "standin/PacketServer.h"
#include "support/ScreenHarness.h"

/// The client with a screen stack, connected to a game server of its own.
class ServerHarness : public ScreenHarness {
 public:
  explicit ServerHarness(bool isNewAccount = false) : account(isNewAccount), server(account) {
    TableBase::ForgetAll();  // another test may have read them from its bundles
    NetworkModule::UserData::ClearUserKey();
    Clock::SetUtc(1'700'000'000);
    account.Begin();
    network = Object::Create("NetworkManager")->Add<NetworkManager>();
    network->SetAddressInfo("127.0.0.1", server.Port());
  }
  ~ServerHarness() { EXPECT_THAT(server.TakeComplaints(), testing::IsEmpty()); }

  /// Later than the pause that the client keeps between two requests.
  void Pause() { Run(1.1f); }

  Account account;
  PacketServer server;
  Ref<NetworkManager> network;
};
