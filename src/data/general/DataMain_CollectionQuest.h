#pragma once

#include <vector>

#include "data/resources/ResManagerMessage.h"
#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

struct DataMain_CollectionQuestRow : TableRow<stResData_CollectionQuest> {
  std::vector<std::int32_t> listHeroID;  // none to three
  // By step
  Numbered<std::int32_t, 0, 5> listConditionalValue, listSkillSystemEfxItemID, listSkillSystemValue, listRewardItemID,
      listRewardItemValue;
  bool IsReached(std::int32_t step, std::int64_t measure) const { return measure >= listConditionalValue[step]; }
  void Init_Editor_LoadRow() {
    ReadText(excelData.CollectionGroupName);
    for (const std::int32_t hero : excelData.CollectionHeroID)
      if (hero > 0) listHeroID.push_back(hero);
    listConditionalValue = excelData.ConditionalValue;
    listSkillSystemEfxItemID = excelData.SkillSystemEfxItemID;
    listSkillSystemValue = excelData.SkillSystemValue;
    listRewardItemID = excelData.RewardItemID;
    listRewardItemValue = excelData.RewardItemValue;
  }
};

/// Groups of heroes to collect in six steps, with a bonus and a reward for each.
class DataMain_CollectionQuest
    : public DesignTable<DataMain_CollectionQuest, DataMain_CollectionQuestRow,
                         RowKey<&stResData_CollectionQuest::CollectionID>, TableBase::OnLanguage::Reload> {
 public:
  static constexpr int QuestCount = 6, HeroCount = 3;
  /// 0 until the table is in use.
  std::int32_t DataCount() const { return DicResource.Count(); }  // uncalled
};
