/*
 * Keeps a chosen amount between 1 and a maximum and shows it; each button and Begin go through
 * Choose, which does the clamping. Two helpers for the item popups cut a request out of a stack
 * and test for room.
 */
#include "items/bag/AmountSelector.h"

#include "cards/rules/GameRules.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

using UtilFunction::CheckMaxHeroInventory;
using UtilFunction::CheckMaxRuneInventory;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(AmountSelector);

void AmountSelector::Begin(std::int32_t most, bool isShown) {
  // A maximum of 0 or less becomes 1, as std::clamp needs a lower bound that is not above the
  // upper.
  n_UseMaxAmount = std::max(most, 1);
  Choose(1);
  SetUI_ActiveSelf(this, isShown);
}

void AmountSelector::OnButtonPrevTen() {
  constexpr std::int32_t stride = 10;
  Choose(n_UseAmount - stride);
}

void AmountSelector::Choose(std::int32_t amount) {
  // From 7, ten back gives -3, which becomes 1.
  n_UseAmount = std::clamp(amount, 1, n_UseMaxAmount);
  SetUI_Text(m_ItemAmount, std::to_string(n_UseAmount));
}

void AmountSelector::Describe(Fields& f) {
  FIELDS(f, m_ItemAmount);
  CALLS(f, OnButtonPrevTen, OnButtonPrev, OnButtonNext, OnButtonMax);
}

InventoryData PartOfStack(const InventoryData& stack, std::int32_t amount) {
  InventoryData part;
  part.ISN = stack.ISN;
  part.ItemID = stack.ItemID;
  part.Amount = amount;
  part.FindBaseData();
  return part;
}

bool HasRoomFor(std::int32_t itemID, std::int32_t count) {
  return !CheckMaxRuneInventory(itemID, 1, count) && !CheckMaxHeroInventory(itemID, 1, count);
}
