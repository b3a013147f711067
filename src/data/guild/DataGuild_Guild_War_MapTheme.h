#pragma once

#include "data/rows/GuildRows.h"
#include "data/table/DesignTable.h"

/// The look of each place of a guild war.
class DataGuild_Guild_War_MapTheme
    : public DesignTable<DataGuild_Guild_War_MapTheme, stDataGuild_Guild_War_MapTheme,
                         RowKey<&stDataGuild_Guild_War_MapTheme::guildwar_maptheme_slot>> {};
