#pragma once

#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

struct stHeroExpData {
  std::int32_t nNeedExp = 0;  // from this level to the next
  std::int32_t nExp = 0;      // total at which the level begins
};

struct DataMain_HeroExpRow : TableRow<stResData_HeroExp> {
  Numbered<stHeroExpData, 0, 6> listGrade;  // by star grade
  void Init_Editor_LoadRow() {
    for (int star = 0; star <= 6; ++star) listGrade[star] = {excelData.Grade_need[star], excelData.Grade[star]};
  }
};

/// What the levels of heroes cost, by star grade. The levels are 1 to N.
class DataMain_HeroExp : public DesignTable<DataMain_HeroExp, DataMain_HeroExpRow, RowKey<&stResData_HeroExp::Level>> {
 public:
  using stHeroExpData = ::stHeroExpData;

  /// The highest level reached; 0 below the first one and for star grades that don't exist.
  std::int32_t GetHeroLevelByExp(std::int32_t nStarGrade, std::int32_t nExp) {
    if (nStarGrade < 0 || nStarGrade > 6) return 0;
    const std::int32_t count = GetCount();
    for (std::int32_t level = 1; level <= count; ++level)
      if (const Row* row = DicResource.Find(level); row && nExp < (*row)->listGrade[nStarGrade].nExp) return level - 1;
    return count;
  }
};
