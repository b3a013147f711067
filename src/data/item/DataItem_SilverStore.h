#pragma once

#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"

/// Goods of the silver shop.
class DataItem_SilverStore : public DesignTable<DataItem_SilverStore, stDataItem_SilverStore,
                                                RowKey<&stDataItem_SilverStore::ID>, TableBase::OnLanguage::Reload> {};
