/*
 * Sends one datagram and waits for one answer, or asks the name service for the name of a numeric
 * address. Both start in LookUp, whose result frees its own list, and the socket closes itself, so
 * an early return leaves nothing open. A failed step writes its reason into the caller's error
 * text.
 */
#include "engine/device/Udp.h"

#include <netdb.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <memory>

namespace {
using Addresses = std::unique_ptr<addrinfo, decltype(&freeaddrinfo)>;

Addresses LookUp(const std::string& host, const std::string& port, int flags, std::string& fault) {
  addrinfo wanted{};
  wanted.ai_socktype = SOCK_DGRAM;
  wanted.ai_flags = flags;
  addrinfo* found = nullptr;
  const int result = getaddrinfo(host.c_str(), port.c_str(), &wanted, &found);
  if (result != 0) fault = gai_strerror(result);
  // A null pointer never reaches freeaddrinfo, so a failed search needs no case of its own.
  return {result == 0 ? found : nullptr, &freeaddrinfo};
}

struct Socket {
  int number;
  ~Socket() {
    if (number >= 0) close(number);
  }
};
}  // namespace

std::optional<std::string> Udp::Ask(const std::string& host, int port, std::string_view question, float timeoutSeconds,
                                    std::string* error, Address address) {
  std::string ignored;
  std::string& fault = error ? *error : ignored;
  const Addresses addresses = LookUp(host, std::to_string(port), 0, fault);
  if (!addresses) return std::nullopt;
  const addrinfo* to = addresses.get();
  while (address == Address::Last && to->ai_next) to = to->ai_next;

  const Socket socket{::socket(to->ai_family, SOCK_DGRAM | SOCK_CLOEXEC, 0)};
  // Connected: answers of anybody else are refused.
  if (socket.number < 0 || connect(socket.number, to->ai_addr, to->ai_addrlen) != 0 ||
      send(socket.number, question.data(), question.size(), 0) < 0) {
    fault = std::strerror(errno);
    return std::nullopt;
  }
  pollfd answer{socket.number, POLLIN, 0};
  // Poll wants whole milliseconds: 1.5 seconds become 1500.
  const int ready = poll(&answer, 1, static_cast<int>(timeoutSeconds * 1000));
  if (ready == 0) {
    fault = "no answer in time";
    return std::nullopt;
  }
  // More than a UDP datagram can carry, so no answer is cut off.
  std::string bytes(65536, '\0');
  // After a failed poll nothing is received, and errno still holds poll's reason. An empty
  // datagram gives 0 and so an empty string, not none.
  const ssize_t size = ready < 0 ? -1 : recv(socket.number, bytes.data(), bytes.size(), 0);
  if (size < 0) {
    fault = std::strerror(errno);
    return std::nullopt;
  }
  bytes.resize(static_cast<std::size_t>(size));
  return bytes;
}

std::string Udp::HostName(const std::string& address) {
  std::string fault;
  const Addresses numeric = LookUp(address, "0", AI_NUMERICHOST, fault);
  char name[NI_MAXHOST] = {};
  // NI_NAMEREQD makes a missing name a failure; else the digits would come back as the name.
  if (!numeric || getnameinfo(numeric->ai_addr, numeric->ai_addrlen, name, sizeof name, nullptr, 0, NI_NAMEREQD) != 0)
    return {};
  return name;
}
