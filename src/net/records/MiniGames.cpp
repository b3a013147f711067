/*
 * Passes the records of the small events through the wire, where one fields() serves both
 * directions and IsReading() guards the steps that only a received record needs. The snow ranking
 * works in layers: a row finds its hero and level, a list then merges double players, and the
 * collection reads three such lists. Tournament votes have no single key, so match and hero are
 * compared row by row.
 */
#include "net/records/MiniGames.h"

#include "data/general/DataMain_PlayerLv.h"
#include "data/hero/DataHero_HeroBase.h"
#include "net/session/UserData.h"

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

void EventSnowRankingData::fields(Wire& w) {
  w(nNum)(nCSN)(nRanking)(nScore)(sName)(nHeroIndex)(nPlayerExp);
  // The lookups use nHeroIndex and nPlayerExp, so they must follow the reading.
  if (w.IsReading()) FindBaseData();
}

void EventSnowRankingData::FindBaseData() {
  constexpr std::int32_t firstHero = 1001;
  // An index below 1001, such as 0, gives no portrait and the table is not asked.
  _heroBaseData = nHeroIndex >= firstHero ? DataHero_HeroBase::Instance()->GetResource(nHeroIndex) : nullptr;
  _PlayerLevel = DataMain_PlayerLv::Instance()->GetPlayerExpLevel(nPlayerExp);
}

void EventSnowRankingDatas::fields(Wire& w) {
  w(Datas);
  if (!w.IsReading()) return;
  // Rows of the players 7, 9, 7 become the second row of 7, then 9.
  OrderedMap<std::int32_t, Ptr<EventSnowRankingData>> players;
  for (const auto& row : Datas) players.Set(row->nCSN, row);
  Datas.clear();
  for (const auto& [csn, row] : players) Datas.push_back(row);
}

EventSnowRankingDataCollection::EventSnowRankingDataCollection() {
  // All three lists must exist from the start: fields() reads into them by index, and
  // GetEventSnowMyRankingData uses the one of tab 2 without a check.
  for (std::int32_t category = 0; category < 3; ++category) Datas.Add(category, Make<EventSnowRankingDatas>());
}

void EventSnowRankingDataCollection::fields(Wire& w) {
  w(totalCount);
  for (std::int32_t category = 0; category < 3; ++category) w(Datas[category]);
}

Ptr<EventSnowRankingDatas> EventSnowRankingDataCollection::GetEventSnowRankingDatas(std::int32_t nCategory) const {
  const Ptr<EventSnowRankingDatas>* ranking = Datas.Find(nCategory);
  return ranking ? *ranking : Ptr<EventSnowRankingDatas>();
}

Ptr<EventSnowRankingData> EventSnowRankingDataCollection::GetEventSnowMyRankingData() const {
  return GetEventSnowRankingDatas(2)->GetData(NetworkModule::UserData::CSN);
}

void EventTournamentData::fields(Wire& w) { w(nMatchOrder)(nHeroID)(nVoteCount); }

std::int32_t EventTournamentDatas::GetVoteCount(std::int32_t nMatchOrder, std::int32_t nHeroID) const {
  for (const Ptr<EventTournamentData>& row : Datas)
    if (row->nMatchOrder == nMatchOrder && row->nHeroID == nHeroID) return row->nVoteCount;
  // A pair without a row counts as no votes.
  return 0;
}

void EventTournamentDatas::SetData(const Ptr<EventTournamentData>& votes) {
  bool isThere = false;
  for (const Ptr<EventTournamentData>& row : Datas) {
    if (row->nMatchOrder != votes->nMatchOrder || row->nHeroID != votes->nHeroID) continue;
    // The loop goes on after a match, so double rows of a pair get the same count.
    row->nVoteCount = votes->nVoteCount;
    isThere = true;
  }
  if (!isThere) Datas.push_back(votes);
}

void HappyTimeData::fields(Wire& w) { w(Num)(Value); }
