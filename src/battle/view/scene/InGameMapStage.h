#pragma once

#include <string>

#include "engine/objects/Component.h"

class ItemData_StageItem;

/// Finds the map of the selected stage and round, and has it built.
class InGameMapStage : public Component {
 public:
  void FindObjects();
  void FindMapStage(bool isGamePlaying);  // the map stands when it returns
  void MapStageSound(bool isGamePlaying);

  /// A template of the scenery, or null. They are kept from battle to battle.
  static Object* GetStagePrefab(const std::string& strPrefabName, bool isLoadDebug = false);
  static void ClearStagePrefab();

  void OnEnable() override;
  void OnFirstFrame() override;

  Ref<ItemData_StageItem> gameStageItem;  // has stageMapId and tableMapTheme
  bool IsFindMapStage = false;

 private:
  ItemData_StageItem* ChooseStageItem(bool isGamePlaying);
  void ChooseMap();

  bool isFindObjects = false;
};
