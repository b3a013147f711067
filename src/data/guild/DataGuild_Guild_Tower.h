/*
 * Keys guild towers by guildtower_index and hands the summary of a row to ReadText while the row
 * is being set up, before anyone asks for it.
 */
#pragma once

#include "data/resources/ResManagerMessage.h"
#include "data/rows/GuildRows.h"
#include "data/table/DesignTable.h"

struct DataGuild_Guild_TowerRow : TableRow<stDataGuild_Guild_Tower> {
  void Init_Editor_LoadRow() { ReadText(excelData.guildtower_desc_summary); }
};

/// Towers that guard a guild in war.
class DataGuild_Guild_Tower : public DesignTable<DataGuild_Guild_Tower, DataGuild_Guild_TowerRow,
                                                 RowKey<&stDataGuild_Guild_Tower::guildtower_index>> {};
