#pragma once

#include "net/records/BattleResult.h"
#include "net/wire/Record.h"

enum class _tagGUILDPVPREWARDSTATUS : std::uint8_t { READY, HERO_DECK_FIX, END_REWARD };

/// The guild's search for an opponent.
struct GuildPVPMatchData : Record<GuildPVPMatchData> {
  std::int32_t nGuildSN = 0, nGuildWarKey = 0, nGuildWarLadderPoint = 0, nGuildWarEnterUsercount = 0;
  std::int32_t tCreateTime = 0;  // server time of its start
  std::int32_t nMinGuildWarLadderPoint = 0, nMaxGuildWarLadderPoint = 0, nLastMatchGuildSN = 0, nLastMatchGuildSN2 = 0;
  std::int32_t nCancelTime = 0;  // server time of the last call-off

  void fields(Wire& w);
};

/// A guild in a war.
struct GuildPVPGuildData : Record<GuildPVPGuildData> {
  std::int32_t nSN = 0;
  std::int32_t nGuildSN = 0;  // below 1: in no war
  std::int32_t nGuildWarKey = 0;
  std::string sGuildName;
  std::int32_t nOtherGuildSN = 0, nOtherGuildWarKey = 0;
  std::string sOtherGuildName;
  std::int32_t nEnterUserCount = 0;
  std::int32_t tStartTime = 0;  // server time; below 1: still looking for an opponent
  std::int32_t nTotalAttackCount = 0, nTotalGetScore = 0, nRewardBuffer = 0, nGetConquestStarCount = 0;
  _tagGUILDPVPREWARDSTATUS eRewardStatus{};
  std::int32_t nGuildPVPScore = 0;
  _tagGAME_RESULT_TYPE eGuildPVPResult = _tagGAME_RESULT_TYPE::DRAW;
  std::int32_t nGuildEmblemType = 101, nOtherUserGuildEmblemType = 0;
  std::string sGuildMasterName;
  std::int32_t nGuildPVPRanking = 0, nGetGuildPVPScore = 0;

  std::int32_t nGetScore = 0;  // computed by the lobby of the war

  void fields(Wire& w);
};

struct GuildPVPGuildDatas : RecordList<GuildPVPGuildDatas, GuildPVPGuildData> {};

/// An attack, seen from the attacker.
struct GuildPVPUserResultData : Record<GuildPVPUserResultData> {
  std::int32_t nSN = 0, tBattleTime = 0;
  _tagGAME_RESULT_TYPE eResult{};
  std::int32_t nAttackerCSN = 0, nAttackerGuildSN = 0, nAttackerWarKey = 0, nAttackerMainExp = 0;
  std::string sAttackerGuildName, sAttackerName;
  std::int32_t nOtherCSN = 0, nOtherGuildSN = 0, nOtherGuildWarKey = 0, nOtherMainExp = 0;
  std::string sOtherGuildName, sOtherUserName;
  std::int32_t nGetDamagedScore = 0, nGetBreakScore = 0, nGetDamagedRewardPoint = 0, nGetBreakRewardPoint = 0;
  std::int32_t nGetDamagedPecent = 0;  // damage dealt
  std::array<std::int32_t, 6> aAttackSlotHeroID{};

  void fields(Wire& w);
};

/// A member's part in a war.
struct GuildPVPUserTotals {
  std::int32_t totalGetScore = 0, totalDefenseSueccssCount = 0, totalDamagedPecent = 0;
  std::int32_t totalAttackerCount = 0;        // at most "c_guildwar_attackcount"
  std::vector<_tagGAME_RESULT_TYPE> aResult;  // of so many attacks; those still to come read LOSE
};

struct GuildPVPUserResultDatas : RecordList<GuildPVPUserResultDatas, GuildPVPUserResultData> {
  GuildPVPUserTotals GetUserData(std::int32_t nCSN) const;
};
