#include "net/records/Arena.h"

void ArenaData::fields(Wire& w) {
  w(nAttackStage)(nRemainResetTime)(nAttackSuccessCount)(nPrevAttackSuccessCount)(nBestAttackSuccessCount);
  w(nAttackFailCount)(nPrevAttackFailCount)(nBestAttackFailCount)(nDefenseSuccessCount);
  w(nPrevDefenseSuccessCount)(nBestDefenseSuccessCount)(nDefenseFailCount)(nPrevDefenseFailCount);
  w(nBestDefenseFailCount)(nArenaPoint)(nPrevArenaPoint)(nBestArenaPoint)(nBufferDefenseArenaPoint)(nRanking);
  w(nPrevArenaRanking)(nBestArenaRanking)(nWeekRewardArenaPoint)(nSeason)(nMasterGradeRatio);
  w(nPrevMasterGradeRatio)(nBestMasterGradeRatio)(nArenaStar);
}

void GuardTowerData::fields(Wire& w) { w(GuardTowerDataIndex)(Level); }

void ArenaMatchUserData::fields(Wire& w) {
  w(nSN)(nIsNPC)(nAttackerCSN)(nDefenderCSN)(nUserArenaSN)(nMatchSlot)(sUserName)(nPlayerExp)(nArenaPoint);
  w(nMasterGradeRatio)(nAttackSuccessCount)(nAttackFailCount)(nDefenseSuccessCount)(nDefenseFailCount);
  w(nRewardArenaStar)(isAlive)(mGuardTowerData)(mHeroDatas)(sDeckList)(sHeroAccountStat)(sHeroCostumeListDatas);
}

void ArenaResultData::fields(Wire& w) {
  w(nRSN)(tBattleTime).Byte(eResult)(nAttackerCSN)(sAttackerName)(nAttackerPlayerExp)(nAttackerArenaPoint);
  w(nAttackerGetPoint)(nAttackerHeroIndex)(nAttackerMasterGradeRatio)(nDefenderCSN)(sDefenderName);
  w(nDefenderPlayerExp)(nDefenderArenaPoint)(nDefenderGetPoint).Byte(eRevengeStatus)(nRewardArenaStar);
  w(nAttackerHeroID);
}
