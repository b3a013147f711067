/*
 * Cuts whole frames from the received bytes, descrambles each and steps the key once per frame.
 */
#include "net/wire/Frame.h"

#include <cstring>
#include <vector>

#include "engine/base/Format.h"
#include "net/wire/EncDec.h"
#include "net/wire/Packet.h"
#include "net/wire/RecvBuffer.h"

std::optional<InPacket> TakeFrame(RecvBuffer& received, std::uint32_t& key) {
  while (received.BytesAvalable() >= PreDefine::HEADERSIZE) {
    constexpr std::int32_t lengthAt = 2, idSize = 2;
    std::int32_t length = 0;
    // Copied bytewise, as the position need not be aligned for an int32.
    std::memcpy(&length, received.GetBuffer() + received.Position() + lengthAt, sizeof length);
    if (length < 0 || length > PreDefine::BODY_MAXSIZE)
      throw DecodeError(Format("a frame claims a body of {0} bytes", length));
    // Nothing has been consumed and the key is untouched, so a later call can start this frame
    // again.
    if (received.BytesAvalable() < PreDefine::HEADERSIZE + length) return std::nullopt;

    std::vector<std::uint8_t> bytes(static_cast<std::size_t>(PreDefine::HEADERSIZE + length));
    received.ReadBytes(bytes.data(), PreDefine::HEADERSIZE + length);
    InPacket frame(std::move(bytes));
    frame.unPack(key);
    EncDec::CrtRand(key);
    if (length >= idSize) return frame;
  }
  return std::nullopt;
}
