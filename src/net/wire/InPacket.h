#pragma once

#include "net/wire/Wire.h"

struct Quat;
struct Vec3;

/// A received frame. Its handler gets it positioned behind the packet's id. Numbers read as 0 where the frame has
/// ended.
class InPacket : public Wire {
 public:
  explicit InPacket(std::vector<std::uint8_t> data);

  std::int32_t Position() const { return static_cast<std::int32_t>(at_); }
  std::int32_t Length() const { return static_cast<std::int32_t>(m_Buff.size()); }
  std::int32_t BytesAvalable() const { return Length() - Position(); }

  std::uint8_t Decode1() { return Get<std::uint8_t>(); }
  std::int16_t Decode2() { return Get<std::int16_t>(); }
  std::int32_t Decode4() { return Get<std::int32_t>(); }
  std::int64_t Decode8() { return Get<std::int64_t>(); }
  float DecodeSingle();
  std::string DecodeStr() { return GetText(); }
  void DecodeBuffer(void* buffer, std::int32_t size);
  Vec3 DecodeVector3();
  Quat DecodeQuaternion();  // uncalled

  /// Reads the version word and the length and descrambles the body. The next to read are the three account numbers.
  void unPack(std::uint32_t decKey);
};
