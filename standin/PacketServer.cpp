/*
 * Plays the game server and the chat server on a loopback port without a thread of its own: the
 * Input phase calls Step, which accepts, reads and writes on sockets that don't block. Read hands
 * each whole frame to Handle, which runs the registered function on the account, saves, and queues
 * the answer and the pushes for Write. Each reply has a session key that the client sends back
 * with its next request. By it FindLost knows which replies arrived, and a request repeated on a
 * new connection gets its kept reply instead of being carried out twice.
 */
#include "standin/PacketServer.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <iterator>
#include <stdexcept>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/objects/App.h"
#include "net/records/Account.h"
#include "net/wire/EncDec.h"
#include "net/wire/Frame.h"
#include "net/wire/Packet.h"
#include "standin/Answers.h"
#include "standin/Habits.h"
#include "standin/world/Days.h"
#include "standin/world/Luck.h"
#include "standin/world/Offers.h"
#include "standin/world/QuestLedger.h"

namespace {
std::vector<PacketServer*>& Running() {
  static std::vector<PacketServer*> servers;
  return servers;
}
const AtPhase step(Phase::Input, 100, [] {
  // Goes over a copy, as a server created during a step would make the vector grow under the loop.
  for (PacketServer* server : std::vector(Running())) server->Step();
});

constexpr std::int32_t cannot = 29001;  // the message for what went wrong here

OutPacket Changed(const OutPacket& packet, const decltype(PacketServer::tamper)& change) {
  OutPacket changed(packet.packetType);
  // A fresh packet's Offset is the length of its head, so change sees only the fields behind it
  // and may also alter their number.
  std::vector<std::uint8_t> fields(packet.Written().begin() + changed.Offset(), packet.Written().end());
  change(packet.packetType, fields);
  if (!fields.empty()) changed.EncodeBuffer(fields.data(), static_cast<std::uint32_t>(fields.size()));
  return changed;
}

/// A socket with this port, or with a free one for 0. One that doesn't listen refuses connections.
int SocketAt(int& port, bool listens) {
  const int bound = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
  const int yes = 1;
  // kept_ and socket_ bind the same port, which Linux allows with this option on both as long as
  // neither listens yet.
  setsockopt(bound, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  address.sin_port = htons(static_cast<std::uint16_t>(port));
  socklen_t size = sizeof address;
  if (bind(bound, reinterpret_cast<sockaddr*>(&address), size) != 0 || (listens && listen(bound, 8) != 0) ||
      getsockname(bound, reinterpret_cast<sockaddr*>(&address), &size) != 0) {
    // Taken before close, which may change errno.
    const std::string why = std::strerror(errno);
    close(bound);
    throw std::runtime_error(Format("the server can't have port {0}: {1}", port, why));
  }
  port = ntohs(address.sin_port);
  return bound;
}
}  // namespace

struct PacketServer::Peer {
  Peer(int socket, int line) : socket(socket), line(line) {}
  ~Peer() { close(socket); }
  Peer(const Peer&) = delete;
  Peer& operator=(const Peer&) = delete;

  int socket, line;
  std::int32_t sessionKey = 0;  // the last that the client has
  std::uint32_t receiveKey = 0, sendKey = 0;
  RecvBuffer received{PreDefine::RECVDATA_MAXSIZE};
  std::string waiting;       // to be written
  std::size_t heldBack = 0;  // bytes at its end that leave with the next answer
  bool isBytewise = false;
  bool endsWhenWritten = false, isLost = false;
};

// kept_ holds the port without listening for as long as the server lives. SocketAt writes the
// number it got into port_, so Open finds the same port after each Close, and clients are refused
// in between.
PacketServer::PacketServer(Account& account, int port) : account_(account), port_(port), kept_(SocketAt(port_, false)) {
  Open();
  Running().push_back(this);
}
PacketServer::~PacketServer() {
  std::erase(Running(), this);
  Close();
  close(kept_);
}

void PacketServer::Open() {
  if (socket_ < 0) socket_ = SocketAt(port_, true);
}

void PacketServer::Close() {
  // Each Peer closes its own socket. The replies stay, so a client that comes back after Open can
  // still get a lost one.
  peers_.clear();
  if (socket_ >= 0) close(std::exchange(socket_, -1));
}

void PacketServer::Wait(int milliseconds) const {
  std::vector<pollfd> wanted = {{socket_, POLLIN, 0}};
  // POLLOUT is asked for only if something may leave: an idle socket is mostly writable and would
  // end the wait at once.
  for (const Peer& peer : peers_)
    wanted.push_back(
        {peer.socket, static_cast<short>(peer.waiting.size() > peer.heldBack ? POLLIN | POLLOUT : POLLIN), 0});
  poll(wanted.data(), wanted.size(), milliseconds);
}

void PacketServer::Dawdle(float seconds) { dawdlesUntil_ = Clock::RealTime() + seconds; }

void PacketServer::Step() {
  // While it dawdles, connections and bytes wait in the kernel and are taken up afterwards.
  if (socket_ < 0 || Clock::RealTime() < dawdlesUntil_) return;
  for (int peer; (peer = accept4(socket_, nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK)) >= 0;) Greet(peer);
  for (Peer& peer : peers_) {
    Read(peer);
    Write(peer);
  }
  // Lost peers are only marked until here, because the loop and the functions it calls still hold
  // references to them.
  std::erase_if(peers_, [](const Peer& peer) { return peer.isLost; });
}

void PacketServer::Greet(int socket) {
  const int yes = 1;
  setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
  Peer& peer = peers_.emplace_back(socket, ++lines_);
  peer.receiveKey = static_cast<std::uint32_t>(World::Luck().Range(1, 0x7FFFFFFF));
  peer.sendKey = static_cast<std::uint32_t>(World::Luck().Range(1, 0x7FFFFFFF));
  for (const std::uint32_t number : {0u, peer.receiveKey, peer.sendKey})
    peer.waiting.append(reinterpret_cast<const char*>(&number), sizeof number);
}

void PacketServer::Read(Peer& peer) {
  std::uint8_t part[65536];
  while (!peer.isLost) {
    const ssize_t count = recv(peer.socket, part, sizeof part, 0);
    if (count < 0 && (errno == EAGAIN || errno == EINTR)) return;
    if (count <= 0 || !peer.received.Add(part, static_cast<std::int32_t>(count))) {
      peer.isLost = true;
      return;
    }
    try {
      while (std::optional<InPacket> request = TakeFrame(peer.received, peer.receiveKey)) Handle(peer, *request);
    } catch (const DecodeError& fault) {
      // Comes from a bad frame, or from a request too short for the numbers that Handle reads
      // before its own try. There is no request number to name, hence -1.
      Complain(-1, fault.what());
      peer.isLost = true;
    }
  }
}

void PacketServer::Handle(Peer& peer, InPacket& request) {
  for (int number = 0; number < 2; ++number) request.Decode4();  // of the account: there is only one
  peer.sessionKey = request.Decode4();
  const std::int32_t id = request.Decode2();
  account_.Begin();
  requests_.push_back(id);
  std::vector<std::uint8_t>& fields = lastFields_[id];
  fields.resize(static_cast<std::size_t>(request.BytesAvalable()));
  // Read through a copy, so that the request itself still stands at its first field for the
  // function.
  InPacket(request).DecodeBuffer(fields.data(), request.BytesAvalable());
  if (Reply* const lost = FindLost(peer, id, fields)) {
    // The reply now belongs to the new line: the same request again on this line is a new one, but
    // after another break it finds this reply once more.
    lost->line = peer.line;
    return Send(peer, *lost);
  }
  OutPacket answer(static_cast<PacketProtocol::ECLIENTINTER>(id));
  const Answers::Entry* entry = Answers::Find(id);
  const Answers::Begins begins = entry ? entry->begins : Answers::Begins::Result;
  const auto begin = [&](std::int32_t message) {
    // Starts the packet over, dropping what a function wrote before it threw. Refusal 20100
    // becomes the number alone for Result, and the byte 0 and the number for Flag.
    answer.Init(answer.packetType);
    if (begins == Answers::Begins::Flag) answer.Encode1(message == 0);
    if (begins == Answers::Begins::Result || (begins == Answers::Begins::Flag && message != 0)) answer.Encode4(message);
  };
  begin(0);
  try {
    if (!entry) throw std::runtime_error("nobody answers it");
    if (begins != Answers::Begins::Nothing)
      if (const std::int32_t message = account_.TakeRefusal()) throw Refusal(message);
    if (account_.HasLoggedIn()) Days::RegainTickets(*account_.sTicketData, *account_.sCharacterData);
    entry->answer(account_, request, answer);
    QuestLedger::CountRequest(account_, id);
    // Behind the answer, and not before the login has told the old ones: the client announces what it finds new.
    if (account_.HasLoggedIn() && id != PacketProtocol::CI_PreLogin) Offers::OpenForLevel(account_);
    if (const std::int32_t left = request.BytesAvalable()) Complain(id, Format("{0} bytes were not read", left));
  } catch (const Refusal& refusal) {
    begin(refusal.message);
  } catch (const std::exception& fault) {
    Complain(id, fault.what());
    begin(cannot);
  }
  // Before the answer is queued, so that what the client hears is already in the file, unless
  // writing fails.
  account_.Save();
  Reply& reply = replies_.emplace_back();
  // Added as unsigned, where running over wraps round. The count gives each reply another key, on
  // which FindLost relies.
  reply.key = static_cast<std::int32_t>(static_cast<std::uint32_t>(account_.sessionKey) + ++answers_);
  reply.request = id;
  reply.fields = fields;
  reply.line = peer.line;
  reply.timeAt = std::exchange(account_.timeAt, 0);
  if (answer.Offset() > 0) reply.packets.push_back(std::move(answer));
  std::ranges::move(std::exchange(account_.pushes, {}), std::back_inserter(reply.packets));
  Send(peer, reply);
  const std::size_t most = id < PacketProtocol::CI_ChatLogin ? 8 : 0;  // a client waits for one or two
  // Only after Send: with most at 0 this can remove the very reply that was just sent.
  if (replies_.size() > most) replies_.pop_front();
}

PacketServer::Reply* PacketServer::FindLost(const Peer& peer, std::int32_t request,
                                            const std::vector<std::uint8_t>& fields) {
  const auto has = std::ranges::find(replies_, peer.sessionKey, &Reply::key);
  if (has != replies_.end()) {  // and what went before it on its line; another line's answer may still be asked for
    const auto isOnItsLine = [line = has->line](const Reply& reply) { return reply.line == line; };
    replies_.erase(std::remove_if(replies_.begin(), has + 1, isOnItsLine), has + 1);
  }
  // A client that logs in has forgotten what it asked, and who chats may say a thing twice.
  if (request == PacketProtocol::CI_PreLogin) replies_.clear();
  if (request >= PacketProtocol::CI_ChatLogin) return nullptr;
  if (Habits::receipts && request == PacketProtocol::CI_Purchase) return nullptr;  // it has an answer of its own
  const auto lost = std::ranges::find_if(replies_, [&](const Reply& reply) {
    return reply.line != peer.line && reply.request == request && reply.fields == fields;
  });
  return lost == replies_.end() ? nullptr : &*lost;
}

void PacketServer::Push(const OutPacket& packet) {
  for (Peer& peer : peers_) Send(peer, packet, peer.sessionKey);
}

void PacketServer::Send(Peer& peer, const Reply& reply) {
  for (const OutPacket& packet : reply.packets) {
    const bool isFirst = &packet == &reply.packets.front();
    // Only the first packet brings the new key. If a fault swallows it, the pushes behind it carry
    // the old one, and the client doesn't confirm an answer it never got.
    const std::int32_t key = isFirst ? reply.key : peer.sessionKey;
    if (!isFirst || reply.timeAt == 0) {
      Send(peer, packet, key);
      continue;
    }
    Send(peer,
         Changed(packet,
                 [&](std::int32_t, std::vector<std::uint8_t>& fields) {
                   const std::int32_t now = Account::Now();
                   // timeAt counts from the packet's start, fields from behind its head. The time
                   // is put into a copy at each sending, so a reply sent again tells the present
                   // time.
                   std::memcpy(fields.data() + reply.timeAt - OutPacket(packet.packetType).Offset(), &now, sizeof now);
                 }),
         key);
  }
}

void PacketServer::Send(Peer& peer, const OutPacket& packet, std::int32_t key) {
  const Fault fault = TakeFault();
  if (fault == Fault::Silent) return;
  if (fault == Fault::HangUp) {
    peer.isLost = true;
    return;
  }
  peer.sessionKey = key;
  std::vector<std::vector<std::uint8_t>> chunks;
  (tamper ? Changed(packet, tamper) : packet).Pack(chunks, PacketProtocol::PACKET_VER, peer.sendKey);
  // Moves the key on for the next packet, once per packet and after Pack, which needs the present
  // one.
  EncDec::CrtRand(peer.sendKey);
  std::string frame;
  for (const auto& chunk : chunks) frame.append(reinterpret_cast<const char*>(chunk.data()), chunk.size());
  const std::int32_t keys[] = {Account::number, Account::character, key};
  // Bytes 6 to 17 of the frame take the same three numbers that Handle reads at the start of a
  // request.
  std::memcpy(frame.data() + 6, keys, sizeof keys);

  if (fault == Fault::CutOff) {
    frame.resize(frame.size() / 2);
    peer.endsWhenWritten = true;
  }
  peer.isBytewise = fault == Fault::Bytewise;
  peer.waiting += frame;
  // Two held frames of 40 and 60 bytes make 100; the next packet that isn't held sets 0, and all
  // leave together.
  peer.heldBack = fault == Fault::Held ? peer.heldBack + frame.size() : 0;
}

void PacketServer::Write(Peer& peer) {
  while (!peer.isLost && peer.waiting.size() > peer.heldBack) {
    const std::size_t length = peer.isBytewise ? 1 : peer.waiting.size() - peer.heldBack;
    const ssize_t sent = send(peer.socket, peer.waiting.data(), length, MSG_NOSIGNAL);
    if (sent < 0) {
      if (errno != EAGAIN && errno != EINTR) peer.isLost = true;
      return;
    }
    peer.waiting.erase(0, static_cast<std::size_t>(sent));
    // One byte for each Step.
    if (peer.isBytewise) break;
  }
  if (peer.endsWhenWritten && peer.waiting.empty()) peer.isLost = true;
}

PacketServer::Fault PacketServer::TakeFault() {
  // Counts packets and not requests, so pushes use up faults too.
  if (faultyAnswers_ == 0) return Fault::None;
  --faultyAnswers_;
  return fault_;
}

void PacketServer::Complain(std::int32_t request, const std::string& what) {
  complaints_.push_back(Format("stand-in server, request {0}: {1}", request, what));
  Log::Warning(complaints_.back());
}
std::vector<std::int32_t> PacketServer::TakeRequests() { return std::exchange(requests_, {}); }
std::vector<std::string> PacketServer::TakeComplaints() { return std::exchange(complaints_, {}); }
