/*
 * Runs one TCP connection without blocking on reads or writes. After Connect, the server's hello
 * brings the two keys, and only then do the requests waiting in m_SendBuffer leave. Receive pushes
 * out unsent chunks, reads what has come and queues each whole frame; HandlePacket later gives one
 * queued packet per call to its registered handler. The socket, keys, buffers and queues are
 * guarded by lock_, which must allow the same thread to take it again, because locked methods call
 * each other. Handlers run without it.
 */
#include "net/wire/PacketSocket.h"

#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <cstring>
#include <future>
#include <iterator>
#include <memory>
#include <thread>
#include <utility>

#include "core/log/Log.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "net/wire/EncDec.h"
#include "net/wire/Frame.h"
#include "net/wire/Packet.h"
#include "net/wire/PacketProtocol.h"

namespace {
constexpr std::size_t readSize = 65536;
// Fills the place of the packet type in Complain when no single packet can be named.
constexpr std::int32_t noType = -1;      // the frames themselves are damaged
constexpr int deafMilliseconds = 20000;  // a line that has confirmed nothing for so long is dead

std::string FaultText(int fault) { return Format("[{0}] {1}", fault, std::strerror(fault)); }

/// A closed socket stands for none.
class NewSocket {
 public:
  // Non-blocking, so that connect returns at once with EINPROGRESS and the waiting can be done in
  // steps by Await.
  explicit NewSocket(int family) : socket_(::socket(family, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0)) {}
  ~NewSocket() {
    if (socket_ >= 0) close(socket_);
  }
  NewSocket(const NewSocket&) = delete;
  NewSocket& operator=(const NewSocket&) = delete;
  operator int() const { return socket_; }
  // Hands the descriptor over; the destructor then finds -1 and leaves it open.
  int Release() { return std::exchange(socket_, -1); }

 private:
  int socket_;
};

struct Addresses {
  int fault = 0;
  std::unique_ptr<addrinfo, void (*)(addrinfo*)> list{nullptr, freeaddrinfo};
};
// With AI_NUMERICHOST only a literal address is accepted and no name server is asked; with 0 a
// name is searched for, which may block.
Addresses LookUp(const std::string& ip, std::int32_t port, int flags) {
  addrinfo wanted{};
  wanted.ai_socktype = SOCK_STREAM;
  wanted.ai_flags = flags;
  addrinfo* found = nullptr;
  Addresses addresses;
  addresses.fault = getaddrinfo(ip.c_str(), Format("{0}", port).c_str(), &wanted, &found);
  if (!addresses.fault) addresses.list.reset(found);
  return addresses;
}
/// Without a network a name takes its time, and nothing can stop the search: a thread of its own ends it some day.
std::future<Addresses> LookUpName(const std::string& ip, std::int32_t port) {
  // Captures copies, because the thread may outlive the caller and its strings. The future of a
  // packaged_task doesn't wait in its destructor, as that of std::async would, so a caller that
  // gives up can leave at once.
  std::packaged_task<Addresses()> search([=] { return LookUp(ip, port, 0); });
  std::future<Addresses> addresses = search.get_future();
  std::thread(std::move(search)).detach();
  return addresses;
}
}  // namespace

PacketSocket::PacketSocket() : m_RecvBuffer(PreDefine::RECVDATA_MAXSIZE), m_buffer(readSize) {}
PacketSocket::~PacketSocket() {
  if (conn >= 0) close(conn);
}

bool PacketSocket::isConnected() const {
  const std::lock_guard guard(lock_);
  return conn >= 0;
}
bool PacketSocket::IsReady() const {
  const std::lock_guard guard(lock_);
  return m_RecvedSeqInfo;
}

// The bracket opened here is closed by the caller's text: "Send] error" becomes "[name::Send]
// error".
void PacketSocket::LogReport(const std::string& text) const {
  if (IsTraced()) UtilFunction::Log(Format("[{0}::{1}", Name(), text));
}

void PacketSocket::Complain(Fault fault, std::int32_t packetType, const std::string& text) {
  // A pair of fault and packet type is told once; further ones stay silent until Disconnect
  // empties the set. Closing the socket alone doesn't.
  if (m_toldFaults.emplace(fault, packetType).second) Log::Warning(Format("*** Warning [{0}::{1}", Name(), text));
}

/// In steps, so that it can be given up.
bool PacketSocket::Await(std::int32_t milliseconds, const std::function<bool(std::int32_t step)>& isThere) const {
  // A limit of 250 is waited for as 100, 100 and 50; zero or less means no limit. isThere has to
  // do the waiting itself, or this loop would spin. Being given up and running out of time both
  // return false.
  constexpr std::int32_t step = 100;
  const bool isLimited = milliseconds > 0;
  while (!isGivenUp_ && (!isLimited || milliseconds > 0)) {
    if (isThere(isLimited ? std::min(milliseconds, step) : step)) return true;
    milliseconds -= isLimited ? step : 0;
  }
  return false;
}

PacketSocket::Attempt PacketSocket::Connect(const std::string& ip, std::int32_t port, std::int32_t milliseconds,
                                            std::string& error) {
  // Literal addresses are settled here, without a thread. A name then gets the full limit for its
  // search and the connecting gets it once more, so the whole may take twice `milliseconds`.
  Addresses addresses = LookUp(ip, port, AI_NUMERICHOST);
  if (addresses.fault) {
    std::future<Addresses> found = LookUpName(ip, port);
    const auto isFound = [&](std::int32_t step) {
      return found.wait_for(std::chrono::milliseconds(step)) == std::future_status::ready;
    };
    if (!Await(milliseconds, isFound)) return Attempt::TimedOut;
    addresses = found.get();
  }
  if (addresses.fault) {
    error = Format("[{0}] {1}", addresses.fault, gai_strerror(addresses.fault));
    return Attempt::Failed;
  }
  const addrinfo* last = addresses.list.get();
  while (last->ai_next) last = last->ai_next;
  if (UtilFunction::IsDebugTime)
    UtilFunction::Log(Format(" ---> DebugLoadTime, name=NetworkManager, Connect(), AddressFamily={0}",
                             last->ai_family == AF_INET6 ? "InterNetworkV6" : "InterNetwork"));

  NewSocket socket(last->ai_family);
  int fault = socket < 0 ? errno : 0;
  if (!fault && connect(socket, last->ai_addr, last->ai_addrlen) != 0) fault = errno;
  if (fault == EINPROGRESS) {
    const auto isWritable = [&](std::int32_t step) {
      pollfd writable{socket, POLLOUT, 0};
      return poll(&writable, 1, step) > 0;
    };
    if (!Await(milliseconds, isWritable)) return Attempt::TimedOut;
    socklen_t size = sizeof fault;
    // poll also reports a socket whose connecting has failed. The real result is fetched here and
    // replaces EINPROGRESS, with 0 for success.
    getsockopt(socket, SOL_SOCKET, SO_ERROR, &fault, &size);
  }
  if (fault) {
    error = FaultText(fault);
    return Attempt::Failed;
  }
  const int yes = 1;
  // Small requests leave at once instead of being held back to be joined with later ones.
  setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
  setsockopt(socket, IPPROTO_TCP, TCP_USER_TIMEOUT, &deafMilliseconds, sizeof deafMilliseconds);

  const std::lock_guard guard(lock_);
  // The former connection lasts until the new one stands. It must be closed before conn is
  // overwritten, or its descriptor would leak and its keys and unread bytes would be applied to
  // the new stream.
  DestorySocket();
  conn = socket.Release();
  return Attempt::Connected;
}

bool PacketSocket::DestorySocket() {
  const std::lock_guard guard(lock_);
  // A second call ends here, so OnClose runs once per connection.
  if (conn < 0) return true;
  // Either fails when the server has gone already; the socket is of no more use all the same.
  const int socket = std::exchange(conn, -1);
  if (shutdown(socket, SHUT_RDWR) != 0) LogReport("DestorySocket] error = " + FaultText(errno));
  if (close(socket) != 0) LogReport("DestorySocket] error = " + FaultText(errno));
  // Encrypted chunks are worthless on another connection, which brings new keys. m_SendBuffer and
  // m_lRecvPacket are kept: requests not yet packed can still go out later, and whole packets can
  // still be handled.
  m_lSendBuff.clear();
  nSent_ = 0;
  m_RecvBuffer.Clear();
  m_RecvedSeqInfo = false;
  m_uSeqSend = m_uSeqRecv = 0;
  OnClose();
  return true;
}

bool PacketSocket::Disconnect() {
  const std::lock_guard guard(lock_);
  // Beyond closing, this drops the packets that no handler has seen yet.
  m_lRecvPacket.clear();
  m_toldFaults.clear();
  return DestorySocket();
}

void PacketSocket::AddPacketHandler(PacketProtocol::EINTERCLIENT packetType, OnPacket handler) {
  LogReport(Format("AddPacketHandler] handler[{0}] packetType[{1}]", PacketProtocol::NameOf(packetType), packetType));
  // The map is used without the lock here and in HandlePacket, so registering and handling belong
  // on the same thread.
  m_packetHandlers[packetType] = std::move(handler);
}

// --- Sending

bool PacketSocket::Write(const Ptr<OutPacket>& oPacket) {
  const std::lock_guard guard(lock_);
  if (conn < 0) return false;
  std::vector<std::vector<std::uint8_t>> chunks;
  oPacket->Pack(chunks, PacketProtocol::PACKET_VER, m_uSeqSend);
  // The key moves on once per packed request, in step with the order of the chunks. True means
  // handed to the line or queued behind it, not that the server has it.
  EncDec::CrtRand(m_uSeqSend);
  std::ranges::move(chunks, std::back_inserter(m_lSendBuff));
  if (!_SendPacket()) return false;
  OnSent(oPacket);
  return true;
}

/// As much as the line takes now. False: the connection is gone.
bool PacketSocket::_SendPacket() {
  while (!m_lSendBuff.empty()) {
    const std::vector<std::uint8_t>& chunk = m_lSendBuff.front();
    // Without MSG_NOSIGNAL, writing to a connection closed by the peer would raise SIGPIPE, which
    // ends the process by default.
    const ssize_t sent = send(conn, chunk.data() + nSent_, chunk.size() - nSent_, MSG_NOSIGNAL | MSG_DONTWAIT);
    if (sent < 0 && errno == EINTR) continue;
    // The system's buffer is full; the next Receive or Write carries on from nSent_.
    if (sent < 0 && errno == EAGAIN) return true;
    if (sent < 0) {
      LogReport("Send] error = " + FaultText(errno));
      return false;
    }
    nSent_ += static_cast<std::size_t>(sent);
    // If 1000 of 1460 bytes were taken, the next round offers the remaining 460.
    if (nSent_ < chunk.size()) continue;
    m_lSendBuff.pop_front();
    nSent_ = 0;
  }
  return true;
}

/// What can't leave goes on waiting, unless closing drops it.
void PacketSocket::SendPacketsInBuffer() {
  const std::lock_guard guard(lock_);
  while (!m_SendBuffer.empty()) {
    const Ptr<OutPacket> oPacket = m_SendBuffer.front();
    const bool isSent = Write(oPacket);
    LogReport(Format("SendPacketsInBuffer] packetType={0}, sent={1}", oPacket->packetType, isSent));
    if (!isSent) {
      DestorySocket();
      return;
    }
    // Removed only after Write succeeded, so a request that failed is the first to go after the
    // next hello.
    m_SendBuffer.erase(m_SendBuffer.begin());
  }
}

// --- Receiving

void PacketSocket::Receive() {
  std::unique_lock guard(lock_);
  if (conn < 0) return;
  _SendPacket();  // when it fails, there may still be something to read before the end
  const ssize_t count = recv(conn, m_buffer.data(), m_buffer.size(), MSG_DONTWAIT);
  // Nothing has come yet, which is no end of the connection; OnRead is skipped as well.
  if (count < 0 && (errno == EAGAIN || errno == EINTR)) return;
  if (count > 0) {
    OnReceive(m_buffer.data(), static_cast<std::int32_t>(count));
  } else {
    if (count == 0)
      LogReport("Update] received 0 byte. Soccek Closed by peer");
    else
      LogReport(Format("Update] Poll error = {0}", FaultText(errno)));
    DestorySocket();
  }
  // Released before OnRead, which also runs when the connection has just been closed.
  guard.unlock();
  OnRead();
}

void PacketSocket::OnReceive(const std::uint8_t* bytes, std::int32_t nBytes) {
  if (!m_RecvBuffer.Add(bytes, nBytes)) {
    Complain(Fault::Damaged, noType, "OnReceive] more than the buffer holds");
    DestorySocket();
    return;
  }
  if (m_RecvedSeqInfo) {
    ProcessPacket();
    return;
  }
  std::uint32_t hello[3];  // the first number means nothing
  // The hello is 12 bytes and not encrypted; until all have come, the connection isn't ready.
  if (!m_RecvBuffer.ReadBytes(reinterpret_cast<std::uint8_t*>(hello), sizeof hello)) return;
  m_uSeqSend = hello[1];
  m_uSeqRecv = hello[2];
  m_RecvedSeqInfo = true;
  // Called before the waiting requests are sent, so whatever it puts into m_SendBuffer leaves with
  // them.
  if (RecvedSeqInfoHandler) RecvedSeqInfoHandler();
  SendPacketsInBuffer();
}

void PacketSocket::ProcessPacket() {
  try {
    while (std::optional<InPacket> frame = TakeFrame(m_RecvBuffer, m_uSeqRecv)) {
      frame->Decode4();  // USN and CSN
      frame->Decode4();
      const std::int32_t sessionKey = frame->Decode4();
      // Counts what follows the header: the two bytes of the id and the fields.
      LogReport(Format("OnReceive] nDataBlockSize: {0}", frame->BytesAvalable()));
      const std::int32_t packetType = frame->Decode2();
      OnWhole(packetType, sessionKey);
      m_lRecvPacket.push_back({packetType, std::move(*frame)});
    }
    // What remains is the beginning of a frame whose rest is still to come.
    if (m_RecvBuffer.BytesAvalable() > 0) OnPart();
  } catch (const DecodeError& fault) {
    Complain(Fault::Damaged, noType, Format("ProcessPacket] {0}", fault.what()));
    // After a damaged frame the start of the next can't be found, so the connection ends. Frames
    // queued before it stay for HandlePacket.
    DestorySocket();
  }
}

void PacketSocket::HandlePacket() {
  std::unique_lock guard(lock_);
  if (m_lRecvPacket.empty()) return;
  auto [packetType, iPacket] = std::move(m_lRecvPacket.front());
  m_lRecvPacket.pop_front();
  // Read while the lock is still held, since Receive may add packets once it is released.
  const bool isMore = !m_lRecvPacket.empty();
  guard.unlock();
  BeforeHandler(packetType, isMore);
  if (const auto found = m_packetHandlers.find(packetType); found != m_packetHandlers.end()) {
    const OnPacket handler = found->second;  // it may register another
    try {
      handler(iPacket);
    } catch (const DecodeError& fault) {
      Complain(Fault::Damaged, packetType,
               Format("HandlePacket] packetType[{0}] is damaged: {1}", packetType, fault.what()));
      // A body that ends too early costs the connection, and OnDamaged takes the place of
      // AfterHandler. Unread bytes or an unknown type are only complained about, and AfterHandler
      // still runs.
      DestorySocket();
      return OnDamaged(packetType);
    }
    if (const std::int32_t left = iPacket.BytesAvalable())
      Complain(Fault::Strange, packetType,
               Format("HandlePacket] packetType[{0}], {1} bytes were not read", packetType, left));
  } else {
    Complain(Fault::Strange, packetType,
             Format("HandlePacket] Unknown packetType[{0}], PacketProtocol [{1}]", packetType,
                    PacketProtocol::NameOf(static_cast<PacketProtocol::EINTERCLIENT>(packetType))));
  }
  AfterHandler();
}
