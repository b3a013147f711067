#pragma once

#include <vector>

#include "cards/hero/SlotHeroCard.h"
#include "engine/base/Thing.h"

class Image;

/// A hero with the runes it wears, in the rune view of the hero list.
class SlotHeroRuneCard : public SlotHeroCard {
 public:
  struct RuneCardRow {
    Ref<Object> bgRune, rune_plus;
    Ref<Image> rune_text;
    void Describe(Fields& f);
  };

  void UpdateHeroData() override;
  /// The screen above opens the hero on its rune tab.
  void OnClickRuneSlot();
  void Describe(Fields& f) override;

 private:
  std::vector<RuneCardRow> listHeroRune;
  Ref<Object> runeslot_hero, runeslot_empty;  // the slots; in their place for fairies
};
