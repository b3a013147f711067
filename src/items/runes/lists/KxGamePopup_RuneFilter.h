#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/base/Thing.h"
#include "items/runes/lists/RuneFilter.h"
#include "ui/stack/RvController.h"

class Button;
class InvenRuneList;
class Slider;
class Text;

/// Edits a copy of a rune list's filter, which OK hands to the list. Payload: the InvenRuneList.
class KxGamePopup_RuneFilter : public RvController {
 public:
  enum Ability : std::int32_t { Main, First, Second };

  void OnCreate() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

  std::int32_t& AbilityOf(std::int32_t which);
  void CallbackChoiceItem(std::int32_t which, std::int32_t family);

  void OnButtonFilterType(std::int32_t type);
  void OnMinButton(std::int32_t step);
  void OnMaxButton(std::int32_t step);
  void OnButtonAbility(std::int32_t which);
  void OnOkButton();
  void OnCancelButton() { CloseThis(); }
  void OnResetButton();

 private:
  /// Buttons for the bits of one mask; the first is "all".
  struct Group {
    std::vector<Ref<Button>>& buttons;
    std::int32_t& mask;
  };
  std::array<Group, 4> Groups();
  void NameButtons();
  void ShowHeroItem();

  std::vector<Ref<Object>> filterList;  // the pages: options and levels, kinds
  std::vector<Ref<Button>> Group_Attr, Group_Star, Group_Class, Group_Rarity;
  std::vector<Ref<Text>> m_AbilityButtonTextList;
  Ref<Slider> upgradeSilderMin, upgradeSilderMax;
  Ref<Text> m_nMinCountText, m_nMaxCountText, m_DetailBtnText, m_BasicBtnText;
  Ref<InvenRuneList> pInvenRuneList;
  RuneFilter choiceFilter;
};

/// The choice of a family of options. Payload, a list: the KxGamePopup_RuneFilter, and which of its abilities.
class KxGamePopup_RuneFilter_Detail : public RvController {
 public:
  void OnCreate() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

  void OnButton_Close() { CloseThis(); }

 private:
  void OnClickedSelectAbility(std::int32_t family);

  std::vector<Ref<Button>> Group_Ability;
  Ref<KxGamePopup_RuneFilter> filterPopup;
  std::int32_t abilityIndex = KxGamePopup_RuneFilter::Main;
};
