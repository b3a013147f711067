/*
 * Turns a stage's numbered columns into typed, zero-based arrays when its row loads, and looks
 * stages up by index. The texts are replaced in the row itself, which is why the table reloads
 * with the language.
 */
#pragma once

#include <array>

#include "data/resources/ResManagerMessage.h"
#include "data/rows/StageRows.h"
#include "data/stage/StageTypes.h"
#include "data/table/DesignTable.h"

struct StageStarRank {
  StageStarRankType eStageStarRankType = StageStarRankType::CHECK_WIN;
  std::int32_t nStageStarRankParam = 0;
};

struct DataStage_StageBaseRow : TableRow<stResData_Stage> {
  StageClearType eStageClearType = StageClearType::NORMAL;
  std::array<StageStarRank, 3> lStageStarRank;
  std::array<std::int32_t, 5> lStageRewardID{};  // 0: none
  void Init_Editor_LoadRow() {
    ReadText(excelData.stagename);
    ReadText(excelData.help_msg_text);
    ReadText(excelData.help_msg_text2);
    eStageClearType = static_cast<StageClearType>(excelData.stage_cleartype);
    // Columns count from 1 and the array from 0: starrank[1] and its parameter land in
    // lStageStarRank[0].
    for (int n = 1; n <= 3; ++n)
      lStageStarRank[static_cast<std::size_t>(n - 1)] = {static_cast<StageStarRankType>(excelData.starrank[n]),
                                                         excelData.starrank_param[n]};
    // Copies the whole column group, so it must not hold more than the array's five places.
    std::copy(excelData.reward_draw.begin(), excelData.reward_draw.end(), lStageRewardID.begin());
  }
};

/// Stages: texts, price, deck, turns, stars, rewards, and the group of their rounds.
class DataStage_StageBase : public DesignTable<DataStage_StageBase, DataStage_StageBaseRow,
                                               RowKey<&stResData_Stage::Index>, TableBase::OnLanguage::Reload> {
 public:
  using StageClearType = ::StageClearType;
  using StageStarRankType = ::StageStarRankType;

  // Keys of 0 or less mean no stage and give null without a lookup.
  Row GetResource(std::int32_t key) {
    Load();
    return key > 0 ? DesignTable::GetResource(key) : nullptr;
  }
};
