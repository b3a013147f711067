#pragma once

#include "data/rows/GuildRows.h"
#include "data/table/DesignTable.h"

/// How far apart the powers of two guilds may be, as the server matches them.
class DataGuild_Guild_War_Match : public DesignTable<DataGuild_Guild_War_Match, stDataGuild_Guild_War_Match,
                                                     RowKey<&stDataGuild_Guild_War_Match::guildwar_matchrange_index>> {
};
