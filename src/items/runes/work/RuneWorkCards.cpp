/*
 * Draws the two kinds of card on the rune work page, one for an option of the rune and one for a
 * stone. Both follow the same path: SetCardData stores the data and marks the card, and
 * OnLateFrame does the drawing. The cards don't hold the choice themselves. A tap is passed to
 * checkClickHandler, and checkToggleHandler is asked during drawing, so a new choice shows once
 * the card is marked again.
 */
#include "items/runes/work/RuneWorkCards.h"

#include <string>
#include <utility>

#include "cards/item/ItemKinds.h"
#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "cards/rune/RuneTexts.h"
#include "core/log/Trace.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "net/records/Runes.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"

using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(RuneItemOpCard);
REGISTER_COMPONENT(RuneWorkCard);

// --- An option

void RuneItemOpCard::SetCardData(const Ptr<RuneOptionData>& data, std::int32_t nSeqOP, std::int32_t convertedPosition) {
  itemShowData = data;
  nSeqRuneOP = nSeqOP;
  nRuneConvertSlot = convertedPosition;
  IsUpdateSlot = true;
}

void RuneItemOpCard::OnLateFrame() {
  constexpr std::int32_t raised = 20389;
  // The mark is cleared as it is read, so several changes before this point cost a single redraw.
  if (!std::exchange(IsUpdateSlot, false)) return;
  SetUI_ActiveSelf(m_Panel, itemShowData != nullptr);
  if (!itemShowData) return;
  const bool isAmplified = itemShowData->AmplifyValue > 0;
  const std::string text = itemShowData->EffectText();
  SetUI_ActiveSelf(toggleButton, checkToggleHandler && checkToggleHandler(this));
  SetUI_ActiveSelf(DisableBG, nMsgValue1 > 0);
  SetUI_ActiveSelf(rune_up, isAmplified);
  // The option at the converted position carries this mark; a position that matches no card marks
  // none.
  SetUI_ActiveSelf(rune_refresh, nSeqRuneOP == nRuneConvertSlot);
  SetUI_Text(itemOp_0, isAmplified ? ResManagerMessage::GetMsg(raised, text, AmplifyAmountText(*itemShowData)) : text);
}

void RuneItemOpCard::OnClickSlotCard() {
  if (!itemShowData) return;
  // An option with a reason against it shows that reason and never reaches the handler, so a tap
  // can't choose it.
  if (nMsgValue1 > 0) return Dialogs::ShowToast(nMsgValue1);
  if (checkClickHandler) checkClickHandler(this);
}

void RuneItemOpCard::Describe(Fields& f) {
  FIELDS(f, m_Panel, itemOp_0, toggleButton, DisableBG, rune_refresh, rune_up);
  CALLS(f, OnClickSlotCard);
}

// --- A stone

void RuneWorkCard::SetCardData(const Ptr<ItemShowData>& data) {
  itemShowData = data;
  IsUpdateSlot = true;
}

void RuneWorkCard::OnLateFrame() {
  // The entry has a mark of its own, so whoever changes it needn't know the card. Both marks are
  // cleared in the same pass, even when both are set.
  const bool hasChanged = itemShowData && std::exchange(itemShowData->isUpdateSlot, false);
  if (!std::exchange(IsUpdateSlot, false) && !hasChanged) return;
  SetUI_ActiveSelf(cardPanel, itemShowData != nullptr);
  if (!itemShowData) return;
  slotItemCard->SetCardData(Make<ItemShowData>(itemShowData), false);  // the marks of the entry are for this card
  SetUI_Text(itemDesc, ItemDescription(itemShowData->itemBaseData->excelData));
  SetUI_ActiveSelf(DisableBG, itemShowData->nMsgValue1 > 0);
  SetUI_ActiveSelf(slotCheck, checkToggleHandler && checkToggleHandler(this));
}

void RuneWorkCard::OnClickSlotCard() {
  if (!itemShowData) return;
  // For stones the reason lies on the entry, where RuneWorkList::Sort writes it, and not on the
  // card.
  if (itemShowData->nMsgValue1 > 0) return Dialogs::ShowToast(itemShowData->nMsgValue1);
  Trace(" ---> DebugLoadTime, name={0}, OnClickSlotCard(), ISN={1}, ItemID={2}", object->Name(), itemShowData->ISN,
        itemShowData->ItemID);
  if (checkClickHandler) checkClickHandler(this);
}

void RuneWorkCard::Describe(Fields& f) {
  FIELDS(f, cardPanel, slotItemCard, itemDesc, DisableBG, slotCheck);
  CALLS(f, OnClickSlotCard);
}
