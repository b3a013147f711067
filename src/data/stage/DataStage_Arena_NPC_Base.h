#pragma once

#include "data/rows/StageRows.h"
#include "data/table/DesignTable.h"

/// Heroes of the opponents that no player stands behind, as the server equips them.
class DataStage_Arena_NPC_Base : public DesignTable<DataStage_Arena_NPC_Base, stResData_Arena_NPC_Base,
                                                    RowKey<&stResData_Arena_NPC_Base::Hero_Select_ID>> {};
