/*
 * Fills the tab with the selected hero's title, stars, stats and experience, and decides which way
 * of growing is open. Below nHeroMaxLevel a hero gains levels; at it, stars. ShowButtons applies
 * these rules to the look of the buttons, and the two click handlers test them again, since a
 * greyed button still takes taps and must answer with a reason. The help popup at the end pairs
 * toggles with pages by index.
 */
#include "heroes/info/KxGameScreen_HeroInfo_Ability.h"

#include <algorithm>
#include <cstdint>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroListTypes.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/MaterialHeroes.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "heroes/common/HeroScreens.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/session/Selection.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGameScreen_HeroInfo_Ability);
REGISTER_COMPONENT(KxGamePopup_HeroInfo_Ability);

using UtilFunction::GetUI_ActiveInHierarchy, UtilFunction::IsExceptionHero, UtilFunction::SetUI_ActiveSelf,
    UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_ImageSizeEnabled,
    UtilFunction::SetUI_Slider, UtilFunction::SetUI_Text;

namespace {
/// Fairies for skills and experience; those for stars can grow themselves.
bool CannotGrow(const HeroData& hero) { return IsExceptionHero(hero.HeroID, false, true, true); }

/// One that is off still takes a tap, to tell why.
void ShowGrowthButton(Button* button, bool isOn) {
  SetUI_ButtonInteractable(button, isOn, true);
  // Must follow the call above, which dims the button but also switches its taps off.
  button->SetInteractable(true);
  if (Text* caption = button->object->Find<Text>()) caption->SetColor(isOn ? Colors::white : Color::Bytes(0x7d8494ff));
}
}  // namespace

void KxGameScreen_HeroInfo_Ability::Describe(Fields& f) {
  FIELDS(f, heroTitle, heroAbility, heroStar, heroStarOn, GradeIcon, uiExpText, uiExpSlider, levelButton, gradeButton,
         uiGradeIndicator);
  CALLS(f, OnButton_LevelUp, OnButton_GradeUp, OnButton_Help);
}

void KxGameScreen_HeroInfo_Ability::ShowHeroInfo() {
  const Ptr<HeroShowData> hero = Selection::selectHero;
  if (!hero || !hero->heroBaseData) return;
  heroTitle.Show(hero->heroBaseData->excelData, HeroTitle::LevelOfMax(*hero, nHeroMaxLevel));
  // The highest grade's picture lies beneath as a full row, and the hero's own stars are drawn
  // over it. A hero with no star gets no row at all.
  SetUI_ImageSizeEnabled(
      heroStar, hero->StarGrade < 1 ? nullptr : ResManager::GetResSprite(Format("i_star{0}_g", highestStarGrade)));
  SetUI_ImageSizeEnabled(heroStarOn, HeroDisplay::Stars(hero->StarGrade, hero->Awaken >= 1));
  ShowButtons(*hero);
  heroAbility.Show(hero, {.groupsThousands = true, .hidesStatsOfMaterial = true, .usesUnitData = false});
  // Where no progress is known, text and slider keep what they showed. Otherwise 1200 gained of
  // 5000 needed reads "1,200/5,000", and at the maximum the text is "MAX".
  if (const auto exp = HeroDisplay::ProgressOf(*hero)) {
    SetUI_Text(uiExpText, exp->isMax ? "MAX" : Format("{0:#,0}/{1:#,0}", exp->gained, exp->needed));
    SetUI_Slider(uiExpSlider, exp->Share());
  }
}

void KxGameScreen_HeroInfo_Ability::ShowButtons(const HeroShowData& hero) {
  // The two buttons are never on together. With a maximum of 60, a hero at level 59 can gain
  // levels; at 60 the level button goes off and the star button on, unless the hero has the
  // highest grade, when both are off. One that cannot grow also has both off.
  const bool isAtTop = hero.Level >= nHeroMaxLevel;
  const bool canRise = !CannotGrow(hero) && isAtTop && hero.StarGrade < highestStarGrade;
  ShowGrowthButton(levelButton, !CannotGrow(hero) && !isAtTop);
  ShowGrowthButton(gradeButton, canRise);
  SetUI_ActiveSelf(uiGradeIndicator, canRise && hero.GetPossibleGradeUp() > 0);
  SetUI_ImageEnabled(GradeIcon, ResManager::GetResSprite(hero.Awaken >= 1 ? "i_star_up_a" : "hero_grade_up"));
}

void KxGameScreen_HeroInfo_Ability::OnButton_LevelUp() {
  constexpr std::int32_t gainsNoLevels = 20635, isAtTop = 20633;
  const Ptr<HeroShowData> hero = Selection::selectHero;
  if (!hero || !hero->heroBaseData) return;
  // The tests run from the lasting obstacle to the passing one, and the first that fits gives the
  // message. They must agree with ShowButtons, or a lit button would refuse and a grey one would
  // work.
  if (CannotGrow(*hero))
    return Dialogs::ShowMessage(ResManagerMessage::GetMsg(gainsNoLevels, hero->heroBaseData->excelData.name));
  if (hero->Level >= nHeroMaxLevel) return Dialogs::ShowMessage(isAtTop);
  Screens::AddScreen("KxGameScreen_HeroLevel");
}

void KxGameScreen_HeroInfo_Ability::OnButton_GradeUp() {
  constexpr std::int32_t gainsNoStars = 20634, hasAllStars = 20636, needsLevels = 20632;
  const Ptr<HeroShowData> hero = Selection::selectHero;
  if (!hero || !hero->heroBaseData) return;
  if (CannotGrow(*hero))
    return Dialogs::ShowMessage(ResManagerMessage::GetMsg(gainsNoStars, hero->heroBaseData->excelData.name));
  // Stars are tested before levels, so a hero with all stars isn't sent to gain levels for a star
  // it cannot get.
  if (hero->StarGrade >= highestStarGrade) return Dialogs::ShowMessage(hasAllStars);
  if (hero->Level < nHeroMaxLevel) return Dialogs::ShowMessage(needsLevels);
  // Two lists are nested on purpose: the outer one holds the screen's arguments, and the first
  // argument is itself the list of targets, here with one hero.
  const Value targets = Value::List{hero};
  Screens::AddScreen("KxGameScreen_Hero_Grade", Value::List{targets});
}

void KxGameScreen_HeroInfo_Ability::OnButton_Help() { Screens::CheckPopUp("KxGamePopup_HeroInfo_Ability"); }

// --- The help

void KxGamePopup_HeroInfo_Ability::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, tabButton, tabPage);
  CALLS(f, OnButton_Close);
}

void KxGamePopup_HeroInfo_Ability::OnCreate() {
  RvController::OnCreate();
  // The shorter list sets the limit, so a toggle without a page, or a page without a toggle, is
  // left alone.
  for (std::size_t tab = 0; tab < std::min(tabButton.size(), tabPage.size()); ++tab) {
    // The handler hears only of later changes, so the state at the start has to be copied to the
    // page here.
    SetUI_ActiveSelf(tabPage[tab], tabButton[tab]->IsOn());
    tabButton[tab]->onChanged.Add(this, [page = tabPage[tab]](bool isOn) { SetUI_ActiveSelf(page, isOn); });
  }
}

void KxGamePopup_HeroInfo_Ability::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Value& wanted = HeroScreens::Argument(data, 0);
  // No argument is a normal way to open the help and keeps the tab of the layout; something other
  // than a number is logged and ignored.
  if (wanted.IsNone()) return;
  if (!wanted.IsNumber()) return HeroScreens::LogBadPayload(this);
  // A tab is turned to just if the player could tap it too: in range, interactable and visible.
  // Its onChanged handler then shows the page.
  if (const std::int32_t tab = wanted.Int(); tab >= 0 && tab < std::ssize(tabButton) &&
                                             tabButton[tab]->Interactable() && GetUI_ActiveInHierarchy(tabButton[tab]))
    tabButton[tab]->SetOn(true);
}
