/*
 * Shows items on cards of several kinds, nearly all taken from one table of item states. Cards
 * walks through the table from its start, while the other groups begin at fixed places in it, so
 * the order of the rows decides what each group shows. ItemOf turns a row into show data and
 * applies the row's change. The gift is made by hand, as it needs a mail with an expiry time.
 */
#include "devtools/GalleryItems.h"

#include "cards/item/ItemInfoPanel.h"
#include "cards/item/SlotItemCard.h"
#include "cards/item/SlotItemSimpleCard.h"
#include "cards/item/SlotRewardItemCard.h"
#include "core/time/ServerTime.h"
#include "engine/objects/Fields.h"
#include "items/bag/SlotAPCard.h"
#include "net/records/Mail.h"

REGISTER_COMPONENT(GalleryItems);

namespace {
using Show = ItemShowData;

// A row with a change must write its amount too, even if it is 1, since the amount comes first.
struct ItemState {
  std::int32_t item, amount = 1;
  void (*change)(Show&) = [](Show&) {};
};
// Level and grade are template arguments so that Rune<3, 1> is a plain function and fits the
// pointer in ItemState. The item's show data must have sRuneData, so this is for runes only.
template <std::int32_t level, std::int32_t grade>
void Rune(Show& show) {
  show.sRuneData->RuneLevel = level;
  show.sRuneData->RuneRarity = grade;
}
void Pieces(Show& show) { show.isDrawPieceGauge = true; }

constexpr ItemState itemStates[] = {
    // What there is
    {6, 12500},
    {10, 1234567},
    {11},
    {600001, 25},
    {600012, 7},
    {600023, 3},
    {900013, 10},
    {900500},
    {905004, 2},
    {930001},
    // Runes, stones for them, heroes and their pieces
    {10115, 1, Rune<0, 0>},
    {10123, 1, Rune<3, 1>},
    {10235, 1, Rune<7, 2>},
    {10345, 1, Rune<9, 3>},
    {10465, 1, Rune<15, 4>},
    {920012, 3},
    {920133, 12},
    {982001},
    {911003, 12, Pieces},
    {911004, 50, Pieces},
    // Marks and covers
    {904001, 1, [](Show& show) { show.isNewItem = true; }},
    {904002, 1, [](Show& show) { show.isSelect(true); }},
    {904003, 1, [](Show& show) { show.isCheck(true); }},
    {904004, 1, [](Show& show) { show.isChange(true); }},
    {904001, 1, [](Show& show) { show.isInactive = true; }},
    {904002, 1, [](Show& show) { show.nRewardType = static_cast<std::int32_t>(_tagINVENTREWARDTYPE::EVENT_REWARD); }},
    {10355, 1,
     [](Show& show) {
       Rune<12, 4>(show);
       show.sRuneData->RuneLock = 1;
     }},
    {10165, 1, [](Show& show) { show.slotcheckSellItemHandler = [](const Ptr<Show>&) { return true; }; }},
    {904003, 1, [](Show& show) { show.isDisableLock = true; }},
};
// Counted from 0: ten rows stand before item 10115, and item 10345 with level 9 and grade 3 is
// three further on. A row added or removed above them shifts both numbers.
constexpr std::size_t runes = 10, rareRune = 13;  // their places among them

// Makes new show data on every call, so cards that show the same row don't share one object.
Ptr<Show> ItemOf(const ItemState& state) {
  const auto item = Make<Show>(state.item, state.amount);
  state.change(*item);
  return item;
}
}  // namespace

void GalleryItems::OnSet(const Value& data) {
  RvController::OnSet(data);
  std::size_t at = 0;
  for (const Object* place : Cards->Children()) {
    auto* const card = place->Get<SlotItemCard>();
    card->checkDisableHandler = [](const Ptr<Show>& item) { return item->isDisableLock; };
    // The table has 29 rows; places from the thirtieth on get null and show a card without an
    // item.
    card->SetCardData(at < std::size(itemStates) ? ItemOf(itemStates[at]) : nullptr, true);
    ++at;
  }
  // From here on the index isn't checked against the table. Small can have at most 19 places,
  // Rewards 16 and Prizes 29.
  at = runes;
  for (const Object* place : Small->Children())
    place->Get<SlotItemCard>()->SetCardData(ItemOf(itemStates[at++]), false);
  Large->Get<SlotItemCard>()->SetCardData(ItemOf(itemStates[rareRune]), false);
  at = rareRune;
  for (const Object* place : Rewards->Children())
    place->Get<SlotRewardItemCard>()->SetCardData(ItemOf(itemStates[at++]));
  at = 0;
  for (const Object* place : Prizes->Children()) {
    const ItemState& state = itemStates[at++];
    // This card takes just the item and the amount, so a row's change has no effect here.
    place->Get<SlotItemSimpleCard>()->SetCardData(state.item, state.amount);
  }
  Info->Get<ItemInfoPanel>()->SetData(itemStates[1].item, itemStates[1].amount);
  const auto gift = Make<MailData>();
  gift->ItemID = static_cast<std::int32_t>(_tagITEMID::AP);
  gift->ItemAmount = 20;
  // 5400 seconds are 90 minutes, counted from the moment the page is set.
  gift->ExpireTime = UtilFunction::GetNowGmTimeSecond() + 5400;
  Gift->Get<SlotAPCard>()->SetCardData(Make<SlotAPCard::SlotShowData>(gift, nullptr));
}

void GalleryItems::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, Cards, Small, Large, Rewards, Prizes, Info, Gift);
}
