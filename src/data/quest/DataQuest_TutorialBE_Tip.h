/*
 * Each row's description goes through ReadText as the row is loaded, and a query then walks the
 * loaded rows for the one that fits the battle's current situation.
 */
#pragma once

#include "data/resources/ResManagerMessage.h"
#include "data/rows/QuestRows.h"
#include "data/table/DesignTable.h"

struct DataQuest_TutorialBE_TipRow : TableRow<stDataQuest_TutorialBE_Tip> {
  void Init_Editor_LoadRow() { ReadText(excelData.BE_desc_text); }
};

/// Tips within a battle, each for one situation.
class DataQuest_TutorialBE_Tip
    : public DesignTable<DataQuest_TutorialBE_Tip, DataQuest_TutorialBE_TipRow,
                         RowKey<&stDataQuest_TutorialBE_Tip::BE_tuto_index>, TableBase::OnLanguage::Reload> {
 public:
  /// All must be equal, also to 0; none without a message.
  Row GetStageTutorialTip(std::int32_t stageIndex, std::int32_t HeroID, std::int32_t round, std::int32_t ActionState,
                          std::int32_t ShowCount) {
    // The walk stops at the first match, so where two rows share all five values, the one met
    // later is not reached.
    for (const auto& [index, row] : GetResEnumerator()) {
      const Record& tip = row->excelData;
      if (tip.BE_tuto_stage_id == stageIndex && tip.BE_tuto_round == round && tip.BE_tuto_select_heroid == HeroID &&
          tip.BE_tuto_Action_state == ActionState && tip.BE_check_tooltip_show_count == ShowCount)
        return row;
    }
    return {};
  }
};
