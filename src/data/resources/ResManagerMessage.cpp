/*
 * Turns a key into a text of the current language: the form of the key picks the table, and the
 * row's text is filled with the caller's values or else the row's own. A change of language goes
 * through Init_LoadLanguage, which sets strDefault first and then has tables, listeners and
 * layouts follow.
 */
#include "data/resources/ResManagerMessage.h"

#include <array>

#include "core/Helpers.h"
#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "core/settings/PlayerPrefManager.h"
#include "data/resources/MessageData_StringSystem.h"
#include "data/resources/MessageTable.h"
#include "engine/drawing/CharacterForms.h"
#include "engine/layouts/LayoutFile.h"

namespace {
std::string strDefault;  // the language of the texts in use

void UseLanguage(const std::string& name) {
  strDefault = name;
  CharacterForms::Follow(UtilFunction::ToEnum(name, SystemLanguage::English));
}

MessageTable& TableOf(std::string_view key) {
  std::int64_t number = 0;
  if (key.size() == 7 && ParseInt(key, number)) {
    // Texts of seven digits compare as their numbers do.
    if (key > "8000000") return *MessageData_StringSkill::Instance();
    // Both limits are exclusive: "8000001" is a skill text, "8000000" a story text, and "5000000"
    // falls through to the general table.
    if (key > "5000000") return *MessageData_StringStory::Instance();
  } else if (key.starts_with("System_")) {
    return *MessageData_StringSystem::Instance();
  }
  return *MessageData_StringTable::Instance();
}

/// Ten values at most, separated by line breaks, backslashes or commas; those left out print nothing.
std::string GetFormatDefine(const basicMessage& message) {
  std::string_view parameters = message.msgParameter;
  std::array<FormatArg, 10> args;
  for (FormatArg& arg : args) {
    // Empty values keep their place: "5,,7" gives "5", nothing and "7". An eleventh value is
    // ignored.
    const std::size_t end = parameters.find_first_of("\n\\,");
    arg = FormatArg(parameters.substr(0, end));
    if (end == std::string_view::npos) break;
    parameters.remove_prefix(end + 1);
  }
  return FormatMessage(message, args);
}
}  // namespace

std::string ResManagerMessage::GetMsg(std::string_view stringKey, const std::vector<FormatArg>& listParams) {
  if (stringKey.empty()) return {};
  const std::string_view key = Trim(stringKey);
  const MessageTable::Row message = TableOf(key).GetResource(key);
  if (!message) {
    if (UtilFunction::IsDebugLog)
      UtilFunction::LogWarning(Format("*** Error ResManagerMessage GetMessageParam [{0}]", stringKey));
    // Without a row the key itself is shown, untrimmed.
    return std::string(stringKey);
  }
  // The caller's values go before the row's own; with neither, the text is returned unformatted.
  if (!listParams.empty()) return FormatMessage(*message, listParams);
  if (!message->msgParameter.empty()) return GetFormatDefine(*message);
  return message->msgDefault;
}

std::string ResManagerMessage::GetMsg(std::int32_t key, const std::vector<FormatArg>& listParams) {
  // The temporary string lives until the call returns, so the view stays valid.
  return GetMsg(std::string_view(std::to_string(key)), listParams);
}

const std::string& ResManagerMessage::Language() {
  if (strDefault.empty()) UseLanguage(PlayerPrefManager::Instance()->Setting_Language());
  return strDefault;
}

// Empty means unread: the next Language() takes it from the settings again.
void MessageTable::ForgetLanguage() { strDefault.clear(); }

void ResManagerMessage::Init_LoadLanguage() {
  const std::string chosen = PlayerPrefManager::Instance()->Setting_Language();
  if (chosen == strDefault) return;
  // Comes before the reloading, so that Language() already gives the new one to whatever asks
  // during it.
  UseLanguage(chosen);
  UtilEventManager* const hub = UtilEventManager::Instance();
  // Two rounds: the first tables are ready for the listeners of hitChangeLoadMessage, the rest
  // before layouts and hitChangeLanguage.
  TableBase::ReadAgain(TableBase::OnLanguage::ReloadFirst);
  if (hub) hub->hitChangeLoadMessage(strDefault);
  TableBase::ReadAgain(TableBase::OnLanguage::Reload);
  LayoutFile::TextsChanged();
  if (hub) hub->hitChangeLanguage(strDefault);
}
