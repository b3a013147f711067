/*
 * Shows one reward on a card: the item's data goes to an inner item card, and two decorations are
 * switched by the kind of item. SetCardData draws at once, while raising IsUpdateSlot asks for a
 * single redraw at the next frame. Without data the whole object is hidden.
 */
#include "ui/SlotRewardItemCard.h"

#include "data/DataItem_Item.h"
#include "engine/Fields.h"
#include "ui/SlotItemCard.h"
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
  // Runes and rune stones both get the light, but only stones the rarity text. An item without a
  // base row gets neither.
  const bool isRune = row && row->excelData.type == std::int32_t(_tagITEMTYPE::RUNE);
  const bool isStone = !isRune && row && IsRuneStone(row->excelData);
  SetActiveObject(selectStageCard.lightEffect.Get(), isRune || isStone);
  SetActiveObject(selectStageCard.itemRarityText.Get(), isStone);
}

void SlotRewardItemCard::RewardCardRow::Describe(Fields& f) {
  f("itemCard", itemCard).optional("lightEffect", lightEffect).optional("itemRarityText", itemRarityText);
}
void SlotRewardItemCard::Describe(Fields& f) { f("selectStageCard", selectStageCard)("itemListType", itemListType); }
