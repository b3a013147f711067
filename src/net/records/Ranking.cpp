/*
 * Carries a ranking row over the wire and, after reading, works out what is not sent: the row of
 * the hero shown and the level that belongs to the experience.
 */
#include "net/records/Ranking.h"

#include "data/general/DataMain_PlayerLv.h"
#include "data/hero/DataHero_HeroBase.h"

void RankingData::fields(Wire& w) {
  w(nNum)(nCSN)(nGuildSN)(nRanking)(nScore)(nFriendCnt)(nWinCount)(nDefenseWinCount)(nHeroIndex)(sName);
  w(nPlayerExp)(sGuildName);
  if (w.IsReading()) FindBaseData();
}

void RankingData::FindBaseData() {
  constexpr std::int32_t firstHero = 1001;  // below: emblems of guilds
  // Index 1001 is looked up as a hero; 1000 gives none, so screens must expect a missing row.
  _heroBaseData = nHeroIndex >= firstHero ? DataHero_HeroBase::Instance()->GetResource(nHeroIndex) : nullptr;
  _PlayerLevel = DataMain_PlayerLv::Instance()->GetPlayerExpLevel(nPlayerExp);
}
