#pragma once

#include <cstdint>

#include "net/wire/PacketProtocol.h"

class Component;

namespace Net {
/// The debug log's line for an answer that a screen has heard.
void LogAnswer(const Component* screen, PacketProtocol::EINTERCLIENT packet, std::int32_t nResult);
}  // namespace Net
