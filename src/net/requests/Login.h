#pragma once

#include <cstdint>
#include <string>

/// What the login asks beside its own requests. Their answers belong to the login screen.
namespace Net {
/// As the server knows it: 2, whatever this runs on.
constexpr std::int32_t GetPlatform() { return 2; }
/// Takes the player's number and country at the platform from its answer to a login. False: they are not there.
bool ParseGlimoMemberInfo(const std::string& msg);
/// While the servers are closed: may this device enter all the same?
void SendPacket_CheckTestDevice();
}  // namespace Net
