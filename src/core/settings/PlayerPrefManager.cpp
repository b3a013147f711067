/*
 * Gives each setting an object that holds its key and fallback and passes reads and writes
 * straight to UserPrefs, so no value is cached here. The keys start with "Setting_", which makes
 * UserPrefs file them under the device rather than the character.
 */
#include "core/settings/PlayerPrefManager.h"

#include <algorithm>

#include "core/Upward.h"
#include "core/settings/UserPrefs.h"
#include "core/settings/UserVersion.h"
#include "engine/base/Format.h"
#include "engine/device/Device.h"

using namespace GameUserData;

PlayerPrefManager* PlayerPrefManager::Instance() {
  static auto* const instance = new PlayerPrefManager;
  return instance;
}

PlayerPrefManager::Number::Number(const char* key, std::int32_t otherwise, std::int32_t most)
    : key_(key), otherwise_(otherwise), most_(most) {}
std::int32_t PlayerPrefManager::Number::operator()() const {
  // The cap applies to reading alone: with a most of 1, a stored 2 reads as 1 but stays 2 in the
  // store.
  return std::min(UserPrefs::PreGetInt(key_, otherwise_), most_);
}
void PlayerPrefManager::Number::operator=(std::int32_t value) { UserPrefs::PreSetInt(key_, value); }

PlayerPrefManager::Volume::Volume(const char* key, float otherwise) : key_(key), otherwise_(otherwise) {}
float PlayerPrefManager::Volume::operator()() const { return UserPrefs::PreGetFloat(key_, otherwise_); }
void PlayerPrefManager::Volume::operator=(float value) { UserPrefs::PreSetFloat(key_, value); }

PlayerPrefManager::Text::Text(const char* key) : key_(key) {}
std::string PlayerPrefManager::Text::operator()() const { return UserPrefs::PreGetString(key_); }
void PlayerPrefManager::Text::operator=(const std::string& value) { UserPrefs::PreSetString(key_, value); }

std::string PlayerPrefManager::Language::operator()() const {
  std::string language = Text::operator()();
  if (!language.empty()) return language;
  const std::string& region = UserVersion::regionServer;
  const std::string ofDevice = Device::LanguageName();
  // The edition has to offer the device's language: Korean on "jp" gives English, and so does
  // Japanese on "kr".
  const bool isKept = region == "jp"   ? ofDevice == "Japanese" || ofDevice.starts_with("Chinese")
                      : region == "kr" ? ofDevice == "Korean"
                                       : false;
  language = isKept ? ofDevice : "English";
  // Stored past operator=, which would load the language anew. From now on a change of the
  // device's language has no effect.
  UserPrefs::PreSetString(key_, language);
  return language;
}

void PlayerPrefManager::Language::operator=(const std::string& value) {
  if (Text::operator()() == value) return;
  Text::operator=(value);
  Upward().LoadLanguage();
}

void PlayerPrefManager::DeletePlayerPref() {
  // The cast picks Text's assignment, which loads no language; the empty value lets the next
  // reading choose again.
  static_cast<Text&>(Setting_Language) = "";
  Setting_LastLoginUSN = 0;
  Setting_Review = 0;
  Setting_LoginType = 0;
}
