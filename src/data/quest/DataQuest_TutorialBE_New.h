#pragma once

#include "data/resources/ResManagerMessage.h"
#include "data/rows/QuestRows.h"
#include "data/table/DesignTable.h"

struct DataQuest_TutorialBE_NewRow : TableRow<stDataQuest_TutorialBE_New> {
  void Init_Editor_LoadRow() {
    ReadText(excelData.BE_hero_name);
    ReadText(excelData.BE_desc_text);
  }
};

/// Pages of the tutorial of battles. BE_tuto_next names the next one.
class DataQuest_TutorialBE_New
    : public DesignTable<DataQuest_TutorialBE_New, DataQuest_TutorialBE_NewRow,
                         RowKey<&stDataQuest_TutorialBE_New::BE_tuto_index>, TableBase::OnLanguage::Reload> {
 public:
  /// The first page for a round of a stage; none without a message.
  Row GetStageTutorial(std::int32_t stageIndex, std::int32_t round) {
    for (const auto& [index, row] : GetResEnumerator()) {
      const Record& page = row->excelData;
      if (page.BE_tuto_stage_id == stageIndex && page.BE_tuto_start_page == 1 && page.BE_tuto_round == round)
        return row;
    }
    return {};
  }
};
