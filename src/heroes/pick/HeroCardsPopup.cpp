/*
 * Keeps a scroll area of hero cards, of which one at most is picked. The cards don't store the
 * pick: they ask IsPicked through their choice handler, and Pick flags the old and the new record
 * for an update.
 */
#include "heroes/pick/HeroCardsPopup.h"

#include <utility>

#include "data/hero/DataHero_HeroBase.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/ScrollView.h"
#include "heroes/common/HeroScreens.h"
#include "net/records/HeroShowData.h"
#include "ui/UiSetters.h"

using UtilFunction::DestroyChild;

void HeroCardsPopup::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_ScrollRect, m_SlotHeroCard);
  CALLS(f, OnButtonClose);
}

void HeroCardsPopup::OnFrame() { HeroScreens::HoldAtTop(*this, m_ScrollRect); }

void HeroCardsPopup::ClearCards() {
  // Dropped with the cards, or IsPicked would go on comparing with a record from the old list.
  picked = nullptr;
  DestroyChild(m_ScrollRect->Content());
}

SlotHeroCard* HeroCardsPopup::AddCard(const Ptr<HeroShowData>& hero, SlotHeroCard::HeroClickHandler tapped) {
  SlotHeroCard* const card = HeroScreens::AddCard(m_ScrollRect->Content(), m_SlotHeroCard, hero);
  card->slotClickHandler = std::move(tapped);
  card->slotChoiceHandler = [this](const Ptr<HeroShowData>& asked) { return IsPicked(asked); };
  return card;
}

void HeroCardsPopup::Pick(const Ptr<HeroShowData>& hero) {
  if (!hero->heroBaseData) return;
  if (picked) picked->isUpdateSlot = true;
  picked = hero;
  picked->isUpdateSlot = true;
}
