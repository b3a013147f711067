#pragma once

#include <cstdint>
#include <vector>

#include "core/UtilEventManager.h"
#include "ui/stack/RvController.h"

class Button;
class Image;
class Slider;
class SlotItemCard;
class Text;
class Toggle;
struct ItemShowData;

/// Materials for awakening are combined into the next higher tier, or split into the next lower one, for silver.
class KxGamePopup_AwakenResourceList : public RvController {
 public:
  void OnEnable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  enum class Tab { Compose, Divide };
  /// What becomes of a material. One operation uses `used` of it, and gives `gained` for `price`.
  struct Exchange {
    std::int32_t product = 0, used = 0, gained = 0, price = 0;
  };

  Exchange ExchangeOf(std::int32_t itemID) const;  // without a product: the tab doesn't take that tier
  std::int32_t Operations() const;
  void OnTabValueChanged();
  void DrawItem();
  void OnButtonSlot(const Ptr<ItemShowData>& card);
  void UpdateComposeItem();
  void CheckAvailableCompose();
  void OnValueChanged() { CheckAvailableCompose(); }
  void OnButtonMinus();
  void OnButtonPlus();
  void OnButtonCompose();
  void OnButtonClose() { CloseThis(); }
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                             const Value::List& params);

  std::vector<Ref<SlotItemCard>> m_lSlotItemList;
  std::vector<Ref<Toggle>> listTabMenu;
  Ref<SlotItemCard> m_SlotItemCardPrev, m_SlotItemCardNext;
  Ref<Text> m_ItemAmountPrev, m_ItemAmountNext, m_ComposeText, m_MoneyAmount, m_DescText;
  Ref<Image> m_Arrow;
  Ref<Slider> m_Slider;
  Ref<Button> m_ComposeButton;

  Tab m_SelectTabMenu = Tab::Compose;
  std::int32_t m_SelectItemID = 0;
  Exchange exchange;
  bool isItemUpdate = false;
};
