#pragma once

#include "data/resources/ResManagerMessage.h"
#include "data/rows/StageRows.h"
#include "data/table/DesignTable.h"

struct DataStage_Tower_RankRow : TableRow<stResData_Tower_Rank> {
  void Init_Editor_LoadRow() { ReadText(excelData.rank_text); }
};

/// Ranks of a tower season.
class DataStage_Tower_Rank
    : public DesignTable<DataStage_Tower_Rank, DataStage_Tower_RankRow, RowKey<&stResData_Tower_Rank::rank_index>> {
 public:
  /// The rank of those among the best nRatio percent; the last one when no range holds it.
  Row GetRankRatio(std::int32_t nRatio) {
    Row rank;
    for (const auto& [index, row] : GetResEnumerator()) {
      rank = row;
      if (nRatio >= row->excelData.rank_prob_min && nRatio <= row->excelData.rank_prob_max) break;
    }
    return rank;
  }
};
