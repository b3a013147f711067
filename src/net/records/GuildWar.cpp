#include "net/records/GuildWar.h"

void GuildPVPMatchData::fields(Wire& w) {
  w(nGuildSN)(nGuildWarKey)(nGuildWarLadderPoint)(nGuildWarEnterUsercount)(tCreateTime)(nMinGuildWarLadderPoint);
  w(nMaxGuildWarLadderPoint)(nLastMatchGuildSN)(nLastMatchGuildSN2)(nCancelTime);
}

void GuildPVPGuildData::fields(Wire& w) {
  w(nSN)(nGuildSN)(nGuildWarKey)(sGuildName)(nOtherGuildSN)(nOtherGuildWarKey)(sOtherGuildName)(nEnterUserCount);
  w(tStartTime)(nTotalAttackCount)(nTotalGetScore)(nRewardBuffer)(nGetConquestStarCount).Byte(eRewardStatus);
  w(nGuildPVPScore).Byte(eGuildPVPResult)(nGuildEmblemType)(nOtherUserGuildEmblemType)(sGuildMasterName);
  w(nGuildPVPRanking)(nGetGuildPVPScore);
}

void GuildPVPUserResultData::fields(Wire& w) {
  w(nSN)(tBattleTime)(eResult)(nAttackerCSN)(nAttackerGuildSN)(nAttackerWarKey)(nAttackerMainExp);
  w(sAttackerGuildName)(sAttackerName)(nOtherCSN)(nOtherGuildSN)(nOtherGuildWarKey)(nOtherMainExp);
  w(sOtherGuildName)(sOtherUserName)(nGetDamagedScore)(nGetBreakScore)(nGetDamagedRewardPoint);
  w(nGetBreakRewardPoint)(nGetDamagedPecent)(aAttackSlotHeroID);
}
