/*
 * Edits a copy of a list's filter. OnSet fetches the copy, each button changes one bit in it, and
 * only OnOkButton gives it back to the list, so cancelling needs no undo.
 */
#include "cards/hero/KxGamePopup_HeroFilter.h"

#include <cstdint>

#include "cards/hero/HeroItemList.h"
#include "engine/objects/Fields.h"

REGISTER_COMPONENT(KxGamePopup_HeroFilter);

void KxGamePopup_HeroFilter::Describe(Fields& f) {
  RvController::Describe(f);
  CALLS(f, OnOkButton, OnCancelButton);
}

void KxGamePopup_HeroFilter::OnCreate() {
  constexpr std::int32_t lastElement = 5;
  RvController::OnCreate();
  // The mask is a pointer to a member, so one handler serves every group of buttons.
  buttons.Bind(this, lastElement, [this](HeroFilterButtons::Mask mask, std::int32_t index) {
    HeroFilterButtons::SetBitFilter(index, choiceFilter.*mask);
    buttons.Show(choiceFilter);
  });
}

void KxGamePopup_HeroFilter::OnSet(const Value& data) {
  RvController::OnSet(data);
  pHeroItemList = data.To<HeroItemList>();
  choiceFilter = pHeroItemList ? pHeroItemList->SelectFilter() : HeroListFilter();
  buttons.Show(choiceFilter);
}

void KxGamePopup_HeroFilter::OnOkButton() {
  if (pHeroItemList) pHeroItemList->SelectFilter(choiceFilter);
  CloseThis();
}
