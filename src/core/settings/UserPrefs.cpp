/*
 * Puts a prefix before each key and hands it to Prefs, so that settings of the device and values
 * of each character live side by side in one store. The prefix is worked out at every call: once
 * AccountKeys::CSN changes, the same key reaches another character's value.
 */
#include "core/settings/UserPrefs.h"

#include <stdexcept>

#include "core/settings/AccountKeys.h"
#include "core/settings/Region.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"

namespace GameUserData {
std::string UserPrefs::UserKey(const std::string& key) {
  // "Setting_Sound" becomes "Local_Setting_Sound"; "Stage" becomes "42_Stage" for character 42 and
  // "0_Stage" while CSN is 0.
  const bool isOfDevice = key.starts_with("Setting_") || key.starts_with("Editor_");
  return (isOfDevice ? "Local_" : std::to_string(AccountKeys::CSN) + "_").append(key);
}

bool UserPrefs::PreHasKey(const std::string& key) { return Prefs::Has(UserKey(key)); }
void UserPrefs::PreDeleteKey(const std::string& key) { Prefs::Delete(UserKey(key)); }
void UserPrefs::PreSetString(const std::string& key, std::string_view value) { Prefs::SetText(UserKey(key), value); }
std::string UserPrefs::PreGetString(const std::string& key, std::string_view strDefault) {
  return Prefs::GetText(UserKey(key), strDefault);
}
void UserPrefs::PreSetInt(const std::string& key, std::int32_t value) { Prefs::SetInt(UserKey(key), value); }
std::int32_t UserPrefs::PreGetInt(const std::string& key, std::int32_t nValue) {
  return Prefs::GetInt(UserKey(key), nValue);
}
void UserPrefs::PreSetFloat(const std::string& key, float value) { Prefs::SetFloat(UserKey(key), value); }
float UserPrefs::PreGetFloat(const std::string& key, float fValue) { return Prefs::GetFloat(UserKey(key), fValue); }

void UserPrefs::PreSet64String(const std::string& key, std::string_view data) {
  std::string bytes;
  // Two bytes for each UTF-16 unit, the low one first: "A" gives 41 00, stored as "QQA=".
  // PreGet64String() relies on this order.
  for (const char16_t unit : ToUtf16(data)) {
    bytes += static_cast<char>(unit & 0xFF);
    bytes += static_cast<char>(unit >> 8);
  }
  PreSetString(key, ToBase64(bytes));
}

std::string UserPrefs::PreGet64String(const std::string& key, std::string_view strDefault) {
  std::string bytes;
  // A stored empty text can't be told from a missing one: both give the default, as does broken
  // Base64.
  if (!FromBase64(PreGetString(key), bytes) || bytes.empty()) return std::string(strDefault);
  std::u16string text;
  // An odd last byte is dropped. The casts keep bytes from 0x80 up from turning negative and
  // spoiling the high half.
  for (std::size_t i = 0; i + 1 < bytes.size(); i += 2)
    text += static_cast<char16_t>(static_cast<unsigned char>(bytes[i]) | static_cast<unsigned char>(bytes[i + 1]) << 8);
  return ToUtf8(text);
}

std::string UserPrefs::INIGetKeyValue(std::string_view, std::string_view, std::string_view) {
  throw std::runtime_error("profile files are not supported on this platform");
}
void UserPrefs::INIWriteKey(std::string_view, std::string_view, std::string_view, std::string_view) {
  throw std::runtime_error("profile files are not supported on this platform");
}

std::string Setting::UserPrefs_VerGubun() { return Format("_{0}_{1:D3}", UtilFunction::ServerType(), GameWebNo); }
std::string Setting::UserPrefs_VerAccount() { return UserPrefs_VerGubun(); }
// The suffix is added at each conversion, so the key follows the environment of that moment: on
// "QA" the name is followed by "_QA_" and the number.
Setting::CharacterKey::operator std::string() const { return name + UserPrefs_VerGubun(); }
}  // namespace GameUserData
