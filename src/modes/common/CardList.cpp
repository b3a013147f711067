/*
 * Turns a count of records into rows of a recycling scroll list and fills the rows as they are
 * loaded. ShowRows stores the count and sets up the scroll; each CardRow then finds the CardList
 * above it and has ShowCard fill its card.
 */
#include "modes/common/CardList.h"

#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Echo.h"
#include "engine/widgets/Image.h"
#include "modes/common/ModeScreens.h"
#include "ui/UiSetters.h"
#include "ui/lists/Ringscroll.h"  // tabScroll

REGISTER_COMPONENT(CardRow);

void CardList::Describe(Fields& f) {
  FIELDS(f, tabScroll, rowCount);
  OPTIONAL_FIELDS(f, emptyPanel);
}

void CardList::SlotMaxCount(std::int32_t count) {
  _slotMaxCount = count;
  // Before the first ShowRows there is no count to draw again.
  if (isMakeLists) ShowRows(static_cast<std::size_t>(_totalItem));
}

std::int32_t CardList::ShowRows(std::size_t cards) {
  Echo::PictureChanges();
  isMakeLists = true;
  _totalItem = static_cast<std::int32_t>(cards);
  // Rounds up, so a last row may be partly filled: 7 cards at 3 per row give (7 + 2) / 3 = 3 rows.
  // The lower limit of 1 prevents a division by zero.
  const std::int32_t perRow = std::max(rowCount, 1), rows = (_totalItem + perRow - 1) / perRow;
  UtilFunction::SetUI_ActiveSelf(emptyPanel, cards == 0);
  if (emptyPanel) ModeScreens::UseRegionLogo(emptyPanel->Find<Image>());
  if (tabScroll) tabScroll->Setup(rows);
  if (tabScroll && rows > 0) tabScroll->InternalReload();
  if (callbackReload) callbackReload();
  return _totalItem;
}

void CardRow::Describe(Fields& f) {
  FIELDS(f, slotScale);
  OPTIONAL_FIELDS(f, slotItemCard);
}

void CardRow::Reload(Ringscroll* infinity, std::int32_t _index) {
  InfinityBaseItem::Reload(infinity, _index);
  if (!scriptGameHeroList) scriptGameHeroList = object->FindUp<CardList>();
  if (!scriptGameHeroList) return;
  if (!slotItemCard) slotCard = object;
  if (!slotCard) {
    slotCard = UtilFunction::AddChildPlaced(object, slotItemCard);
    slotCard->SetLocalScale(slotScale);
  }
  slotCard->SetName(Format("{0}_{1:D3}", CardName(), _index));
  // A recycled row may have been hidden for its former index, so it is shown again before ShowCard
  // decides.
  slotCard->SetActive(true);
  const bool exists = _index >= 0 && _index < scriptGameHeroList->_totalItem;
  if (!exists || !scriptGameHeroList->ShowCard(slotCard, _index)) slotCard->SetActive(false);
}
