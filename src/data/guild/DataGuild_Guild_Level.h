#pragma once

#include "data/rows/GuildRows.h"
#include "data/table/DesignTable.h"

/// Guild levels, 1 to N, and the experience each begins at.
class DataGuild_Guild_Level : public DesignTable<DataGuild_Guild_Level, stDataGuild_Guild_Level,
                                                 RowKey<&stDataGuild_Guild_Level::guild_level>> {
 public:
  /// The level that a total of experience has reached; none for a negative one.
  Row GetResourceByGuildExp(std::int32_t nPlayerExp);
  /// Its number, 1 when there is none.
  std::int32_t GetGuildExpLevel(std::int32_t nPlayerExp);
  std::int32_t GetGuildMaxLevel() { return GetCount(); }
  /// Where a level begins; 0 without a message when there is no such level.
  std::int32_t GetGuildExpByLevel(std::int32_t nLevel);
};
