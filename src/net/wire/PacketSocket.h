#pragma once

#include <atomic>
#include <cstdint>
#include <deque>
#include <functional>
#include <mutex>
#include <set>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "net/wire/InPacket.h"
#include "net/wire/OutPacket.h"
#include "net/wire/RecvBuffer.h"

/// Gets an answer positioned behind its number.
using OnPacket = std::function<void(InPacket&)>;

/// What the connections to the game server and to the chat server have in common: the server's hello with the keys, the
/// frames of both directions, one answer handed to its handler per frame of the application.
///
/// The main thread's. Another one may look and connect: what it touches stands under one lock, under which nothing
/// waits for the network.
class PacketSocket {
 public:
  PacketSocket(const PacketSocket&) = delete;
  PacketSocket& operator=(const PacketSocket&) = delete;

  bool isConnected() const;
  /// The hello has come: requests can leave.
  bool IsReady() const;
  /// Closes. What has come whole still reaches its handlers.
  bool DestorySocket();
  /// Closes and drops also that.
  bool Disconnect();
  /// The last registration of a number counts.
  void AddPacketHandler(PacketProtocol::EINTERCLIENT packetType, OnPacket handler);

  /// Ends a Connect that another thread waits in, and each to come, as if it had timed out.
  void GiveUpConnecting(bool isGivenUp) { isGivenUp_ = isGivenUp; }

  std::function<void()> RecvedSeqInfoHandler;  // the hello has come

 protected:
  enum class Attempt { Connected, TimedOut, Failed };
  PacketSocket();
  virtual ~PacketSocket();

  /// One try, blocking for at most that long; below 1: as long as it takes. `error` says why it failed.
  Attempt Connect(const std::string& ip, std::int32_t port, std::int32_t milliseconds, std::string& error);
  /// Packs and writes. False: the connection is gone.
  bool Write(const Ptr<OutPacket>& oPacket);
  void SendPacketsInBuffer();
  /// Reads what has come and writes what the line didn't take before, without waiting for either.
  void Receive();
  /// Hands one answer to its handler.
  void HandlePacket();

  virtual void OnSent(const Ptr<OutPacket>& /*oPacket*/) {}
  virtual void OnRead() {}  // something came, or the connection ended
  virtual void OnWhole(std::int32_t /*packetType*/, std::int32_t /*sessionKey*/) {}  // a frame has come; for each
  virtual void OnPart() {}     // there is a frame of which more must come
  virtual void OnClose() = 0;  // in any thread, with the lock held
  virtual void BeforeHandler(std::int32_t /*packetType*/, bool /*isMore*/) {}
  virtual void AfterHandler() {}
  virtual void OnDamaged(std::int32_t /*packetType*/) {}  // its handler could not read it; the connection is closed
  bool HasHandler(std::int32_t packetType) const { return m_packetHandlers.contains(packetType); }
  virtual const char* Name() const = 0;  // for the log
  virtual bool IsTraced() const = 0;
  void LogReport(const std::string& text) const;

  mutable std::recursive_mutex lock_;
  std::vector<Ptr<OutPacket>> m_SendBuffer;  // wait for the hello

 private:
  bool Await(std::int32_t milliseconds, const std::function<bool(std::int32_t step)>& isThere) const;
  bool _SendPacket();
  void OnReceive(const std::uint8_t* bytes, std::int32_t nBytes);
  void ProcessPacket();
  enum class Fault { Strange, Damaged };  // only the second ends the connection
  /// Whatever the log's settings, but once for each kind of answer: a server must not fill it.
  void Complain(Fault fault, std::int32_t packetType, const std::string& text);

  std::atomic<bool> isGivenUp_ = false;
  int conn = -1;
  bool m_RecvedSeqInfo = false;
  std::uint32_t m_uSeqSend = 0, m_uSeqRecv = 0;
  std::deque<std::vector<std::uint8_t>> m_lSendBuff;  // packed, and not yet taken by the line
  std::size_t nSent_ = 0;                             // of the first
  RecvBuffer m_RecvBuffer;
  std::vector<std::uint8_t> m_buffer;
  struct Answer {
    std::int32_t packetType;
    InPacket iPacket;  // positioned behind it
  };
  std::deque<Answer> m_lRecvPacket;
  std::unordered_map<std::int32_t, OnPacket> m_packetHandlers;
  std::set<std::pair<Fault, std::int32_t>> m_toldFaults;
};
