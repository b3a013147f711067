#pragma once

#include "data/resources/ResManagerMessage.h"
#include "data/rows/StageRows.h"
#include "data/table/DesignTable.h"

struct DataStage_Arena_Rank_RewardRow : TableRow<stResData_Arena_Rank_Reward> {
  void Init_Editor_LoadRow() {
    ReadText(excelData.rank_text);
    ReadText(excelData.rank_origin_text);
  }
};

/// Grades of the arena, the lowest first, with what they earn. Grades of one family share their rank_origin_id.
class DataStage_Arena_Rank_Reward
    : public DesignTable<DataStage_Arena_Rank_Reward, DataStage_Arena_Rank_RewardRow,
                         RowKey<&stResData_Arena_Rank_Reward::rank_index>, TableBase::OnLanguage::Reload> {
 public:
  /// The grade for points and, among the best, the share of players (percent) who are as good. The last row takes what
  /// no other does.
  Row GetRankPoint(std::int32_t point, std::int32_t nMasterGradeRatio);
  /// The grades of a family.
  const Index& GetMultiKeyEnumerator(std::int32_t originKey) {
    Load();
    return DicMultiKeyResource.GetResEnumerator(originKey);
  }

 private:
  void OnClear() override { DicMultiKeyResource.Clear(); }
  void OnRow(const Row& row) override {
    DicMultiKeyResource[row->excelData.rank_origin_id].Add(row->excelData.rank_index, row);
  }
  void OnDuplicate(const Row& row) override { OnRow(row); }  // its family may lack it
  MultiKeyDictionary<std::int32_t, std::int32_t, Row> DicMultiKeyResource;
};
