#include "net/records/StageProgress.h"

void StageClearGrade::fields(Wire& w) { w(nStageIndex)(nTotalStar)(aLastClearStar); }

void StageClearAreaProgressData::fields(Wire& w) { w(nModeAreaIndex)(nHighStageIndex)(nNotUsedFriendHighStageIndex); }

void StageClearHeroDeckStatsData::fields(Wire& w) { w(nHeroID)(nCount)(nRank); }

void StageClearHeroDeckStatsDatas::fields(Wire& w) { w(nStageIndex)(nTopRankTotalCount)(Datas); }

void SpecialDungeonTicketData::fields(Wire& w) { w(nKey)(tEnterResetTime)(nEnterCount); }
