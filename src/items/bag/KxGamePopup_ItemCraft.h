#pragma once

#include <cstdint>

#include "engine/base/Math.h"
#include "engine/base/Thing.h"
#include "ui/stack/RvController.h"

class AmountSelector;
class SlotItemCard;
class Text;
struct InventoryData;
struct stDataItem_Item;

/// Turns pieces into what they make. Payload: the Ptr<InventoryData> of the pieces.
class KxGamePopup_ItemCraft : public RvController {
 public:
  void OnCreate() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

  void OnCraftButton();
  void OnCancelButton() { CloseThis(); }

 private:
  void ShowSelector(const stDataItem_Item& crafted);

  Ref<Text> m_Title, m_resourceAmount, m_ItemDesc;
  Ref<SlotItemCard> m_SlotItemCard;
  Ref<AmountSelector> m_ScrollPanel;
  Vec2 cardPlace_;
  Ptr<InventoryData> m_InventoryData;  // none once the request has left
  std::int32_t m_nNeedAmount = 0, craftedID_ = 0;
};
