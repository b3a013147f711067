#pragma once

#include "data/resources/ResManagerMessage.h"
#include "data/rows/QuestRows.h"
#include "data/table/DesignTable.h"

struct DataQuest_TutorialBERow : TableRow<stDataQuest_TutorialBE> {
  void Init_Editor_LoadRow() {
    ReadText(excelData.BE_title_text);
    ReadText(excelData.BE_desc_text);
  }
};

/// Pages of the older tutorial of battles.
class DataQuest_TutorialBE
    : public DesignTable<DataQuest_TutorialBE, DataQuest_TutorialBERow, RowKey<&stDataQuest_TutorialBE::BE_tuto_index>,
                         TableBase::OnLanguage::Reload> {
 public:
  /// The first page for a stage; none without a message.
  Row GetStageTutorial(std::int32_t stageIndex) {
    for (const auto& [index, row] : GetResEnumerator())
      if (row->excelData.BE_tuto_stage_id == stageIndex && row->excelData.BE_tuto_cur_page == 1) return row;
    return {};
  }  // uncalled
};
