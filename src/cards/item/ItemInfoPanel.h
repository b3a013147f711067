#pragma once

#include <cstdint>

#include "engine/objects/Component.h"

class SlotItemCard;
class Text;

/// What an item is and how much of it there is. An unknown one changes nothing.
class ItemInfoPanel : public Component {
 public:
  void SetData(std::int32_t nItemID, std::int32_t nAmount);
  void Describe(Fields& f) override;

 private:
  Ref<Text> m_NameText, m_DescText, m_AmountText;
  Ref<Text> m_StatText;  // for the texts of a layout: it is not written
  Ref<SlotItemCard> m_SlotItemCard;
};
