#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Thing.h"
#include "ui/stack/RvController.h"

class Button;
class Image;
class ScrollView;
class SlotItemCard;
class SlotPackageCard;
class Text;
struct InventoryData;
struct stDataItem_Item;

/// What a package holds, or what a ticket lets the player choose from. Payload: its Ptr<InventoryData>, or a list of
/// that and false when it is only to be looked at.
class KxGamePopup_ItemSelect : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnFrame() override;
  void Describe(Fields& f) override;

  void OnOkButton();
  void OnCancelButton() { CloseThis(); }

 private:
  void ShowPicture(const stDataItem_Item& item);
  void MakeChoices(const stDataItem_Item& ticket);
  void MakeContents(const stDataItem_Item& package);
  SlotPackageCard* AddLine(const Object* layout, std::int32_t itemID, std::int32_t amount, std::int32_t id);
  void Choose(std::int32_t id);

  Ref<ScrollView> m_ScrollRect;
  Ref<Object> m_SlotSelectCard, m_SlotPackageCard;  // to be copied
  Ref<Object> shopEffect_blue, shopEffect_purple, shopEffect_red;
  Ref<SlotItemCard> m_SlotItemCard;
  Ref<Image> m_ItemIcon;
  Ref<Text> m_ItemName, m_ItemDesc;
  Ref<Button> m_OkButton;
  std::vector<Ref<SlotPackageCard>> m_dSlotCards;
  Ptr<InventoryData> m_sInventoryData;  // none once the request has left
  std::int32_t m_SelectID = 0;          // 0: nothing is chosen
  bool m_isCashSelect = false;          // a ticket, not a package
};
