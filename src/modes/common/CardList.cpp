#include "modes/common/CardList.h"

#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "ui/UiSetters.h"
#include "ui/lists/Ringscroll.h"  // tabScroll

void CardList::Describe(Fields& f) { FIELDS(f, tabScroll, rowCount); }

void CardList::SlotMaxCount(std::int32_t count) {
  _slotMaxCount = count;
  if (isMakeLists) ShowRows(static_cast<std::size_t>(_totalItem));
}

void CardList::ShowRows(std::size_t cards) {
  isMakeLists = true;
  _totalItem = static_cast<std::int32_t>(cards);
  const std::int32_t perRow = std::max(rowCount, 1), rows = (_totalItem + perRow - 1) / perRow;
  if (tabScroll) tabScroll->Setup(rows);
  if (tabScroll && rows > 0) tabScroll->InternalReload();
  if (callbackReload) callbackReload();
}

void CardRow::Describe(Fields& f) { FIELDS(f, slotItemCard, slotScale); }

void CardRow::Reload(Ringscroll* infinity, std::int32_t _index) {
  InfinityBaseItem::Reload(infinity, _index);
  if (!scriptGameHeroList) scriptGameHeroList = object->FindUp<CardList>();
  if (!scriptGameHeroList) return;
  if (!slotCard) {
    slotCard = UtilFunction::AddChildPlaced(object, slotItemCard);
    slotCard->SetLocalScale(slotScale);
  }
  slotCard->SetName(Format("{0}_{1:D3}", CardName(), _index));
  slotCard->SetActive(true);
  if (_index < 0 || !scriptGameHeroList->ShowCard(slotCard, _index)) slotCard->SetActive(false);
}
