/*
 * Turns text into enciphered Base64 and back with one key and start value. Setting decides through
 * isKeyCheck whether there is a cipher at all; Encrypt and Decrypt both ask it first and answer a
 * failure with a warning and no value. Encrypt puts a byte order mark before the text, which
 * Decrypt takes off again.
 */
#include "core/AES.h"

#include "core/log/Log.h"
#include "engine/base/Cipher.h"
#include "engine/base/Format.h"

namespace {
constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";

std::string OneBytePerLetter(std::string_view text) {
  std::string bytes;
  for (std::size_t at = 0; at < text.size();) {
    const char32_t letter = NextCodePoint(text, at);
    bytes += letter < 0x80 ? static_cast<char>(letter) : '?';
    if (letter > 0xFFFF) bytes += '?';  // it counts as two
  }
  return bytes;
}
}  // namespace

void AES::Setting(const std::string& key, const std::string& iv) {
  KEY = OneBytePerLetter(key);
  IV = OneBytePerLetter(iv);
  // Measured after the conversion, so one byte stands for one counted letter.
  const auto isRight = [](const std::string& text) { return text.size() == 16 || text.size() == 32; };
  isKeyCheck = isRight(KEY) && isRight(IV);
  if (!isKeyCheck)
    UtilFunction::LogWarning(Format("*** Error AES Size key.Length={0}, iv.Length={1}", KEY.size(), IV.size()));
}

std::optional<std::string> AES::Encrypt(std::string_view text) const {
  std::string bytes;
  if (isKeyCheck && Cipher::Encrypt(std::string(byteOrderMark) + std::string(text), KEY, IV, bytes))
    return ToBase64(bytes);
  UtilFunction::LogWarning("*** Error Encrypt");
  return std::nullopt;
}

std::optional<std::string> AES::Decrypt(std::string_view text) const {
  std::string bytes, plain;
  if (!isKeyCheck || !FromBase64(text, bytes) || !Cipher::Decrypt(bytes, KEY, IV, plain)) {
    UtilFunction::LogWarning("*** Error Decrypt");
    return std::nullopt;
  }
  // The loop removes repeated marks too, including one that the text had itself.
  std::size_t start = 0;
  while (std::string_view(plain).substr(start).starts_with(byteOrderMark)) start += byteOrderMark.size();
  return plain.substr(start);
}

std::string AES::ReadByte(std::string_view bytearray) {
  std::string text;
  for (const char byte : bytearray) text += Format("{0:X2} ", static_cast<std::uint8_t>(byte));
  return text;
}
