#pragma once

#include <cstdint>
#include <vector>

#include "engine/objects/Component.h"

class Image;
class Text;

/// A slot of the dice event's board.
class SlotMarbleCard : public Component {
 public:
  void SetCardData(std::int32_t nSetIndex, std::int32_t nSlotNumber);
  void SetJumpArrowAngle(float nAngle);  // degrees; 0 points to the right
  void Describe(Fields& f) override;

 private:
  Ref<Text> m_SlotNumberText, m_RewardItemAmount;
  Ref<Image> m_RewardItemIcon;
  std::vector<Ref<Object>> m_lSlots;  // a look for each type of slot
  Ref<Object> m_JumpArrow, m_BackArrow;
};
