#pragma once

#include <cstdint>

#include "battle/model/StageHurdle.h"

class InGameMapBlock;
class MapManager;

/// Makes the two halves of a battlefield out of the cells of a map: the board, and the landscape around it.
class InGameMapHurdle : public StageHurdle {
 public:
  void Make_MapHurdle() override;  // in place of what stood there
  void ClearObjects();
  void Make_MapManager();
  void Make_MapBlock();

  Ref<MapManager> mapManager;
  Ref<InGameMapBlock> gameMapBlock;
  std::int32_t nMapSizeX = 1, nMapSizeY = 1;
};
