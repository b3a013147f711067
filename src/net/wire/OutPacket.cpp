/*
 * Writes a request's body behind its packet id and, when it is sent, turns that body into
 * encrypted chunks ready for the socket. Packing leaves the request as it is, so the same one can
 * be packed again later with another key.
 */
#include "net/wire/OutPacket.h"

#include <algorithm>

#include "core/settings/AccountKeys.h"
#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "net/wire/EncDec.h"
#include "net/wire/Packet.h"

OutPacket::OutPacket(PacketProtocol::ECLIENTINTER e) : Wire(Direction::Write), packetType(e) {
  m_Buff.resize(Packet::INITIAL_BUFFSIZE);
  Init(e);
}

void OutPacket::Init(PacketProtocol::ECLIENTINTER e) {
  Reset();
  Encode2(e);
}

void OutPacket::EncodeVector3(const Vec3& vector) {
  EncodeStr(Format("{0:0.00} {1:0.00} {2:0.00}", vector.x, vector.y, vector.z));
}
void OutPacket::EncodeQuaternion(const Quat& rotation) {
  EncodeStr(Format("{0:0.00} {1:0.00} {2:0.00} {3:0.00}", rotation.x, rotation.y, rotation.z, rotation.w));
}

OutPacket& operator+(OutPacket& oPacket1, const OutPacket& oPacket2) {
  // Copied first, because the append may move the buffer that is read from when both operands are
  // the same packet.
  const std::vector<std::uint8_t> bytes(oPacket2.m_Buff.begin(),
                                        oPacket2.m_Buff.begin() + static_cast<std::ptrdiff_t>(oPacket2.at_));
  oPacket1.PutBytes(bytes.data(), bytes.size());
  return oPacket1;
}

void OutPacket::Pack(std::vector<std::vector<std::uint8_t>>& lSendBuff, std::uint16_t uSeqBase,
                     std::uint32_t uSeqKey) const {
  std::uint32_t key = uSeqKey, done = 0;
  std::uint32_t header = Packet::HEADER_SIZE;
  do {
    // Only the first chunk carries the header. A body of 3000 bytes leaves as 18 + 1442, then
    // 1460, then 98 bytes.
    const std::uint32_t length = std::min<std::uint32_t>(Offset() - done, PreDefine::SOCKET_BUFFSIZE - header);
    std::vector<std::uint8_t>& chunk = lSendBuff.emplace_back(header + length);
    if (header) {
      const auto put = [&](std::size_t at, auto number) { std::memcpy(chunk.data() + at, &number, sizeof number); };
      put(0, static_cast<std::uint16_t>(uSeqBase ^ (uSeqKey >> 16)));
      put(2, Offset());
      put(6, AccountKeys::USN);
      put(10, AccountKeys::CSN);
      put(14, AccountKeys::SessionKey);
    }
    // The returned key starts the next chunk, so the chunks must be sent in this order.
    key = EncDec::Encrypt(chunk.data() + header, m_Buff.data() + done, length, key);
    done += length;
    header = 0;
  } while (done < Offset());
}
