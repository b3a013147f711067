#pragma once

#include "data/resources/ResManagerMessage.h"
#include "data/rows/StageRows.h"
#include "data/table/DesignTable.h"

struct DataStage_Arena_Stat_AdjustRow : TableRow<stResData_Arena_Stat_Adjust> {
  void Init_Editor_LoadRow() {
    excelData.arena_stat_message = ResManagerMessage::GetMsg(
        excelData.arena_stat_message, excelData.arena_stat_msg_number[1], excelData.arena_stat_msg_number[2]);
  }
};

/// How an arena battle grows fiercer with so many turns left: attack, health and defence added.
class DataStage_Arena_Stat_Adjust : public DesignTable<DataStage_Arena_Stat_Adjust, DataStage_Arena_Stat_AdjustRow,
                                                       RowKey<&stResData_Arena_Stat_Adjust::arena_turn_left>> {};
