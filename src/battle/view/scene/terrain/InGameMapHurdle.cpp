/*
 * Rebuilds a battlefield below its own object from the cells of the stage item. It clears the
 * children, measures the map, makes the board and then the landscape, and finally lets a
 * SceneryBatch merge what stands still. The batch has to come last, because it gathers only what
 * exists below the object at that moment.
 */
#include "battle/view/scene/terrain/InGameMapHurdle.h"

#include <algorithm>

#include "battle/model/ItemData_StageItem.h"
#include "battle/model/MapManager.h"
#include "battle/view/scene/InGameMapStage.h"
#include "battle/view/scene/terrain/InGameMapBlock.h"
#include "battle/view/scene/terrain/SceneryBatch.h"
#include "core/log/Log.h"
#include "engine/base/Format.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(InGameMapHurdle);

void InGameMapHurdle::Make_MapHurdle() {
  ClearObjects();
  // Without cells the object stays empty, since the old children are already gone.
  if (!gameStageItem || gameStageItem->listMapItemData.empty()) return;
  nMapSizeX = nMapSizeY = 1;
  for (const ItemData_StageItem::Cell& cell : gameStageItem->listMapItemData) {
    // Positions count from 0, so a highest posx of 7 makes the map 8 wide.
    nMapSizeX = std::max(nMapSizeX, cell->excelData.posx + 1);
    nMapSizeY = std::max(nMapSizeY, cell->excelData.posy + 1);
  }
  Make_MapManager();
  Make_MapBlock();
  Object::Create("SceneryBatch", object)->Add<SceneryBatch>()->Gather(*object);
}

// The loop ends by the child count, so each child has to be gone at once.
void InGameMapHurdle::ClearObjects() {
  while (object->ChildCount() > 0) Object::DestroyNow(object->Children().back());
  mapManager = nullptr;
}

void InGameMapHurdle::Make_MapManager() {
  Object* const board = Object::Create("MapManager", object);
  board->SetLocalScale(InGameMapBlock::OverlayScale());
  mapManager = board->Add<MapManager>();
  mapManager->m_sHexObject = InGameMapStage::GetStagePrefab(MapManager::m_resHexObject);
  // Without the prefab the board gets no cells, but the landscape is still built.
  if (!mapManager->m_sHexObject)
    return UtilFunction::LogError(std::string("*** Error InGameMapHurdle() cellname=") + MapManager::m_resHexObject);
  mapManager->m_nMapSizeX = nMapSizeX;
  mapManager->m_nMapSizeY = nMapSizeY;
  mapManager->CreateMap(gameStageItem->listMapItemData);
}

void InGameMapHurdle::Make_MapBlock() {
  if (!gameMapBlock) gameMapBlock = object->Find<InGameMapBlock>();
  if (!gameMapBlock) {
    Object* const block = Object::Create("MapBlock", object);
    block->SetLocalPosition({0, MapManager::m_MapBlockLayer, 0});
    gameMapBlock = block->Add<InGameMapBlock>();
  }
  gameMapBlock->object->SetName(Format("MapBlock_{0}_{1}", gameStageItem->stageMapId, gameStageItem->stageMapTheme));
  gameMapBlock->Make_MapBlock(this);
}
