#pragma once

#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"

/// Popups that offer a special package.
class DataItem_Special_Pack_Popup : public DesignTable<DataItem_Special_Pack_Popup, stDataItem_Special_Pack_Popup,
                                                       RowKey<&stDataItem_Special_Pack_Popup::popup_id>> {};
