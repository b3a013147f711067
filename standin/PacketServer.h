#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <list>
#include <map>
#include <string>
#include <vector>

#include "net/wire/OutPacket.h"
#include "net/wire/RecvBuffer.h"

class Account;

/// The game server or the chat server, on this machine only. It greets each connection with its keys and answers what
/// the functions in standin/answers/ know; see standin/Answers.h.
///
/// It works on the main thread: once in each of the application's frames, or whenever Step is called. So answers may
/// use the tables, and tests decide when it is its turn.
///
/// What is asked again after a lost answer is answered again, and not done twice. Each answer has a key of its own in
/// the place of the session key, which clients send back with their next request: so the server knows what they have.
class PacketServer {
 public:
  /// Port 0: a free one.
  explicit PacketServer(Account& account, int port = 0);
  ~PacketServer();
  PacketServer(const PacketServer&) = delete;
  PacketServer& operator=(const PacketServer&) = delete;

  int Port() const { return port_; }
  void Step();
  /// Waits up to that long until there is something to do: for a program that does nothing else.
  void Wait(int milliseconds) const;
  /// To every connection, unasked.
  void Push(const OutPacket& packet);

  // --- For tests
  enum class Fault {
    None,
    Silent,    // takes the request and says nothing
    CutOff,    // the connection ends half-way through the answer
    Bytewise,  // the answer goes out one byte at a time, each in its own step
    Held,      // the answer waits and leaves in one piece with the next
    HangUp     // the connection ends instead of an answer
  };
  void Misbehave(Fault fault, int answers = 1) { fault_ = fault, faultyAnswers_ = answers; }
  /// Reads and answers nothing for so many real seconds; what has come meanwhile is answered late.
  void Dawdle(float seconds);
  /// May change the bytes behind the number of each packet that leaves.
  std::function<void(std::int32_t id, std::vector<std::uint8_t>& fields)> tamper;
  /// Ends all connections and refuses new ones until Open, which keeps the port.
  void Close();
  void Open();
  /// Numbers of the packets that came since the last call, in order.
  std::vector<std::int32_t> TakeRequests();
  /// What the last packet of that number held behind it.
  const std::vector<std::uint8_t>& LastFields(std::int32_t request) { return lastFields_[request]; }
  /// What went wrong in the answers since the last call: nobody answers, bytes left unread, exceptions.
  std::vector<std::string> TakeComplaints();

 private:
  struct Peer;
  struct Reply {
    std::int32_t key = 0, request = 0;
    std::vector<std::uint8_t> fields;  // of the request
    int line = 0;                      // that it came on
    std::vector<OutPacket> packets;
    std::uint32_t timeAt = 0;  // where the first tells the time
  };
  void Greet(int socket);
  void Read(Peer& peer);
  void Handle(Peer& peer, class InPacket& request);
  /// The answer to the same request on a line that is lost, unless the client has it.
  Reply* FindLost(const Peer& peer, std::int32_t request, const std::vector<std::uint8_t>& fields);
  void Send(Peer& peer, const Reply& reply);
  void Send(Peer& peer, const OutPacket& packet, std::int32_t key);
  void Write(Peer& peer);
  void Complain(std::int32_t request, const std::string& what);
  Fault TakeFault();

  Account& account_;
  int port_, socket_ = -1;
  const int kept_;  // has the port, too, and never listens: nobody else gets it while the server is closed
  std::list<Peer> peers_;
  int lines_ = 0;
  std::uint32_t answers_ = 0;
  std::deque<Reply> replies_;  // the last ones, as long as the client may not have them
  Fault fault_ = Fault::None;
  int faultyAnswers_ = 0;
  double dawdlesUntil_ = 0;
  std::vector<std::int32_t> requests_;
  std::map<std::int32_t, std::vector<std::uint8_t>> lastFields_;
  std::vector<std::string> complaints_;
};
