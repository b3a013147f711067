#include "net/records/MiniGames.h"

void CapsuleMachineData::fields(Wire& w) {
  w(nEventNum)(nDailyUseCount)(nTotalUseCount)(nRewardGroup1)(nRewardGroup2)(nRewardGroup3)(dItemList1);
  w(dItemList2)(dItemList3);
}

void EventGachaData::fields(Wire& w) {
  w(nEventNum)(nFlow)(dGetItemDatas1)(dGetItemDatas2)(dGetItemDatas3)(dGetItemDatas4)(dGetItemDatas5);
}

void EventBingoData::fields(Wire& w) { w(dPieceDatas)(dRewardDatas); }

void EventDravelPassData::fields(Wire& w) { w(nGetNormalRewardLevel)(nGetSpecialRewardLevel); }

void EventMarbleData::fields(Wire& w) { w(nCompleteCount)(nNowSlot)(nUseEvenOddCount); }

void EventSnowData::fields(Wire& w) { w(nReward)(nSeason)(nElement)(nScore)(nTotalScore); }

void EventSnowRankingData::fields(Wire& w) { w(nNum)(nCSN)(nRanking)(nScore)(sName)(nHeroIndex)(nPlayerExp); }

void EventSnowRankingDatas::fields(Wire& w) {
  w(Datas);
  if (!w.IsReading()) return;
  OrderedMap<std::int32_t, Ptr<EventSnowRankingData>> players;
  for (const auto& row : Datas) players.Set(row->nCSN, row);
  Datas.clear();
  for (const auto& [csn, row] : players) Datas.push_back(row);
}

EventSnowRankingDataCollection::EventSnowRankingDataCollection() {
  for (std::int32_t category = 0; category < 3; ++category) Datas.Add(category, Make<EventSnowRankingDatas>());
}

void EventSnowRankingDataCollection::fields(Wire& w) {
  w(totalCount);
  for (std::int32_t category = 0; category < 3; ++category) w(Datas[category]);
}

void EventTournamentData::fields(Wire& w) { w(nMatchOrder)(nHeroID)(nVoteCount); }

void HappyTimeData::fields(Wire& w) { w(Num)(Value); }
