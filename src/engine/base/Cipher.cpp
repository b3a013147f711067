/*
 * Enciphers and deciphers text with Rijndael, chaining each block to the one before and filling up
 * the last with padding. Cipher::Encrypt and Cipher::Decrypt check the lengths, then build a
 * Rijndael object whose constructor spreads the key over all rounds. The length of `start`, 16 or
 * 32 bytes, sets the block size. `out` is written only on success.
 */
#include "engine/base/Cipher.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <vector>

namespace {
using Byte = std::uint8_t;

// Doubles within the field of 256 elements: the top bit of 0x80 falls out of the byte and comes
// back as 0x1B.
constexpr Byte Twice(Byte a) { return static_cast<Byte>(a << 1 ^ (a & 0x80 ? 0x1B : 0)); }

// Adds up, by exclusive or, the doubled values for the bits set in b: Product(0x57, 3) is 0x57 ^
// 0xAE, which is 0xF9.
constexpr Byte Product(Byte a, Byte b) {
  Byte product = 0;
  for (; b != 0; b >>= 1, a = Twice(a))
    if (b & 1) product ^= a;
  return product;
}

struct Boxes {
  std::array<Byte, 256> forward{}, back{};
};

constexpr Boxes boxes = [] {
  Boxes made;
  Byte p = 1, q = 1;  // q is always the inverse of p
  // Each turn multiplies p by 3 and divides q by 3. The powers of 3 pass through all 255 values
  // other than 0, which is therefore entered by hand after the loop.
  do {
    p ^= Twice(p);
    q ^= q << 1;
    q ^= q << 2;
    q ^= q << 4;
    if (q & 0x80) q ^= 0x09;
    const auto turned = [q](int by) { return static_cast<Byte>(q << by | q >> (8 - by)); };
    made.forward[p] = q ^ turned(1) ^ turned(2) ^ turned(3) ^ turned(4) ^ 0x63;
  } while (p != 1);
  made.forward[0] = 0x63;
  for (int i = 0; i < 256; ++i) made.back[made.forward[i]] = static_cast<Byte>(i);
  return made;
}();

constexpr std::size_t largestBlock = 32;
using Block = std::array<Byte, largestBlock>;

class Rijndael {
 public:
  Rijndael(std::string_view key, std::size_t blockSize)
      : size_(blockSize), rounds_(std::max(key.size(), blockSize) / 4 + 6) {
    // A 16-byte key with 16-byte blocks gives 16 / 4 + 6 = 10 rounds and 16 * 11 = 176 key bytes;
    // a key or block of 32 bytes gives 14 rounds.
    const std::size_t total = size_ * (rounds_ + 1);
    keys_.assign(key.begin(), key.end());
    for (Byte constant = 1; keys_.size() < total;) {
      std::array<Byte, 4> word;
      std::copy(keys_.end() - 4, keys_.end(), word.begin());
      if (keys_.size() % key.size() == 0) {
        std::rotate(word.begin(), word.begin() + 1, word.end());
        for (Byte& byte : word) byte = boxes.forward[byte];
        word[0] ^= constant;
        constant = Twice(constant);
      } else if (key.size() > 24 && keys_.size() % key.size() == 16) {
        for (Byte& byte : word) byte = boxes.forward[byte];
      }
      // keys_ grows with each byte, so the index always reaches back exactly one key length.
      for (const Byte byte : word) keys_.push_back(byte ^ keys_[keys_.size() - key.size()]);
    }
  }

  void Encrypt(Block& block) const {
    AddKey(block, 0);
    for (std::size_t round = 1; round <= rounds_; ++round) {
      Block moved{};
      for (std::size_t i = 0; i < size_; ++i) moved[i] = boxes.forward[block[Source(i)]];
      if (round < rounds_) Mix(moved, {2, 3, 1, 1});
      block = moved;
      AddKey(block, round);
    }
  }

  void Decrypt(Block& block) const {
    // Undoes Encrypt from the last round back, with the steps inside a round reversed too; the
    // last round has no mixing in either direction.
    for (std::size_t round = rounds_; round > 0; --round) {
      AddKey(block, round);
      if (round < rounds_) Mix(block, {14, 11, 13, 9});
      Block moved{};
      for (std::size_t i = 0; i < size_; ++i) moved[Source(i)] = boxes.back[block[i]];
      block = moved;
    }
    AddKey(block, 0);
  }

 private:
  /// Where the row shift takes the byte for this place from. Rows of wide blocks are shifted further.
  std::size_t Source(std::size_t place) const {
    // In a 16-byte block, place 13 is in row 1 and takes its byte from (13 + 4) % 16 = 1.
    static constexpr std::size_t narrow[4] = {0, 1, 2, 3}, wide[4] = {0, 1, 3, 4};
    const std::size_t row = place % 4;
    return (place + 4 * (size_ == largestBlock ? wide : narrow)[row]) % size_;
  }
  void AddKey(Block& block, std::size_t round) const {
    for (std::size_t i = 0; i < size_; ++i) block[i] ^= keys_[round * size_ + i];
  }
  void Mix(Block& block, std::array<Byte, 4> factors) const {
    for (std::size_t column = 0; column < size_; column += 4) {
      std::array<Byte, 4> old;
      std::copy_n(block.begin() + column, 4, old.begin());
      for (std::size_t row = 0; row < 4; ++row) {
        Byte sum = 0;
        for (std::size_t i = 0; i < 4; ++i) sum ^= Product(old[(row + i) % 4], factors[i]);
        block[column + row] = sum;
      }
    }
  }

  std::size_t size_, rounds_;
  std::vector<Byte> keys_;
};

bool Fits(std::string_view key, std::string_view start) {
  return (key.size() == 16 || key.size() == 32) && (start.size() == 16 || start.size() == 32);
}
}  // namespace

bool Cipher::Encrypt(std::string_view plain, std::string_view key, std::string_view start, std::string& out) {
  if (!Fits(key, start)) return false;
  const Rijndael cipher(key, start.size());
  // 20 bytes in blocks of 16 get 12 bytes of value 12; 32 bytes get a full 16 more, so the last
  // byte always tells the padding.
  const std::size_t padding = start.size() - plain.size() % start.size();
  std::string text(plain);
  text.append(padding, static_cast<char>(padding));
  Block block{};
  std::copy(start.begin(), start.end(), block.begin());
  for (std::size_t at = 0; at < text.size(); at += start.size()) {
    // `block` holds `start` at first, and from then on the block enciphered last.
    for (std::size_t i = 0; i < start.size(); ++i) block[i] ^= static_cast<Byte>(text[at + i]);
    cipher.Encrypt(block);
    std::copy_n(block.begin(), start.size(), text.begin() + static_cast<std::ptrdiff_t>(at));
  }
  out = std::move(text);
  return true;
}

bool Cipher::Decrypt(std::string_view enciphered, std::string_view key, std::string_view start, std::string& out) {
  if (!Fits(key, start) || enciphered.empty() || enciphered.size() % start.size() != 0) return false;
  const Rijndael cipher(key, start.size());
  std::string text(enciphered);
  // Views the enciphered input and not `text`, whose blocks the loop overwrites.
  std::string_view before = start;
  for (std::size_t at = 0; at < text.size(); at += start.size()) {
    Block block{};
    std::copy_n(enciphered.begin() + at, start.size(), block.begin());
    cipher.Decrypt(block);
    for (std::size_t i = 0; i < start.size(); ++i) text[at + i] = static_cast<char>(block[i] ^ Byte(before[i]));
    before = enciphered.substr(at, start.size());
  }
  const std::size_t padding = static_cast<Byte>(text.back());
  // The range is checked first, since a padding above the block size could exceed the text and
  // make the subtraction below wrap around.
  if (padding == 0 || padding > start.size()) return false;
  if (text.find_first_not_of(text.back(), text.size() - padding) != std::string::npos) return false;
  text.resize(text.size() - padding);
  out = std::move(text);
  return true;
}
