/*
 * Enciphers and deciphers texts through one pair of calls, first against known blocks and then for
 * chaining, padding and refused input. The start value is as long as the block, so the same calls
 * are tried with blocks of 16 and of 32 bytes.
 */
#include "engine/base/Cipher.h"

#include <gtest/gtest.h>

namespace {
std::string Bytes(std::string_view hex) {
  std::string bytes;
  // Two digits make one byte, so "69" becomes 105; an odd last digit would be dropped.
  for (std::size_t i = 0; i + 1 < hex.size(); i += 2)
    bytes += static_cast<char>(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
  return bytes;
}

/// The first block of a text is enciphered with a start value of zeros, which leaves the plain block cipher.
struct CipherCase {
  const char *key, *plain, *enciphered;
};
constexpr CipherCase cases[] = {
    {"000102030405060708090a0b0c0d0e0f", "00112233445566778899aabbccddeeff", "69c4e0d86a7b0430d8cdb78070b4c55a"},
    {"000102030405060708090a0b0c0d0e0f101112131415161718191a1b1c1d1e1f", "00112233445566778899aabbccddeeff",
     "8ea2b7ca516745bfeafc49904b496089"},
    {"2b7e151628aed2a6abf7158809cf4f3c", "3243f6a8885a308d313198a2e03707344a4093822299f31d0082efa98ec4e6c8",
     "7d15479076b69a46ffb3b3beae97ad8313f622f67fedb487de9f06b9ed9c8f19"},
    {"2b7e151628aed2a6abf7158809cf4f3c762e7160f38b4da56a784d9045190cfe",
     "3243f6a8885a308d313198a2e03707344a4093822299f31d0082efa98ec4e6c8",
     "a49406115dfb30a40418aafa4869b7c6a886ff31602a7dd19c889dc64f7e4e7a"},
};

TEST(Cipher, MatchesPublishedBlocks) {
  for (const CipherCase& one : cases) {
    const std::string plain = Bytes(one.plain), key = Bytes(one.key), start(plain.size(), '\0');
    std::string enciphered, back;
    ASSERT_TRUE(Cipher::Encrypt(plain, key, start, enciphered));
    // A full block of text is followed by a block of padding, so only the front is compared.
    EXPECT_EQ(enciphered.substr(0, plain.size()), Bytes(one.enciphered)) << one.enciphered;
    ASSERT_TRUE(Cipher::Decrypt(enciphered, key, start, back));
    EXPECT_EQ(back, plain);
  }
}

TEST(Cipher, ChainsBlocksAndChecksPadding) {
  const std::string key(32, 'k'), start = "0123456789abcdef0123456789abcdef";
  // The sizes lie around the block's edge: 31 bytes give 32, while 32 give 64.
  for (std::size_t size : {0, 1, 31, 32, 33, 100}) {
    const std::string plain(size, 'x');
    // The old text shows that deciphering an empty text really clears the result.
    std::string enciphered, back = "old";
    ASSERT_TRUE(Cipher::Encrypt(plain, key, start, enciphered));
    EXPECT_EQ(enciphered.size(), (size / 32 + 1) * 32);
    // Both blocks are all 'x' here, so only chaining makes them differ.
    if (size >= 64) EXPECT_NE(enciphered.substr(0, 32), enciphered.substr(32, 32));
    ASSERT_TRUE(Cipher::Decrypt(enciphered, key, start, back));
    EXPECT_EQ(back, plain);
    EXPECT_FALSE(Cipher::Decrypt(enciphered, std::string(32, 'l'), start, back));
    EXPECT_FALSE(Cipher::Decrypt(enciphered.substr(1), key, start, back));
    // Neither failure above may touch the earlier result.
    EXPECT_EQ(back, plain);
  }
  std::string out;
  EXPECT_FALSE(Cipher::Encrypt("x", "short", start, out));
  EXPECT_FALSE(Cipher::Encrypt("x", key, "", out));
  EXPECT_FALSE(Cipher::Decrypt("", key, start, out));
}
}  // namespace
