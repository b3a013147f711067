/*
 * Keeps one filter choice and passes it to a hero list whenever a button changes it. Init must
 * come first: it binds the buttons, takes over the filter the list already has and draws it. After
 * that each click changes choiceFilter and goes through ApplyFilter, which redraws the buttons and
 * hands the choice to the list. Folding the panel is separate and leaves the choice alone.
 */
#include "heroes/list/HeroFilter.h"

#include <cstdint>
#include <utility>

#include "cards/hero/HeroItemList.h"
#include "core/log/Log.h"
#include "engine/base/Format.h"
#include "engine/device/Input.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Pointer.h"
#include "engine/widgets/Toggle.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(HeroFilter);

using UtilFunction::GetUI_ToggleIndex, UtilFunction::LogWarning, UtilFunction::SetUI_ActiveSelf,
    UtilFunction::SetUI_ToggleIndex;

void HeroFilter::Describe(Fields& f) {
  FIELDS(f, rtContentsArea, goContentsBG, goMoreBtnSelectImage, goGroupStar, goGroupClass, goGroupSort, m_Toggle_Sort,
         orderArrow);
  CALLS(f, OnClickBG, OnClickMoreBtn, OnClickedSelectSort, OnClickedSort);
}

void HeroFilter::FindObjects() {
  constexpr std::int32_t lastElement = 6;
  // The flag is set by the test itself, so the buttons are bound once, however often Init is
  // called.
  if (std::exchange(isFindObjects, true)) return;
  buttons.Bind(this, lastElement, [this](HeroFilterButtons::Mask mask, std::int32_t index) {
    HeroFilterButtons::SetBitFilter_Exclusive(index, choiceFilter.*mask);
    ApplyFilter();
  });
  SetUI_ToggleIndex(m_Toggle_Sort, 0);
}

void HeroFilter::Init(HeroItemList* list) {
  FindObjects();
  pHeroItemList = list;
  // Reads the list's filter without applying one. With no list the defaults are shown, and later
  // clicks change only the buttons.
  choiceFilter = list ? list->SelectFilter() : HeroListFilter();
  ShowHeroItem();
  SetFilterUI(m_bOpenFilter);
}

void HeroFilter::InitForce() {
  if (HeroItemList* shown = FindInScenes<HeroItemList>(Search::ActiveOnly)) return Init(shown);
  // Number 2 says that a list exists but is not active, number 1 that there is none at all.
  LogWarning(Format("[InitForce] HeroItemList not found. #{0}", FindInScenes<HeroItemList>(Search::All) ? 2 : 1));
}

void HeroFilter::ShowHeroItem() {
  buttons.Show(choiceFilter);
  SetUI_ActiveSelf(orderArrow, choiceFilter.orderSort == 1);
}

void HeroFilter::ApplyFilter() {
  ShowHeroItem();
  if (pHeroItemList) pHeroItemList->SelectFilter(choiceFilter);
}

void HeroFilter::OnClickedSelectSort() {
  const std::int32_t toggle = GetUI_ToggleIndex(m_Toggle_Sort);
  // Toggle 1 sorts by arrival and 2 by name; any other index falls back to stars.
  choiceFilter.orderIndex = static_cast<std::int32_t>(toggle == 1   ? HeroSortKey::Arrival
                                                      : toggle == 2 ? HeroSortKey::Name
                                                                    : HeroSortKey::Stars);
  ApplyFilter();
}

void HeroFilter::OnClickedSort() {
  // Flips between 1 and -1. Any value other than 1 becomes 1, which is also the one that shows the
  // arrow.
  choiceFilter.orderSort = choiceFilter.orderSort == 1 ? -1 : 1;
  ApplyFilter();
}

void HeroFilter::SetFilterUI(bool isOpen) {
  m_bOpenFilter = isOpen;
  for (const Ref<Object>& part : {goContentsBG, goMoreBtnSelectImage, goGroupStar, goGroupClass, goGroupSort})
    SetUI_ActiveSelf(part, isOpen);
}

// Looks at both the released pointer and the touches. Several of them outside in one frame do no
// harm, as closing twice gives the same state.
void HeroFilter::OnFrame() {
  if (!m_bOpenFilter) return;
  if (Input::PointerUp()) CheckOutOfContentsArea(Input::PointerPosition());
  for (const Touch& touch : Input::Touches()) CheckOutOfContentsArea(touch.position);
}

void HeroFilter::CheckOutOfContentsArea(Vec2 screenPoint) {
  // A point that cannot be converted counts as outside. The conversion has to come first, since it
  // fills the local point that the area is tested with.
  if (Vec2 local; !Pointers::ToLocal(rtContentsArea, screenPoint, local) || !rtContentsArea->Area().Contains(local))
    CloseFilter();
}
