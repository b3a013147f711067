/*
 * Shows one line of the hero grid. Reload gets the number of the line, makes the cards if their
 * count no longer fits the list, and gives each the hero at its cell in listHeroShow. Taps and
 * questions from the cards go back through the list to its owner. Spread then shares out the spare
 * width, and OnFrame repeats that when the width has changed.
 */
#include "cards/hero/HeroItemRow.h"

#include <cmath>
#include <cstdint>
#include <utility>

#include "cards/hero/HeroItemList.h"
#include "cards/hero/SlotHeroCard.h"
#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/base/Value.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/LayoutGroup.h"
#include "net/records/HeroShowData.h"
#include "ui/UiSetters.h"
#include "ui/lists/Ringscroll.h"

REGISTER_COMPONENT(HeroItemRow);

using UtilFunction::AddChildPlaced, UtilFunction::DestroyChild, UtilFunction::SetUI_ActiveSelf;

void HeroItemRow::Describe(Fields& f) {
  FIELDS(f, slotItemCard, isChangeHeroScale, isLongPress);
  // The list may be missing from the layout; Reload then looks for one above the row.
  OPTIONAL_FIELDS(f, scriptGameHeroList);
}

// Needs scriptGameHeroList, which Reload sets first. Old cards go before new ones are made, and
// rectWidth returns to 0 so that Spread lays out the new ones even at an unchanged width.
void HeroItemRow::FindObjects() {
  childRowCount = scriptGameHeroList->rowCount;
  rectWidth = 0;
  DestroyChild(object, true);
  listHeroItem.clear();
  for (std::int32_t i = 0; slotItemCard && i < childRowCount; ++i) {
    Object* const made = AddChildPlaced(object, slotItemCard);
    made->SetName(Format("_HeroItemRow_{0:D3}", i));
    // Both sides shrink or grow alike: a card of 200 by 240 in a list with cards 150 wide becomes
    // 150 by 180. The test for width prevents a division by zero.
    if (const Vec2 size = made->Size(); isChangeHeroScale && size.x > 0)
      made->SetSizeDelta(size * (scriptGameHeroList->CardWidth() / size.x));
    SlotHeroCard* const card = made->GetOrAdd<SlotHeroCard>();
    Bind(*card);
    listHeroItem.push_back(card);
  }
}

/// The cards ask the list, which has its owner's handlers: these may change while the cards live.
void HeroItemRow::Bind(SlotHeroCard& card) const {
  // The handlers hold their own copy of this reference and nothing of the row.
  const Ref<HeroItemList> list = scriptGameHeroList;
  card.slotClickHandler = [list](const Ptr<HeroShowData>& hero) { list->ListSlotClickHandler(hero); };
  card.slotChoiceHandler = [list](const Ptr<HeroShowData>& hero) {
    return list->slotChoiceHandler ? list->slotChoiceHandler(hero) : list->ListSlotChoiceHandler(hero);
  };
  card.slotAlarmHandler = [list](const Ptr<HeroShowData>& hero) {
    // Without a handler from the owner the answer is no, as with checkDisableHandler below; the
    // list has no test of its own for these two.
    return list->slotAlarmHandler && list->slotAlarmHandler(hero);
  };
  card.checkDisableHandler = [list](const Ptr<HeroShowData>& hero) {
    return list->checkDisableHandler && list->checkDisableHandler(hero);
  };
  card.slotIncludeDeckHandler = [list](const Ptr<HeroShowData>& hero) {
    return list->slotIncludeDeckHandle ? list->slotIncludeDeckHandle(hero) : list->ListSlotIncludeDeckHandler(hero);
  };
  card.updateCardCustomHandler = [list](SlotHeroCard* drawn) {
    if (list->updateCardCustomHandler) list->updateCardCustomHandler(drawn);
  };
}

void HeroItemRow::Reload(Ringscroll* infinity, std::int32_t _index) {
  InfinityBaseItem::Reload(infinity, _index);
  if (!scriptGameHeroList) scriptGameHeroList = object->FindUp<HeroItemList>();
  const HeroItemList* const list = scriptGameHeroList;
  if (!list) return;
  if (childRowCount != list->rowCount) FindObjects();

  std::int32_t cell = _index * static_cast<std::int32_t>(listHeroItem.size());
  for (SlotHeroCard* card : listHeroItem) {
    card->object->SetName(Format("HeroItem_{0:D3}", cell));
    card->heroDispType = list->getHeroDispType();
    card->ItemListType = list->getHeroListType();
    card->isUseRequestMissionLock = list->isUseRequestMissionLock;
    card->isLongPress = isLongPress;
    // Cells past the last hero get null, which SetCardData receives as an empty card.
    const Ptr<HeroShowData> hero = cell < std::ssize(list->listHeroShow) ? list->listHeroShow[cell] : nullptr;
    // Only for those in sight: the test looks through all of the player's heroes.
    if (hero && card->ItemListType == eHeroList::HeroList) hero->isRedDot = hero->GetUpgradeEvent(true) > 0;
    card->SetCardData(hero, true);
    // With 20 heroes and 22 cells in all, cells 20 and 21 show as empty ones and 22 and 23 are
    // hidden. The cell moves on only here, after its last use.
    SetUI_ActiveSelf(card, cell++ < list->GetTotalItem());
  }
  Spread();
}

void HeroItemRow::OnFrame() { Spread(); }

/// What the cards leave of the width goes between and beside them.
void HeroItemRow::Spread() {
  const HeroItemList* const list = scriptGameHeroList;
  const float width = std::abs(object->Size().x);
  // The exchange notes the new width and ends the work if it is the old one, which keeps the call
  // on each frame cheap.
  if (!list || childRowCount < 1 || std::exchange(rectWidth, width) == width || !list->isRowCountChange) return;
  RowLayout* const layoutGroup = object->Get<RowLayout>();
  if (!layoutGroup) return;
  const float cards = static_cast<float>(childRowCount);
  // Starts from the list's spacing, not from the widened one set below, or the gaps would grow
  // with each pass.
  float gap = list->rowItemSpacing != 0 ? static_cast<float>(list->rowItemSpacing) : layoutGroup->Spacing();
  // Reads gap afresh at each call. With width 1000, 4 cards of 200 and rowItemSpacing 10, 170 is
  // free; a fifth of it, 34, widens each gap to 44. The second call then finds 68, so 34 goes to
  // either side.
  const auto free = [&] { return width - list->CardWidth() * cards - gap * (cards - 1); };
  if (list->rowItemSpacing != 0) {
    gap += std::floor(free() / (cards + 1));
    layoutGroup->SetSpacing(gap);
  }
  Padding padding = layoutGroup->GetPadding();
  padding.left = padding.right = ToInt(free() / 2);
  layoutGroup->SetPadding(padding);
}
