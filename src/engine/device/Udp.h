#pragma once

#include <optional>
#include <string>
#include <string_view>

/// Questions that one datagram asks and one answers, such as the time. They block the caller.
namespace Udp {
enum class Address { First, Last };  // of those that the name service knows for the host
/// None when the host is unknown, unreachable or silent; `error` then says which.
std::optional<std::string> Ask(const std::string& host, int port, std::string_view question, float timeoutSeconds,
                               std::string* error = nullptr, Address address = Address::First);
/// The host's name for a numeric address; empty when the name service knows none.
std::string HostName(const std::string& address);
}  // namespace Udp
