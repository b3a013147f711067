#pragma once

#include "data/resources/ResManagerMessage.h"
#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

struct DataMain_DrawStructureRow : TableRow<stResData_DrawStructure> {
  void Init_Editor_LoadRow() { ReadText(excelData.name); }
};

/// The menu of summons: what each is paid with, its banners, stars and featured heroes.
class DataMain_DrawStructure : public DesignTable<DataMain_DrawStructure, DataMain_DrawStructureRow,
                                                  RowKey<&stResData_DrawStructure::ID>, TableBase::OnLanguage::Reload> {
 public:
  /// The first that is paid with this item; none without a message.
  Row GetResourceByResource1(std::int32_t nResource1) {
    for (const auto& [id, row] : GetResEnumerator())
      if (row->excelData.resource1 == nResource1) return row;
    return {};
  }
};
