/*
 * Carries tower progress over the wire and picks the floor or the statistics stage that fits a
 * given tower. The order of values in the fields methods is their order on the wire, so it can't
 * be changed on one side alone.
 */
#include "net/records/Tower.h"

#include <algorithm>

#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Tower_Floor.h"

void TowerStageData::fields(Wire& w) {
  w(nTowerCurrentMonth)(nTowerNormalFloor)(nTowerHardFloor)(nNextResetTime)(nTowerCurrentYear);
  w(nTowerNormalBestYear)(nTowerNormalBestMonth)(nTowerNormalBestFloor)(nTowerHardBestYear)(nTowerHardBestMonth);
  w(nTowerHardBestFloor)(nTowerHardFloorClearTurn)(nTowerHardReward)(nPrevTowerHardFloor)(nTowerHardEnterCount);
  w(nTowerHardRewardBestFloor);
}

std::int32_t TowerStageData::GetCurrentFloor(const Ptr<const DataStage_AreaBaseRow>& sAreaBase) const {
  // Without an area the normal tower's floor is the answer.
  return sAreaBase && sAreaBase->excelData.difficulty > 0 ? nTowerHardFloor : nTowerNormalFloor;
}

std::int32_t TowerStageData::FindNextStatStageIndex(std::int32_t key) const {
  constexpr std::int32_t normalTower = 50'001, hardTowers[] = {50'002, 50'003};
  const auto area = DataStage_AreaBase::Instance()->GetResource(key);
  const bool isHard = std::ranges::find(hardTowers, key) != std::end(hardTowers);
  if (!area || (key != normalTower && !isHard)) return 0;
  const std::int32_t reached = std::clamp(isHard ? nTowerHardFloor : nTowerNormalFloor, 0, 100);
  // Rounds up to the end of the ten being climbed: 0 and 9 give 10, 10 gives 20, 95 and 100 give
  // 100.
  const std::int32_t lastOfTen = std::min(reached + 10, 100) / 10 * 10;
  const auto floor = DataStage_Tower_Floor::Instance()->GetResource(area->excelData.start_stage + lastOfTen);
  // The month serves directly as an index, so both ends are checked first.
  if (!floor || nTowerCurrentMonth < 0 || nTowerCurrentMonth >= floor->listStageMonsterInfo.size()) return 0;
  return floor->listStageMonsterInfo[nTowerCurrentMonth];
}

void TowerStageClearDeckUserData::fields(Wire& w) {
  w(nCSN)(nBattleTime)(nMonth)(nStageIndex)(nRemainTurn)(aHeroData)(battleReportData);
}
