#pragma once

#include "data/DesignTable.h"
#include "data/rows/GuildRows.h"

/// Rewards of the guild dungeon.
class DataGuild_Guild_Raid_RewardID : public DesignTable<DataGuild_Guild_Raid_RewardID, stDataGuild_Guild_Raid_RewardID,
                                                         RowKey<&stDataGuild_Guild_Raid_RewardID::reward_id>> {};
