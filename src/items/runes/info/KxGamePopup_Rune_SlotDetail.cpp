/*
 * Shows a rune without any actions on it, taken from a tapped card or from a record in the
 * payload. OnSet selects the card's entry and OnDisable releases it.
 */
#include "items/runes/info/KxGamePopup_Rune_SlotDetail.h"

#include "cards/item/SlotItemCard.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "items/common/Arguments.h"
#include "items/runes/lists/RuneChoice.h"
#include "net/records/Runes.h"

REGISTER_COMPONENT(KxGamePopup_Rune_SlotDetail);

void KxGamePopup_Rune_SlotDetail::OnCreate() {
  RvController::OnCreate();
  // Remembered before OnSet can move the panel, so that a later opening can put it back.
  place_ = GamePopupPanel->AnchoredPosition();
}

void KxGamePopup_Rune_SlotDetail::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Arguments arguments(this, data);
  // A payload of one value is read as the card; with more, the rune is the second value.
  const SlotItemCard* card = arguments.Count() == 1 ? arguments.Part<SlotItemCard>(0) : nullptr;
  RuneChoice::Select(selected_, card ? card->itemShowData : nullptr);
  GamePopupPanel->SetAnchoredPosition(arguments.Count() > 2 ? Vec2() : place_);
  // Without a rune from either source there is nothing to show.
  if (!runeInfo.Show(selected_ ? selected_->sRuneData : arguments.Record<RuneData>(1), RuneBlock::Options::Marked))
    CloseThis();
}

void KxGamePopup_Rune_SlotDetail::OnDisable() {
  RvController::OnDisable();
  RuneChoice::Select(selected_, nullptr);
}

void KxGamePopup_Rune_SlotDetail::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, runeInfo, GamePopupPanel);
  CALLS(f, OnButton_Close);
}
