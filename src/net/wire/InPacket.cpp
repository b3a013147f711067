/*
 * Reads typed values from a received frame in the order they lie there, moving the position kept
 * by the base class. Vectors travel as text and are split and parsed here.
 */
#include "net/wire/InPacket.h"

#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "net/wire/EncDec.h"
#include "net/wire/Packet.h"

namespace {
template <std::size_t N>
std::array<float, N> Numbers(const std::string& text) {
  const auto parts = Split(text, ' ');
  std::array<float, N> numbers{};
  // Too few or too many parts fail as a bad number does: "1 2" is refused for N = 3.
  bool whole = parts.size() == N;
  for (std::size_t i = 0; whole && i < N; ++i) whole = ParseFloat(parts[i], numbers[i]);
  if (!whole) throw DecodeError("\"" + text + "\" is no vector");
  return numbers;
}
}  // namespace

InPacket::InPacket(std::vector<std::uint8_t> data) : Wire(Direction::Read) { m_Buff = std::move(data); }

float InPacket::DecodeSingle() {
  float value = 0;
  GetBytes(&value, sizeof value);
  return value;
}

void InPacket::DecodeBuffer(void* buffer, std::int32_t size) {
  if (size < 0) throw DecodeError("a length below 0");
  GetBytes(buffer, static_cast<std::size_t>(size));
}

Vec3 InPacket::DecodeVector3() {
  const auto [x, y, z] = Numbers<3>(DecodeStr());
  return {x, y, z};
}

Quat InPacket::DecodeQuaternion() {
  const auto [x, y, z, w] = Numbers<4>(DecodeStr());
  return {x, y, z, w};
}

void InPacket::unPack(std::uint32_t decKey) {
  Decode2();
  const std::int32_t length = Decode4();
  // The body may be shorter than what follows the header but not longer, or Decrypt would write
  // past the buffer.
  if (length < 0 || length > Length() - PreDefine::HEADERSIZE)
    throw DecodeError("a frame shorter than its header says");
  std::uint8_t* body = m_Buff.data() + PreDefine::HEADERSIZE;
  EncDec::Decrypt(body, body, static_cast<std::uint32_t>(length), decKey);
}
