#include "net/records/Tower.h"

void TowerStageData::fields(Wire& w) {
  w(nTowerCurrentMonth)(nTowerNormalFloor)(nTowerHardFloor)(nNextResetTime)(nTowerCurrentYear);
  w(nTowerNormalBestYear)(nTowerNormalBestMonth)(nTowerNormalBestFloor)(nTowerHardBestYear)(nTowerHardBestMonth);
  w(nTowerHardBestFloor)(nTowerHardFloorClearTurn)(nTowerHardReward)(nPrevTowerHardFloor)(nTowerHardEnterCount);
  w(nTowerHardRewardBestFloor);
}

void TowerStageClearDeckUserData::fields(Wire& w) {
  w(nCSN)(nBattleTime)(nMonth)(nStageIndex)(nRemainTurn)(aHeroData)(battleReportData);
}
