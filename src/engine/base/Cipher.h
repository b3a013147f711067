#pragma once

#include <string>
#include <string_view>

/// The Rijndael cipher in CBC mode with padding, for texts that other programs encipher. Key and start value have 16 or
/// 32 bytes each; the start value's length is the block's. With 16 it is the AES everybody knows; few libraries know
/// blocks of 32.
namespace Cipher {
/// False when a length is wrong.
bool Encrypt(std::string_view plain, std::string_view key, std::string_view start, std::string& out);
/// False when a length is wrong or the padding is damaged, as after a wrong key.
bool Decrypt(std::string_view enciphered, std::string_view key, std::string_view start, std::string& out);
}  // namespace Cipher
