#pragma once

#include "engine/objects/Component.h"

class ItemData_StageItem;

/// Who builds the board of a battle out of a map: the battle's component "InGameMapHurdle".
class StageHurdle : public Component {
 public:
  Ref<ItemData_StageItem> gameStageItem;
  virtual void Make_MapHurdle() = 0;
};
