/*
 * Prepares a dispatch mission as its row loads: the name is read as text, and the bonus slots are
 * renumbered to run from 0 to 4, where 0 as a value means no bonus.
 */
#pragma once

#include "data/resources/ResManagerMessage.h"
#include "data/rows/QuestRows.h"
#include "data/table/DesignTable.h"

struct DataQuest_Request_ListRow : TableRow<stDataQuest_Request_List> {
  Numbered<std::int32_t, 0, 4> listBonus_slot;  // 0: none
  void Init_Editor_LoadRow() {
    ReadText(excelData.name);
    listBonus_slot = excelData.bonus_slot.FromZero();
  }
};

/// Missions that heroes are sent away for.
class DataQuest_Request_List
    : public DesignTable<DataQuest_Request_List, DataQuest_Request_ListRow,
                         RowKey<&stDataQuest_Request_List::request_id>, TableBase::OnLanguage::Reload> {};
