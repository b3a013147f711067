#pragma once

#include "data/rows/HeroRows.h"
#include "data/table/DesignTable.h"

struct DataHero_Costume_OptionRow : TableRow<stResData_Costume_Option> {
  Numbered<std::int32_t, 0, 20> lLevelupOptionValue;  // by level
  void Init_Editor_LoadRow() { lLevelupOptionValue = excelData.costume_option_lv; }
};

/// What a costume adds to its hero at each of its levels.
class DataHero_Costume_Option : public DesignTable<DataHero_Costume_Option, DataHero_Costume_OptionRow,
                                                   RowKey<&stResData_Costume_Option::option_index>> {
 public:
  Row GetResource(std::int32_t nKeyNo) { return nKeyNo > 0 ? DesignTable::GetResource(nKeyNo) : nullptr; }
};
