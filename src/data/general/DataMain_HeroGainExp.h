#pragma once

#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

struct DataMain_HeroGainExpRow : TableRow<stResData_HeroGainExp> {
  Numbered<std::int32_t, 0, 6> listGrade;      // experience by star grade
  Numbered<std::int32_t, 0, 6> listCostGrade;  // silver by star grade
  void Init_Editor_LoadRow() {
    listGrade = excelData.Grade;
    listCostGrade = excelData.Cost_Grade;
  }
};

/// What a hero gives and costs who is used up to train another one, by its level.
class DataMain_HeroGainExp
    : public DesignTable<DataMain_HeroGainExp, DataMain_HeroGainExpRow, RowKey<&stResData_HeroGainExp::Level>> {
 public:
  /// Both are 0 without a message for levels and star grades that don't exist.
  std::int32_t getHeroGainExpInfobyLevelGrade(std::int32_t nLevel, std::int32_t nStarGrade) {
    return ValueOf(&groupData::listGrade, nLevel, nStarGrade);
  }
  std::int32_t getHeroGainExpInfobyLevelCostGrade(std::int32_t nLevel, std::int32_t nStarGrade) {
    return ValueOf(&groupData::listCostGrade, nLevel, nStarGrade);
  }

 private:
  std::int32_t ValueOf(Numbered<std::int32_t, 0, 6> groupData::* list, std::int32_t nLevel, std::int32_t nStarGrade) {
    Load();
    const Row* row = DicResource.Find(nLevel);
    return row && nStarGrade >= 1 && nStarGrade <= 6 ? ((**row).*list)[nStarGrade] : 0;
  }
};
