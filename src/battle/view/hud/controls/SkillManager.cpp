/*
 * Shows the acting unit's skills as a row of cards and turns a press into the unit's chosen skill.
 * OnCreate builds the cards once, OnUnitSelected fills them for a unit, and OnAbilityButton checks
 * a press, moves the selection and has the map redraw the attack range. Two numberings run side by
 * side: the card's position in buttonList, kept in currentButtonID, and the unit's slot in
 * m_lSkillData, so one must not stand in for the other. Show, Hide and OnGameInAction go through
 * instance and do nothing while it is null.
 */
#include "battle/view/hud/controls/SkillManager.h"

#include <algorithm>

#include "battle/model/BattleTips.h"
#include "battle/model/GameManager.h"
#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/hud/turns/HeroTurnManager.h"
#include "battle/view/hud/units/HudPlacement.h"
#include "battle/view/hud/units/SkillCards.h"
#include "cards/hero/SlotSkillCard.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/resources/ResManager.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/Heroes.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SkillManager);

void SkillManager::Describe(Fields& f) {
  FIELDS(f, prefabSkillCard, parentSkillList, MonsterTurnInfoUI, UI_HeroSkeloPanel, HeroInfoPanel, HeroInfoBGPanel);
  FIELDS(f, heroName, heroElenemt, heroClass);
  OPTIONAL_FIELDS(f, heroSkeloBase, m_sHeroImg, tooltipObj);
}

void SkillManager::OnCreate() {
  instance = this;
  canvasGroup = object->GetOrAdd<CanvasGroup>();
  buttonList = Hud::MakeSkillCards(parentSkillList, prefabSkillCard);
  // The cards are reused for every unit, so their handler is hooked up here and not at each
  // selection.
  for (SlotSkillCard* button : buttonList)
    button->slotClickHandler = [this](const Ptr<SkillShowData>& skill) { OnAbilityButton(skill); };
  for (Object* part : {UI_HeroSkeloPanel, HeroInfoPanel, HeroInfoBGPanel}) part->SetActive(false);
}

// --- Filling

void SkillManager::OnUnitSelected(PlayerBase* unit) {
  // Cleared before EnableSkillBtn, which reads it; otherwise a hero panel forced open earlier
  // would stay open for this unit.
  m_TutorialHeroSkeloPanleEnable = false;
  EnableSkillBtn(unit, true);
  if (!unit) {
    Hud::HideSkillCards(buttonList, 0);
    return UtilFunction::SetActiveObject(tooltipObj, false);
  }
  std::size_t used = 0;
  // Fills cards from the left and skips leader and locked skills. With slots leader, A, locked, B,
  // card 0 gets slot 1 and card 1 gets slot 3. Skills beyond the number of cards are not shown.
  for (std::size_t slot = 0; slot < unit->m_lSkillData.size() && used < buttonList.size(); ++slot) {
    const UnitSkillData& skill = unit->m_lSkillData[slot];
    if (skill.nLeaderSkill > 0 || skill.m_bLock) continue;
    SlotSkillCard& button = *buttonList[used];
    button.SetCardData(skill.showData, false);
    button.isSelect(skill.nSkillID == unit->m_nSelectSkillID);
    if (button.isSelect()) currentButtonID = static_cast<std::int32_t>(used);
    Hud::DrawSkillState(button, *unit, slot, Hud::Rhythm::Shown);
    ++used;
  }
  Hud::HideSkillCards(buttonList, used);
  FindHeroSkelo(unit);
}

// Leaves the old name and picture in place for an enemy or a hero without data. heroSkeloBase is
// optional, and without it nothing here is filled.
void SkillManager::FindHeroSkelo(const PlayerBase* selectUnit) {
  if (!heroSkeloBase || !selectUnit || !selectUnit->m_bPlayerTeam) return;
  const auto hero = DataHero_HeroBase::Instance()->GetResource(selectUnit->m_sInstantHero->m_nHeroID);
  if (!hero) return;
  heroName->SetText(hero->excelData.name);
  Hud::ShowClassAndElement(*hero, heroClass, heroElenemt);
  UtilFunction::SetUI_ImageEnabled(m_sHeroImg, ResManager::GetResSprite(selectUnit->m_sHeroData->GetHeroIcon()));
}

static bool IsTurnStripFolded() { return HeroTurnManager::instance && !HeroTurnManager::instance->bShowHeroTurnUI(); }

// With a unit and true, its side decides: ours gets the cards and info panels, an enemy gets
// MonsterTurnInfoUI alone. Otherwise all parts follow bEnable, so null with true shows the parts
// of both sides. On our unit's turn the hero panel also needs a folded turn strip or the tutorial
// flag.
void SkillManager::EnableSkillBtn(const PlayerBase* unit, bool bEnable) {
  const bool isTurn = unit && bEnable, showsOurs = isTurn ? unit->m_bPlayerTeam : bEnable;
  parentSkillList->SetActive(showsOurs);
  HeroInfoPanel->SetActive(showsOurs);
  HeroInfoBGPanel->SetActive(showsOurs);
  MonsterTurnInfoUI->SetActive(isTurn ? !showsOurs : bEnable);
  UI_HeroSkeloPanel->SetActive(showsOurs && (!isTurn || IsTurnStripFolded() || m_TutorialHeroSkeloPanleEnable));
}

void SkillManager::EnableSkillBtnOnlyHeroImage(bool bEnable) {
  m_TutorialHeroSkeloPanleEnable = bEnable;
  // Passing false still leaves the panel up while the turn strip is folded.
  UI_HeroSkeloPanel->SetActive(bEnable || IsTurnStripFolded());
}

void SkillManager::EnableSkillUI(bool bEnable) { object->SetActive(bEnable); }

// --- The player's choice

static bool MayChooseSkill(const PlayerBase& unit) {
  return unit.m_bPlayerTeam && unit.IsChoosing() && !unit.GetAutoState();
}

void SkillManager::OnAbilityButton(const Ptr<SkillShowData>& skillShowData) {
  const GameManager* game = GameManager::GetInstance();
  const PlayerManager* units = PlayerManager::GetInstance();
  PlayerBase* unit = units ? units->GetCurrentTurnPlayer() : nullptr;
  // An empty skill list must be refused here: an unknown skill yields slot 0, which is indexed
  // below.
  if (!game || !game->m_bGameStart || !unit || unit->m_lSkillData.empty() || !MayChooseSkill(*unit)) return;

  const std::int32_t pressed = GetButtonID(skillShowData), slot = GetButtonID(unit, skillShowData->skillIndex);
  const UnitSkillData& skill = unit->m_lSkillData[static_cast<std::size_t>(slot)];
  // A second press on the chosen card changes nothing. The cooldown, passive and sealed checks go
  // by the unit's slot, the card's readiness by its button number.
  if (pressed == currentButtonID || !Hud::IsSkillCardReady(*ButtonAt(pressed)) || skill.nRemainTurn > 0 ||
      Hud::IsPassiveSkill(skill.nSkillID) || Hud::IsSkillSealed(*unit, static_cast<std::size_t>(slot)))
    return;
  // Without data for the skill the cards get -1 as selection, while currentButtonID and the unit's
  // slot stay as they were.
  if (!DataHero_SkillBase::Instance()->GetResource(skill.nSkillID)) return Hud::SelectSkillCard(buttonList, -1);

  Hud::SelectSkillCard(buttonList, currentButtonID = pressed);
  unit->updateActionState(ACT::MOVEHILIGHT, false, nullptr);
  // The slot is set before the redraw, so the ranges passed there are read from the unit after the
  // change.
  unit->setSkillSlot(slot);
  MapManager::GetInstance()->RedrawAttackHexbyAttackRange(unit, unit->m_sBeforeMoveHex, unit->m_nAttackRange,
                                                          unit->m_sInstantHero->GetMoveRange(unit));
  BattleTips::Check(unit, BattleTips::Moment::SkillChosen);
}

void SkillManager::OnTargetMode(std::int32_t index) {
  UtilFunction::SetActiveObject(tooltipObj, false);
  Hud::SelectSkillCard(buttonList, index);
}

void SkillManager::ClearTouchModeButton() { Hud::SelectSkillCard(buttonList, currentButtonID = -1); }

// --- Questions

SlotSkillCard* SkillManager::ButtonAt(std::int32_t index) const {
  return index >= 0 && index < std::ssize(buttonList) ? buttonList[static_cast<std::size_t>(index)].Get() : nullptr;
}

bool SkillManager::GetParentSkillListEnable() const { return !parentSkillList || parentSkillList->Active(); }

std::int32_t SkillManager::GetDrawCount() const {
  return static_cast<std::int32_t>(
      std::ranges::count_if(buttonList, [](const SlotSkillCard* button) { return button->object->Active(); }));
}

bool SkillManager::GetEnableSlot(std::int32_t nSlot) const {
  constexpr float nearlyReady = 0.1f;
  // A SliderCooltime of up to 0.1 counts as ready; an index outside the row gives false.
  return ButtonAt(nSlot) && ButtonAt(nSlot)->SliderCooltime() <= nearlyReady;
}

bool SkillManager::GetSelectSlot(std::int32_t nSlot) const { return ButtonAt(nSlot) && ButtonAt(nSlot)->isSelect(); }

std::int32_t SkillManager::GetButtonID(PlayerBase* sCurrentPlayer, std::int32_t nSkillIndex) const {
  return sCurrentPlayer ? sCurrentPlayer->getSkillSlot(nSkillIndex) : 0;
}

std::int32_t SkillManager::GetButtonID(const Ptr<SkillShowData>& skillShowData) const {
  return Hud::FindSkillCard(buttonList, skillShowData);
}

// --- Touches

void SkillManager::OnGameInAction(bool flag) {
  if (!instance || !flag) return;
  // This only locks the cards: a call with false has already returned and does not unlock them.
  for (const SlotSkillCard* button : instance->buttonList) button->skillCard.cardButton->SetInteractable(false);
}

void SkillManager::TakeTouches(bool takes) {
  canvasGroup->SetInteractable(takes);
  canvasGroup->SetBlocksTouches(takes);
}

void SkillManager::Show() {
  if (instance) instance->TakeTouches(true);
}

void SkillManager::Hide() {
  if (instance) instance->Start(instance->HideLater());
}

// Touches stay on for 0.3 seconds, then the whole group stops taking and blocking them.
Routine SkillManager::HideLater() {
  constexpr float moment = 0.3f;
  co_await Seconds(moment);
  TakeTouches(false);
}

void SkillManager::SetActiveEffect(Object* sObject, bool bActive) { UtilFunction::SetActiveObject(sObject, bActive); }
