/*
 * Lays the collection heroes out as a scrolling list whose lines hold a group title or a set of
 * hero cards in each column. MakeItemList builds a map from collection id to hero and then sizes
 * the scroll by the table's line count. A row looks up its own page in the table, finds the list
 * above it in the object tree and fetches its heroes from that map, so the map has to be filled
 * before rows are drawn.
 */
#include "heroes/book/HeroBookList.h"

#include <algorithm>
#include <cstdint>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroListTypes.h"
#include "cards/hero/SlotHeroCard.h"
#include "data/general/DataMain_Collection.h"
#include "data/hero/DataHero_HeroBase.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "heroes/book/HeroBookCards.h"
#include "net/records/HeroShowData.h"
#include "ui/UiSetters.h"
#include "ui/lists/Ringscroll.h"

REGISTER_COMPONENT(HeroBookList);
REGISTER_COMPONENT(HeroBookRow);

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

void HeroBookList::Describe(Fields& f) { FIELDS(f, tabScroll); }

void HeroBookList::MakeItemList() {
  DicShowData.Clear();
  for (const auto& [id, row] : DataMain_Collection::Instance()->GetResEnumerator()) {
    const auto hero = HeroDisplay::FromTable(row->excelData.CollectionHeroID);
    hero->slotSeqNo = DicShowData.Count();
    // Heroes without base data are left out. The sequence number is the map's size before
    // insertion, so the first hero kept gets 0 and one left out does not use up a number.
    if (hero->heroBaseData) DicShowData.Set(id, hero);
  }
  _totalItem = DataMain_Collection::Instance()->GetCollectionListCount();
  tabScroll->Setup(_totalItem);
}

Ptr<HeroShowData> HeroBookList::GetCollection(std::int32_t CollectionID) const {
  const Ptr<HeroShowData>* hero = DicShowData.Find(CollectionID);
  return hero ? *hero : nullptr;
}

std::int32_t HeroBookList::GetFoundCount() const {
  return static_cast<std::int32_t>(
      std::ranges::count_if(DicShowData, [](const auto& hero) { return HeroDisplay::IsInBook(hero.second->HeroID); }));
}

// --- Its rows

void HeroBookRow::Column::Describe(Fields& f) { FIELDS(f, groupName, groupHeroPos); }

void HeroBookRow::Describe(Fields& f) { FIELDS(f, slotItemCard, slotPanel, columns); }

void HeroBookRow::Reload(Ringscroll* infinity, std::int32_t _index) {
  InfinityBaseItem::Reload(infinity, _index);
  const auto page = DataMain_Collection::Instance()->GetBookData(_index);
  // A missing page, or one with fewer entries than there are columns, passes null, which hides
  // both the title and the cards of that column.
  for (std::size_t place = 0; place < columns.size(); ++place)
    ShowColumn(place, page && place < page->rowDatas.size() ? page->rowDatas[place].get() : nullptr);
  slotPanel->SetName(Format("ItemCard_{0:D3}", _index));
}

void HeroBookRow::ShowColumn(std::size_t place, const stRowData* entry) {
  Column& column = columns[place];
  const HeroBookList* const list = object->FindUp<HeroBookList>();
  const bool hasHeroes = list && entry && !entry->listHeroBook.empty();
  SetUI_ActiveSelf(column.groupName, entry && !hasHeroes);
  SetUI_ActiveSelf(column.groupHeroPos, hasHeroes);
  if (entry) SetUI_Text(column.groupName->Find<Text>("Text"), entry->groupName);
  if (!hasHeroes) return;
  for (std::size_t j = 0; j < DataMain_Collection::HeroCount; ++j) {
    // Cards are made the first time a place is needed and kept, so a row reloaded for another
    // index fills the same cards again.
    if (j == column.arrayHeroBook.size())
      column.arrayHeroBook.push_back(HeroBookCards::Add(column.groupHeroPos, slotItemCard,
                                                        Format("_HeroBookRow_{0}_{1}", place, j), SlotDispType::TypeA));
    // Places past the end of the entry and ids that the map lacks both give null, and the card
    // there is hidden.
    const auto hero =
        j < entry->listHeroBook.size() ? list->GetCollection(entry->listHeroBook[j]->excelData.CollectionID) : nullptr;
    column.arrayHeroBook[j]->SetCardData(hero, false);
    SetUI_ActiveSelf(column.arrayHeroBook[j], hero != nullptr);
  }
}
