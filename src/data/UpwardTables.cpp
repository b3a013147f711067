/*
 * Connects the function slots of Upward() to the tables and messages, so that callers who know
 * only core/Upward.h can still ask for them. The slots are filled once, while a namespace constant
 * is initialised. No table is read at that moment: the functions are only stored, and look things
 * up when they are called.
 */
#include "core/UiPatchRow.h"
#include "core/Upward.h"
#include "data/DataGameUI_UIPatch.h"
#include "data/DataMain_Config.h"
#include "data/DataStage_AreaBase.h"
#include "data/DataStage_StageBase.h"
#include "data/MessageData_StringSystem.h"
#include "data/ResManagerMessage.h"
#include "engine/LayoutFile.h"

// What the rooms below ask of texts and tables.

namespace {
// Copies the patches of one controller into plain UiPatchRow values, in the order in which the
// table lists them, so the caller needs no table types.
std::vector<UiPatchRow> PatchesOf(const std::string& controllerName) {
  std::vector<UiPatchRow> patches;
  for (const auto& [index, row] : DataGameUI_UIPatch::Instance()->GetResEnumerator(controllerName)) {
    const stDataGameUI_UIPatch& patch = row->excelData;
    patches.push_back({patch.obejctPath, patch.delay, patch.interval, patch.duration, patch.nPatchType, patch.param});
  }
  return patches;
}

/// Such an area tells its day where others tell the stage that opens them.
std::int32_t GuildDungeonDay(std::int32_t stage) {
  // Either lookup may find nothing: an unknown stage, an unknown area and an area of another mode
  // all give -1.
  const auto row = DataStage_StageBase::Instance()->GetResource(stage);
  const auto area = row ? DataStage_AreaBase::Instance()->GetResource(row->excelData.area) : nullptr;
  return area && area->eAreaModeType == AreaModeType::GuildDungeon ? area->excelData.prev_stage : -1;
}

// The constant exists for the side effect of its initialiser. The order of static initialisation
// between source files is not fixed, so other static initialisers must not count on these slots
// being filled.
const bool filled = [] {
  UpwardCalls& upward = Upward();
  upward.ConfigValue = [](const std::string& key) { return DataMain_Config::GetConfigValue(key); };
  upward.Message = [](const std::string& key) { return ResManagerMessage::GetMsg(key); };
  upward.SystemMessage = [](const std::string& key) { return MessageData_StringSystem::GetSystemMsg(key); };
  upward.UiPatchRows = PatchesOf;
  upward.GuildDungeonDay = GuildDungeonDay;
  upward.LoadLanguage = ResManagerMessage::Init_LoadLanguage;
  upward.ForgetTables = TableBase::ForgetAll;
  LayoutFile::SetTextSource([](std::string_view key) { return ResManagerMessage::GetMsg(key); });
  return true;
}();
}  // namespace
