#pragma once

#include "data/resources/ResManagerMessage.h"
#include "data/rows/HeroRows.h"
#include "data/table/DesignTable.h"

struct DataHero_CostumeRow : TableRow<stResData_Costume> {
  std::array<std::int32_t, 4> lOptionID{};  // keys of DataHero_Costume_Option, 0: none
  void Init_Editor_LoadRow() {
    ReadText(excelData.costume_name);
    std::copy(excelData.option_index.begin(), excelData.option_index.end(), lOptionID.begin());
  }
};

/// What heroes can wear.
class DataHero_Costume : public DesignTable<DataHero_Costume, DataHero_CostumeRow, RowKey<&stResData_Costume::id>> {
 public:
  Row GetResource(std::int32_t nKeyNo) { return nKeyNo > 0 ? DesignTable::GetResource(nKeyNo) : nullptr; }
  /// The hero's first costume in the order of sale; none without a message.
  Row GetResourceByHeroId(std::int32_t nHeroID);
};
