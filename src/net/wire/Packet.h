#pragma once

#include <cstdint>

/// The form of a frame, in both directions and on both connections. All numbers are little-endian.
///
///    0  u16  version word, mixed with the sender's key
///    2  i32  length of the body
///    6  i32  USN, CSN, SessionKey
///   18       the body, scrambled: the packet's id (u16), then its fields
struct Packet {
  static constexpr std::uint16_t INITIAL_BUFFSIZE = 128;
  static constexpr std::uint8_t HEADER_SIZE = 18;
};
struct PreDefine {
  static constexpr std::int32_t HEADERSIZE = Packet::HEADER_SIZE;
  static constexpr std::int32_t SOCKET_BUFFSIZE = 1460;      // what one call sends at most, the header included
  static constexpr std::int32_t RECVDATA_MAXSIZE = 1048576;  // what a connection holds of unread bytes
  static constexpr std::int32_t BODY_MAXSIZE = RECVDATA_MAXSIZE - HEADERSIZE;
};
