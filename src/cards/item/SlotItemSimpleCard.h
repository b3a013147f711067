#pragma once

#include <cstdint>

#include "engine/objects/Component.h"

class SlotItemCard;
class Text;

/// An item with its amount beside it, told by their numbers.
class SlotItemSimpleCard : public Component {
 public:
  struct CardRow {
    Ref<SlotItemCard> slotItemCard;
    Ref<Text> AmountText;
    void Describe(Fields& f);
  };
  void SetCardData(std::int32_t nItemID, std::int32_t nAmount);
  void Describe(Fields& f) override;

 private:
  Ref<Object> m_Panel;
  CardRow m_CardRow;
};
