#pragma once

#include "net/records/Values.h"
#include "net/wire/Record.h"

struct DataHero_HeroBaseRow;

struct CapsuleMachineData : Record<CapsuleMachineData> {
  std::int32_t nEventNum = 0, nDailyUseCount = 0, nTotalUseCount = 0, nRewardGroup1 = 0, nRewardGroup2 = 0,
               nRewardGroup3 = 0;
  Ptr<ValueDatas> dItemList1 = Make<ValueDatas>();  // prizes won already, by number
  Ptr<ValueDatas> dItemList2 = Make<ValueDatas>();
  Ptr<ValueDatas> dItemList3 = Make<ValueDatas>();

  void fields(Wire& w);
};

struct EventGachaData : Record<EventGachaData> {
  std::int32_t nEventNum = 0;
  std::int32_t nFlow = 1;                               // the turn, from 1
  Ptr<ValueDatas> dGetItemDatas1 = Make<ValueDatas>();  // drawn already, by turn
  Ptr<ValueDatas> dGetItemDatas2 = Make<ValueDatas>();
  Ptr<ValueDatas> dGetItemDatas3 = Make<ValueDatas>();
  Ptr<ValueDatas> dGetItemDatas4 = Make<ValueDatas>();
  Ptr<ValueDatas> dGetItemDatas5 = Make<ValueDatas>();

  void fields(Wire& w);
};

struct EventBingoData : Record<EventBingoData> {
  Ptr<ValueDatas> dPieceDatas = Make<ValueDatas>();   // squares stamped, 0 to 24
  Ptr<ValueDatas> dRewardDatas = Make<ValueDatas>();  // lines rewarded, 0 to 11

  void fields(Wire& w);
};

struct EventDravelPassData : Record<EventDravelPassData> {
  std::int32_t nGetNormalRewardLevel = 0, nGetSpecialRewardLevel = 0;

  void fields(Wire& w);
};

struct EventMarbleData : Record<EventMarbleData> {
  std::int32_t nCompleteCount = 0, nNowSlot = 0, nUseEvenOddCount = 0;

  void fields(Wire& w);
};

struct EventSnowData : Record<EventSnowData> {
  std::int32_t nReward = 0, nSeason = 0, nElement = 0, nScore = 0, nTotalScore = 0;

  void fields(Wire& w);
};

struct EventSnowRankingData : Record<EventSnowRankingData> {
  std::int32_t nNum = 0, nCSN = 0, nRanking = 0, nScore = 0;
  std::string sName;
  std::int32_t nHeroIndex = 0, nPlayerExp = 0;

  Ptr<const DataHero_HeroBaseRow> _heroBaseData;  // of the portrait, or none
  std::int32_t _PlayerLevel = 0;

  void FindBaseData();

  void fields(Wire& w);
};

/// Each player once: of two rows the later one counts, in the place of the first.
struct EventSnowRankingDatas : RecordList<EventSnowRankingDatas, EventSnowRankingData, &EventSnowRankingData::nCSN> {
  void Clear() { Datas.clear(); }  // uncalled

  void fields(Wire& w);
};

struct EventSnowRankingDataCollection : Record<EventSnowRankingDataCollection> {
  std::int32_t totalCount = 0;
  OrderedMap<std::int32_t, Ptr<EventSnowRankingDatas>> Datas;  // of the screen's tabs, 0 to 2; the last has the player

  EventSnowRankingDataCollection();
  Ptr<EventSnowRankingDatas> GetEventSnowRankingDatas(std::int32_t nCategory) const;  // none for another tab
  Ptr<EventSnowRankingData> GetEventSnowMyRankingData() const;                        // the player's row, or none

  void fields(Wire& w);
};

struct EventTournamentData : Record<EventTournamentData> {
  std::int32_t nMatchOrder = 0, nHeroID = 0, nVoteCount = 0;

  void fields(Wire& w);
};

struct EventTournamentDatas : RecordList<EventTournamentDatas, EventTournamentData> {
  std::int32_t GetVoteCount(std::int32_t nMatchOrder, std::int32_t nHeroID) const;
  /// The votes for that hero in that match, wherever they stand.
  void SetData(const Ptr<EventTournamentData>& votes);
};

struct HappyTimeData : Record<HappyTimeData> {
  std::int32_t Num = 0;    // 0 to 3: the quarters of the region's day, 4: the bonus for three of them
  std::int32_t Value = 0;  // above 0: taken

  void fields(Wire& w);
};

struct HappyTimeDatas : RecordMap<HappyTimeDatas, HappyTimeData, &HappyTimeData::Num> {};
