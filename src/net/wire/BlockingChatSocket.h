#pragma once

#include <atomic>
#include <cstdint>
#include <string>

#include "net/wire/PacketSocket.h"

/// The connection to the chat server. Its requests always wait in a queue, for which the chat's thread connects;
/// nothing of it is ever shown to the player, and what waits when it closes is lost. NetworkChatManager has the only
/// one.
class BlockingChatSocket final : public PacketSocket {
 public:
  // --- The main thread's
  void AddPacket(const Ptr<OutPacket>& oPacket);
  void SetAddress(const std::string& ip, std::int32_t port);
  /// Sends what waits, once the server has greeted.
  void Flush();
  /// Once in each frame.
  void Update();

  // --- Any thread's
  bool Connect();
  bool isSendPacketBuffEmpty() const;
  bool CheckBuffProtocalLogin() const;  // a login is the first that waits

 private:
  void OnClose() override { m_SendBuffer.clear(); }
  const char* Name() const override { return "BlockingChatSocket"; }
  bool IsTraced() const override;

  std::string m_ip;
  std::int32_t m_port = 0;
  std::atomic<std::int32_t> m_nConnectWait = -1;  // milliseconds; -1: no tables yet
};
