#pragma once

#include <string_view>

#include "data/rows/OldItemRows.h"
#include "data/table/DesignTable.h"

/// Settings of an older game, in numbers. Names that begin with _ are remarks.
class ItemData_GameConfig
    : public DesignTable<ItemData_GameConfig, stResData_GameConfig, RowKey<&stResData_GameConfig::Name>> {
 public:
  /// 0 when there is none.
  float GetConfigValue(std::string_view sKey) {
    const Row row = GetResource(sKey);
    return row ? row->excelData.Global : 0;
  }

 private:
  bool Accept(groupData& row) override { return !row.excelData.Name.starts_with('_'); }
};
