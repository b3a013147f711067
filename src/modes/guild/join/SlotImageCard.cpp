/*
 * Shows one cell of a picture grid. The ImageShowData is shared with its owner rather than copied,
 * so the owner can change it and call SlotUpdate to redraw the cell.
 */
#include "modes/guild/join/SlotImageCard.h"

#include "data/resources/ResManager.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(SlotImageCard);

void SlotImageCard::Describe(Fields& f) {
  FIELDS(f, Card_Panel, cardCheck, cardSelect, lockPanel, cardIcon, lockText);
  CALLS(f, OnClickSlotCard);
}

void SlotImageCard::SetCardData(const Ptr<ImageShowData>& data) {
  imageShowData = data;
  // The link back lets whoever holds the data reach the card that shows it.
  if (data) data->slotCard = this;
  SlotUpdate();
}

void SlotImageCard::SlotUpdate() {
  SetUI_ActiveSelf(Card_Panel, imageShowData != nullptr);
  if (!imageShowData) return;
  const ImageShowData& shown = *imageShowData;
  SetUI_ActiveSelf(cardCheck, shown.ischeck);
  // The mark of choice is asked for at each redraw and not stored; without a slotCheckHandler the
  // cell counts as not chosen.
  SetUI_ActiveSelf(cardSelect, shown.slotCheckHandler && shown.slotCheckHandler(imageShowData));
  SetUI_ActiveSelf(lockPanel, shown.isdisable);
  SetUI_Text(lockText, shown.strLockLevel);
  SetUI_ImageEnabled(cardIcon, ResManager::GetResSprite(shown.strIconName));
}

// Empty and locked cells ignore the click, and the handler's result is not used.
void SlotImageCard::OnClickSlotCard() {
  if (imageShowData && !imageShowData->isdisable) imageShowData->slotClickHandler(imageShowData);
}
