/*
 * Keeps filter records as JSON text in the user preferences. Load and Save pass a plain pointer
 * with the description of its fields, so Read and Write serve every kind of filter. An empty key
 * turns both into no-ops.
 */
#include "cards/hero/SavedFilter.h"

#include <cstdint>
#include <string>

#include "cards/rules/GameRules.h"
#include "core/JsonHelper.h"
#include "core/log/Log.h"
#include "core/log/Trace.h"
#include "core/settings/UserPrefs.h"
#include "data/stage/Unlocks.h"
#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"

using UtilFunction::CheckGame_StageClear, UtilFunction::LogWarning;

namespace SavedFilter {
std::string KeyOf(const std::string& listKey) { return "UserPrefs_Filter/" + listKey; }

bool IsOpen(bool tells) { return CheckGame_StageClear(StageThatOpens(Unlock::HeroFilter), tells ? 1 : 0); }

// Descending (-1) gives a height of 1 and ascending (1) a height of -1, which turns the arrow
// over. An orderSort of 0 would flatten it.
void ShowDirection(Image* arrow, std::int32_t orderSort) {
  if (arrow) arrow->object->SetLocalScale({1, static_cast<float>(-orderSort), 1});
}

// The filter must hold its defaults already, since every early return leaves it untouched.
void Read(const std::string& key, void* filter, const FieldType& type) {
  if (key.empty()) return;
  const std::string text = GameUserData::UserPrefs::PreGetString(key);
  Trace(" ---> DebugLoadTime, name=LoadJsonFilter(), key={0}, strload={1}", key, text);
  if (text.empty()) return;
  Json json;
  if (std::string error; !Json::Parse(text, json, &error))
    return LogWarning(Format("*** Error LoadJsonFilter(), strload={0}, Exception={1}", text, error));
  UtilFunction::JsonHelper::FromJson(json, filter, type);
}

void Write(const std::string& key, const void* filter, const FieldType& type) {
  if (key.empty()) return;
  const std::string text = UtilFunction::JsonHelper::ToJson(filter, type).Write();
  const std::string before = GameUserData::UserPrefs::PreGetString(key);
  // Saving an unchanged filter costs a read but no write.
  if (text == before) return;
  GameUserData::UserPrefs::PreSetString(key, text);
  Trace(" ---> DebugLoadTime, name=SaveJsonFilter(), key={0}, strSave={1}, strload={2}", key, text, before);
}
}  // namespace SavedFilter
