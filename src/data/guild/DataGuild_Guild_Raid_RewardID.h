#pragma once

#include "data/rows/GuildRows.h"
#include "data/table/DesignTable.h"

/// Rewards of the guild dungeon.
class DataGuild_Guild_Raid_RewardID : public DesignTable<DataGuild_Guild_Raid_RewardID, stDataGuild_Guild_Raid_RewardID,
                                                         RowKey<&stDataGuild_Guild_Raid_RewardID::reward_id>> {};
