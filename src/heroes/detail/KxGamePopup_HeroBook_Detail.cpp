/*
 * Lets the player leaf through the grades of a hero and its awakened form. The grade and awaken
 * buttons change the popup's own record and raise isItemUpdate; the next frame then works out the
 * level again and redraws everything. Choosing a skill or switching to the range of its highest
 * level redraws at once, and only the skill's part. The board is laid once in OnCreate, the range
 * over it for each skill.
 */
#include "heroes/detail/KxGamePopup_HeroBook_Detail.h"

#include <algorithm>
#include <cstdint>
#include <tuple>
#include <utility>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroListTypes.h"
#include "cards/hero/SlotHeroCard.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/rows/HeroRows.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "net/records/HeroShowData.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvController.h"

REGISTER_COMPONENT(KxGamePopup_HeroBook_Detail);

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable;

void KxGamePopup_HeroBook_Detail::Describe(Fields& f) {
  HeroDetailPopup::Describe(f);
  FIELDS(f, slotHeroCard, skillInfo, rangeMap, ButtonGrade, ButtonAwaken, SkillRangeBtn, SkiilRangeMapPanel,
         SkiilRangeMapArrowPanel, SkiilRangeMapMaxLevelPanel, SkiilRangeMapCheckMaxLevelPanel);
  CALLS(f, OnButtonGrade, OnButtonAwaken, OnButtonSkillRange, OnCheckMaxRangeMap);
}

void KxGamePopup_HeroBook_Detail::OnCreate() {
  RvController::OnCreate();
  SetUI_ActiveSelf(std::exchange(slotHeroCard->heroCard.heroElenemt, nullptr), false);
  rangeMap.MakeRangeMap();
  skillMenu.BindToSelection(false, [this](std::int32_t slot) {
    // The details are redrawn only if Select reports success for the slot.
    if (skillMenu.Select(slot)) Show_SkillInfo();
  });
}

void KxGamePopup_HeroBook_Detail::OnEnable() {
  HeroDetailPopup::OnEnable();
  // Each opening starts with the panel closed and the range of the skill as listed. The mark for
  // the highest level follows in the redraw that the base has just requested.
  isCheckMaxRangeMap = false;
  ShowRangePanel(false);
}

void KxGamePopup_HeroBook_Detail::ShowHeroInfo() {
  // Has to come first: it writes StarGrade and Level into the record that the calls below read.
  _Show_SlotInfo();
  heroAbility.Show(heroShowData, {.hidesStatsOfMaterial = true, .tellsMoveRange = false});
  heroPos2.Show(heroShowData->heroBaseData->excelData, heroShowData->Awaken >= 1);
  skillMenu.Show(*heroShowData);
  // A skill that is already selected stays so when grade or awakening changes.
  if (!skillMenu.Selected()) skillMenu.Select(skillMenu.FirstFilled());
  Show_SkillInfo();
}

void KxGamePopup_HeroBook_Detail::_Show_SlotInfo() {
  HeroShowData& hero = *heroShowData;
  const stResData_HeroBase& base = hero.heroBaseData->excelData;
  // Lifts a record without a grade to the hero's lowest: 0 becomes 3 for a hero that starts at 3,
  // while 5 stays. This precedes GetMaxLevel, as the highest level belongs to the grade.
  hero.StarGrade = std::max(hero.StarGrade, base.stargrade);
  if (const std::int32_t highest = hero.GetMaxLevel(); highest > 0) hero.Level = highest;
  slotHeroCard->SetCardData(heroShowData, false);
  heroTitle.Show(base, hero.Level < 1 ? "" : Format("Max{0}", hero.Level));
  heroPos2.ShowStars(hero.StarGrade, hero.Awaken >= 1);
  const bool canGrow = hero.Level >= 1 && HeroAbility::IsFighter(hero);
  SetUI_ButtonInteractable(ButtonGrade, canGrow);
  SetUI_ButtonInteractable(ButtonAwaken, canGrow);
  SetUI_ButtonInteractable(SkillRangeBtn, !HeroDisplay::IsMaterial(hero));
  SetUI_ButtonInteractable(ButtonHeroTake, MayGoFor(*hero.heroBaseData));
}

void KxGamePopup_HeroBook_Detail::Show_SkillInfo() {
  skillInfo.Show(skillMenu.Selected());
  ShowRangeMap();
}

void KxGamePopup_HeroBook_Detail::ShowRangeMap() {
  SetUI_ActiveSelf(SkiilRangeMapCheckMaxLevelPanel, isCheckMaxRangeMap);
  const auto skill = skillMenu.Selected();
  if (!skill) return;
  const stResData_SkillBase& now = skill->excelData;
  // The levels of a skill have consecutive ids: from id 1003 at level 3 of 5, the highest is 1003
  // + 5 - 3 = 1005.
  const auto highest = DataHero_SkillBase::Instance()->GetResource(now.id + now.skill_maxlv - now.skill_lv);
  rangeMap.SetSkillData(isCheckMaxRangeMap ? highest : skill);
  rangeMap.ShowRangeMap1();
  const auto range = [](const stResData_SkillBase& row) {
    return std::tie(row.distance, row.range_type, row.range_code, row.distance_type);
  };
  // The hint appears only if the highest level changes the range, not when it merely hits harder.
  // The tuples refer to fields of the two rows, which skill and highest keep alive during the
  // comparison.
  if (highest) SetUI_ActiveSelf(SkiilRangeMapMaxLevelPanel, range(highest->excelData) != range(now));
}

void KxGamePopup_HeroBook_Detail::ShowRangePanel(bool isOpen) {
  isToggleRangeMap = isOpen;
  SetUI_ActiveSelf(SkiilRangeMapPanel, isOpen);
  // A negative x scale mirrors the arrow, so that one image serves both directions.
  SkiilRangeMapArrowPanel->SetLocalScale({isOpen ? -1.0f : 1.0f, 1, 1});
}

void KxGamePopup_HeroBook_Detail::OnCheckMaxRangeMap() {
  isCheckMaxRangeMap = !isCheckMaxRangeMap;
  ShowRangeMap();
}

void KxGamePopup_HeroBook_Detail::OnButtonGrade() {
  if (!heroShowData || !heroShowData->heroBaseData) return;
  std::int32_t& stars = heroShowData->StarGrade;
  // Goes round: if the hero starts at 3 and the highest grade is 6, clicks give 4, 5, 6 and then 3
  // again.
  stars = stars >= highestStarGrade ? heroShowData->heroBaseData->excelData.stargrade : stars + 1;
  isItemUpdate = true;
}

void KxGamePopup_HeroBook_Detail::OnButtonAwaken() {
  if (heroShowData) heroShowData->Awaken = heroShowData->Awaken < 1 ? 1 : 0;
  isItemUpdate = true;
}
