/*
 * Gives the order in which the fields of the hero statistics go through Wire, which is the same
 * for reading and writing, so moving a field changes the format. Beyond that it takes over rune
 * statistics with their totals and counts the draws of a summon.
 */
#include "net/records/HeroStats.h"

void HeroStatsMessageData::fields(Wire& w) {
  w(nSN)(tWriteTime)(nCSN)(sName)(nAccountLevel)(nLanguageCode)(nLikeCount)(sContents)(nAccusationCount);
  // nHeroID isn't in the list, so reading a message leaves it as it was.
  w(nDeleted)(nAdminChoice).Byte(eMessageType);
}

void HeroStatsMessageDatas::fields(Wire& w) { w(nLanguage)(Datas); }

void HeroRecommendRuneStatsData::fields(Wire& w) { w(nRuneType)(nCount)(nHighCount)(nRank); }

void HeroRecommendRuneStatsDatas::SetDatas(const HeroRecommendRuneStatsDatas& other) {
  // An empty answer leaves the earlier totals and entries in place.
  if (other.Datas.Empty()) return;
  nTopRankTotalCount = other.nTopRankTotalCount;
  nTopRankTotalHighCount = other.nTopRankTotalHighCount;
  RecordMap::SetDatas(other);
}

void HeroRecommendRuneStatsDatas::fields(Wire& w) { w(nTopRankTotalCount)(nTopRankTotalHighCount)(Datas); }

void HeroRecommendRuneStatsMainOpData::fields(Wire& w) { w(nRuneSlot)(nMainOpIndex)(nCount)(nHighCount); }

void HeroRecommendRuneStatsMainOpDatas::fields(Wire& w) { w(nTopRankTotalCount)(nTopRankTotalHighCount)(Datas); }

void HeroStatsData::fields(Wire& w) {
  w(nHeroID)(tReadTime)(mHeroStatsLanguageMessageDatas)(mHeroRecommendRuneStatsDatas);
  w(mHeroRecommendRuneStatsMainOpDatas);
}

void HeroSelectScoreData::fields(Wire& w) { w(HeroID)(Count); }

void HeroDrawData::fields(Wire& w) { w(nDrawID)(nDrawCount); }

void HeroDrawDatas::AddDrawCount(std::int32_t nDrawID, std::int32_t nAddDrawCount) {
  // A known nDrawID is raised in place: 10 draws and 1 more make 11. An unknown one gets a record
  // that starts with the added count.
  if (const Ptr<HeroDrawData> draws = GetData(nDrawID)) {
    draws->nDrawCount += nAddDrawCount;
    return;
  }
  const auto draws = Make<HeroDrawData>();
  draws->nDrawID = nDrawID;
  draws->nDrawCount = nAddDrawCount;
  SetData(draws);
}
