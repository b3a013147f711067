#pragma once

#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"

/// What the owner of a ticket can choose from, a row for each thing: GetResource(ticket, number).
class DataItem_select : public DesignTable<DataItem_select, stDataItem_select,
                                           TextKey<"{0:D5}_{1:D5}", &stDataItem_select::ID, &stDataItem_select::Type>> {
 public:
  const Index& GetResources() { return GetResEnumerator(); }
};
