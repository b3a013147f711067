#pragma once

#include "data/rows/GuildRows.h"
#include "data/table/DesignTable.h"

/// What the levels of guard towers cost.
class DataGuild_Guild_Tower_EnchantCost
    : public DesignTable<DataGuild_Guild_Tower_EnchantCost, stDataGuild_Guild_Tower_EnchantCost,
                         RowKey<&stDataGuild_Guild_Tower_EnchantCost::guildtower_enchant_level>> {};
