/*
 * Shows the selected hero's skills and opens a popup with the range of the chosen one. Each frame
 * compares the selected hero with the one last drawn and asks the base tab for a redraw when they
 * differ. Choosing a skill only raises flags: one for the redraw, one for the range popup, which
 * is handled after the base has had its turn. The popup sits on the scene stack and not in the
 * tab, so the tab has to close it itself when it is disabled, when a tutorial check comes or
 * before the skill-up screen opens.
 */
#include "heroes/info/KxGameScreen_HeroInfo_Skill.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <utility>

#include "cards/hero/HeroDisplay.h"
#include "core/UtilEventManager.h"
#include "core/settings/Region.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "heroes/growth/Growth.h"
#include "heroes/info/KxGameScreen_HeroInfo.h"
#include "net/records/HeroShowData.h"
#include "net/session/Selection.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvController.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"
#include "ui/stack/TutorialDirector.h"

REGISTER_COMPONENT(KxGameScreen_HeroInfo_Skill);

using UtilFunction::Region_Server, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable,
    UtilFunction::SetUI_ButtonText;

namespace {
constexpr const char* rangePopup = "KxGamePopup_Skill_RangeMap";
}

void KxGameScreen_HeroInfo_Skill::Describe(Fields& f) {
  FIELDS(f, skillMenu, skillInfo, uiButtonHeroSkillUp, EmptyLevelUp_Panel, EmptyLevelUp_logo_gl, EmptyLevelUp_logo_tw,
         uiIndicator);
  CALLS(f, OnButtonHeroSkillUp);
}

void KxGameScreen_HeroInfo_Skill::OnCreate() {
  const bool isTaiwan = Region_Server() == "tw";
  SetUI_ActiveSelf(EmptyLevelUp_logo_tw, isTaiwan);
  SetUI_ActiveSelf(EmptyLevelUp_logo_gl, !isTaiwan);
  skillInfo.Show(nullptr);
  // A tap asks for the range popup even if SelectSkill turned the slot down or the hero list is
  // open, which is how a second tap can close the popup.
  skillMenu.BindToSelection(true, [this](std::int32_t slot) {
    SelectSkill(slot);
    isToggleRangeMap = true;
  });
}

void KxGameScreen_HeroInfo_Skill::OnEnable() {
  HeroTabPage::OnEnable();
  UtilEventManager::checkTutorial.Add(this, [](const std::string&) { CloseRunePopup(); });
  // With no skill remembered, the next request opens the popup and cannot be taken for a repeat.
  skillRangeMap = nullptr;
  isToggleRangeMap = !IsListOpen();
}

void KxGameScreen_HeroInfo_Skill::OnDisable() {
  HeroTabPage::OnDisable();
  UtilEventManager::checkTutorial.RemoveOf(this);
  CloseRunePopup();
}

void KxGameScreen_HeroInfo_Skill::OnFrame() {
  // Must come before the base's OnFrame, so that a change of hero is already flagged when the base
  // runs.
  isItemUpdate |= Selection::selectHero != oldHeroShowData;
  HeroTabPage::OnFrame();
  // The request is cleared before it is served, so one tap leads to one call. Coming after the
  // base's OnFrame, it also catches a skill chosen earlier in this frame.
  if (std::exchange(isToggleRangeMap, false)) ShowRangeMap();
}

// Without a KxGameScreen_HeroInfo above this object the list counts as closed.
bool KxGameScreen_HeroInfo_Skill::IsListOpen() const {
  const KxGameScreen_HeroInfo* screenHeroInfo = object->FindUp<KxGameScreen_HeroInfo>();
  return screenHeroInfo && screenHeroInfo->GetHeroListPanel();
}

void KxGameScreen_HeroInfo_Skill::DrawItem() {
  // Stored even when it is null, or OnFrame would see a change on every frame while no hero is
  // selected.
  oldHeroShowData = Selection::selectHero;
  if (!oldHeroShowData || !oldHeroShowData->heroBaseData) return;
  // Goes first because it may pick a skill, which the next line then shows.
  ShowMenuInfo(*oldHeroShowData);
  skillInfo.Show(skillMenu.Selected());
  SetUI_ActiveSelf(EmptyLevelUp_Panel, skillInfo.uiLevelupSkillDesc1->GetText().empty());
}

void KxGameScreen_HeroInfo_Skill::ShowMenuInfo(const HeroShowData& hero) {
  constexpr std::int32_t allMastered = 20373, raiseSkills = 20049;
  skillMenu.Show(hero);
  if (skillMenu.selectSkillMenu < 0) SelectSkill(skillMenu.FirstFilled());
  // Adds up the levels still to gain. Skills at 3 of 10 and 8 of 10 give 7 + 2 = 9. A skill that
  // names itself as its next one is left out, and a sum of 0 disables the button and changes its
  // text.
  std::int32_t maxUpgradeCount = 0;
  for (std::int32_t slot = 0; slot < std::ssize(skillMenu.listSkillMenu); ++slot)
    if (const auto skill = skillMenu.SkillAt(slot); skill && skill->excelData.id != skill->excelData.nextskill)
      maxUpgradeCount += skill->excelData.skill_maxlv - skill->excelData.skill_lv;
  SetUI_ActiveSelf(uiButtonHeroSkillUp, !HeroDisplay::IsMaterial(hero));
  SetUI_ButtonText(uiButtonHeroSkillUp, ResManagerMessage::GetMsg(maxUpgradeCount < 1 ? allMastered : raiseSkills));
  SetUI_ButtonInteractable(uiButtonHeroSkillUp, maxUpgradeCount > 0);
  SetUI_ActiveSelf(uiIndicator, maxUpgradeCount > 0 && hero.GetPossibleSkillUp(false) > 0);
}

// Forgets the last range, so the new skill's popup opens instead of toggling. By itself it asks
// for the popup only while the hero list is closed.
void KxGameScreen_HeroInfo_Skill::SelectSkill(std::int32_t slot) {
  if (!skillMenu.Select(slot)) return;
  skillRangeMap = nullptr;
  isItemUpdate = true;
  isToggleRangeMap |= !IsListOpen();
}

/// Asked for the same skill again, it closes.
void KxGameScreen_HeroInfo_Skill::ShowRangeMap() {
  const auto skill = skillMenu.Selected();
  RvSceneManager* const stack = RvSceneManager::Instance();
  if (!skill || !stack) return;
  if (TutorialDirector::Instance()->IsShowTutorial()) return CloseRunePopup();
  // The skill is remembered even if it turns out to have no range to show. A repeat closes the
  // popup only if it is still on screen; if it was closed in another way, the same skill opens it
  // again.
  const bool isShown = std::exchange(skillRangeMap, skill) == skill && stack->IsSceneActive(rangePopup);
  if (isShown || skill->excelData.is_passive != 0 || skill->excelData.leaderskill != 0) return CloseRunePopup();
  stack->CheckPopUp(rangePopup, Value::List{skill}, [stack](RvController*) { stack->ShieldOff(rangePopup); });
}

void KxGameScreen_HeroInfo_Skill::CloseRunePopup() { Screens::CheckSceneClose(rangePopup); }

void KxGameScreen_HeroInfo_Skill::OnButtonHeroSkillUp() {
  constexpr std::int32_t sleeps = 20667;
  CloseRunePopup();
  const Ptr<HeroShowData> hero = Selection::selectHero;
  // One skill that can rise is enough to go on; otherwise the player gets a toast and stays here.
  if (hero && std::ranges::none_of(hero->SkillID, [&](std::int32_t id) { return Growth::CanRise(*hero, id); }))
    return Dialogs::ShowToast(sleeps);
  Screens::AddScreen("KxGameScreen_HeroSkill");
}
