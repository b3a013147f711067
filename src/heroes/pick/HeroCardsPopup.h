#pragma once

#include "cards/hero/SlotHeroCard.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class Fields;
class Object;
class ScrollView;
struct HeroShowData;

/// A popup with a few hero cards in a plain scroll area.
class HeroCardsPopup : public RvController {
 public:
  void OnFrame() override;
  void Describe(Fields& f) override;

 protected:
  void ClearCards();
  SlotHeroCard* AddCard(const Ptr<HeroShowData>& hero, SlotHeroCard::HeroClickHandler tapped);
  /// Its card gets the check mark, which the one before loses. Cards ask with IsPicked.
  void Pick(const Ptr<HeroShowData>& hero);
  bool IsPicked(const Ptr<HeroShowData>& hero) const { return hero == picked && hero->HSN > 0; }
  void OnButtonClose() { CloseThis(); }

  Ptr<HeroShowData> picked;

 private:
  Ref<ScrollView> m_ScrollRect;
  Ref<Object> m_SlotHeroCard;
};
