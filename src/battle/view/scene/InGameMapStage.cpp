/*
 * Picks the child object that stands for the selected stage, gives it the ids of its map, theme
 * and round, and has it find its stage data. OnEnable or the first frame starts this, whichever
 * comes first, and isFindObjects keeps the later one from doing it again. The ids are put on
 * gameStageItem before FindStageData is called. Apart from that, a static store of templates,
 * shared by all instances, serves GetStagePrefab.
 */
#include "battle/view/scene/InGameMapStage.h"

#include <ranges>
#include <unordered_map>

#include "battle/model/GameManager.h"
#include "battle/model/ItemData_StageItem.h"
#include "battle/view/scene/InGameCamera.h"
#include "battle/view/scene/InGameManager.h"
#include "core/Upward.h"
#include "core/log/Trace.h"
#include "data/resources/ResManager.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Roundgroup.h"
#include "data/stage/DataStage_StageBase.h"
#include "net/session/PreLocalStatus.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(InGameMapStage);

namespace {
std::unordered_map<std::string, Ref<Object>> DicResPrefab;  // by names in lower case
// Hooks the clearing into Upward while statics are initialised, so that code which knows Upward
// alone can empty the store. The comma expression yields the true that the constant takes.
const bool clearsStagePrefabs = (Upward().ClearStagePrefab = InGameMapStage::ClearStagePrefab, true);

/// "MapStageData_100101"; 0 when the name ends with no number.
std::int32_t StageInName(const std::string& name) {
  std::int32_t stage = 0;
  // The last underscore counts, so "Map_2_15" gives 15. One at the very start does not, so "_12"
  // gives 0.
  if (const std::size_t gap = name.rfind('_'); gap != name.npos && gap > 0) ParseInt(name.substr(gap + 1), stage);
  return stage;
}
}  // namespace

void InGameMapStage::OnEnable() {
  if (!isFindObjects) FindObjects();
}

void InGameMapStage::OnFirstFrame() { OnEnable(); }

void InGameMapStage::FindObjects() {
  isFindObjects = true;
  IsFindMapStage = false;
  UtilFunction::LogTrace(this, "#1");
  FindMapStage(true);
  UtilFunction::LogTrace(this, "#7");
  UtilFunction::LogTrace(this, "#9");
}

void InGameMapStage::FindMapStage(bool isGamePlaying) {
  gameStageItem = ChooseStageItem(isGamePlaying);
  if (isGamePlaying) UtilFunction::LogTrace(this, "#6-1");
  // ChooseStageItem switches off the candidates it passes, the chosen one too unless it sits on
  // this very object, so it has to be switched on here.
  gameStageItem->object->SetActive(true);
  if (isGamePlaying) UtilFunction::LogTrace(this, "#6-2");
  ChooseMap();
  gameStageItem->FindStageData(true);
  if (isGamePlaying) UtilFunction::LogTrace(this, "#6-3");
  IsFindMapStage = true;
}

// Walks the list from its end, so of two items for the same stage the later one wins. Without a
// match, and when not playing, the first item in the list whose name starts with an underscore is
// taken, since earlier ones overwrite later ones. Failing that, a child named "MapStageData" is
// used, or a new one is made.
ItemData_StageItem* InGameMapStage::ChooseStageItem(bool isGamePlaying) {
  constexpr const char* madeName = "MapStageData";
  const std::int32_t stage = PreLocalStatus::g_SelectStageInfo.nStageIndex();
  ItemData_StageItem* chosen = nullptr;
  const auto items = UtilFunction::ListFindChildByComponent<ItemData_StageItem>(object, false, false);
  for (ItemData_StageItem* const item : std::views::reverse(items)) {
    if (item->object != object) item->object->SetActive(false);
    if (item->object->Name().starts_with('_')) {
      item->stageIndex = 0;
      if (!isGamePlaying) chosen = item;  // unless one is there for this very stage
      continue;
    }
    if (item->stageIndex < 1) item->stageIndex = StageInName(item->object->Name());
    if (item->stageIndex == stage) return item;
  }
  if (!chosen) {
    Object* holder = UtilFunction::FindChildByName(object, madeName, false);
    if (!holder) holder = Object::Create(isGamePlaying ? madeName : Format("MapStageData_{0:D3}", stage), object);
    chosen = holder->GetOrAdd<ItemData_StageItem>();
  }
  chosen->stageIndex = stage;
  return chosen;
}

void InGameMapStage::ChooseMap() {
  const PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
  const GameManager* const battle = GameManager::GetInstance();
  const std::int32_t number = battle ? battle->m_nCurrentRoundStage : 0;
  // In round 1 a selection with both map and theme stands as it is; in round 2 the table decides,
  // provided choice_RoundId is at least 1. Without a battle the number is 0, so the table is asked
  // just when the map or the theme is 0. A missing row falls back to the selection.
  const bool asksTable =
      selected.choice_RoundId >= 1 && (number > 1 || selected.choice_MapItemId == 0 || selected.choice_MapTheme == 0);
  const auto round =
      asksTable ? DataStage_Roundgroup::Instance()->GetResource(selected.choice_RoundId, number) : nullptr;
  gameStageItem->stageMapId = round ? round->excelData.map_id : selected.choice_MapItemId;
  gameStageItem->stageMapTheme = round ? round->excelData.map_theme : selected.choice_MapTheme;
  gameStageItem->stageRoundId = round ? round->IndexKey() : selected.choice_RoundKey;
}

void InGameMapStage::MapStageSound(bool isGamePlaying) {
  if (!isGamePlaying) return;
  UtilFunction::LogTrace(this, "#5");
  const auto stage = DataStage_StageBase::Instance()->GetResource(PreLocalStatus::g_SelectStageInfo.nStageIndex());
  const auto area = stage ? DataStage_AreaBase::Instance()->GetResource(stage->excelData.area) : nullptr;
  if (area && area->eAreaModeType == AreaModeType::BossRaidDungeon) return;  // begins after the boss's entrance
  InGameManager::Instance()->gameInCamera->ChangeChapter();
}

Object* InGameMapStage::GetStagePrefab(const std::string& strPrefabName, bool isLoadDebug) {
  const std::string key = ToLower(strPrefabName);
  if (const auto kept = DicResPrefab.find(key); kept != DicResPrefab.end()) {
    if (kept->second) return kept->second;
    UtilFunction::Log("*** Error InGameMapStage::GetStagePrefab() null strPrefabName=" + strPrefabName);
    // The stored reference has gone empty. The entry must go first, as emplace leaves an existing
    // key untouched and the template loaded below would not be kept.
    DicResPrefab.erase(kept);
  }
  if (isLoadDebug) Trace("InGameMapStage::GetStagePrefab() strPrefabName={0}", strPrefabName);
  Object* const found = ResManager::GetResPrefab(key);
  // A failed load is not stored, so the next call tries again.
  if (found) DicResPrefab.emplace(key, found);
  return found;
}

void InGameMapStage::ClearStagePrefab() { DicResPrefab.clear(); }
