/*
 * Keeps a screen's list of heroes, lays it out in rows of a scroll view and tracks which heroes
 * are chosen. MakeHeroList drives it: the list is filled, the choice brought in line with it, then
 * the heroes are sorted, numbered and laid out, and a callback is told. The choice is a list of
 * its own and outlives these rebuilds. Taps change it in ListSlotClickHandler, and two further
 * handlers answer whether a hero is chosen or already in the deck. The list's type decides which
 * rules apply throughout.
 */
#include "cards/hero/HeroItemList.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SavedFilter.h"
#include "cards/rules/GameRules.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/Text.h"
#include "net/records/Account.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/lists/DropDownList.h"
#include "ui/lists/Ringscroll.h"
#include "ui/overlays/Dialogs.h"

REGISTER_COMPONENT(HeroItemList);

using NetworkModule::UserData;
using UtilFunction::GetGameObjectPath, UtilFunction::GetUI_ActiveSelf, UtilFunction::SetUI_Text;

void HeroItemList::Describe(Fields& f) {
  FIELDS(f, itemListType, heroDispType, eAreaModeType, isUseRequestMissionLock, nCustomListValue1, maxChoiceCount,
         tabScroll, rowCount, isRowCountChange, rowItemWidth, rowItemSpacing, savesFilter, jsonFilterUserPrefs);
  OPTIONAL_FIELDS(f, dropDownList, orderButton, filterButton, searchButton, cancelButton, inputFieldKeyword,
                  HeroListSlotCountText, HeroEmptyText, EmptyText);
}

namespace {
/// Who is locked can't be chosen for sale, nor who leads or defends for the storage.
bool IsBarred(eHeroList mode, const Ptr<HeroShowData>& hero) {
  if (mode == eHeroList::HeroStorageMyList) return UtilFunction::IsDeckHero(hero, false) > 0;
  // Outside these two modes nobody is barred.
  return mode == eHeroList::HeroList && hero->Lock >= 1;
}
}  // namespace

// --- Life

void HeroItemList::FindObjects() {
  // Both OnEnable and MakeHeroList call this; whichever comes first does the work.
  if (std::exchange(isFindObjects, true)) return;
  BindControls();
  jsonKeyUserPrefs = SavedFilter::KeyOf(jsonFilterUserPrefs.empty() ? GetGameObjectPath(object) : jsonFilterUserPrefs);
  if (!savesFilter) jsonKeyUserPrefs.clear();
  // A filter that was set beforehand wins over the saved one.
  if (!_selectFilter) LoadJsonFilter();
  if (eAreaModeType == AreaModeType::RequestDeck) {
    constexpr std::int32_t byFitness = 6;
    // For a request deck only orderSort survives; the rest of the filter returns to its defaults,
    // with key 6, the last of the seven that BindControls offers.
    _selectFilter = stFilter{.orderSort = _selectFilter->orderSort, .orderIndex = byFitness};
    if (dropDownList) dropDownList->SetItemIndex(byFitness);
  }
}

void HeroItemList::BindControls() {
  constexpr std::int32_t firstCaption = 20025, keyCount = 10, requestKeyCount = 7, fitnessCaption = 21730;
  if (!orderButton) orderButton = object->Find<Button>("OrderButton");
  if (!filterButton) filterButton = object->Find<Button>("FilterButton");
  // A control that is hidden now is dropped as if it didn't exist, and the null tests further on
  // skip it. Showing it later doesn't bring it back, as this runs once.
  if (!GetUI_ActiveSelf(orderButton)) orderButton = nullptr;
  if (!GetUI_ActiveSelf(filterButton)) filterButton = nullptr;
  if (!GetUI_ActiveSelf(dropDownList)) dropDownList = nullptr;
  if (orderButton) orderArrow = orderButton->object->Find<Image>("OrderArrow");
  if (!dropDownList) return;
  const bool isRequestDeck = eAreaModeType == AreaModeType::RequestDeck;
  // A request deck offers seven keys: messages 20025 to 20030, then 21730 for fitness. Other lists
  // offer ten, 20025 to 20034.
  const std::int32_t count = isRequestDeck ? requestKeyCount : keyCount;
  dropDownList->Items.clear();
  for (std::int32_t key = 0; key < count; ++key)
    dropDownList->Items.push_back(Make<DropDownListItem>(
        ResManagerMessage::GetMsg(isRequestDeck && key == count - 1 ? fitnessCaption : firstCaption + key)));
  dropDownList->RebuildPanel();
  dropDownList->SetItemsToDisplay(requestKeyCount);
}

void HeroItemList::OnEnable() {
  // The controls have to be found before handlers can be added. OnDisable takes the same handlers
  // off, so showing the list again doesn't double them.
  FindObjects();
  if (orderButton) orderButton->onClick.Add(this, &HeroItemList::OnClickOrderHandler);
  if (filterButton) filterButton->onClick.Add(this, &HeroItemList::OnClickFilterButton);
  if (searchButton) searchButton->onClick.Add(this, &HeroItemList::OnClickSearchButton);
  if (cancelButton) cancelButton->onClick.Add(this, &HeroItemList::OnClickCancelButton);
  if (dropDownList) dropDownList->OnSelectionChanged.Add(this, &HeroItemList::SortSelectionChangedDropList);
  if (inputFieldKeyword) inputFieldKeyword->onChanged.Add(this, &HeroItemList::OnKeywordChanged);
}

void HeroItemList::OnDisable() {
  SaveJsonFilter();
  for (Button* button : {orderButton.Get(), filterButton.Get(), searchButton.Get(), cancelButton.Get()})
    if (button) button->onClick.RemoveOf(this);
  if (dropDownList) dropDownList->OnSelectionChanged.RemoveOf(this);
  if (inputFieldKeyword) inputFieldKeyword->onChanged.RemoveOf(this);
}

// --- Building

void HeroItemList::MakeHeroList() {
  // Set before anything else, because SortReload does nothing without it.
  isMakeLists = true;
  FindObjects();
  listHeroShow.clear();
  FillList();
  // Comes after the filling, since the choice is compared with the heroes now listed.
  ReconcileChoice();
  SetUI_Text(HeroListSlotCountText,
             Format("<size=23><color=#f9e67d>{0}</color></size><size=23><color=#FFFFFF>/{1}</color></size>",
                    UserData::dHeroDatas->Datas.Count(), UserData::sCharacterData->HeroInventorySlotLimitCount));
  SortReload();
}

/// Who was chosen stays so, also behind a filter, as long as he can serve. Material is chosen for one hero only.
void HeroItemList::ReconcileChoice() {
  if (itemListType == eHeroList::HeroBook || itemListType == eHeroList::HeroLobby) return;
  // Only HeroStorage is checked against the stored heroes; HeroStorageMyList, like the other
  // modes, goes by those at hand.
  const HeroDatas& held = itemListType == eHeroList::HeroStorage ? *UserData::dHeroStorageDatas : *UserData::dHeroDatas;
  if (itemListType == eHeroList::HeroLevel || itemListType == eHeroList::HeroSkill) {
    const std::int32_t target = Selection::GetSelectHeroHSN();
    // The exchange notes the new target and yields the old one, so the choice is lost when another
    // hero is selected but not on a mere rebuild.
    if (std::exchange(targetOfChoice, target) != target) ClearHeroChoice();
    // The limit may have dropped since the last time; those chosen first stay.
    if (std::ssize(listHeroChoice) > maxChoiceCount) listHeroChoice.resize(static_cast<std::size_t>(maxChoiceCount));
  }
  for (Ptr<HeroShowData>& chosen : listHeroChoice) {
    chosen->eAreaModeType = eAreaModeType;
    chosen->customHeroData = customHeroData;
    // A rebuild may bring a new record for the same serial. The choice moves over to it, so that
    // marks set through the choice reach the hero in the list.
    if (const auto listed = FindListed(chosen->HSN)) chosen = listed;
  }
  std::erase_if(listHeroChoice, [&](const Ptr<HeroShowData>& chosen) {
    // A hero without a serial can't be looked up among the owned ones, so he stays.
    if (chosen->HSN < 1) return false;
    const Ptr<HeroData>* const owned = held.Datas.Find(chosen->HSN);
    // With a limit of one the bar doesn't apply, just as in AddToChoice.
    if (owned && maxChoiceCount > 1 && IsBarred(itemListType, Make<HeroShowData>(*owned))) return true;
    // Missing from the list isn't reason enough, as a filter may hide him. He goes only if he is
    // also no longer owned or a rule of this list leaves him out.
    return !FindListed(chosen->HSN) && (!owned || IsSkippedByRule(Make<HeroShowData>(*owned)));
  });
}

Ptr<HeroShowData> HeroItemList::FindListed(std::int32_t hsn) const {
  const auto found = std::ranges::find(listHeroShow, hsn, [](const Ptr<HeroShowData>& hero) { return hero->HSN; });
  // Serials below 1 don't tell heroes apart, so they find nobody.
  return hsn < 1 || found == listHeroShow.end() ? nullptr : *found;
}

void HeroItemList::SortReload() {
  if (!isMakeLists) return;
  HeroOrder{itemListType, SelectFilter(), eAreaModeType == AreaModeType::RequestDeck, orderStarGrade}.Sort(
      listHeroShow);
  // The numbers must follow each sort: the tutorial scrolls by them, and heroes without a serial
  // are recognised by them.
  std::int32_t place = 0;
  for (const Ptr<HeroShowData>& hero : listHeroShow) hero->slotSeqNo = place++;
  _Reload();
}

void HeroItemList::_Reload() {
  _totalItem = static_cast<std::int32_t>(listHeroShow.size());
  if (tabScroll) {
    if (isRowCountChange) {
      // The row count is worked out from the object's width, so pending layouts have to be settled
      // first.
      Canvas::UpdateAll();
      rowCount = GetItemRowCount();
    }
    // Guards the division below against a row count of 0.
    rowCount = std::max(rowCount, 1);
    // Rounds up, so that a last row that isn't full counts too: 11 cells at 4 a row give (11 + 3)
    // / 4 = 3 rows.
    tabScroll->Setup((GetTotalItem() + rowCount - 1) / rowCount);
  }
  if (callbackReload) callbackReload();
}

void HeroItemList::updateHeroList() {
  // Marks the records as well as the cards that exist now; neither the order nor the rows change.
  for (const Ptr<HeroShowData>& hero : listHeroShow) hero->isUpdateSlot = true;
  if (!tabScroll) return;
  for (SlotHeroCard* card : tabScroll->object->FindAll<SlotHeroCard>()) card->IsUpdateSlot = true;
}

// --- Cells

bool HeroItemList::HasEmptyCells() const {
  return itemListType == eHeroList::HeroList || itemListType == eHeroList::HeroListNoDot ||
         itemListType == eHeroList::HeroStorage;
}

std::int32_t HeroItemList::GetTotalItem() const {
  constexpr std::int32_t deckCells = 15;
  // Empty cells fill up the rest: 8 heroes with 20 slots make 20 cells, while 25 heroes still get
  // 25. A deck shows at least 15.
  return std::max(_totalItem, HasEmptyCells() ? _slotMaxCount : itemListType == eHeroList::HeroDeck ? deckCells : 0);
}

void HeroItemList::SlotMaxCount(std::int32_t count) {
  constexpr std::int32_t beyondAnyList = 1'000'000;  // the number is the server's
  count = std::clamp(count, 0, beyondAnyList);
  // Before the first MakeHeroList the number is only kept; afterwards a changed one lays out the
  // rows anew, without sorting.
  if (std::exchange(_slotMaxCount, count) != count && isMakeLists) _Reload();
}

// A width above 0 set on the list wins over the scroll view's item size.
float HeroItemList::CardWidth() const { return rowItemWidth > 0 || !tabScroll ? rowItemWidth : tabScroll->ItemSize(); }

std::int32_t HeroItemList::GetItemRowCount() const {
  const RowLayout* row = tabScroll && tabScroll->RowTemplate() ? tabScroll->RowTemplate()->Get<RowLayout>() : nullptr;
  // A spacing of 0 means the one of the row template, if there is one.
  const float cell = CardWidth() + (rowItemSpacing != 0 || !row ? static_cast<float>(rowItemSpacing) : row->Spacing());
  // A width of 480 with cells of 120 gives 4 cards a row. A list narrower than one card still gets
  // 1, as does a cell without width.
  return cell > 0 ? std::max(ToInt(std::abs(object->Size().x) / cell), 1) : 1;
}

void HeroItemList::OnRectChanged() {
  if (!tabScroll || !isRowCountChange) return;
  const std::int32_t count = GetItemRowCount();
  // Sizes change in the middle of a layout, which is no time to make cards.
  if (std::exchange(rowCount, count) != count && isMakeLists) CallLater("Reload", 0, [this] { _Reload(); });
}

std::int32_t HeroItemList::FindTutorialHeroSeqNo(std::int32_t heroID) {
  const HeroShowData* best = nullptr;
  // Of several copies of the hero the one with the highest CSN wins; on a tie, the one listed
  // first.
  for (const Ptr<HeroShowData>& hero : listHeroShow)
    if (hero->HeroID == heroID && (!best || hero->CSN > best->CSN)) best = hero.get();
  if (!best) return -1;
  TutorialMoveScroll(best->slotSeqNo);
  return best->slotSeqNo;
}

void HeroItemList::TutorialMoveScroll(std::int32_t slotSeqNo) {
  // Whole division turns a place into its row: place 9 at 4 a row lies in row 2, counted from 0.
  if (tabScroll && slotSeqNo >= 0) tabScroll->SetMoveIndexRow(slotSeqNo / std::max(rowCount, 1), false);
}

// --- Choosing

void HeroItemList::IsSlotChoice(bool chooses) {
  isSlotChoice = chooses;
  // Turning the choosing off also forgets who was chosen; turning it on leaves the choice alone.
  if (!chooses) ClearHeroChoice();
}

void HeroItemList::ClearHeroChoice() {
  // The heroes are marked while the list still names them; after the clear there would be no way
  // to tell whose cards have changed.
  for (const Ptr<HeroShowData>& hero : listHeroChoice) hero->isUpdateSlot = true;
  listHeroChoice.clear();
}

bool HeroItemList::RefusesAnother() const {
  // These modes refuse with a message. In the others a tap beyond the limit is dropped silently by
  // AddToChoice.
  switch (itemListType) {
    case eHeroList::HeroLevel: return IsMaxLevel && IsMaxLevel();
    case eHeroList::HeroListNoDot:
    case eHeroList::HeroStorage:
    case eHeroList::HeroTrainning: return remainChoiceCount < 1;
    default: return false;
  }
}

void HeroItemList::AddToChoice(const Ptr<HeroShowData>& hero) {
  // With a limit of one, a new hero takes the place of the old. A deck never swaps like this, but
  // keeps to its limit.
  if (maxChoiceCount < 2 && itemListType != eHeroList::HeroDeck) {
    ClearHeroChoice();
  } else {
    if (std::ssize(listHeroChoice) >= maxChoiceCount) return;
    if (IsBarred(itemListType, hero)) return;
    // The deck's owner may veto a hero through this callback; without one any hero may join.
    if (itemListType == eHeroList::HeroDeck && checkAddDeck && !checkAddDeck(hero)) return;
  }
  listHeroChoice.push_back(hero);
  hero->isUpdateSlot = true;
}

void HeroItemList::ListSlotClickHandler(const Ptr<HeroShowData>& hero) {
  const auto refuse = [] {
    constexpr std::int32_t noMoreToChoose = 20388;
    Dialogs::ShowToast(ResManagerMessage::GetMsg(noMoreToChoose), 1.5f);
  };
  if (!bEnableSlotClick) return;
  // In this mode a tap is refused while choosing is off; the other modes skip the choice and go on
  // to the callback.
  if (!isSlotChoice && itemListType == eHeroList::HeroSkill) return refuse();
  if (isSlotChoice) {
    // In these modes a second tap can take out even the only hero allowed. Elsewhere a single
    // choice stays until another hero replaces it.
    const bool mayStayEmpty = itemListType == eHeroList::HeroGrade || itemListType == eHeroList::HeroSkill ||
                              itemListType == eHeroList::HeroDeck;
    const bool usesUp = itemListType == eHeroList::HeroGrade || itemListType == eHeroList::HeroSkill ||
                        itemListType == eHeroList::HeroLevel;
    // Locked heroes and the leader are turned away before the choice is looked at, and the
    // callback hears nothing of the tap.
    if (usesUp && (hero->Lock == 1 || HeroDisplay::IsLeader(hero->HSN))) return;
    // A hero without a serial matches nobody here, so a tap on him is treated as a new choice.
    const auto chosen = std::ranges::find_if(
        listHeroChoice, [&](const Ptr<HeroShowData>& other) { return hero->HSN > 0 && other->HSN == hero->HSN; });
    if (chosen == listHeroChoice.end()) {
      // This refusal ends the tap, whereas a hero whom AddToChoice turns away is still reported to
      // the callback.
      if (RefusesAnother()) return refuse();
      if (itemListType == eHeroList::HeroTrainning && bCoolTime) return;
      AddToChoice(hero);
    } else if (maxChoiceCount > 1 || mayStayEmpty) {
      (*chosen)->isUpdateSlot = true;  // the tapped card may show a copy
      listHeroChoice.erase(chosen);
    }
  }
  // Called through a copy, so that the function stays alive even if its own code replaces the
  // callback. It is told of removals too.
  if (const auto tell = callbackClickHandler) tell(hero);
  // Whether a card counts as in the deck goes by the hero's id, so one tap can change other cards
  // than the one tapped.
  if (itemListType == eHeroList::HeroDeck || itemListType == eHeroList::HeroTowerDefense) updateHeroList();
}

bool HeroItemList::ListSlotChoiceHandler(const Ptr<HeroShowData>& hero) const {
  return std::ranges::any_of(listHeroChoice, [&](const Ptr<HeroShowData>& chosen) {
    // The serial alone isn't enough, as another player's hero may bear the same one; CSN has to
    // agree too. Without a serial, place, id and custom value together stand in for it.
    if (hero->HSN > 0) return chosen->HSN == hero->HSN && chosen->CSN == hero->CSN;
    return chosen->slotSeqNo == hero->slotSeqNo && chosen->HeroID == hero->HeroID &&
           chosen->nCardCustomValue == hero->nCardCustomValue;
  });
}

bool HeroItemList::ListSlotIncludeDeckHandler(const Ptr<HeroShowData>& hero) const {
  if ((itemListType != eHeroList::HeroDeck && itemListType != eHeroList::HeroTowerDefense) || hero->HeroID < 1)
    return false;
  // Compares ids, not serials, so a second copy of a hero already chosen counts as included.
  return std::ranges::any_of(listHeroChoice,
                             [&](const Ptr<HeroShowData>& chosen) { return chosen->HeroID == hero->HeroID; });
}
