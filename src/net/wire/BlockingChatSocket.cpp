/*
 * Queues chat requests on the main thread while another thread may open the connection for them.
 * The queue and the address are shared under lock_, the wait time as an atomic. Update then moves
 * packets in both directions, once per frame.
 */
#include "net/wire/BlockingChatSocket.h"

#include "core/log/Log.h"
#include "data/general/DataMain_Config.h"
#include "engine/base/Format.h"
#include "net/wire/PacketProtocol.h"

namespace {
std::int32_t ConnectWait() { return DataMain_Config::GetConfigInt("c_chat_socket_connect_wait_time"); }
}  // namespace

bool BlockingChatSocket::IsTraced() const { return UtilFunction::IsDebugTime; }

void BlockingChatSocket::AddPacket(const Ptr<OutPacket>& oPacket) {
  m_nConnectWait = ConnectWait();
  const std::lock_guard guard(lock_);
  m_SendBuffer.push_back(oPacket);
}

void BlockingChatSocket::SetAddress(const std::string& ip, std::int32_t port) {
  m_nConnectWait = ConnectWait();
  const std::lock_guard guard(lock_);
  m_ip = ip;
  m_port = port;
}

// Flush comes last, so a request queued while handling packets can leave in the same frame.
void BlockingChatSocket::Update() {
  Receive();
  HandlePacket();
  Flush();
}

bool BlockingChatSocket::Connect() {
  // Still -1 until AddPacket or SetAddress has first read the setting.
  if (m_nConnectWait < 0) return false;
  std::unique_lock guard(lock_);
  const std::string ip = m_ip;
  const std::int32_t port = m_port;
  // Connecting may take the whole wait time; holding the lock meanwhile would stall AddPacket.
  guard.unlock();
  std::string error;
  const Attempt attempt = PacketSocket::Connect(ip, port, m_nConnectWait, error);
  // A timeout also returns false, but unlogged.
  if (attempt == Attempt::Failed)
    UtilFunction::LogWarning(Format("*** [BlockingChatSocket::Connect], ip={0}, port={1}, error {2}", ip, port, error));
  return attempt == Attempt::Connected;
}

bool BlockingChatSocket::isSendPacketBuffEmpty() const {
  const std::lock_guard guard(lock_);
  return m_SendBuffer.empty();
}

bool BlockingChatSocket::CheckBuffProtocalLogin() const {
  const std::lock_guard guard(lock_);
  return !m_SendBuffer.empty() && m_SendBuffer.front()->packetType == PacketProtocol::CI_ChatLogin;
}

void BlockingChatSocket::Flush() {
  if (IsReady()) SendPacketsInBuffer();
}
