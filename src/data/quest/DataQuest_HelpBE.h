#pragma once

#include "data/resources/ResManagerMessage.h"
#include "data/rows/QuestRows.h"
#include "data/table/DesignTable.h"

struct DataQuest_HelpBERow : TableRow<stDataQuest_HelpBE> {
  void Init_Editor_LoadRow() { ReadText(excelData.Help_start_title); }
};

/// What the help of a battle offers: titles that lead to pages of DataQuest_TutorialBE.
class DataQuest_HelpBE : public DesignTable<DataQuest_HelpBE, DataQuest_HelpBERow,
                                            RowKey<&stDataQuest_HelpBE::Help_index>, TableBase::OnLanguage::Reload> {};
