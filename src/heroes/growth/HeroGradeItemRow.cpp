/*
 * Fills one row of a scrolling list with the hero card of the screen above it. Reload finds that
 * screen among its parents, creates the card on first use and then only renames, hides or refills
 * it. Clicks go back to the screen together with the row's index.
 */
#include "heroes/growth/HeroGradeItemRow.h"

#include <cstdint>

#include "cards/hero/SlotHeroCard.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "net/records/HeroGradeShowData.h"
#include "net/records/HeroShowData.h"
#include "ui/UiSetters.h"
#include "ui/lists/Ringscroll.h"

REGISTER_COMPONENT(HeroGradeItemRow);

using UtilFunction::AddChildPlaced;

void HeroGradeItemRow::Describe(Fields& f) { FIELDS(f, slotScale); }

void HeroGradeItemRow::MakeObjects(HeroGradeTargets& screen) {
  slotCard = AddChildPlaced(object, screen.prefabGradeCard);
  slotCard->SetLocalScale(slotScale);
  slotCard->SetActive(true);
  for (SlotHeroCard* card : slotCard->FindAll<SlotHeroCard>())
    card->slotClickHandler = [this, &screen](const Ptr<HeroShowData>& hero) {
      screen.OnClickGradeItemHandler(index, hero);
    };
}

void HeroGradeItemRow::Reload(Ringscroll* infinity, std::int32_t _index) {
  InfinityBaseItem::Reload(infinity, _index);
  HeroGradeTargets* const screen = object->FindUp<HeroGradeTargets>();
  if (!screen || !screen->prefabGradeCard) return;
  if (!slotCard) MakeObjects(*screen);
  slotCard->SetName(Format("HeroGradeItemRow_{0:D3}", _index));
  // A row past the end of the list keeps its card but hides it, ready for a later Reload.
  const bool isThere = _index < std::ssize(screen->listHeroGradeData);
  slotCard->SetActive(isThere);
  if (isThere) slotCard->Send("SetCardData", screen->listHeroGradeData[_index]);
}
