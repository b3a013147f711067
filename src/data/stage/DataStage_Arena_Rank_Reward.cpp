/*
 * Picks an arena grade by walking the rows in table order until one fits both limits.
 */
#include "data/stage/DataStage_Arena_Rank_Reward.h"

DataStage_Arena_Rank_Reward::Row DataStage_Arena_Rank_Reward::GetRankPoint(std::int32_t point,
                                                                           std::int32_t nMasterGradeRatio) {
  Row grade;
  for (const auto& [index, row] : GetResEnumerator()) {
    grade = row;
    const stResData_Arena_Rank_Reward& needs = row->excelData;
    if (point < needs.rank_require_pt_min || point > needs.rank_require_pt_max) continue;
    const std::int32_t from = needs.rank_require_master_prob_min, to = needs.rank_require_master_prob_max;
    // Bounds of 0 and 0 switch off the ratio check; with 1 to 10, a ratio of 11 moves on.
    if ((from == 0 && to == 0) || (nMasterGradeRatio >= from && nMasterGradeRatio <= to)) break;
  }
  return grade;
}
