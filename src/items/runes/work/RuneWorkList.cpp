/*
 * Lists the stones held for one kind of rune work and judges each against the chosen option.
 * ShowInvenList must come first, since it stores the rune that Sort dereferences. It builds the
 * list anew through IsSkipFilterData, while another option only leads to a new sort, because it
 * changes which stones are usable but not which are listed.
 */
#include "items/runes/work/RuneWorkList.h"

#include <tuple>
#include <utility>

#include "cards/item/ItemKinds.h"
#include "cards/item/ItemShowData.h"
#include "data/item/DataItem_Item.h"
#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "net/records/Inventory.h"
#include "net/records/Runes.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf;

REGISTER_COMPONENT(RuneWorkList);

void RuneWorkList::ShowInvenList(const Ptr<RuneData>& rune, std::int32_t position, bool ofAllSets) {
  rune_ = rune;
  position_ = position;
  // Index 0 switches off the set filter in IsSkipFilterData.
  RuneSetIndex = ofAllSets ? 0 : rune->itemBaseData->excelData.setIndex;
  MakeInvenList();
  SetUI_ActiveSelf(EmptyPanel, listHeroShow.empty());
}

void RuneWorkList::Check_RuneOptionID(std::int32_t position) {
  if (std::exchange(position_, position) != position) SortReload();
}

bool RuneWorkList::IsSkipFilterData(const InventoryData& entry) {
  if (!IsWorkStone(entry)) return true;
  const stDataItem_Item& stone = entry.itemBaseData->excelData;
  // Whatever passes IsWorkStone and isn't an amplifying stone counts as a converting one.
  const eRuneWorkType work = stone.system_efx == "Cash_rune_amplify" ? eRuneWorkType::Amplify : eRuneWorkType::Convert;
  return (runeWorkType != eRuneWorkType::None && work != runeWorkType) ||
         (RuneSetIndex > 0 && stone.setIndex != RuneSetIndex);
}

void RuneWorkList::Sort() {
  for (const Ptr<ItemShowData>& stone : listHeroShow) {
    // The amount is read anew at each sort. A stone no longer held counts as 0, so WhyNotStone
    // can't find it usable.
    const Ptr<InventoryData> held = UserData::dInventoryDatas->GetData(stone->ISN);
    stone->Amount = held ? held->Amount : 0;
    stone->nMsgValue1 = WhyNotStone(*stone, runeWorkType, *rune_, position_);
    stone->isInactive = stone->nMsgValue1 > 0;
  }
  SortBy([](const ItemShowData& stone) {
    const auto& gives = stone.itemBaseData->excelData.system_efx_param;
    // Usable stones come first, then they go by option ID, and within one option the higher level
    // leads: level 3 gives -3, which sorts before -1.
    return std::tuple(stone.isInactive, gives[1], -gives[2]);
  });
}

Ptr<ItemShowData> RuneWorkList::FindUsable(std::int32_t isn) const {
  for (const Ptr<ItemShowData>& stone : listHeroShow)
    if (stone->ISN == isn && !stone->isInactive) return stone;
  return {};
}

void RuneWorkList::ShowCell(Object* cell, std::int32_t cellIndex) {
  cell->SetName(Format("ItemCard_{0:D3}", cellIndex));
  RuneWorkCard* card = cell->Get<RuneWorkCard>();
  // Handlers are copied into the card when its cell is shown, so the owner has to set them on the
  // list before that.
  card->checkClickHandler = checkClickHandler;
  card->checkToggleHandler = checkToggleHandler;
  card->SetCardData(EntryAt(cellIndex));
}

void RuneWorkList::Describe(Fields& f) {
  ItemCardList::Describe(f);
  FIELDS(f, runeWorkType, EmptyPanel);
}
