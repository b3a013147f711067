/*
 * Lets the player browse, by dungeon and by floor, the heroes used in clears. Both the dungeon
 * list and the drop-down end in ShowStatsOf, which either sends a request or, if none is needed,
 * sets the stats selection and raises the event itself. The popup listens for checkStatsList and
 * answers it with InitDraw, which rebuilds everything from g_SelectStageInfo. The drop-down is
 * therefore filled by code as well as by the player, and m_nPrevDropIndex tells the two apart.
 */
#include "modes/dungeon/KxGamePopup_StageClearHeroDeckStats.h"

#include "heroes/stats/HeroDeckStatsCardList.h"
#include "modes/dungeon/DungeonList.h"
#include "modes/dungeon/SelectDungeonCard.h"

#include "cards/stage/TowerRules.h"
#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "net/records/HeroShowData.h"
#include "net/records/Rifts.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/requests/Stage.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/lists/DropDownList.h"
#include "ui/stack/RvController.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGamePopup_StageClearHeroDeckStats);

namespace {
/// Where the numbers are not known yet, their answer brings the popup there.
void ShowStatsOf(std::int32_t stageIndex) {
  // True means that a request is under way, so the selection stays as it is until the answer
  // comes.
  if (Net::SendPacket_StageClear_HeroDeck_Stats(stageIndex, UserData::sTowerStageData->nTowerCurrentMonth)) return;
  PreLocalStatus::g_SelectStageInfo.nStatsStageIndex = stageIndex;
  const auto stage = DataStage_StageBase::Instance()->GetResource(stageIndex);
  if (!stage) return;
  // Taken from the stage's own row, so that the area and the floor of the statistics belong
  // together when the drop-down is rebuilt.
  PreLocalStatus::g_SelectStageInfo.nStatsAreaIndex = stage->excelData.area;
  if (UtilEventManager* const events = UtilEventManager::Instance()) events->hitCheckStatsList(stageIndex);
}

void CallbackClickStageItem(const Ptr<HeroShowData>& hero) {
  // Cards without a hero, or with one whose base data is absent, do not react.
  if (hero && hero->heroBaseData) Screens::PopUp("KxGamePopup_HeroBook_Detail", Value::List{hero, true});
}
}  // namespace

void KxGamePopup_StageClearHeroDeckStats::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_DungeonStageList, m_DungeonList, dropDownList, m_RiftUsersButton);
  CALLS(f, OnClickDungeonInfo, OnClickClose);
}

void KxGamePopup_StageClearHeroDeckStats::OnCreate() {
  RvController::OnCreate();
  dropDownList->OnSelectionChanged.Add(this, &KxGamePopup_StageClearHeroDeckStats::SortSelectionChangedDropList);
  m_DungeonList->callbackClickHandler = [this](const DungeonList::Dungeon& card) { CallbackClickItem(card); };
  m_DungeonStageList->callbackClickHandler = CallbackClickStageItem;
}

void KxGamePopup_StageClearHeroDeckStats::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkStatsList, &KxGamePopup_StageClearHeroDeckStats::OnStatsList);
}

void KxGamePopup_StageClearHeroDeckStats::OnSet(const Value& data) {
  RvController::OnSet(data);
  InitDraw();
}

void KxGamePopup_StageClearHeroDeckStats::InitDraw() {
  // Without a row for the root the mode of the previous draw stays in force.
  if (const auto root = DataStage_AreaBase::Instance()->GetResource(PreLocalStatus::g_SelectStageInfo.nAreaRootIndex))
    m_eAreaMode = root->eAreaModeType;
  m_DungeonList->MakeDungeonList();
  m_DungeonStageList->MakeStageList(m_eAreaMode);
  MakeDropList();
  // Asked only after MakeDungeonList, which may have selected a dungeon by default. The button is
  // for rifts alone, the same condition that OnClickDungeonInfo checks.
  const DungeonList::Dungeon chosen = m_DungeonList->GetSelectDungeon();
  UtilFunction::SetUI_ActiveSelf(m_RiftUsersButton, chosen && chosen->sRiftDungeonData);
}

// Outside the tower floors count from 1, so floor 3 of an area starting at 101 is stage 103. In
// the tower only each tenth floor is listed, and its stage depends on the month; other floors, and
// those without a row, give 0.
std::int32_t KxGamePopup_StageClearHeroDeckStats::StageOfFloor(const stResData_Area& area, std::int32_t floor) const {
  constexpr std::int32_t floorsPerBoss = 10;
  if (m_eAreaMode != AreaModeType::TowerDungeon) return area.start_stage + floor - 1;
  const auto row =
      floor % floorsPerBoss == 0 ? DataStage_Tower_Floor::Instance()->GetResource(area.start_stage + floor) : nullptr;
  return row ? TowerRules::ThisMonth(row).stage : 0;
}

void KxGamePopup_StageClearHeroDeckStats::MakeDropList() {
  const PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
  const auto area = DataStage_AreaBase::Instance()->GetResource(selected.nStatsAreaIndex);
  if (!area) return;
  auto& items = dropDownList->Items;
  items.clear();
  // Stays at the first item if the selected stage is not among those listed.
  m_nPrevDropIndex = 0;
  for (std::int32_t floor = 1; floor <= area->excelData.start_stage_vol; ++floor) {
    const std::int32_t stage = StageOfFloor(area->excelData, floor);
    if (stage == 0) continue;
    // Read before the item is added, so the size is the index it will get: in a tower where floors
    // 10 and 20 are listed, floor 20 gets index 1.
    if (stage == selected.nStatsStageIndex) m_nPrevDropIndex = static_cast<std::int32_t>(items.size());
    // The ID carries the stage as text, which SortSelectionChangedDropList parses back; the index
    // alone would not do, since floors can be left out.
    items.push_back(Make<DropDownListItem>(Format("{0}F", floor), std::to_string(stage)));
  }
  dropDownList->RebuildPanel();
  dropDownList->SetItemsToDisplay(static_cast<std::int32_t>(items.size()));
  // m_nPrevDropIndex already equals this index, so a change reported from here is ignored and does
  // not ask for the statistics again.
  dropDownList->SetItemIndex(m_nPrevDropIndex);
}

void KxGamePopup_StageClearHeroDeckStats::SortSelectionChangedDropList(std::int32_t index) {
  UtilFunction::Log(Format("SortSelectionChangedDropList index={0}", index));
  // Stores the new index and compares the old one in a single step; an unchanged index ends here.
  if (index == std::exchange(m_nPrevDropIndex, index)) return;
  std::int32_t stage = 0;
  if (ParseInt(dropDownList->Items.at(static_cast<std::size_t>(index))->ID(), stage)) ShowStatsOf(stage);
}

void KxGamePopup_StageClearHeroDeckStats::CallbackClickItem(const Ptr<SelectDungeonCardShowData>& card) {
  PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
  // nDifficulty carries the index of the dungeon's area.
  const std::int32_t areaIndex = card->nDifficulty;
  const auto area = DataStage_AreaBase::Instance()->GetResource(areaIndex);
  const Ptr<RiftDungeonData> rift = card->sRiftDungeonData;
  // A click on the dungeon already shown does nothing. Rifts can share an area, so they are told
  // apart by RID: with rift 7 shown, rift 9 of the same area still goes through.
  if (!area || (areaIndex == selected.nStatsAreaIndex && (!rift || rift->RID == selected.nRID))) return;
  selected.nStatsAreaIndex = areaIndex;
  if (rift) selected.nRID = rift->RID;
  // The mark moves at once, without waiting for the statistics.
  m_DungeonList->Check(card);
  // The tower keeps its progress apart from the other dungeons, so the floor to begin with comes
  // from a different record.
  ShowStatsOf(area->eAreaModeType == AreaModeType::TowerDungeon
                  ? UserData::sTowerStageData->FindNextStatStageIndex(areaIndex)
                  : UserData::dStageClearAreaProgressDatas->FindNextStageIndex(areaIndex));
}

void KxGamePopup_StageClearHeroDeckStats::OnClickDungeonInfo() {
  const DungeonList::Dungeon chosen = m_DungeonList->GetSelectDungeon();
  // The choice is read again at the click, and one without a rift sends nothing.
  if (chosen && chosen->sRiftDungeonData) Net::SendPacket_RiftUserList(chosen->sRiftDungeonData->RID);
}
