/*
 * Measures each collection quest against the player's book and shows the quests in rows of panels.
 * MakeItemList builds a new record for each table row, whose constructor does all the counting,
 * and SortReload then orders the records and sizes the scroll. A row finds the list above it and
 * asks for its quests by place. The filter is loaded on enable and saved on disable; changing it
 * sorts the same records again without recounting. The records are snapshots, so new progress
 * shows after the next MakeItemList.
 */
#include "heroes/book/HeroBookQuestList.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <tuple>
#include <utility>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroListTypes.h"
#include "cards/hero/SavedFilter.h"
#include "cards/hero/SlotHeroCard.h"
#include "core/Saturated.h"
#include "data/general/DataMain_CollectionQuest.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "heroes/book/HeroBookCards.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroShowData.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/lists/DropDownList.h"
#include "ui/lists/Ringscroll.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(HeroBookQuestList);
REGISTER_COMPONENT(HeroBookQuestRow);

using NetworkModule::UserData;
using UtilFunction::GetGameObjectPath, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

HeroBookQuestList::stBookQuestData::stBookQuestData(const Ptr<const DataMain_CollectionQuestRow>& row)
    : CollectionID(row->excelData.CollectionID), dataBookQuest(row) {
  const auto add = [](std::int32_t& sum, std::int32_t more) {
    // Each figure is held to 0 through 1,000,000 before it is added: -5 counts as 0, and the sum
    // could overflow only with more than two thousand heroes at the limit.
    sum += std::clamp(more, 0, 1'000'000);
  };  // the numbers are the server's
  for (const std::int32_t heroID : row->listHeroID) {
    listHeroQuestData.push_back(HeroDisplay::FromTable(heroID));
    const Ptr<HeroBookData> entry = HeroBookCards::RaiseToBook(*listHeroQuestData.back());
    // A hero that is not in the book stays in listHeroQuestData, so it still gets a card, but it
    // adds to none of the sums.
    if (!entry) continue;
    ++nBookCount;
    nBookAwaken += entry->Awaken > 0;
    add(nBookHighLevel, entry->HighLevel);
    add(nBookSkillUpCount, entry->SkillUpCount);
  }
  for (std::int32_t step = 0; step < stepCount; ++step) {
    const bool isRewarded = IsRewarded(CollectionID, step);
    nCompleteCount += isRewarded;
    // One step that is reached and unrewarded is enough, and |= keeps the flag through the steps
    // that follow. Rewarded steps raise nCompleteCount instead, which ends between 0 and 6.
    isQuestRewardButton |= !isRewarded && row->IsReached(step, MeasureOf(step));
  }
}

std::int32_t HeroBookQuestList::stBookQuestData::MeasureOf(std::int32_t step) const {
  // The position is the step. Steps 2 and 3 read the same level sum and steps 4 and 5 the same
  // skill sum, so the two of a pair can differ only in what the row demands. A step outside 0 to 5
  // makes at() throw.
  const std::array<std::int32_t, stepCount> measures{nBookCount,     nBookAwaken,       nBookHighLevel,
                                                     nBookHighLevel, nBookSkillUpCount, nBookSkillUpCount};
  return measures.at(step);
}

bool HeroBookQuestList::IsRewarded(std::int32_t collectionID, std::int32_t step) {
  const Ptr<HeroCollectionQuestData> progress = UserData::dHeroCollectionQuestDatas->GetData(collectionID);
  // A collection without a progress record counts as unrewarded, and the range is tested before
  // aComplete is indexed.
  return progress && step >= 0 && step < stepCount && progress->aComplete[step] > 0;
}

// --- The list

void HeroBookQuestList::stFilter::Describe(Fields& f) { FIELDS(f, orderSort, orderIndex); }

void HeroBookQuestList::Describe(Fields& f) {
  FIELDS(f, tabScroll, dropDownList, orderArrow, rowCount);
  CALLS(f, OnClickOrderHandler);
}

void HeroBookQuestList::OnCreate() {
  constexpr std::int32_t byStars = 20025, bySteps = 20722;
  jsonKeyUserPrefs = SavedFilter::KeyOf(GetGameObjectPath(object));
  // The position of an item here is the number kept in orderIndex, and SortReload tests it for 1.
  // Changing the order would also change what saved filters mean.
  dropDownList->Items = {Make<DropDownListItem>(ResManagerMessage::GetMsg(byStars)),
                         Make<DropDownListItem>(ResManagerMessage::GetMsg(bySteps))};
  dropDownList->RebuildPanel();
  dropDownList->SetItemsToDisplay(2);
  dropDownList->OnSelectionChanged.Add(this, &HeroBookQuestList::SortSelectionChangedDropList);
}

void HeroBookQuestList::LoadJsonFilter() {
  // While the saved filter is not open the defaults apply: descending, with the first item chosen.
  _selectFilter = SavedFilter::IsOpen(false) ? SavedFilter::Load<stFilter>(jsonKeyUserPrefs) : stFilter();
  SavedFilter::ShowDirection(orderArrow, _selectFilter.orderSort);
  if (_selectFilter.orderIndex >= 0) dropDownList->SetItemIndex(_selectFilter.orderIndex);
}

void HeroBookQuestList::MakeItemList() {
  listShowBookQuest.clear();
  for (const auto& [id, row] : DataMain_CollectionQuest::Instance()->GetResEnumerator())
    listShowBookQuest.push_back(Make<stBookQuestData>(row));
  SortReload();
}

void HeroBookQuestList::SortReload() {
  const std::int64_t direction = _selectFilter.orderSort;
  // Keys compare from left to right. False sorts before true, so quests with a waiting reward lead
  // in either direction. A direction of -1 turns counts 5 and 2 into -5 and -2, which puts the 5
  // first. When sorting by group the middle key is 0 throughout and the group id decides; the
  // stable sort keeps full ties in their present order.
  std::ranges::stable_sort(listShowBookQuest, {}, [&](const Ptr<stBookQuestData>& quest) {
    return std::tuple(!quest->isQuestRewardButton,
                      _selectFilter.orderIndex == 1 ? Saturated(std::int64_t{direction} * quest->nCompleteCount) : 0,
                      direction * quest->dataBookQuest->excelData.CollectionGroupID);
  });
  // Rounds up so that a part-filled last row is counted: 5 quests at 2 to a row give (5 + 2 - 1) /
  // 2 = 3. RowCount is at least 1, so the division is defined.
  tabScroll->Setup((static_cast<std::int32_t>(listShowBookQuest.size()) + RowCount() - 1) / RowCount());
}

Ptr<HeroBookQuestList::stBookQuestData> HeroBookQuestList::GetCollection(std::int32_t rowSeq) const {
  return rowSeq >= 0 && rowSeq < std::ssize(listShowBookQuest) ? listShowBookQuest[rowSeq] : nullptr;
}

void HeroBookQuestList::OnClickOrderHandler() {
  if (!SavedFilter::IsOpen(true)) return;
  _selectFilter.orderSort = _selectFilter.orderSort == 1 ? -1 : 1;
  SavedFilter::ShowDirection(orderArrow, _selectFilter.orderSort);
  SortReload();
}

void HeroBookQuestList::SortSelectionChangedDropList(std::int32_t index) {
  // The exchange stores the new index and returns the old one, so picking the same item again does
  // not sort. When the filter is not open the index is not stored either.
  if (SavedFilter::IsOpen(false) && std::exchange(_selectFilter.orderIndex, index) != index) SortReload();
}

// --- Its rows

void HeroBookQuestRow::stQuestRow::Describe(Fields& f) {
  FIELDS(f, slotPanel, groupHeroPos, groupName, rewardText, buttonBookQuest);
}

void HeroBookQuestRow::Describe(Fields& f) { FIELDS(f, slotItemCard, slotRow); }

void HeroBookQuestRow::Reload(Ringscroll* infinity, std::int32_t _index) {
  InfinityBaseItem::Reload(infinity, _index);
  const HeroBookQuestList* const list = object->FindUp<HeroBookQuestList>();
  if (!list) return;
  for (std::int32_t i = 0; i < std::ssize(slotRow); ++i) {
    // Row 3 with two panels covers places 6 and 7.
    const std::int32_t place = _index * list->RowCount() + i;
    // Panels beyond RowCount get null and are hidden, as their place would repeat a quest of the
    // next row: with two to a row, i = 2 in row 0 is place 2, the first of row 1.
    const auto quest = i < list->RowCount() ? list->GetCollection(place) : nullptr;
    slotRow[i].slotPanel->SetName(Format("ItemCard_{0:D3}", place));
    SetUI_ActiveSelf(slotRow[i].slotPanel, quest != nullptr);
    if (quest) ShowQuest(slotRow[i], quest);
  }
}

void HeroBookQuestRow::ShowQuest(stQuestRow& panel, const Ptr<HeroBookQuestList::stBookQuestData>& quest) {
  constexpr std::int32_t partOfWhole = 20492, stepAndGroup = 22373;
  for (std::size_t j = 0; j < DataMain_CollectionQuest::HeroCount; ++j) {
    if (j == panel.arrayHeroBook.size())
      panel.arrayHeroBook.push_back(
          HeroBookCards::Add(panel.groupHeroPos, slotItemCard, Format("_HeroBookRow_{0}", j), SlotDispType::None));
    const bool isThere = j < quest->listHeroQuestData.size();
    panel.arrayHeroBook[j]->SetCardData(isThere ? quest->listHeroQuestData[j] : nullptr, false);
    SetUI_ActiveSelf(panel.arrayHeroBook[j], isThere);
  }
  Button& button = *panel.buttonBookQuest;
  // The panel is reused for other quests as the list scrolls. Without clearing, a click would also
  // open the popups of the quests it showed before.
  button.onClick.RemoveAll();
  button.onClick.Add(this, [quest] { Screens::PopUp("KxGamePopup_HeroBook_CollectionQuest", Value::List{quest}); });
  SetUI_ActiveSelf(button.object->Find("Enable"), quest->isQuestRewardButton);
  SetUI_ActiveSelf(button.object->Find("Disable"), !quest->isQuestRewardButton);
  SetUI_Text(panel.rewardText,
             ResManagerMessage::GetMsg(partOfWhole, quest->nCompleteCount, HeroBookQuestList::stepCount));
  // The number passed is one above the steps rewarded, so 3 after two of them. It is widened first
  // so that the addition cannot overflow.
  SetUI_Text(panel.groupName, ResManagerMessage::GetMsg(stepAndGroup, std::int64_t{quest->nCompleteCount} + 1,
                                                        quest->dataBookQuest->excelData.CollectionGroupName));
}
