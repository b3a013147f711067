#pragma once

#include "data/resources/ResManagerMessage.h"
#include "data/rows/GuildRows.h"
#include "data/table/DesignTable.h"

struct DataGuild_Guild_War_GradeRow : TableRow<stDataGuild_Guild_War_Grade> {
  void Init_Editor_LoadRow() { ReadText(excelData.guildwar_grade_name); }
};

/// Grades of guilds in war, by their power.
class DataGuild_Guild_War_Grade : public DesignTable<DataGuild_Guild_War_Grade, DataGuild_Guild_War_GradeRow,
                                                     RowKey<&stDataGuild_Guild_War_Grade::guildwar_grade_index>> {
 public:
  /// None without a message when no range holds the power.
  Row GetResourceByGuildPower(std::int32_t nPower) {
    for (const auto& [index, row] : GetResEnumerator())
      if (nPower >= row->excelData.guildwar_grade_min && nPower <= row->excelData.guildwar_grade_max) return row;
    return {};
  }
};
