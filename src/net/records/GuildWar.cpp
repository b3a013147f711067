/*
 * Moves the records of a guild war over the wire and sums up one member's part in it. The totals
 * come from a single pass over the attacks, where the member may appear as attacker or as
 * defender.
 */
#include "net/records/GuildWar.h"

#include <algorithm>

#include "data/general/DataMain_Config.h"
#include "net/wire/Sum.h"

void GuildPVPMatchData::fields(Wire& w) {
  w(nGuildSN)(nGuildWarKey)(nGuildWarLadderPoint)(nGuildWarEnterUsercount)(tCreateTime)(nMinGuildWarLadderPoint);
  w(nMaxGuildWarLadderPoint)(nLastMatchGuildSN)(nLastMatchGuildSN2)(nCancelTime);
}

void GuildPVPGuildData::fields(Wire& w) {
  w(nSN)(nGuildSN)(nGuildWarKey)(sGuildName)(nOtherGuildSN)(nOtherGuildWarKey)(sOtherGuildName)(nEnterUserCount);
  // The two enums of this record go through Byte, unlike eResult of an attack below, so the calls
  // can't be swapped freely.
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

GuildPVPUserTotals GuildPVPUserResultDatas::GetUserData(std::int32_t nCSN) const {
  const auto most = DataMain_Config::GetConfigInt("c_guildwar_attackcount");
  GuildPVPUserTotals totals;
  // A negative setting would otherwise turn into a huge size.
  totals.aResult.resize(static_cast<std::size_t>(std::max(0, most)));
  for (const Ptr<GuildPVPUserResultData>& attack : Datas) {
    if (attack->nAttackerCSN == nCSN) {
      Records::Add(totals.totalGetScore, std::int64_t{attack->nGetDamagedScore} + attack->nGetBreakScore);
      Records::Add(totals.totalDamagedPecent, attack->nGetDamagedPecent);
      // Attacks beyond the limit still add score and damage, but no result. With a limit of 2,
      // three attacks give three scores, a count of 2 and two results.
      if (totals.totalAttackerCount < most)
        totals.aResult[static_cast<std::size_t>(totals.totalAttackerCount++)] = attack->eResult;
    }
    // The result is the attacker's, so a defence succeeds on anything but WIN, a draw included.
    if (attack->nOtherCSN == nCSN) totals.totalDefenseSueccssCount += attack->eResult != _tagGAME_RESULT_TYPE::WIN;
  }
  return totals;
}
