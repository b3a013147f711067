#pragma once

#include <span>

#include "net/wire/Wire.h"

struct Quat;
struct Vec3;
namespace PacketProtocol {  // its numbers are for those who send one: a new one recompiles only them
enum ECLIENTINTER : std::int32_t;
enum EINTERCLIENT : std::int32_t;
}  // namespace PacketProtocol

/// A request being built. It stays with its connection until the answer comes and may be sent again.
class OutPacket : public Wire {
 public:
  explicit OutPacket(PacketProtocol::ECLIENTINTER e);
  void Init(PacketProtocol::ECLIENTINTER e);  // starts anew; packetType stays
  void Reset() { at_ = 0; }
  std::uint32_t Offset() const { return static_cast<std::uint32_t>(at_); }
  std::span<const std::uint8_t> Written() const { return {m_Buff.data(), at_}; }

  template <class N>
  void Encode1(N value) {
    Put(static_cast<std::uint8_t>(value));
  }
  template <class N>
  void Encode2(N value) {
    Put(static_cast<std::uint16_t>(value));
  }
  template <class N>
  void Encode4(N value) {
    static_assert(!std::is_floating_point_v<N>);
    Put(static_cast<std::uint32_t>(value));
  }
  template <class N>
  void Encode8(N value) {
    static_assert(!std::is_floating_point_v<N>);
    Put(static_cast<std::uint64_t>(value));
  }
  void EncodeFloat(float value) { Put(value); }
  void EncodeStr(std::string_view text) { PutText(text); }  // cut after 65,535 UTF-16 units
  void EncodeBuffer(const void* pSrc, std::uint32_t uSize) { PutBytes(pSrc, uSize); }
  void EncodeVector3(const Vec3& vector);
  void EncodeQuaternion(const Quat& rotation);  // uncalled

  /// Over what is written already, such as a count known only later; beyond it throws.
  template <class N>
  void EncodeAt1(N value, std::uint32_t offset) {
    Patch(static_cast<std::uint8_t>(value), offset);
  }
  template <class N>
  void EncodeAt2(N value, std::uint32_t offset) {
    Patch(static_cast<std::uint16_t>(value), offset);
  }
  template <class N>
  void EncodeAt4(N value, std::uint32_t offset) {
    Patch(static_cast<std::uint32_t>(value), offset);
  }
  template <class N>
  void EncodeAt8(N value, std::uint32_t offset) {
    Patch(static_cast<std::uint64_t>(value), offset);
  }  // uncalled
  /// Appends all that is written in the second, its id included.
  friend OutPacket& operator+(OutPacket& oPacket1, const OutPacket& oPacket2);

  /// Appends the frame, cut into what is sent at once. The connection moves its key on afterwards.
  void Pack(std::vector<std::vector<std::uint8_t>>& lSendBuff, std::uint16_t uSeqBase, std::uint32_t uSeqKey) const;

  const PacketProtocol::ECLIENTINTER packetType;
  int timesSent = 0;

 private:
  template <class N>
  void Patch(N number, std::uint32_t offset) {
    if (offset + sizeof(N) > at_) throw std::out_of_range("OutPacket: nothing is written there yet");
    std::memcpy(m_Buff.data() + offset, &number, sizeof(N));
  }
};
