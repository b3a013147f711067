#pragma once

#include "data/rows/GuildRows.h"
#include "data/table/DesignTable.h"

struct DataGuild_Guild_Raid_AddRewardRow : TableRow<stDataGuild_Guild_Raid_AddReward> {
  Numbered<std::int32_t, 0, 9> listWeekRewardData;  // keys of DataGuild_Guild_Raid_RewardID, by GetGuildRaidWeekReward
  void Init_Editor_LoadRow() { listWeekRewardData = excelData.round_r; }
};

/// What the rounds of a guild dungeon earn beside the score: GetResource(stage, round).
class DataGuild_Guild_Raid_AddReward
    : public DesignTable<
          DataGuild_Guild_Raid_AddReward, DataGuild_Guild_Raid_AddRewardRow,
          RowKey<&stDataGuild_Guild_Raid_AddReward::stageindex, &stDataGuild_Guild_Raid_AddReward::round>> {
 public:
  /// The rounds of a stage.
  const auto& GetMultiKeyEnumerator(std::int32_t nStageindex) { return GetResEnumerator(nStageindex); }
};
