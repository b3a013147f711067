/*
 * Fills a panel with an item's name, description, amount and card. SetData looks the item up
 * through ItemShowData and passes that same object on to the card.
 */
#include "ui/ItemInfoPanel.h"

#include "data/DataItem_Item.h"
#include "engine/Fields.h"
#include "engine/Text.h"
#include "ui/SlotItemCard.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(ItemInfoPanel);

using namespace UtilFunction;

void ItemInfoPanel::SetData(std::int32_t nItemID, std::int32_t nAmount) {
  const auto item = Make<ItemShowData>(nItemID, 0);  // the amount stands beside the card
  // An unknown item returns before any field is touched, so the panel keeps what it showed.
  if (!item->itemBaseData) return;
  SetUI_Text(m_NameText, item->itemBaseData->excelData.name);
  SetUI_Text(m_DescText, item->itemBaseData->excelData.desc);
  SetUI_TextNumber(m_AmountText, nAmount);
  // The card may be absent; the texts are filled all the same.
  if (SlotItemCard* card = m_SlotItemCard) {
    card->SetCardData(item, false);
    SetActiveObject(card, true);
  }
}

void ItemInfoPanel::Describe(Fields& f) {
  f("m_NameText", m_NameText)("m_DescText", m_DescText)("m_AmountText", m_AmountText);
  f.optional("m_StatText", m_StatText)("m_SlotItemCard", m_SlotItemCard);
}
