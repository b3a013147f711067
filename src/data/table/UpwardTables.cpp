/*
 * Fills the hooks through which other code reaches texts and tables without including their
 * headers.
 */
#include "core/Upward.h"
#include "data/resources/MessageData_StringSystem.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/layouts/LayoutFile.h"

// What the rooms below ask of texts and tables.

namespace {
// Nothing reads the value; its initializer is there to set the hooks during static initialization.
const bool filled = [] {
  UpwardCalls& upward = Upward();
  upward.SystemMessage = [](const std::string& key) { return MessageData_StringSystem::GetSystemMsg(key); };
  upward.LoadLanguage = ResManagerMessage::Init_LoadLanguage;
  upward.ForgetTables = TableBase::ForgetAll;
  LayoutFile::SetTextSource([](std::string_view key) { return ResManagerMessage::GetMsg(key); });
  return true;
}();
}  // namespace
