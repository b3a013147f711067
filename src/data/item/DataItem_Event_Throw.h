#pragma once

#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"

/// Bosses of the snowball event: what is earned once its health is down to a value. GetResource(set, health).
class DataItem_Event_Throw
    : public DesignTable<
          DataItem_Event_Throw, stDataItem_Event_Throw,
          TextKey<"{0:D2}_{1:D5}", &stDataItem_Event_Throw::Set_Index, &stDataItem_Event_Throw::Boss_HP>> {};
