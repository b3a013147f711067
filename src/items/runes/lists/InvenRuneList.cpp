/*
 * Shows inventory runes, or the contents of a drop group, through a filter that is loaded on first
 * use and saved when the list is hidden. MakeInvenList is the way to rebuild: it settles the sort,
 * lets the base list build with the Collect, IsSkipFilterData and Sort overrides, then shows the
 * count. The buttons and the filter popup change the one RuneFilter held in _selectFilter, and
 * most of them rebuild only if a value really changed and the list was already made.
 */
#include "items/runes/lists/InvenRuneList.h"

#include <algorithm>
#include <utility>

#include "cards/hero/SavedFilter.h"
#include "cards/item/ItemShowData.h"
#include "core/log/Log.h"
#include "data/general/DataMain_Config.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManagerMessage.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/Inventory.h"
#include "ui/UiSetters.h"
#include "ui/lists/DropDownList.h"
#include "ui/stack/Screens.h"

using UtilFunction::GetGameObjectPath;
using UtilFunction::Log;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(InvenRuneList);

void InvenRuneList::OnCreate() {
  if (!dropDownList) return;
  std::int32_t family = 0;
  for (const Ptr<DropDownListItem>& item : dropDownList->Items) {
    // An item's position is its family number, starting from 0, so the index that the selection
    // handler receives can be stored as it is.
    item->SetCaption(stFilter::FamilyName(family++));
    item->SetIsDisabled(false);
  }
  dropDownList->OnSelectionChanged.Add(this, &InvenRuneList::SortSelectionChangedDropList);
}

void InvenRuneList::OnDisable() {
  SaveJsonFilter();
  // Dropping the filter after saving makes the next Filter() call read it back from storage; in
  // the other order SaveJsonFilter would find nothing to save.
  _selectFilter.reset();
}

// --- The filter

RuneFilter& InvenRuneList::Filter() {
  if (!_selectFilter) LoadJsonFilter();
  return *_selectFilter;
}

void InvenRuneList::LoadJsonFilter() {
  jsonKeyUserPrefs = SavedFilter::KeyOf(jsonFilterUserPrefs.empty() ? GetGameObjectPath(object) : jsonFilterUserPrefs);
  _selectFilter = SavedFilter::Load<stFilter>(jsonKeyUserPrefs);
  // The filter is already in place here, so a selection event caused by this call would find the
  // same orderIndex and not rebuild.
  if (dropDownList) dropDownList->SetItemIndex(_selectFilter->orderIndex);
}

void InvenRuneList::SaveJsonFilter() {
  if (_selectFilter) SavedFilter::Save(jsonKeyUserPrefs, *_selectFilter);
}

void InvenRuneList::SelectFilter(const stFilter& filter) {
  // Filter() loads the saved filter if need be, so the comparison is with what the player last
  // used, not with defaults.
  if (filter == Filter()) return;
  _selectFilter = filter;
  if (isMakeLists) MakeInvenList();
}

void InvenRuneList::OnClickFilterButton() { Screens::PopUp("KxGamePopup_RuneFilter", this); }

// --- Entries

void InvenRuneList::MakeInvenList() {
  // Must come before the base build, because it may put sortIndex back to Standard, and Sort reads
  // that. ShowCount comes last, since it counts the finished listHeroShow.
  SetMainBtnText();
  SetUI_ActiveSelf(filterCheck, !Filter().CheckAll());
  ItemCardList::MakeInvenList();
  ShowCount();
}

void InvenRuneList::Collect() {
  if (itemListType != eInvenList::ITEM_DROP) return AddInventory();
  if (nDropRewardGroup > 0) AddDropGroup(nDropRewardGroup);
  // Drop entries appear in the reverse of the order they were collected in; with a group of 0
  // nothing is added first.
  std::ranges::reverse(listHeroShow);
}

bool InvenRuneList::IsSkipFilterData(const InventoryData& entry) {
  // Entries without rune data pass the rune filter and answer only to the base list's rule.
  return ItemCardList::IsSkipFilterData(entry) ||
         (entry.sRuneData && !Filter().Keeps(entry.itemBaseData->excelData, *entry.sRuneData));
}

void InvenRuneList::Sort() {
  const stFilter& filter = Filter();
  SavedFilter::ShowDirection(orderArrow, filter.orderSort > 0 ? 1 : -1);
  if (itemListType == eInvenList::HERO_PIECE) SortPieces(filter.orderSort > 0);
  // A sortIndex outside this range leaves the order as it was. RankOf is handed the dereferenced
  // sRuneData, so each entry of a RUNE list must carry one.
  if (itemListType == eInvenList::RUNE && filter.sortIndex >= stFilter::Standard &&
      filter.sortIndex <= stFilter::SecondOption)
    SortBy([&](const ItemShowData& entry) { return filter.RankOf(entry.itemBaseData->excelData, *entry.sRuneData); });
}

void InvenRuneList::ShowCount() {
  constexpr std::int32_t noRune = 21321;
  // The first number counts the entries left after filtering, not all runes owned; its colour
  // changes while a filter is active.
  SetUI_Text(runeCount, Format("<color={0}>{1}</color>/{2}", Filter().CheckAll() ? "#D4E8FF" : "#DCE030",
                               listHeroShow.size(), DataMain_Config::GetConfigInt("c_rune_slot_max")));
  SetUI_ActiveSelf(EmptyText, itemListType == eInvenList::RUNE && listHeroShow.empty());
  SetUI_Text(EmptyText, ResManagerMessage::GetMsg(noRune));
}

// --- The order

/// A sort by an option that is no longer chosen gives way to the standard one.
void InvenRuneList::SetMainBtnText() {
  constexpr std::int32_t byStars = 20025, byArrival = 20029;
  stFilter& filter = Filter();
  if (filter.sortIndex < stFilter::Standard || filter.sortIndex > stFilter::SecondOption) return;
  const std::int32_t family = filter.FamilyOfSort(filter.sortIndex);
  // The family was read before this reset, so it is still 0 below and the caption becomes the
  // byStars text, in step with the new sort.
  if (filter.sortIndex >= stFilter::MainOption && family == 0) filter.sortIndex = stFilter::Standard;
  SetUI_Text(dropdownMainBtn,
             family != 0 ? stFilter::FamilyName(family)
                         : ResManagerMessage::GetMsg(filter.sortIndex == stFilter::Arrival ? byArrival : byStars));
}

void InvenRuneList::ShowSortPanel(bool isShown) {
  SetUI_ActiveSelf(dropdownPanel, isShown);
  SetUI_ActiveSelf(dropdownOverlay, isShown);
}

void InvenRuneList::OnButtonSort() {
  ShowSortPanel(!dropdownPanel->Active());
  std::int32_t sort = stFilter::Standard;
  for (Button* entry : dropdownBtn) {
    entry->object->Find<Image>("Highlight")->SetAlpha(sort == Filter().sortIndex ? 1 : 0);
    // Entries before MainOption are always offered. An option sort is offered only while the
    // filter names a family for it, since there is nothing to rank by otherwise.
    if (const std::int32_t family = Filter().FamilyOfSort(sort); sort >= stFilter::MainOption) {
      SetUI_ActiveSelf(entry, family != 0);
      SetUI_Text(entry->object->Find<Text>("Text"), stFilter::FamilyName(family));
    }
    ++sort;
  }
}

void InvenRuneList::OnButtonDropDownList(std::int32_t index) {
  // The exchange stores the new index and yields the old one, so choosing the current sort again
  // just closes the panel.
  if (std::exchange(Filter().sortIndex, index) != index && isMakeLists) MakeInvenList();
  SetMainBtnText();
  ShowSortPanel(false);
}

void InvenRuneList::OnClickOrderHandler() {
  if (!SavedFilter::IsOpen(true)) return;
  // Anything other than 1 becomes 1, so an unexpected saved value such as 0 is put right by the
  // first tap.
  Filter().orderSort = Filter().orderSort == 1 ? -1 : 1;
  SortReload();
}

void InvenRuneList::SortSelectionChangedDropList(std::int32_t index) {
  Log(Format("SortSelectionChangedDropList index={0}", index));
  if (std::exchange(Filter().orderIndex, index) != index && isMakeLists) MakeInvenList();
}

void InvenRuneList::Describe(Fields& f) {
  ItemCardList::Describe(f);
  FIELDS(f, nDropRewardGroup, jsonFilterUserPrefs, dropdownBtn, dropdownPanel, dropdownOverlay, dropdownMainBtn);
  OPTIONAL_FIELDS(f, filterCheck, runeCount, EmptyText, orderArrow, dropDownList);
  CALLS(f, OnClickFilterButton, OnClickOrderHandler, OnButtonSort, OnButtonDropDownList, OnDropdownOverlay);
}
