/*
 * Decides who is left out of a hero list and keeps the player's filter in step with its controls.
 * A hero meets the player's filter first, then the exceptions and the need for a table row, then
 * either the owner's test or the rule of the mode. The filter is loaded when first asked for and
 * stands in _selectFilter, which the order button and the drop list write to directly before they
 * sort again. A different filter given from outside rebuilds the list instead.
 */
#include <cstdint>
#include <string>
#include <string_view>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroItemList.h"
#include "cards/hero/SavedFilter.h"
#include "cards/rules/GameRules.h"
#include "core/log/Log.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/hero/MaterialHeroes.h"
#include "data/rows/HeroRows.h"
#include "engine/base/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Text.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/session/Selection.h"
#include "ui/UiSetters.h"
#include "ui/lists/DropDownList.h"
#include "ui/lists/Ringscroll.h"
#include "ui/stack/Screens.h"

using UtilFunction::IsDeckHero, UtilFunction::LogFormat, UtilFunction::SetUI_ActiveSelf;

namespace {
// Another copy of the pupil always teaches. Any other hero must be a skill fairy whose skill
// allows the pupil's stars: a parameter of 4 serves pupils of up to 4 stars and refuses one of 5.
// The material's row is read untested because IsSkippedByRule has already turned away heroes
// without one.
bool TeachesSkillsTo(const HeroShowData& material, const HeroShowData& pupil) {
  if (material.HeroID == pupil.HeroID) return true;
  const auto skill = DataHero_SkillBase::Instance()->GetResource(material.heroBaseData->excelData.skill[1]);
  return material.nSkillFairy == SkillFairy::Skill && skill && pupil.heroBaseData &&
         skill->excelData.sub_act_system_efx_param2[1] >= pupil.heroBaseData->excelData.stargrade;
}

/// Whether a hero can be used up to raise the level, the grade or a skill of another.
bool IsMaterialFor(const HeroShowData& material, const HeroShowData& target, eHeroList mode) {
  if (material.HSN == target.HSN || material.Lock == 1 || HeroDisplay::IsLeader(material.HSN)) return false;
  // Must come before the next test, which turns away the very skill fairies that teach here.
  if (mode == eHeroList::HeroSkill) return TeachesSkillsTo(material, target);
  if (material.RequestMissionStatus > 0 || material.nSkillFairy == SkillFairy::Skill) return false;
  if (mode == eHeroList::HeroLevel) return material.nSkillFairy != SkillFairy::Evolve;
  // Raising the grade needs equal stars: a target of 4 stars takes only material of 4. Evolve
  // fairies pass here, though not for levels.
  return material.nSkillFairy != SkillFairy::Exp && material.StarGrade == target.StarGrade;
}
}  // namespace

// --- Who is listed

bool HeroItemList::IsExceptionHero(std::int32_t heroID) const {
  return (itemListType == eHeroList::HeroDeck || itemListType == eHeroList::HeroRune) &&
         UtilFunction::IsExceptionHero(heroID, true, true, true);
}

// True leaves the hero out. Lobby and costume lists ignore the player's filter but still obey the
// rules; towers skip both.
bool HeroItemList::IsSkipFilterData(const Ptr<HeroShowData>& hero) {
  if (itemListType == eHeroList::HeroTowerDefense) return false;
  const bool isFiltered = itemListType != eHeroList::HeroLobby && itemListType != eHeroList::HeroCostume;
  return (isFiltered && !SelectFilter().Keeps(*hero)) || IsSkippedByRule(hero);
}

// The row is tested before any rule because IsSkippedByMode reads it unchecked. An owner's test
// replaces the mode's rule entirely, yellow dot included, but not the exceptions.
bool HeroItemList::IsSkippedByRule(const Ptr<HeroShowData>& hero) const {
  if (IsExceptionHero(hero->HeroID) || !hero->heroBaseData) return true;
  return checkIsSkipFilterData ? checkIsSkipFilterData(hero) : IsSkippedByMode(hero);
}

bool HeroItemList::IsSkippedByMode(const Ptr<HeroShowData>& hero) const {
  constexpr std::int32_t starsForLobby = 3;
  const stResData_HeroBase& base = hero->heroBaseData->excelData;
  switch (itemListType) {
    case eHeroList::HeroBook: return base.book == 0;
    case eHeroList::HeroLobby: return base.stargrade < starsForLobby || HeroDisplay::IsMaterial(*hero);
    case eHeroList::HeroTrainning: return HeroDisplay::IsMaterial(*hero) || IsDeckHero(hero, false) > 0;
    case eHeroList::HeroListNoDot: return IsDeckHero(hero, false) > 0;
    case eHeroList::HeroCostume:
    case eHeroList::HeroListCostume: return slotIncludeDeckHandle && slotIncludeDeckHandle(hero);
    case eHeroList::HeroLevel:
    case eHeroList::HeroGrade:
    case eHeroList::HeroSkill:
      // Until a target is selected, nobody is left out.
      if (!Selection::selectHero) return false;
      if (!IsMaterialFor(*hero, *Selection::selectHero, itemListType)) return true;
      // The test also marks: a hero that stays as material gets its yellow dot here.
      hero->isYellowDot = UtilFunction::IsValuable(*hero, itemListType == eHeroList::HeroGrade);
      return false;
    default: return false;
  }
}

bool HeroItemList::CheckContains(std::string_view text, std::string_view keyword) {
  return Contains(ToLower(text), ToLower(keyword));
}

// No input field or an empty one keeps everybody; once something is typed, a hero without a row
// fails.
bool HeroItemList::CheckKeyword(const Ptr<HeroShowData>& hero) const {
  if (!inputFieldKeyword || inputFieldKeyword->GetText().empty()) return true;
  return hero->heroBaseData && CheckContains(hero->heroBaseData->excelData.name, inputFieldKeyword->GetText());
}

// --- The filter

const HeroListFilter& HeroItemList::SelectFilter() {
  // The reference points into _selectFilter, so whoever holds it sees later changes too.
  if (!_selectFilter) LoadJsonFilter();
  return *_selectFilter;
}

// The comparison spares a rebuild when nothing changed. While isMakeLists is unset the filter is
// only stored. Saving is left to SaveJsonFilter.
void HeroItemList::SelectFilter(const stFilter& filter) {
  if (SelectFilter() == filter) return;
  _selectFilter = filter;
  if (isMakeLists) MakeHeroList();
}

void HeroItemList::LoadJsonFilter() {
  if (!isFindObjects) return FindObjects();  // which loads
  // HeroGrade starts from the default filter and SaveJsonFilter passes it over as well, so the two
  // conditions must stay alike.
  _selectFilter = itemListType == eHeroList::HeroGrade || !SavedFilter::IsOpen(false)
                      ? stFilter()
                      : SavedFilter::Load<stFilter>(jsonKeyUserPrefs);
  SavedFilter::ShowDirection(orderArrow, _selectFilter->orderSort);
  // While the flag is up, SortSelectionChangedDropList returns at once, so that showing the loaded
  // order isn't taken for a choice by the player and doesn't sort again.
  isShowingFilter = true;
  if (dropDownList && _selectFilter->orderIndex >= 0) dropDownList->SetItemIndex(_selectFilter->orderIndex);
  isShowingFilter = false;
}

void HeroItemList::SaveJsonFilter() {
  FindObjects();
  if (itemListType != eHeroList::HeroGrade && _selectFilter) SavedFilter::Save(jsonKeyUserPrefs, *_selectFilter);
}

// --- Controls

void HeroItemList::OnClickOrderHandler() {
  if (!SavedFilter::IsOpen(true)) return;
  // 1 turns to -1, and anything else to 1. SelectFilter() also makes sure that the filter exists
  // before the next line writes to it.
  const std::int32_t turned = SelectFilter().orderSort == 1 ? -1 : 1;
  _selectFilter->orderSort = turned;
  SavedFilter::ShowDirection(orderArrow, turned);
  SortReload();
}

void HeroItemList::SortSelectionChangedDropList(std::int32_t index) {
  if (isShowingFilter || !SavedFilter::IsOpen(false)) return;
  LogFormat("SortSelectionChangedDropList index={0}", {index});
  // Called only for its loading: the next line needs a filter to write to.
  SelectFilter();
  _selectFilter->orderIndex = index;
  SortReload();
}

void HeroItemList::OnClickFilterButton() {
  if (SavedFilter::IsOpen(true)) Screens::PopUp("KxGamePopup_HeroFilter", this);
}

void HeroItemList::OnClickCancelButton() {
  if (inputFieldKeyword) inputFieldKeyword->SetText("");
  // strKeyword is the keyword of the last build, not what stands in the field. Text that was typed
  // but never searched for is just cleared.
  if (!strKeyword.empty()) MakeHeroList();
}

// Typing alone doesn't search; that waits for OnClickSearchButton.
void HeroItemList::OnKeywordChanged(const std::string& keyword) { SetUI_ActiveSelf(cancelButton, !keyword.empty()); }
