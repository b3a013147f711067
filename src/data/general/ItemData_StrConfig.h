/*
 * Declares the settings kept as words and a table that looks them up by enum.
 */
#pragma once

#include <string>

#include "core/Helpers.h"
#include "data/rows/OldItemRows.h"
#include "data/table/DesignTable.h"

// The settings for DEV, QA and Live come in the same order, 4 apart: Upgrade_DEV is 3, Upgrade_QA
// 7 and Upgrade_Live 11.
enum class eConfigType : std::int32_t {
  None = 0,
  Setting_Key = 1,
  Setting_Lv = 2,
  Upgrade_DEV = 3,
  WebAccount_DEV = 4,
  WebData_DEV = 5,
  WebLog_DEV = 6,
  Upgrade_QA = 7,
  WebAccount_QA = 8,
  WebData_QA = 9,
  WebLog_QA = 10,
  Upgrade_Live = 11,
  WebAccount_Live = 12,
  WebData_Live = 13,
  WebLog_Live = 14,
};
std::span<const EnumName<eConfigType>> EnumNames(eConfigType);

struct ItemData_StrConfigRow : TableRow<stResData_StrConfig> {
  // The key of the table, so Init_Editor_LoadRow has to set it before the row can be found under
  // its setting.
  eConfigType configType = eConfigType::None;
  void Init_Editor_LoadRow();
};

/// Settings of an older game, in words.
class ItemData_StrConfig
    : public DesignTable<ItemData_StrConfig, ItemData_StrConfigRow, RowKey<&ItemData_StrConfigRow::configType>> {
 public:
  using eConfigType = ::eConfigType;
  /// Empty when there is none.
  std::string GetConfigValue(eConfigType nKeyNo) {
    const Row row = GetResource(nKeyNo);
    return row ? row->excelData.ConfigValue : "";
  }
};
