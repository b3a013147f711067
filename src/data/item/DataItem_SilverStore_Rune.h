#pragma once

#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"

/// Runes of the silver shop: which ones a player gets to see after which stage.
class DataItem_SilverStore_Rune
    : public DesignTable<DataItem_SilverStore_Rune, stDataItem_SilverStore_Rune,
                         TextKey<"{0}_{1}", &stDataItem_SilverStore_Rune::GroupID, &stDataItem_SilverStore_Rune::SubID>,
                         TableBase::OnLanguage::Reload> {};
