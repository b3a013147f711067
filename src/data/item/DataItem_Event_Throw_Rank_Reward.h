#pragma once

#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"

/// What the ranks of the snowball event earn. Rank_Text stays a message key: the text takes the band's numbers.
class DataItem_Event_Throw_Rank_Reward
    : public DesignTable<DataItem_Event_Throw_Rank_Reward, stDataItem_Event_Throw_Rank_Reward,
                         RowKey<&stDataItem_Event_Throw_Rank_Reward::Rank_index>, TableBase::OnLanguage::Reload> {};
