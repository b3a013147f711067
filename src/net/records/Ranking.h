#pragma once

#include "net/wire/Record.h"

struct DataHero_HeroBaseRow;

/// A row of a ranking of players or guilds.
struct RankingData : Record<RankingData> {
  std::int32_t nNum = 0, nCSN = 0, nGuildSN = 0, nRanking = 0, nScore = 0;
  std::int32_t nFriendCnt = 0;  // friends; of a guild its members
  std::int32_t nWinCount = 0, nDefenseWinCount = 0;
  std::int32_t nHeroIndex = 0;  // the hero shown; of a guild its emblem
  std::string sName;
  std::int32_t nPlayerExp = 0;
  std::string sGuildName;

  Ptr<const DataHero_HeroBaseRow> _heroBaseData;  // none for an emblem
  std::int32_t _PlayerLevel = 0;

  void FindBaseData();

  void fields(Wire& w);
};

struct RankingDatas : RecordList<RankingDatas, RankingData> {};
