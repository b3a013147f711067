#include "net/records/Ranking.h"

void RankingData::fields(Wire& w) {
  w(nNum)(nCSN)(nGuildSN)(nRanking)(nScore)(nFriendCnt)(nWinCount)(nDefenseWinCount)(nHeroIndex)(sName);
  w(nPlayerExp)(sGuildName);
}
