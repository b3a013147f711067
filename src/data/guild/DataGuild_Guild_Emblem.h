#pragma once

#include "data/rows/GuildRows.h"
#include "data/table/DesignTable.h"

/// Emblems of guilds and the guild level that opens each.
class DataGuild_Guild_Emblem : public DesignTable<DataGuild_Guild_Emblem, stDataGuild_Guild_Emblem,
                                                  RowKey<&stDataGuild_Guild_Emblem::emblem_index>> {};
