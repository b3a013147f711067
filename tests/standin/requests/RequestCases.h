#pragma once

#include <gmock/gmock.h>

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>
#include <vector>

#include "net/requests/Requests.h"
#include "net/wire/PacketProtocol.h"

class Account;

/// Sends requests to the stand-in server and looks at what their answers have done. Each family has a table of cases in
/// tests/standin/requests/:
///
///   void Prepare(Account& account) { AddHero(account, 7, 1001); }      // before the client logs in
///
///   const RequestCases heroes("heroes", Prepare, {
///       {.name = "a hero is locked",
///        .request = CI_HeroLock,
///        .send = [] { Net::SendPacket_HeroLock(7, 1); },
///        .fields = Body(7, 1),
///        .applied = [] { return UserData::dHeroDatas->GetData(7)->Lock == 1; },
///        .told = "hero 7 []; answer 508 0 [7, 1]",
///        .refused = "toast 29001; answer 508 29001 []"},
///   });
///
/// Each case runs twice: answered, and refused with message 29001. `applied` must be false before and after a refusal,
/// and true after the answer. What the handler leaves unread is a fault. The first case of a family also runs without
/// any answer.
///
/// `told` is what screens and player learn, in this order: "answer ID RESULT [parameters]" for checkPacketResponse,
/// "hero", "inven", "friend" … for the other events with their number and parameters, "popup NAME data", "screen" and
/// "add" for the stack, "message" and "toast" with the message's number. Popups open and close at once. {0} stands
/// for the serial number that the server gives next.
struct RequestCase {
  const char* name;
  PacketProtocol::ECLIENTINTER request;
  std::function<void()> send;
  std::vector<std::uint8_t> fields;  // as they must leave, in order
  std::function<bool()> applied;     // none: the answer only opens something
  std::string told;
  std::string refused;                         // empty: it can't be refused
  std::function<void(Account&)> prepare = {};  // beyond what the family's does
  std::function<void(Account&)> since = {};    // what the client doesn't know yet, for it came after its login
  std::vector<PacketProtocol::ECLIENTINTER> asksNext = {};  // what the answer makes the client ask
};

class RequestCases {
 public:
  RequestCases(const char* family, std::function<void(Account&)> prepare, std::initializer_list<RequestCase> cases);
  struct Family {
    const char* name;
    std::function<void(Account&)> prepare;
    std::vector<RequestCase> cases;
  };
  static const std::vector<Family>& All();
};

template <class... Values>
std::vector<std::uint8_t> Body(const Values&... values) {
  OutPacket oPacket(PacketProtocol::CI_Init);
  const std::uint32_t start = oPacket.Offset();
  (Net::Append(oPacket, values), ...);
  const auto written = oPacket.Written().subspan(start);
  return {written.begin(), written.end()};
}

/// A hero of the account with a serial number of the test's choice.
void AddHero(Account& account, std::int32_t hsn, std::int32_t heroID, std::int32_t level = 1);
