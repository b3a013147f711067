#pragma once

#include <optional>
#include <string>
#include <string_view>

/// Enciphers short texts, exchanged as Base64: the mail settings of the server list. Key and start value have 16 or 32
/// letters each; with any other length there is no cipher.
class AES {
 public:
  AES(const std::string& key, const std::string& iv) { Setting(key, iv); }
  void Setting(const std::string& key, const std::string& iv);
  bool isKeyCheck = false;  // the lengths are right

  /// None without a cipher.
  std::optional<std::string> Encrypt(std::string_view text) const;
  /// None without a cipher, and for a text that is damaged or was enciphered with another key.
  std::optional<std::string> Decrypt(std::string_view text) const;
  /// "0A FF ", for the log.
  static std::string ReadByte(std::string_view bytearray);  // uncalled

 private:
  std::string KEY, IV;
};
