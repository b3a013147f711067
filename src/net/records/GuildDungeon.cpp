/*
 * Works out the round where a guild dungeon run begins, and lists the record's fields for the
 * wire.
 */
#include "net/records/GuildDungeon.h"

#include <algorithm>

#include "data/general/DataMain_Config.h"

std::int32_t GuildDungeonData::GetStartRound(std::int32_t runsBefore) const {
  const bool isFirst = runsBefore < 1;
  const std::int64_t best = isFirst ? nPrevShowMyBestRound : nShowMyBestRound;
  const std::int32_t back =
      DataMain_Config::GetConfigInt(isFirst ? "c_guild_dungeon_jumping_round_weak" : "c_guild_dungeon_jumping_round");
  // A best of 40 with 10 rounds back gives 30, and a best of 4 gives 1. The 64-bit difference
  // can't overflow before the clamp.
  return static_cast<std::int32_t>(std::clamp<std::int64_t>(best - back, 1, INT32_MAX));
}

void GuildDungeonData::fields(Wire& w) {
  w(nCSN)(nWeekDay)(nEnterCount)(nShowGuildBestRound)(nShowMyBestRound)(nAllSeasonBestRound);
  w(nPrevShowMyBestRound);
}
