/*
 * Converts between a guild's total experience and its level.
 */
#include "data/guild/DataGuild_Guild_Level.h"

#include "data/general/ReachedLevel.h"
#include "engine/base/Format.h"

DataGuild_Guild_Level::Row DataGuild_Guild_Level::GetResourceByGuildExp(std::int32_t nPlayerExp) {
  // DicResource is read directly below, so the table has to be loaded first.
  Load();
  // If levels 1 to 3 begin at 0, 100 and 300, a total of 250 gives the row of level 2.
  if (nPlayerExp >= 0) return ReachedLevel(DicResource, &stDataGuild_Guild_Level::guild_exp, nPlayerExp);
  if (LogsMisses()) LogMiss(Format("experience {0}", nPlayerExp), DicResource.Count());
  return {};
}

std::int32_t DataGuild_Guild_Level::GetGuildExpLevel(std::int32_t nPlayerExp) {
  const Row row = GetResourceByGuildExp(nPlayerExp);
  return row ? row->excelData.guild_level : 1;
}

std::int32_t DataGuild_Guild_Level::GetGuildExpByLevel(std::int32_t nLevel) {
  Load();
  const Row* const row = DicResource.Find(nLevel);
  return row ? (*row)->excelData.guild_exp : 0;
}
