/*
 * Draws one reward card with its item and percentage, and passes the card's select ID to
 * m_ClickHandler on a tap. SetCardData stores both IDs before it looks the item up, so they are
 * kept even when the item is unknown and the panel is hidden.
 */
#include "heroes/pick/SlotSelectHeroCard.h"

#include <cmath>
#include <cstdint>
#include <string>

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "core/HexColor.h"
#include "data/item/DataItem_Item.h"
#include "engine/base/Format.h"
#include "engine/base/Value.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SlotSelectHeroCard);

using UtilFunction::HexToColor, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

void SlotSelectHeroCard::Describe(Fields& f) {
  FIELDS(f, m_Panel, SelectImage, sSlotItemCard, PercentText);
  CALLS(f, OnButton);
}

void SlotSelectHeroCard::SetCardData(std::int32_t ItemID, float Percent, std::int32_t SelectID) {
  m_ItemID = ItemID;
  m_SelectID = SelectID;
  const auto item = DataItem_Item::Instance()->GetResource(ItemID);
  SetUI_ActiveSelf(m_Panel, item != nullptr);
  if (!item) return;
  sSlotItemCard->SetCardData(Make<ItemShowData>(item), false);
  // Rounds to one decimal before formatting: 12.34 becomes 123 / 10 and shows 12.3, while 40 shows
  // no decimal. The number is padded to five characters.
  SetUI_Text(PercentText, Format("{0,5:##0.#}%", std::nearbyint(Percent * 10) / 10));
}

void SlotSelectHeroCard::SetPercentColor(const std::string& sHexString) {
  PercentText->SetColor(HexToColor(sHexString));
}
void SlotSelectHeroCard::SetSelect(bool isSelect) { SetUI_ActiveSelf(SelectImage, isSelect); }

void SlotSelectHeroCard::OnButton() {
  if (m_ClickHandler) m_ClickHandler(m_SelectID);
}
