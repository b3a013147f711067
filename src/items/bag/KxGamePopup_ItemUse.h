#pragma once

#include <cstdint>
#include <optional>

#include "engine/base/Math.h"
#include "engine/base/Thing.h"
#include "net/records/Inventory.h"
#include "ui/stack/RvController.h"

class AmountSelector;
class Button;
class SlotItemCard;
class Text;
struct stDataItem_Item;

enum class _tagUSETYPE : std::int32_t { USE, SELL };

/// Uses or sells some of a stack. Payload, a list: its Ptr<InventoryData> and a _tagUSETYPE.
class KxGamePopup_ItemUse : public RvController {
 public:
  void OnCreate() override;
  void OnSet(const Value& data) override;
  void OnFrame() override;
  void Describe(Fields& f) override;

  void OnUseButton();
  void OnSellButton();
  void OnButtonClose() { CloseThis(); }

  /// How many may be used at once; none for things that are used one by one.
  static std::optional<std::int32_t> MostAtOnce(const stDataItem_Item& item);

 private:
  InventoryData TakeChosen();

  Ref<AmountSelector> m_ScrollPanel;
  Ref<Button> m_UseButton, m_SellButton;
  Ref<Text> m_ItemName, m_ItemDesc, m_SellPrice;
  Ref<SlotItemCard> m_SlotItemCard;
  Vec2 cardPlace_;
  Ptr<InventoryData> m_InventoryData;  // none once the request has left
  std::int32_t refundPrice_ = 0;
};
