/*
 * Lays out the arena records for the wire: the player's standing, guard towers, opponents and past
 * battles. Where a record has members that come from the game tables, its fields() calls
 * FindBaseData after a read, once the keys for the lookup have arrived. Those derived members are
 * never sent.
 */
#include "net/records/Arena.h"

#include "core/Saturated.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/stage/DataStage_Arena_NPC_Deck.h"
#include "data/stage/DataStage_Arena_Rank_Reward.h"

void ArenaData::fields(Wire& w) {
  w(nAttackStage)(nRemainResetTime)(nAttackSuccessCount)(nPrevAttackSuccessCount)(nBestAttackSuccessCount);
  w(nAttackFailCount)(nPrevAttackFailCount)(nBestAttackFailCount)(nDefenseSuccessCount);
  w(nPrevDefenseSuccessCount)(nBestDefenseSuccessCount)(nDefenseFailCount)(nPrevDefenseFailCount);
  w(nBestDefenseFailCount)(nArenaPoint)(nPrevArenaPoint)(nBestArenaPoint)(nBufferDefenseArenaPoint)(nRanking);
  w(nPrevArenaRanking)(nBestArenaRanking)(nWeekRewardArenaPoint)(nSeason)(nMasterGradeRatio);
  w(nPrevMasterGradeRatio)(nBestMasterGradeRatio)(nArenaStar);
  if (w.IsReading()) FindBaseData();
}

// Must run again whenever nArenaPoint or nMasterGradeRatio changes, as both choose the row.
// Without a row the index is 0.
void ArenaData::FindBaseData() {
  _findArenaRankReward = DataStage_Arena_Rank_Reward::Instance()->GetRankPoint(nArenaPoint, nMasterGradeRatio);
  _nArenaRankIndex = _findArenaRankReward ? _findArenaRankReward->excelData.rank_index : 0;
}

void GuardTowerData::fields(Wire& w) { w(GuardTowerDataIndex)(Level); }

std::int32_t GuardTowerDatas::GetTotalLevel() const {
  std::int32_t total = 0;
  // Added in 64 bits because 2147483647 + 1 would overflow a 32-bit sum before Saturated could see
  // it.
  for (const auto& [index, tower] : Datas) total = Saturated(std::int64_t{total} + tower->Level);
  return total;
}

void ArenaMatchUserData::fields(Wire& w) {
  w(nSN)(nIsNPC)(nAttackerCSN)(nDefenderCSN)(nUserArenaSN)(nMatchSlot)(sUserName)(nPlayerExp)(nArenaPoint);
  w(nMasterGradeRatio)(nAttackSuccessCount)(nAttackFailCount)(nDefenseSuccessCount)(nDefenseFailCount);
  w(nRewardArenaStar)(isAlive)(mGuardTowerData)(mHeroDatas)(sDeckList)(sHeroAccountStat)(sHeroCostumeListDatas);
  if (w.IsReading()) FindBaseData();
}

// For an NPC, nDefenderCSN is a key of the deck table, and the name found there replaces the one
// received. Real players, and NPCs without a row, keep the received name and their present reward
// count.
void ArenaMatchUserData::FindBaseData() {
  if (nIsNPC < 1) return;
  const auto deck = DataStage_Arena_NPC_Deck::Instance()->GetResource(nDefenderCSN);
  if (!deck) return;
  sUserName = deck->excelData.NPC_Name;
  _NPC_Reward_Count = deck->excelData.NPC_Reward_Count;
}

// The two enums go through Byte, unlike the numbers around them; reading them any other way would
// misplace all that follows.
void ArenaResultData::fields(Wire& w) {
  w(nRSN)(tBattleTime).Byte(eResult)(nAttackerCSN)(sAttackerName)(nAttackerPlayerExp)(nAttackerArenaPoint);
  w(nAttackerGetPoint)(nAttackerHeroIndex)(nAttackerMasterGradeRatio)(nDefenderCSN)(sDefenderName);
  w(nDefenderPlayerExp)(nDefenderArenaPoint)(nDefenderGetPoint).Byte(eRevengeStatus)(nRewardArenaStar);
  w(nAttackerHeroID);
  if (w.IsReading()) FindBaseData();
}

void ArenaResultData::FindBaseData() {
  _heroBaseData = DataHero_HeroBase::Instance()->GetResource(nAttackerHeroIndex);
  _attackerPlayerLevel = DataMain_PlayerLv::Instance()->GetPlayerExpLevel(nAttackerPlayerExp);
}
