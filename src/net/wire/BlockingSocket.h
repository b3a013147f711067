#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "net/wire/PacketSocket.h"

class Json;

/// The connection to the game server. Requests wait in it for the server's hello; unanswered ones end in a question
/// whether to try again. Main thread only; connecting blocks it. NetworkManager has the only one.
class BlockingSocket final : public PacketSocket {
 public:
  /// Tries again for ten seconds from `connectStartTime` (UTC milliseconds); then the player is asked. At once when the
  /// last connection was lost under a request.
  bool Connect(const std::string& ip, std::int32_t port, std::int64_t connectStartTime, std::int32_t nTryCount);
  /// The request that is asked about when there is no connection for it.
  void SetLastPacket(Ptr<OutPacket> outPacket) { m_sLastPacket = std::move(outPacket); }
  /// Whether one has left, or waits for the hello, and has no answer yet.
  bool IsAwaited() const { return isConnected() && !(m_lAwaited.empty() && m_SendBuffer.empty()); }
  /// False: it could not leave, and the player is asked whether to try again.
  bool SendPacket(const Ptr<OutPacket>& oPacket, PacketProtocol::EINTERCLIENT packetType);
  /// How often the request that was answered last with this kind has left: its first answer may have been lost.
  int TimesSent(std::int32_t packetType) const;
  /// Once in each frame.
  void Update();
  /// Drops all requests that still wait for something: their session is over.
  void ForgetRequests();
  /// A JSON object, sent as a count of bytes and UTF-16. Throws DecodeError for anything else.
  static Json Decode(InPacket& iPacket);  // uncalled

 private:
  void DrawRetryPopup();
  void Ask();
  void Retry();
  void Refuse();
  std::int64_t Patience() const;

  void OnSent(const Ptr<OutPacket>& oPacket) override;
  void OnRead() override;
  void OnWhole(std::int32_t packetType, std::int32_t sessionKey) override;
  void OnPart() override;
  void OnClose() override;
  void BeforeHandler(std::int32_t packetType, bool isMore) override;
  void AfterHandler() override;
  void OnDamaged(std::int32_t packetType) override;
  const char* Name() const override { return "BlockingSocket"; }
  bool IsTraced() const override;

  Ptr<OutPacket> m_sLastPacket;                              // being sent
  std::vector<Ptr<OutPacket>> m_lAwaited;                    // sent and not answered yet, in their order
  std::int64_t m_LastSendPacketTime = 0;                     // UTC milliseconds; later when part of the answer has come
  PacketProtocol::EINTERCLIENT m_lastReceivePacketType{-1};  // awaited, for the log; IC_Init: none
  std::vector<Ptr<OutPacket>> m_lRetry;                      // the player is asked about them
  std::unordered_map<std::int32_t, Ptr<OutPacket>> m_dAnswered;  // the last of each kind, should its answer be damaged
  bool m_isAsked = false;
  int m_nQuestion = 0;  // counts them
};
