#pragma once

struct BattleResultData;
struct DataStage_AreaBaseRow;
struct DataStage_StageBaseRow;
struct ListInventoryDatas;

/// Counts a fought stage for the quests, by its mode and by who fought it.
void CountStageQuests(const BattleResultData& result, const DataStage_StageBaseRow& stage,
                      const DataStage_AreaBaseRow& area, const ListInventoryDatas& rewards, bool wasAutomatic);
