/*
 * Looks up an item by its ID and puts its name, description and amount into texts and the item
 * itself onto a card.
 */
#include "cards/item/ItemInfoPanel.h"

#include "cards/item/SlotItemCard.h"
#include "data/item/DataItem_Item.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(ItemInfoPanel);

using namespace UtilFunction;

void ItemInfoPanel::SetData(std::int32_t nItemID, std::int32_t nAmount) {
  const auto item = Make<ItemShowData>(nItemID, 0);  // the amount stands beside the card
  // An ID without a row changes nothing, so the panel keeps showing the item before.
  if (!item->itemBaseData) return;
  SetUI_Text(m_NameText, item->itemBaseData->excelData.name);
  SetUI_Text(m_DescText, item->itemBaseData->excelData.desc);
  SetUI_TextNumber(m_AmountText, nAmount);
  if (SlotItemCard* card = m_SlotItemCard) {
    card->SetCardData(item, false);
    SetActiveObject(card, true);
  }
}

void ItemInfoPanel::Describe(Fields& f) {
  FIELDS(f, m_NameText, m_DescText, m_AmountText);
  OPTIONAL_FIELDS(f, m_StatText);
  FIELDS(f, m_SlotItemCard);
}
