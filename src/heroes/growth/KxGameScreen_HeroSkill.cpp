/*
 * Spends chosen heroes to raise the skills of the selected hero. MakeHeroList rebuilds the whole
 * screen from Selection::selectHero: price, usable heroes, skill slots, then the list with its
 * limit. Clicks in the list lead to CalcChoiceCount, which derives the price and the state of the
 * button from the list's choice. The button sends the request after the warnings are confirmed,
 * and the skill-up event later starts ReDrawUI, which drops the old choice, refreshes the
 * selection and rebuilds.
 */
#include "heroes/growth/KxGameScreen_HeroSkill.h"

#include <algorithm>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroItemList.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/hero/SlotSkillCard.h"
#include "cards/rules/GameRules.h"
#include "cards/rules/Silver.h"
#include "core/UtilEventManager.h"
#include "data/general/DataMain_Grade.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/hero/MaterialHeroes.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Echo.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "heroes/growth/Growth.h"
#include "net/records/HeroShowData.h"
#include "net/requests/Hero.h"
#include "net/session/Selection.h"
#include "net/wire/NetworkManager.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGameScreen_HeroSkill);

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber;

namespace {
constexpr std::int32_t greatSkillFairy = 8020, lesserSkillFairy = 8021;

// The lesser fairy serves heroes up to a star limit, which is read from the second parameter set
// of its second skill. With a limit of 4, base stars 3 and 4 pass and 5 does not.
bool LesserFairyServes(std::int32_t baseStars) {
  const auto fairy = DataHero_HeroBase::Instance()->GetResource(lesserSkillFairy);
  if (!fairy || SkillFairyOf(fairy) != SkillFairy::Skill) return false;
  const auto skill = DataHero_SkillBase::Instance()->GetResource(fairy->excelData.skill[1]);
  return skill->excelData.sub_act_system_efx_param2[1] >= baseStars;
}
}  // namespace

void KxGameScreen_HeroSkill::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, heroItemList, ChoiceMainHero, NeedResourceHero1, NeedResourceHero2, NeedResourceHero3, listChoiceHero,
         listSlotSkill, LevelHeroButton, heroName, LevelPriceText, SkillUpText);
  CALLS(f, OnClickButtonLevelHandler);
}

void KxGameScreen_HeroSkill::OnEnable() {
  RvController::OnEnable();
  FindObjects();
  Listen(UtilEventManager::checkHeroSkillUp, &KxGameScreen_HeroSkill::HandleEventManagerCheckHeroSkillUp);
  Listen(UtilEventManager::checkHeroReached, &KxGameScreen_HeroSkill::HandleEventManagerCheckHeroReached);
  MakeHeroList();
  HeroScreens::TellMenu(*this);
}

// While CheckSceneWaitKey returns true the key press ends here and does not reach the base class.
void KxGameScreen_HeroSkill::OnKeyBack() {
  if (!CheckSceneWaitKey()) RvController::OnKeyBack();
}

void KxGameScreen_HeroSkill::FindObjects() {
  // A tap on a chosen card goes to the list's own click handler, so the choice is changed in one
  // place, whichever card was tapped.
  for (SlotHeroCard* card : listChoiceHero)
    card->slotClickHandler = [this](const Ptr<HeroShowData>& hero) {
      Echo::PictureChanges();  // the next one moves up to the same card
      heroItemList->ListSlotClickHandler(hero);
    };
  heroItemList->isUseRequestMissionLock = true;
  // The clicked hero is ignored because CalcChoiceCount works everything out again from the full
  // choice.
  heroItemList->callbackClickHandler = [this](const Ptr<HeroShowData>&) { CalcChoiceCount(); };
}

// Works without a selected hero too: the price becomes 0, the name empty, and the needed heroes
// and skill slots are hidden.
void KxGameScreen_HeroSkill::MakeHeroList() {
  const Ptr<HeroShowData> target = Selection::selectHero;
  const auto row = target ? target->heroBaseData : nullptr;
  const auto grade = row ? DataMain_Grade::Instance()->GetResource(row->excelData.stargrade) : nullptr;
  nUpgradeCost = grade ? grade->excelData.Skillup_Price : 0;
  ChoiceMainHero->SetCardData(target, false);
  SetUI_Text(heroName, row ? row->excelData.name : "");
  // A target without a base row is passed as null, since ShowUsableHeroes reads the star grade
  // through heroBaseData.
  ShowUsableHeroes(row ? target : nullptr);
  MakeHeroSkill();

  // Relies on MakeHeroSkill having just set maxUpgradeCount, because each hero used up gives one
  // level. With 5 cards and 7 levels left, 5 cards show; with 2 levels left, only 2 do.
  const auto cards = static_cast<std::int32_t>(listChoiceHero.size()), shown = std::min(maxUpgradeCount, cards);
  for (std::int32_t i = 0; i < cards; ++i) SetUI_ActiveSelf(listChoiceHero[i], i < shown);
  // When no level is left, the limit falls back to the number of cards and slot choice is switched
  // off; the button stays disabled all the same, as CalcChoiceCount also asks for maxUpgradeCount
  // of at least 1.
  heroItemList->maxChoiceCount = shown < 1 ? cards : shown;
  heroItemList->IsSlotChoice(shown >= 1);
  heroItemList->MakeHeroList();
  CalcChoiceCount();
}

void KxGameScreen_HeroSkill::ShowUsableHeroes(const Ptr<HeroShowData>& target) {
  // An id of 0 or one missing from the table hides the card's parent, so whatever else sits under
  // that parent disappears with it.
  const auto show = [](SlotHeroCard* card, std::int32_t heroID) {
    const bool isThere = heroID > 0 && DataHero_HeroBase::Instance()->GetResource(heroID);
    SetUI_ActiveSelf(card->object->Parent(), isThere);
    card->SetCardData(isThere ? HeroDisplay::FromTable(heroID) : nullptr, false);
    card->slotClickHandler = OnButtonHeroTake;
  };
  // Three kinds can serve: the same hero, the great fairy for any target, and the lesser fairy
  // within its star limit.
  show(NeedResourceHero1, target ? target->HeroID : 0);
  show(NeedResourceHero2, target ? greatSkillFairy : 0);
  show(NeedResourceHero3,
       target && LesserFairyServes(target->heroBaseData->excelData.stargrade) ? lesserSkillFairy : 0);
}

// Fills the slots and sums the levels still open. Skills at 3 of 5 and 1 of 5 give 2 + 4 = 6. A
// slot beyond the hero's skills gets id 0, and a skill that can't rise leaves its slot hidden and
// adds nothing.
void KxGameScreen_HeroSkill::MakeHeroSkill() {
  const Ptr<HeroShowData> target = Selection::selectHero;
  maxUpgradeCount = 0;
  for (std::size_t i = 0; i < listSlotSkill.size(); ++i) {
    const std::int32_t id = target && i < target->SkillID.size() ? target->SkillID[i] : 0;
    const auto skill =
        target && Growth::CanRise(*target, id) ? DataHero_SkillBase::Instance()->GetResource(id) : nullptr;
    listSlotSkill[i]->SetCardData(skill ? Make<SkillShowData>(id, false, skill) : nullptr, false);
    SetUI_ActiveSelf(listSlotSkill[i], skill != nullptr);
    if (skill) maxUpgradeCount += skill->excelData.skill_maxlv - skill->excelData.skill_lv;
  }
}

void KxGameScreen_HeroSkill::CalcChoiceCount() {
  constexpr std::int32_t levelsGained = 20365;
  const Growth::Heroes& chosen = heroItemList->listHeroChoice;
  // The mark is only ever added here, so one set elsewhere survives.
  for (const Ptr<HeroShowData>& hero : chosen) hero->isYellowDot |= UtilFunction::IsValuable(*hero);
  Growth::ShowOnCards(listChoiceHero, chosen);
  const auto nChoiceCount = static_cast<std::int32_t>(chosen.size());
  // At a price of 500 for each hero, three chosen heroes cost 1500.
  m_nChoiceMoney = nUpgradeCost * nChoiceCount;
  SetUI_TextNumber(LevelPriceText, m_nChoiceMoney);
  SetUI_Text(SkillUpText, ResManagerMessage::GetMsg(levelsGained, nChoiceCount));
  SetUI_ButtonInteractable(LevelHeroButton, maxUpgradeCount >= 1 && nChoiceCount > 0, true);
}

void KxGameScreen_HeroSkill::OnClickButtonLevelHandler() {
  if (!Silver::Check(m_nChoiceMoney) || !NetworkManager::Instance()) return;
  // The choice is copied and the HSN is captured at the click, so what is sent stays the same even
  // if the list or the selection changes while a warning is open.
  const Growth::Heroes materials = heroItemList->listHeroChoice;
  HeroScreens::ConfirmEach(
      Growth::WarningsFor(Growth::WithoutFairies(materials, SkillFairy::Skill), false),
      [hsn = Selection::GetSelectHeroHSN(), materials] { Net::SendPacket_HeroSkillLevelUp(hsn, materials); });
}

void KxGameScreen_HeroSkill::HandleEventManagerCheckHeroReached(std::int32_t, const Value::List&) {
  // A chosen hero may have become locked meanwhile. The screen is rebuilt only if one was really
  // taken out, so other changes leave it alone.
  if (std::erase_if(heroItemList->listHeroChoice, Growth::IsLockedNow) > 0) MakeHeroList();
}

void KxGameScreen_HeroSkill::HandleEventManagerCheckHeroSkillUp(std::int32_t, const Value::List&) { Start(ReDrawUI()); }

// The order matters: the old choice must be gone and the selected hero refreshed before
// MakeHeroList reads both, or used heroes and old skill levels would be counted again. If no skill
// can rise further, the screen closes.
Routine KxGameScreen_HeroSkill::ReDrawUI() {
  co_await Seconds(0.1f);
  heroItemList->ClearHeroChoice();
  Selection::RefreshSelectedHero(Selection::GetSelectHeroHSN());
  MakeHeroList();
  if (maxUpgradeCount < 1) CloseThis();
}

// Static, so it can serve as a card's click handler without capturing the screen.
void KxGameScreen_HeroSkill::OnButtonHeroTake(const Ptr<HeroShowData>& showData) {
  Screens::PopUp("KxGamePopup_HeroTake", showData);
}
