/*
 * Turns a list of item entries into rows of cards. MakeInvenList empties listHeroShow, lets the
 * derived class fill it through Collect, and SortReload then sorts, pads and numbers the entries
 * before _Reload works out the rows and sets up the scroll view. ShowCell later fetches an entry
 * by its index, so the vector's order is the order on screen. OnFrame repeats only the _Reload
 * part when another number of cards fits side by side.
 */
#include "cards/item/ItemCardList.h"

#include <array>

#include "cards/item/ItemKinds.h"
#include "cards/item/SlotItemCard.h"
#include "core/log/Log.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Itemdrop.h"
#include "data/rows/ItemRows.h"
#include "data/stage/DataRaid_RaidBoss_Grade.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/LayoutGroup.h"
#include "net/records/Inventory.h"
#include "net/records/Runes.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;
using UtilFunction::Log;
using UtilFunction::LogComponentName;
using UtilFunction::LogTrace;

REGISTER_COMPONENT(InvenItemRow);

void ItemCardList::MakeInvenList() {
  LogTrace(this, "#1");
  isMakeLists = true;
  listHeroShow.clear();
  Collect();
  SortReload();
  LogTrace(this, "#9");
}

// The count includes the padding, since _Reload takes it from the filled-up list.
std::int32_t ItemCardList::MakeItemList() {
  MakeInvenList();
  return _totalItem;
}

// --- Entries

bool ItemCardList::IsSkipFilterData(const InventoryData& entry) {
  if (!IsListedItem(entry)) return true;
  const stDataItem_Item& item = entry.itemBaseData->excelData;
  if (item.Inven != static_cast<std::int32_t>(itemListType)) return true;
  // True leaves the entry out. Locked runes are hidden only while a set is chosen; with
  // RuneSetIndex 0 isHideLockRune has no effect.
  return RuneSetIndex > 0 && (item.setIndex != RuneSetIndex || (isHideLockRune && IsLockedRune(entry)));
}

void ItemCardList::Add(const Ptr<ItemShowData>& entry) {
  // The handler is taken over at this moment, so one set after MakeInvenList does not reach
  // entries already added. Padding does not pass through here and gets none.
  entry->slotClickHandler = callbackClickHandler;
  entry->isDrawPieceGauge = itemListType == eInvenList::HERO_PIECE;
  listHeroShow.push_back(entry);
}

void ItemCardList::AddInventory() {
  for (const auto& [isn, held] : UserData::dInventoryDatas->Datas) {
    // The filter reads the item's row, so it has to be looked up before the filter runs.
    if (!held->itemBaseData) held->FindBaseData();
    if (!IsSkipFilterData(*held)) Add(Make<ItemShowData>(held));
  }
}

void ItemCardList::AddPreview(std::int32_t itemID) {
  const auto item = DataItem_Item::Instance()->GetResource(itemID);
  if (item &&
      std::ranges::none_of(listHeroShow, [&](const Ptr<ItemShowData>& entry) { return entry->ItemID == itemID; }))
    Add(Make<ItemShowData>(item));
}

void ItemCardList::AddDropGroup(std::int32_t group) {
  for (const auto& drop : DataItem_Itemdrop::Instance()->GetResources(group))
    AddPreview(drop->excelData.reward_itemidx);
}

std::vector<std::int32_t> ItemCardList::GroupsOfBossGrade(std::int32_t grade, std::int32_t bossType) {
  std::vector<std::int32_t> groups;
  if (const auto row = DataRaid_RaidBoss_Grade::Instance()->GetResource(grade, bossType))
    for (const std::int32_t group : row->excelData.raidboss_grade_reward)
      if (std::ssize(groups) < row->excelData.raidboss_grade_reward_amount) groups.push_back(group);
  return groups;
}

void ItemCardList::ReplaceRune(const Ptr<RuneData>& rune) {
  for (const Ptr<ItemShowData>& entry : listHeroShow)
    if (entry->ISN == rune->ISN) entry->SetShowData(rune);
}

void ItemCardList::SortPieces(bool isReversed) {
  const std::int64_t first = isReversed ? 1 : -1;
  SortBy([first](const ItemShowData& entry) {
    const stDataItem_Item& item = entry.itemBaseData->excelData;
    // Keys sort upwards, so -1 puts full piles, then more stars, then larger amounts first. If 50
    // pieces are needed, 60 pieces at 3 stars give {-1, -3, -60} and come before 40 pieces at 5
    // stars with {0, -5, -40}.
    return std::array{first * (entry.Amount >= item.system_efx_param[2]), first * item.star, first * entry.Amount};
  });
}

// --- The view

void ItemCardList::SortReload() {
  std::erase_if(listHeroShow,
                [](const Ptr<ItemShowData>& entry) { return !entry->itemBaseData; });  // the padding of last time
  // Sorting comes between removing the old padding and adding the new: the sort keys read
  // itemBaseData, which padding lacks, and the empty places have to stay last.
  Sort();
  while (std::ssize(listHeroShow) < emptySlotCount) listHeroShow.push_back(Make<ItemShowData>());
  std::int32_t place = 0;
  for (const Ptr<ItemShowData>& entry : listHeroShow) entry->slotSeqNo = place++;
  _Reload();
}

void ItemCardList::_Reload() {
  if (isRowCountChange && object->ActiveInHierarchy()) Canvas::UpdateAll();  // the list has its width
  FitRowCount();
  // The division below needs at least 1.
  rowCount = std::max(rowCount, 1);
  _totalItem = static_cast<std::int32_t>(listHeroShow.size());
  // Rounds up, so a part-filled row counts: 23 entries at 10 a row make 3 rows, and no entries
  // make 0.
  const std::int32_t rows = (_totalItem + rowCount - 1) / rowCount;
  tabScroll->Setup(rows);
  if (callbackReload) callbackReload();
  Log(Format("InvenItemList::_Reload() listCount={0}, rowCount={1}, total1={2}", _totalItem, rowCount, rows));
}

void ItemCardList::MoveToTop() {
  if (GetTotalItem() > 0) tabScroll->SetMoveIndexRow(0, true);
}

std::int32_t ItemCardList::GetTotalItem() { return std::max(_totalItem, slotMaxCount); }

std::int32_t ItemCardList::GetItemRowCount() const {
  float width = (rowItemWidth > 0 ? rowItemWidth : tabScroll->ItemSize()) + static_cast<float>(rowItemSpacing);
  // Without a spacing of its own the list takes that of its first row, which is possible only once
  // rows exist. Cards of 100 with a spacing of 10 fit 10 times into a width of 1100.
  if (rowItemSpacing == 0 && !tabScroll->Rows().empty())
    if (const RowLayout* row = tabScroll->Rows().front()->Get<RowLayout>()) width += row->Spacing();
  return width >= 1 ? std::max(1, ToInt(object->Size().x / width)) : 1;
}

bool ItemCardList::FitRowCount() {
  const std::int32_t fitting = isRowCountChange ? GetItemRowCount() : rowCount;
  if (fitting == rowCount) return false;
  Log(Format("{0}::OnRectTransformDimensionsChange() listCount={1}, rowCount[{2}]->[{3}], isMakeLists={4}",
             LogComponentName(this), listHeroShow.size(), rowCount, fitting, isMakeLists));
  rowCount = fitting;
  return true;
}

void ItemCardList::OnFrame() {
  // The count is fitted even while the list is empty, so it is already right when entries arrive.
  if (FitRowCount() && !listHeroShow.empty()) _Reload();
}

Ptr<ItemShowData> ItemCardList::EntryAt(std::int32_t index) const {
  return index >= 0 && index < std::ssize(listHeroShow) ? listHeroShow[static_cast<std::size_t>(index)] : nullptr;
}

void ItemCardList::ShowCell(Object* cell, std::int32_t cellIndex) {
  cell->SetName(Format("InvenItem_{0:D3}", cellIndex));
  SlotItemCard* card = cell->Find<SlotItemCard>();
  // Only a card that is the cell itself is resized, to a square; a card deeper inside the cell
  // keeps its size.
  if (card->object == cell && rowItemWidth > 0 && cell->Size().x != rowItemWidth)
    cell->SetSizeDelta({rowItemWidth, rowItemWidth});
  const InvenItemRow* row = cell->FindUp<InvenItemRow>();
  card->checkDisableHandler = checkDisableHandler;
  card->SetTooltip(row && row->isSlotItemToolTip);
  // An index beyond the entries hands the card null, which also takes away what a reused cell
  // showed before.
  card->SetCardData(EntryAt(cellIndex), true);
}

void ItemCardList::Describe(Fields& f) {
  ImageItemList::Describe(f);
  FIELDS(f, itemListType, RuneSetIndex, isHideLockRune, emptySlotCount, slotMaxCount);
}

void InvenItemRow::Describe(Fields& f) {
  ImageItemRow::Describe(f);
  FIELDS(f, isSlotItemToolTip);
}
