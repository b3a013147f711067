#pragma once

#include <cstdint>
#include <optional>

#include "net/wire/InPacket.h"

class RecvBuffer;

/// The next whole frame of what a connection has received, descrambled; its account numbers come next. None until all
/// of it is there. The key moves on with each frame.
///
/// A length that no frame can have throws DecodeError: nothing behind it can be read, the connection is lost. A frame
/// too short for a packet's id is skipped.
std::optional<InPacket> TakeFrame(RecvBuffer& received, std::uint32_t& key);
