/*
 * Draws one package entry and reports taps on it. SetCardData stores the numbers and redraws at
 * once, while SetShowAmount just stores the style, so it has to be called before SetCardData to
 * affect that drawing. SetSelect switches the selection mark without a redraw.
 */
#include "cards/item/SlotPackageCard.h"

#include <utility>

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "data/item/DataItem_Item.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/base/Value.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/Inventory.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using UtilFunction::FindChildByName;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(SlotPackageCard);

void SlotPackageCard::SetShowAmount(bool isShowAmount, std::string sNameColor, std::string sAmountColor) {
  m_isShowAmount = isShowAmount;
  m_sNameColor = std::move(sNameColor);
  m_sAmountColor = std::move(sAmountColor);
}

void SlotPackageCard::SetCardData(std::int32_t ItemID, std::int32_t Amount, std::int32_t SelectID) {
  // The panel is an optional field, so a layout that doesn't name it has it looked up among the
  // children at the first call.
  if (!m_Panel) m_Panel = FindChildByName(object, "CardPanel");
  m_ItemID = ItemID;
  m_Amount = Amount;
  m_SelectID = SelectID;
  UpdateCardData();
}

void SlotPackageCard::UpdateCardData() {
  const auto item = Make<ItemShowData>(m_ItemID, m_Amount);
  SetUI_ActiveSelf(m_Panel, item->itemBaseData != nullptr);
  if (!item->itemBaseData) return;
  m_SlotCard.sSlotItemCard->SetCardData(item, false);
  SetUI_ActiveSelf(m_SlotCard.sSlotItemCard, true);
  const std::string& name = item->itemBaseData->excelData.name;
  // With the default colours, a name "Potion" and an amount of 1200 this gives
  // "<color=#ffffff>Potion</color> <color=#ffe682>x1,200</color>".
  SetUI_Text(m_SlotCard.ItemName, m_isShowAmount ? Format("<color=#{2}>{0}</color> <color=#{3}>x{1:#,0}</color>", name,
                                                          m_Amount, m_sNameColor, m_sAmountColor)
                                                 : name);
}

void SlotPackageCard::SetSelect(bool isSelect) { SetUI_ActiveSelf(m_SlotCard.SelectImage, isSelect); }

void SlotPackageCard::OnButton() {
  // The handler gets the SelectID passed to SetCardData, not the item number, so two entries with
  // the same item can still be told apart.
  if (m_ClickHandler) m_ClickHandler(m_SelectID);
}

void SlotPackageCard::OnButtonPackageInfo() {
  // A card that was never filled still has item number 0 and opens nothing.
  if (m_ItemID < 1) return;
  constexpr bool withOkButton = false;
  Screens::PopUp("KxGamePopup_ItemSelect",
                 Value::List{Ptr<InventoryData>(Make<ItemShowData>(m_ItemID, 1)), withOkButton});
}

void SlotPackageCard::PackageCardRow::Describe(Fields& f) {
  FIELDS(f, sSlotItemCard);
  f.optional("ItemName", ItemName).optional("SelectImage", SelectImage);
}

void SlotPackageCard::Describe(Fields& f) {
  f.optional("m_Panel", m_Panel);
  FIELDS(f, m_SlotCard, m_isShowAmount, m_sNameColor, m_sAmountColor);
  CALLS(f, OnButton, OnButtonPackageInfo);
}
