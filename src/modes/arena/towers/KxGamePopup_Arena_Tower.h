/*
 * Lists the tower's skills as cards beside the tower's model and has a handler for the answer to a
 * level-up. News of changed points does no drawing itself; it only sets a flag.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Routine.h"
#include "ui/stack/RvController.h"

class ModelView;
class SlotTowerCard;
class Text;

/// The player's tower and its skills.
class KxGamePopup_Arena_Tower : public RvController {
 public:
  void OnButtonClose();

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  // Static, so it has no popup to work on; the skill's number is all it gets.
  static void SlotClickHandler(std::int32_t skill);
  void OnPointsChanged(std::int32_t, const Value::List&) { isItemUpdate = true; }
  void OnTowerRaised(std::int32_t, const Value::List&);
  Routine PlayLevelUpEffect();

  Ref<ModelView> defenseTowerObject;
  Ref<Object> UIFX_Tower_lvup, skillPanel;
  Ref<Text> HonorPointText, TowerLevelText;
  Ref<SlotTowerCard> cardTemplate;
  std::vector<Ref<SlotTowerCard>> listSlotTowerCard;
  RoutineHandle effect_;
  bool isItemUpdate = false;
};
