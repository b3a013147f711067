#pragma once

#include "data/rows/QuestRows.h"
#include "data/table/DesignTable.h"

/// Missions that reward each of five days.
class DataQuest_Promotion_Mission : public DesignTable<DataQuest_Promotion_Mission, stDataQuest_Promotion_Mission,
                                                       RowKey<&stDataQuest_Promotion_Mission::Mission_index>> {};
