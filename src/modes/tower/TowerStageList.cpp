/*
 * Turns one tower's range of floor keys into a list of TowerFloorShowData and keeps one of them
 * selected. MakeStageList rebuilds the entries, shows the rows and picks a floor; ShowCard binds a
 * card to the entry of its index. The entries call back into the list through the handlers set in
 * MakeFloor, and a change of selection is noted by raising isUpdateSlot on the entries concerned.
 */
#include "modes/tower/TowerStageList.h"

#include <algorithm>

#include "cards/stage/TowerRules.h"
#include "data/general/DataMain_Config.h"
#include "data/stage/DataStage_AreaBase.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "modes/tower/TowerStageItemCard.h"
#include "net/records/Tower.h"
#include "net/session/UserData.h"
#include "ui/lists/Ringscroll.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(TowerStageItemRow);
REGISTER_COMPONENT(TowerStageList);

TowerStageList::Floor TowerStageList::MakeFloor(std::int32_t position, std::int32_t floorKey) {
  const auto floor = Make<TowerFloorShowData>();
  floor->nSeqno = position;
  floor->selectTowerMode = selectTowerMode;
  floor->SetTowerFloor(floorKey, UserData::sTowerStageData->nTowerCurrentMonth);
  // position counts from 0 and currentTowerFloor is the number cleared: with 5 cleared, positions
  // 0 to 4 are clear, 5 is open and the rest are neither.
  floor->bModeClear = position < currentTowerFloor;
  floor->bModeOpen = position == currentTowerFloor;
  // The handlers keep a bare this, so an entry must not be used after its list is gone.
  floor->slotClickHandler = [this](const Floor& tapped) { return CallbackClickItem(tapped); };
  floor->slotChoiceHandler = [this](const Floor& shown) { return shown == selectTowerData; };
  floor->checkHardSmogHandler = [this](const Floor& shown) { return CallbackHardSmog(shown); };
  floor->slotRewardClickHandler = [this](const Floor& tapped) {
    if (callbackRewardClickHandler) callbackRewardClickHandler(tapped);
    return true;
  };
  return floor;
}

void TowerStageList::MakeStageList(std::int32_t showChoiceFloor) {
  const TowerStageData& tower = *UserData::sTowerStageData;
  const auto area = TowerRules::AreaOf(selectTowerMode);
  const std::int32_t floors = area ? std::max(area->excelData.start_stage_vol, 0) : 0;
  currentTowerFloor =
      std::clamp(selectTowerMode == TowerRules::normal ? tower.nTowerNormalFloor : tower.nTowerHardFloor, 0, floors);
  listCardShow.clear();
  selectTowerData = nullptr;
  for (std::int32_t position = 0; position < floors; ++position)
    listCardShow.push_back(MakeFloor(position, area->excelData.start_stage + position + 1));
  if (floors == 0) {
    ShowRows(0);
    return;
  }

  listCardShow.front()->bFloorBottom = listCardShow.back()->bFloorTop = true;
  // With 10 floors cleared, a wish for 3 gives index 2, while 10 or 0 gives index 10. In a fully
  // cleared tower that index would be one past the end, so the top floor is taken.
  const std::int32_t chosen = std::min(
      showChoiceFloor > 0 && showChoiceFloor < currentTowerFloor ? showChoiceFloor - 1 : currentTowerFloor, floors - 1);
  ShowRows(listCardShow.size());
  tabScroll->SetMoveIndexRow(chosen, true);
  CallbackClickItem(listCardShow[chosen]);
}

void TowerStageList::UpdateTowerList() {
  for (const Floor& floor : listCardShow) floor->isUpdateSlot = true;
}

bool TowerStageList::CallbackClickItem(const Floor& floor) {
  if (floor == selectTowerData) return true;
  if (selectTowerData) selectTowerData->isUpdateSlot = true;
  selectTowerData = floor;
  floor->isUpdateSlot = true;
  if (callbackClickHandler) callbackClickHandler(floor);
  return true;
}

bool TowerStageList::CallbackHardSmog(const Floor& floor) const {
  // With an interval of 10 and 23 floors cleared, position 29 is still open and 30 is sealed, as
  // 30 / 10 exceeds 23 / 10. Group 0 seals nothing and is not divided by.
  const std::int32_t group =
      selectTowerMode == TowerRules::normal ? 0 : DataMain_Config::GetConfigInt("c_tower_hard_seal_interval");
  return group > 0 && floor->nSeqno / group > currentTowerFloor / group;
}

bool TowerStageList::ShowCard(Object* card, std::int32_t index) {
  return Bind<TowerStageItemCard>(card, listCardShow, index);
}
