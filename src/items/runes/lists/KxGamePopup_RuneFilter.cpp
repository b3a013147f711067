/*
 * Lets the player edit a private copy of a rune list's filter and gives it back on OK; cancelling
 * just drops the copy. Buttons, steppers and the detail popup write to choiceFilter and then call
 * ShowHeroItem, which redraws the controls from it, so the widgets hold no state of their own. A
 * button's place among its siblings is its meaning: the bit index in a mask, or the family number
 * in the detail popup. That popup writes back through CallbackChoiceItem, so it needs this one as
 * its payload.
 */
#include "items/runes/lists/KxGamePopup_RuneFilter.h"

#include <algorithm>
#include <string>

#include "cards/rune/RuneTexts.h"
#include "data/item/DataItem_Item_SetData.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/table/DesignTable.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "items/common/Arguments.h"
#include "items/runes/lists/InvenRuneList.h"
#include "net/records/RunePrices.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_ButtonInteractable;
using UtilFunction::SetUI_ImageEnabled;
using UtilFunction::SetUI_Slider;
using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_RuneFilter);
REGISTER_COMPONENT(KxGamePopup_RuneFilter_Detail);

namespace {
// Moving a button in the layout changes which bit or family it stands for; its siblings must
// therefore be just the buttons of its group, in order.
std::int32_t PlaceOfButton(const Button* button) { return button->object->SiblingIndex(); }
void MarkFilterButton(Button* button, bool isChosen) {
  SetUI_ActiveSelf(button->object->Find("SelectImage"), isChosen);
}

void NameFilterButton(Button* button, const char* nameFormat, const std::string& caption, Sprite* picture = nullptr) {
  button->object->SetName(Format(nameFormat, PlaceOfButton(button)));
  SetUI_Text(button->object->Find<Text>("slot_Text"), caption);
  Image* image = button->object->Find<Image>("slot_Image");
  // Without a picture the image object is hidden, so text-only buttons such as "all" show no empty
  // frame.
  SetUI_ActiveSelf(image, picture != nullptr);
  SetUI_ImageEnabled(image, picture);
}
}  // namespace

// Each Group holds references, so writing to group.mask changes choiceFilter itself, though the
// array is built anew on each call.
std::array<KxGamePopup_RuneFilter::Group, 4> KxGamePopup_RuneFilter::Groups() {
  return {{{Group_Attr, choiceFilter.nAttr},
           {Group_Star, choiceFilter.nStar},
           {Group_Class, choiceFilter.nClass},
           {Group_Rarity, choiceFilter.nRarity}}};
}

void KxGamePopup_RuneFilter::OnCreate() {
  RvController::OnCreate();
  NameButtons();
  // The address of group.mask is that of the choiceFilter member it refers to, so the captured
  // pointer outlives the temporary array. It stays valid because OnSet and OnResetButton assign
  // into choiceFilter rather than replace the object.
  for (const Group& group : Groups())
    for (Button* button : group.buttons)
      button->onClick.Add(this, [this, mask = &group.mask, index = PlaceOfButton(button)] {
        RuneFilter::SetBitFilter(index, *mask);
        ShowHeroItem();
      });
}

void KxGamePopup_RuneFilter::NameButtons() {
  // Grade texts follow this number: button 1 takes 20165, button 2 takes 20166. Button 0 is raised
  // to 1 for the lookup, and orAll then discards that text.
  constexpr std::int32_t beforeFirstGrade = 20164;
  const auto orAll = [](std::int32_t index, const std::string& caption) {
    return index == 0 ? ResManagerMessage::GetMsg("rune_all") : caption;
  };
  for (Button* button : Group_Attr) {
    const std::int32_t slot = PlaceOfButton(button);
    NameFilterButton(button, "BtnAttr_{0}", orAll(slot, std::to_string(slot)),
                     slot > 0 ? ResManager::GetResSprite(Format("i_rune_{0}", slot)) : nullptr);
  }
  for (Button* button : Group_Star) {
    const std::int32_t stars = PlaceOfButton(button);
    NameFilterButton(button, "BtnStar_{0}", orAll(stars, std::to_string(stars)),
                     stars > 0 ? ResManager::GetResSprite("star_on") : nullptr);
  }
  for (Button* button : Group_Rarity)
    NameFilterButton(
        button, "BtnRarity_{0}",
        orAll(PlaceOfButton(button), ResManagerMessage::GetMsg(beforeFirstGrade + std::max(PlaceOfButton(button), 1))));
  for (Button* button : Group_Class) {
    const std::int32_t index = PlaceOfButton(button);
    const auto set = DataItem_Item_SetData::Instance()->GetResource(index);
    NameFilterButton(button, "BtnClass_{0}", orAll(index, set ? set->strRuneSetName : ""),
                     set ? RuneSetSprite(index) : nullptr);
    // A button whose index has no rune set is hidden, so the layout may hold more buttons than
    // there are sets; the "all" button stays in any case.
    SetUI_ActiveSelf(button, index == 0 || set);
  }
}

void KxGamePopup_RuneFilter::OnSet(const Value& data) {
  RvController::OnSet(data);
  pInvenRuneList = Arguments(this, data).Part<InvenRuneList>(0);
  // Without a list the popup still opens, with a default filter, and OK then only closes it.
  choiceFilter = pInvenRuneList ? pInvenRuneList->SelectFilter() : RuneFilter();
  choiceFilter.nMaxUp = std::clamp(choiceFilter.nMaxUp, 0, highestRuneLevel);  // it comes from a file
  // The maximum is settled first because it bounds the minimum: a saved range of 4 to -3 becomes 0
  // to 0.
  choiceFilter.nMinUp = std::clamp(choiceFilter.nMinUp, 0, choiceFilter.nMaxUp);
  OnButtonFilterType(0);
  ShowHeroItem();
}

void KxGamePopup_RuneFilter::ShowHeroItem() {
  constexpr std::int32_t options = 21388, someOptions = 21396, kinds = 21395, someKinds = 21397;
  for (const Group& group : Groups())
    for (Button* button : group.buttons)
      MarkFilterButton(button, RuneFilter::CheckBitFilter(PlaceOfButton(button), group.mask));
  SetUI_Text(m_nMinCountText, std::to_string(choiceFilter.nMinUp));
  SetUI_Text(m_nMaxCountText, std::to_string(choiceFilter.nMaxUp));
  SetUI_Slider(upgradeSilderMin, static_cast<float>(choiceFilter.nMinUp));
  SetUI_Slider(upgradeSilderMax, static_cast<float>(choiceFilter.nMaxUp));
  // Captions are matched to abilities by order: main, first, second.
  std::int32_t which = Main;
  for (Text* caption : m_AbilityButtonTextList) SetUI_Text(caption, RuneFilter::FamilyName(AbilityOf(which++)));
  SetUI_Text(m_BasicBtnText, ResManagerMessage::GetMsg(choiceFilter.HasOptions() ? someOptions : options));
  SetUI_Text(m_DetailBtnText, ResManagerMessage::GetMsg(choiceFilter.HasKinds() ? someKinds : kinds));
}

void KxGamePopup_RuneFilter::OnButtonFilterType(std::int32_t type) {
  for (Object* page : filterList) SetUI_ActiveSelf(page, page->SiblingIndex() == type);
}

void KxGamePopup_RuneFilter::OnMinButton(std::int32_t step) {
  // The two ends can meet but not cross: with a range of 3 to 5, a step of 10 stops the minimum at
  // 5.
  choiceFilter.nMinUp = std::clamp(choiceFilter.nMinUp + step, 0, choiceFilter.nMaxUp);
  ShowHeroItem();
}

void KxGamePopup_RuneFilter::OnMaxButton(std::int32_t step) {
  choiceFilter.nMaxUp = std::clamp(choiceFilter.nMaxUp + step, choiceFilter.nMinUp, highestRuneLevel);
  ShowHeroItem();
}

std::int32_t& KxGamePopup_RuneFilter::AbilityOf(std::int32_t which) {
  // Any value besides Main and First ends at the second option, so there is no failure for an
  // unknown one. The reference lets callers both read and write the choice.
  return which == Main    ? choiceFilter.nMainOption
         : which == First ? choiceFilter.nSub1Option
                          : choiceFilter.nSub2Option;
}

void KxGamePopup_RuneFilter::OnButtonAbility(std::int32_t which) {
  Screens::PopUp("KxGamePopup_RuneFilter_Detail", Value::List{this, which});
}

void KxGamePopup_RuneFilter::CallbackChoiceItem(std::int32_t which, std::int32_t family) {
  AbilityOf(which) = family;
  ShowHeroItem();
}

void KxGamePopup_RuneFilter::OnOkButton() {
  // The list compares the copy with its own filter and does nothing if they are equal, so OK
  // without a change costs no rebuild.
  if (pInvenRuneList) pInvenRuneList->SelectFilter(choiceFilter);
  CloseThis();
}

void KxGamePopup_RuneFilter::OnResetButton() {
  // Only the copy is reset; the list keeps its filter until OK.
  choiceFilter = {};
  ShowHeroItem();
}

void KxGamePopup_RuneFilter::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, filterList, Group_Attr, Group_Star, Group_Class, Group_Rarity, m_AbilityButtonTextList);
  FIELDS(f, upgradeSilderMin, upgradeSilderMax, m_nMinCountText, m_nMaxCountText, m_DetailBtnText, m_BasicBtnText);
  CALLS(f, OnButtonFilterType, OnMinButton, OnMaxButton, OnButtonAbility, OnOkButton, OnCancelButton, OnResetButton);
}

// --- One family of options

void KxGamePopup_RuneFilter_Detail::OnCreate() {
  RvController::OnCreate();
  for (Button* button : Group_Ability) {
    const std::int32_t family = PlaceOfButton(button);
    NameFilterButton(button, "BtnAbility_{0}", RuneFilter::FamilyName(family));
    // Family 0 up to and including familyCount are shown; surplus buttons of the layout are
    // hidden.
    SetUI_ActiveSelf(button, family <= RuneFilter::familyCount);
    button->onClick.Add(this, [this, family] { OnClickedSelectAbility(family); });
  }
}

/// The first and the second option can't be of one family.
void KxGamePopup_RuneFilter_Detail::OnSet(const Value& data) {
  using enum KxGamePopup_RuneFilter::Ability;
  RvController::OnSet(data);
  const Arguments arguments(this, data);
  filterPopup = arguments.Part<KxGamePopup_RuneFilter>(0);
  abilityIndex = arguments.Int(1);
  if (!filterPopup) return;
  // Editing First while Second is family 4 gives 4, and that button is disabled below. The main
  // option is never restricted, and 0 means the other option is unset, so nothing is blocked.
  const std::int32_t taken = abilityIndex == Main ? 0 : filterPopup->AbilityOf(abilityIndex == First ? Second : First);
  for (Button* button : Group_Ability) {
    MarkFilterButton(button, PlaceOfButton(button) == filterPopup->AbilityOf(abilityIndex));
    SetUI_ButtonInteractable(button, taken == 0 || PlaceOfButton(button) != taken);
  }
}

void KxGamePopup_RuneFilter_Detail::OnClickedSelectAbility(std::int32_t family) {
  // The popup closes after one tap, so there is no separate confirmation; the choice still takes
  // effect on the list only with the filter popup's OK.
  if (filterPopup) filterPopup->CallbackChoiceItem(abilityIndex, family);
  CloseThis();
}

void KxGamePopup_RuneFilter_Detail::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, Group_Ability);
  CALLS(f, OnButton_Close);
}
