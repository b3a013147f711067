/*
 * Scrambles bytes with a keystream: each step of a linear congruential generator modulo 2^32 gives
 * a key, whose low byte masks one byte.
 */
#include "net/wire/EncDec.h"

namespace {
constexpr std::uint32_t Next(std::uint32_t key) { return key * 214013u + 2531011u; }
/// Exchanges the bits of each pair.
constexpr std::uint8_t Swap(std::uint32_t byte) {
  return static_cast<std::uint8_t>(((byte >> 1) & 0x55u) | ((byte << 1) & 0xAAu));
}
}  // namespace

std::uint32_t EncDec::Encrypt(std::uint8_t* des, const std::uint8_t* src, std::uint32_t length, std::uint32_t key) {
  for (std::uint32_t i = 0; i < length; ++i, key = Next(key)) des[i] = static_cast<std::uint8_t>(Swap(src[i]) ^ key);
  return key;
}

std::uint32_t EncDec::Decrypt(std::uint8_t* des, const std::uint8_t* src, std::uint32_t length, std::uint32_t key) {
  // Undoes Encrypt backwards, mask first: 0x01 swaps to 0x02, key 0x05 makes 0x07, and back.
  for (std::uint32_t i = 0; i < length; ++i, key = Next(key)) des[i] = Swap((src[i] ^ key) & 0xFFu);
  return key;
}

std::uint32_t EncDec::CrtRand(std::uint32_t& seed) {
  const std::uint32_t before = seed;
  seed = Next(seed);
  return before;
}
