#include "net/records/GuildDungeon.h"

void GuildDungeonData::fields(Wire& w) {
  w(nCSN)(nWeekDay)(nEnterCount)(nShowGuildBestRound)(nShowMyBestRound)(nAllSeasonBestRound);
  w(nPrevShowMyBestRound);
}
