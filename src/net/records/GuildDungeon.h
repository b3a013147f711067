#pragma once

#include "net/wire/Record.h"

struct GuildDungeonData : Record<GuildDungeonData> {
  std::int32_t nCSN = 0;
  std::int32_t nWeekDay = 0;  // 1 (Monday) to 5
  std::int32_t nEnterCount = 0, nShowGuildBestRound = 0, nShowMyBestRound = 0, nAllSeasonBestRound = 0,
               nPrevShowMyBestRound = 0;

  /// Where a run begins: some rounds below this week's best, or the last week's for the first run. `runsBefore` are
  /// those of this week until then. `nEnterCount` may have a run since it began, or since its result came.
  std::int32_t GetStartRound(std::int32_t runsBefore) const;

  void fields(Wire& w);
};

struct GuildDungeonDatas : RecordMap<GuildDungeonDatas, GuildDungeonData, &GuildDungeonData::nWeekDay> {};

struct FriendGuildDungeonDatas : RecordMap<FriendGuildDungeonDatas, GuildDungeonDatas> {};
