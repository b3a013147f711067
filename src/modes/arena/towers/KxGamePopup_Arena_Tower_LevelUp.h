#pragma once

#include <cstdint>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class Button;
class Text;

/// Raises the skill of the tower that is its payload. It closes when the price has been paid.
class KxGamePopup_Arena_Tower_LevelUp : public RvController {
 public:
  void OnButtonLevelUp();
  void OnButtonClose() { CloseThis(); }

  void OnSet(const Value& data) override;
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  /// Tickets and action points grow by themselves, which is no reason to close.
  void OnPointsChanged(std::int32_t, const Value::List&);
  void OnTowerRaised(std::int32_t, const Value::List&);
  void ShowItemList();

  Ref<Text> SkillText, SkillDesc, prevLevel, prevValue, nextLevel, nextValue, CostText;
  Ref<Object> nextPanel;
  Ref<Button> ButtonLv;
  std::int32_t nTowerSkillID = 0, nSkillCost = 0;
  std::int32_t honour_ = 0;  // when it opened
};
