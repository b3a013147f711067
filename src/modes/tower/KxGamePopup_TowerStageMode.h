#pragma once

#include <cstdint>

#include "ui/stack/RvController.h"

class Button;
class Fields;
class Object;
class Text;

/// The choice between the tower and the hard tower, with their countdowns and best rewards.
class KxGamePopup_TowerStageMode : public RvController {
 public:
  void OnButtonTowerMode(std::int32_t nTowerMode);
  void OnFinishScene() { CloseThis(); }
  void OnClick_TestButton();  // for developers

  void OnFrame() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  void UpdateRewardItem();
  void PreviewHardRewards();
  void OpenTower();

  Ref<Text> TimeText_0, TimeText_1, TimeStatus_0, TimeStatus_1;
  Ref<Object> itemCard, rewardItemParent_0, rewardItemParent_1, timeRewardPanel_1, openLockPanel_1;
  Ref<Button> TestButton;
};
