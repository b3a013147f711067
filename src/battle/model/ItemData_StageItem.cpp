/*
 * Turns a stage number into the cells of its map and, when asked, has the board built from them.
 * FindStageData drives the steps in a fixed order: the stage tables give map and theme, the hurdle
 * component is looked up or created, then the map file is read into a list and indexed by column
 * and row. The steps share stageMapId: below 1 it means no map, and reading stops with both
 * containers empty. GetResource can answer only after a successful read.
 */
#include "battle/model/ItemData_StageItem.h"

#include "battle/model/GameManager.h"
#include "battle/model/StageHurdle.h"
#include "core/Helpers.h"
#include "core/log/Trace.h"
#include "data/resources/ResManagerDataText.h"
#include "data/stage/DataStage_Roundgroup.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataTheme_MapTheme.h"
#include "engine/assets/Assets.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "net/session/PreLocalStatus.h"

REGISTER_COMPONENT(ItemData_StageItem);

constexpr EnumName<eMapObjType> mapObjTypes[] = {{"none", eMapObjType::none},
                                                 {"used", eMapObjType::used},
                                                 {"enemy", eMapObjType::enemy},
                                                 {"player", eMapObjType::player},
                                                 {"deco", eMapObjType::deco}};
// The argument's value is ignored; its type alone selects this overload for the enum.
std::span<const EnumName<eMapObjType>> EnumNames(eMapObjType) { return mapObjTypes; }

namespace {
// Receives the rows of a map file. NewRow hands out the raw part of a fresh cell to be filled, and
// KeepRow then derives the other fields and stores it. KeepRow moves `next` away, so each kept row
// needs its own NewRow first.
struct CellReader final : RowSink {
  void* NewRow() override {
    next = Make<stMapCell>();
    return &next->excelData;
  }
  void KeepRow(int) override {
    next->mapObjType = UtilFunction::ToEnum(next->excelData.objecttype, eMapObjType::used);
    // The text has been turned into mapObjType by now, so the cell need not hold on to it.
    next->excelData.objecttype.clear();
    // Only for these two types is the parameter a line-up number; for others slotnumber stays 0.
    if (next->mapObjType == eMapObjType::enemy || next->mapObjType == eMapObjType::player)
      ParseInt(next->excelData.objecttype_param, next->slotnumber);
    cells.emplace_back(std::move(next));
  }
  Ptr<stMapCell> next;
  std::vector<ItemData_StageItem::Cell> cells;
};
}  // namespace

void ItemData_StageItem::Describe(Fields& f) { FIELDS(f, stageIndex, stageMapId); }

std::string ItemData_StageItem::strNameResText() const { return Format("MapItemData_{0:D4}", stageMapId); }

void ItemData_StageItem::FindStageData(bool isMakeStageHurdle) {
  Trace(" ---> DebugLoadTime, name={0}, FindMapStage() #1, stageIndex={1}, isMakeStageHurdle={2}, choice_RoundId={3}",
        UtilFunction::LogComponentName(this), stageIndex, isMakeStageHurdle,
        PreLocalStatus::g_SelectStageInfo.choice_RoundId);
  // A failure is only logged here, because Read_StageData checks stageMapId itself and still has
  // to empty the old map.
  if (!FindStageTable(stageIndex))
    UtilFunction::LogWarning(Format("*** Warning name={0}, FindMapStage() tableMapStage is null, stageIndex={1}",
                                    UtilFunction::LogComponentName(this), stageIndex));
  // Must come before the read, which ends by using mapStageHurdle to build the board.
  FindHurdle(isMakeStageHurdle);
  Read_StageData(isMakeStageHurdle);
}

bool ItemData_StageItem::FindStageTable(std::int32_t groupId) {
  const std::int32_t chosenGroup = PreLocalStatus::g_SelectStageInfo.choice_RoundId;
  if (groupId != stageIndex) {
    UtilFunction::LogWarning(
        Format("*** Error ItemData_StageItem::FindStageTable(), groupId={0}, stageIndex={1}, choice_RoundId={2}",
               groupId, stageIndex, chosenGroup));
    stageIndex = groupId;
  }
  // Reset first, so that an unknown stage doesn't keep the theme of the previous one.
  tableMapTheme = nullptr;
  tableStageBase = DataStage_StageBase::Instance()->GetResource(stageIndex);
  if (tableStageBase) {
    std::int32_t group = tableStageBase->excelData.roundgroup_id, round = tableStageBase->excelData.roundgroup_vol;
    // A chosen group replaces the stage's own, but the round changes only from the second one on.
    // With group 12 chosen and round 3 running, row (12, 3) is read; in round 1 it is (12,
    // roundgroup_vol).
    if (chosenGroup >= 1) {
      group = chosenGroup;
      const GameManager* const battle = GameManager::GetInstance();
      if (battle && battle->m_nCurrentRoundStage >= 2) round = battle->m_nCurrentRoundStage;
    }
    if (const auto row = DataStage_Roundgroup::Instance()->GetResource(group, round)) {
      // Values of 1 or more set beforehand win over the table. They also survive a later call, so
      // reusing this component for another stage needs them set back below 1.
      if (stageMapId < 1) stageMapId = row->excelData.map_id;
      if (stageMapTheme < 1) stageMapTheme = row->excelData.map_theme;
    }
    // Unlike the table's theme, this one replaces even a theme that was already set.
    if (const std::int32_t theme = PreLocalStatus::g_SelectStageInfo.nGuildWarMapThemeIndex;
        stageIndex == StageIndex::guildWar && theme >= 1)
      stageMapTheme = theme;
    tableMapTheme = DataTheme_MapTheme::Instance()->GetResource(stageMapTheme);
  }
  // The map number alone decides: a preset one gives true even when the stage has no row.
  if (stageMapId >= 1) return true;
  UtilFunction::LogWarning(Format("*** Warning name={0}, tableStageBase is null, stageIndex={1}, stageMapId={2}",
                                  UtilFunction::LogComponentName(this), stageIndex, stageMapId));
  return false;
}

// Looks for an existing hurdle in either case, but creates and activates one only when the board
// is to be built.
void ItemData_StageItem::FindHurdle(bool isMakeStageHurdle) {
  if (!mapStageHurdle) mapStageHurdle = object->Find<StageHurdle>();
  if (!isMakeStageHurdle) return;
  if (!mapStageHurdle) {
    Object* const stage = Object::Create(Format("MapStage_{0:D4}", stageIndex), object);
    // The cast gives null if the added component is of another type; Make_MapHurdle then logs a
    // warning and builds nothing.
    mapStageHurdle = dynamic_cast<StageHurdle*>(stage->Add("InGameMapHurdle"));
  }
  if (mapStageHurdle) mapStageHurdle->object->SetActive(true);
}

void ItemData_StageItem::Read_StageData(bool isMakeStageHurdle) {
  // Emptied before any check, so a failed read leaves no cells of the former map behind.
  listMapItemData.clear();
  DicResource.Clear();
  if (stageMapId < 1) {
    UtilFunction::LogWarning(
        Format("*** Warning ItemData_StageItem Read_StageData() stageID is null, mapItemId={0}", stageMapId));
    return;
  }
  CellReader reader;
  const std::string name = strNameResText();
  const int count = TableBase::ReadFile(name, ResManagerDataText::GetDataResStage(name + "_za"),
                                        RowTypeOf<stResData_StageItem>(), reader);
  if (count <= 0) {
    reader.cells.clear();
    UtilFunction::LogError(
        Format("*** Warning ItemData_StageItem Read_StageData() userarray is null, mapItemId={0}", stageMapId));
  }
  // The list has to be filled before Init_Dictionary, which indexes its cells.
  listMapItemData = std::move(reader.cells);
  Init_Dictionary();
  if (isMakeStageHurdle) Make_MapHurdle();
}

void ItemData_StageItem::Init_Dictionary() {
  for (std::size_t i = 0; i < listMapItemData.size(); ++i) {
    const Cell& cell = listMapItemData[i];
    // A second cell with the same key is reported but not removed from listMapItemData, so the
    // list can hold more cells than the dictionary.
    if (!DicResource.Add(cell->IndexKey(), cell))
      UtilFunction::LogError(Format("*** Error ItemData_StageItem duplicate [{0}] IndexKey={1}", i, cell->IndexKey()));
  }
}

ItemData_StageItem::Cell ItemData_StageItem::GetResource(std::int32_t nKeyNoX, std::int32_t nKeyNoY) const {
  // Must match stMapCell::IndexKey. Column 3, row 7 gives 307; keys are unique only while rows
  // stay within 0 to 99, as column 2, row 107 would give 307 too.
  const std::int32_t key = nKeyNoX * 100 + nKeyNoY;
  if (const Cell* cell = DicResource.Find(key)) return *cell;
  UtilFunction::LogWarning(
      Format("*** Error ItemData_StageItem GetResource [{0}] Count[{1}]", key, DicResource.Count()));
  return {};
}

void ItemData_StageItem::Make_MapHurdle() {
  if (!mapStageHurdle) {
    UtilFunction::LogWarning(Format("*** Warning name={0} Make_MapHurdle(), mapStageHurdle is null, mapItemId={1}",
                                    UtilFunction::LogComponentName(this), stageMapId));
    return;
  }
  // Set before the call, which takes no arguments: this pointer is how the hurdle is told which
  // map to build.
  mapStageHurdle->gameStageItem = this;
  mapStageHurdle->Make_MapHurdle();
}
