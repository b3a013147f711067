#pragma once

#include <cstdint>

/// Scrambles the body of every frame, both ways. The keys come from the server with each new connection; each is also
/// the state of the generator that drives the scrambling.
struct EncDec {
  /// Return the key as it stands after the last byte, to go on with. Source and destination may be the same place.
  static std::uint32_t Encrypt(std::uint8_t* des, const std::uint8_t* src, std::uint32_t length, std::uint32_t key);
  static std::uint32_t Decrypt(std::uint8_t* des, const std::uint8_t* src, std::uint32_t length, std::uint32_t key);
  /// One step of the generator: a connection's key moves on by one for each frame, whatever its length.
  static std::uint32_t CrtRand(std::uint32_t& seed);
};
