/*
 * Shows a reward through a nested SlotItemCard and lights it up by item type. A redraw comes at
 * once from SetCardData, or in the next frame when IsUpdateSlot was set after itemShowData had
 * been changed directly.
 */
#include "cards/item/SlotRewardItemCard.h"

#include "cards/item/SlotItemCard.h"
#include "data/item/DataItem_Item.h"
#include "engine/objects/Fields.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SlotRewardItemCard);

using namespace UtilFunction;

void SlotRewardItemCard::SetCardData(const Ptr<ItemShowData>& data) {
  itemShowData = data;
  UpdateCardData();
}

void SlotRewardItemCard::OnFrame() {
  if (IsUpdateSlot) UpdateCardData();
}

void SlotRewardItemCard::UpdateCardData() {
  IsUpdateSlot = false;
  SetActiveObject(object, itemShowData != nullptr);
  if (!itemShowData) return;
  selectStageCard.itemCard->SetCardData(itemShowData, true);
  const auto& row = itemShowData->itemBaseData;
  const bool isRune = row && row->excelData.type == std::int32_t(_tagITEMTYPE::RUNE);
  // Both kinds turn the light on, but the rarity text is for stones alone. A record without an
  // item row counts as neither.
  const bool isStone = !isRune && row && IsRuneStone(row->excelData);
  SetActiveObject(selectStageCard.lightEffect.Get(), isRune || isStone);
  SetActiveObject(selectStageCard.itemRarityText.Get(), isStone);
}

void SlotRewardItemCard::RewardCardRow::Describe(Fields& f) {
  FIELDS(f, itemCard);
  OPTIONAL_FIELDS(f, lightEffect, itemRarityText);
}
void SlotRewardItemCard::Describe(Fields& f) { FIELDS(f, selectStageCard, itemListType); }
