/*
 * Draws an item from its number: the picture goes to a nested SlotItemCard, the amount to a text
 * of its own. A number without an item row hides the whole panel.
 */
#include "cards/item/SlotItemSimpleCard.h"

#include "cards/item/SlotItemCard.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SlotItemSimpleCard);

using namespace UtilFunction;

void SlotItemSimpleCard::SetCardData(std::int32_t nItemID, std::int32_t nAmount) {
  const auto item = Make<ItemShowData>(nItemID, 0);  // the amount stands beside the card
  SetActiveObject(m_Panel.Get(), item->itemBaseData != nullptr);
  if (!item->itemBaseData) return;
  if (SlotItemCard* card = m_CardRow.slotItemCard) {
    card->SetCardData(item, false);
    SetActiveObject(card, true);
  }
  SetUI_TextNumber(m_CardRow.AmountText, nAmount);
  // With one piece or none the text is hidden, so 1 shows no number and 2 does.
  SetActiveObject(m_CardRow.AmountText.Get(), nAmount > 1);
}

void SlotItemSimpleCard::CardRow::Describe(Fields& f) { FIELDS(f, slotItemCard, AmountText); }
void SlotItemSimpleCard::Describe(Fields& f) { FIELDS(f, m_Panel, m_CardRow); }
