/*
 * Lists the values of the battle records for the wire. They are passed without names, so their
 * order is the format and must match the other side.
 */
#include "net/records/BattleResult.h"

void EndGameHeroUnitData::fields(Wire& w) {
  w(nHSN)(nUnitIndex)(nUnitLevel)(nUnitExp)(nUnitStarGrade)(nLeader)(nStartHP)(nEndHP)(nFriendCSN)(nFriendHSN);
}

// nAreaIndex, nPrevUserExp and the three guild towers are not in the list: they stay on this side
// and keep their defaults in a record just read.
void BattleResultData::fields(Wire& w) {
  w(nStageIndex)(eResult)(nTurn)(nRID)(aMyHeroData)(aMonsterHeroData)(nGetMonsterRewardExp);
  w(nGetMonsterRewardSilver)(nMyUseTurnCount)(nMonsterUseTurnCount)(nMyTotalDamaged)(nMonsterTotalDamaged);
  w(nMaxDamageHeroID)(nMaxDamage)(nMaxDamageSkillID)(nPlayerExp)(nMonsterExp)(nRound)(nStartInGameGMTime);
  w(nGMTime)(nRecordStartTime)(nRecordEndTime)(nPlayerTotalAtk)(nPlayerTotalDef)(nPlayerTotalTurnValue);
  w(nPlayerTotalMoveRange)(nPlayerTotalHP)(nMonsterTotalAtk)(nMonsterTotalDef)(nMonsterTotalTurnValue);
  w(nMonsterTotalMoveRange)(nMonsterTotalHP)(nIsRepeatWar);
}

void HeroUnitData::fields(Wire& w) {
  w(nUnitIndex)(nUnitRespawnPos)(nUnitLevel)(nUnitStarGrade)(nCorrectionHP)(nCorrectionAtk)(nCorrectionDef);
  w(nUnitAI)(nLeader)(nAwaken);
}

// isContinueGame is left out too, being a state of this client.
void LastBattleData::fields(Wire& w) { w(StageIndex)(DungeonSN)(sLastDeckData)(RewardCrystal)(RewardAP)(nParam1); }
