/*
 * Runs the skill caption and the skip buttons that lie over cut-scenes. The caption is filled
 * straight from the skill's row. The skip of a change of form works in two steps:
 * ShowChangeUnitSkipActive stores the arguments for ending the change, and OnButtonChangeUnitSkip
 * later hands them to PlayerManager.
 */
#include "battle/view/hud/rounds/UICutSceneSkillInfoManager.h"

#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/resources/ResManager.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UICutSceneSkillInfoManager);

void UICutSceneSkillInfoManager::Describe(Fields& f) {
  FIELDS(f, sSkillPanel, SkillImage, SkillName, SkillDesc, FinishBlackBGImage, sSkipBtn, sChangeSkipBtn);
  CALLS(f, OnButtonIntroSkip, OnButtonChangeUnitSkip);
}

void UICutSceneSkillInfoManager::OnCreate() { instance = this; }

void UICutSceneSkillInfoManager::SetObjectActive(bool bActive, std::int32_t nSkillID) {
  sSkillPanel->SetActive(false);  // also so that its motion begins anew
  const auto skill = bActive ? DataHero_SkillBase::Instance()->GetResource(nSkillID) : nullptr;
  // The panel is already hidden here, so it stays away for a call with bActive false, an unknown
  // skill or a skill without cut-scene text.
  if (!skill || skill->excelData.skill_cutscene_text.empty()) return;
  UtilFunction::SetUI_ImageEnabled(SkillImage, ResManager::GetResSprite(skill->excelData.icon));
  SkillName->SetText(skill->excelData.skillname);
  SkillDesc->SetText(skill->excelData.skill_cutscene_text);
  // Comes last, so the panel appears with its new picture and words already in place.
  sSkillPanel->SetActive(true);
}

void UICutSceneSkillInfoManager::ShowSkipActive(bool bActive) { sSkipBtn->SetActive(bActive); }

// Without a PlayerManager there is nothing to end, and the button stays as it is.
void UICutSceneSkillInfoManager::OnButtonIntroSkip() {
  PlayerManager* units = PlayerManager::GetInstance();
  if (!units) return;
  units->EndBossRaidIntroCutscene();
  ShowSkipActive(false);
}

void UICutSceneSkillInfoManager::ShowChangeUnitSkipActive(bool bActive, bool bRollbackChange, PlayerBase* sChangePlayer,
                                                          Ptr<const DataHero_PhaseRow> sPhase,
                                                          PlayerBase* sCurrentTurnPlayer,
                                                          const std::string& sCutsceneSound, bool bHighlightDealy,
                                                          float nAddDelay, bool bStartGame) {
  // Only the button depends on bActive. The arguments below are replaced in either case, so a
  // later press uses those of the latest call.
  sChangeSkipBtn->SetActive(bActive);
  m_bRollbackChange = bRollbackChange;
  m_sChangePlayer = sChangePlayer;
  // The parameter is a copy of its own, so it can be moved into the field.
  m_sPhase = std::move(sPhase);
  m_sCurrentTurnPlayer = sCurrentTurnPlayer;
  m_sCutsceneSound = sCutsceneSound;
  m_bHighlightDealy = bHighlightDealy;
  m_nAddDelay = nAddDelay;
  m_bStartGame = bStartGame;
}

void UICutSceneSkillInfoManager::DisibleChangeUnitSkipActive() { sChangeSkipBtn->SetActive(false); }

void UICutSceneSkillInfoManager::OnButtonChangeUnitSkip() {
  PlayerManager* units = PlayerManager::GetInstance();
  if (!units) return;
  // Passes on exactly what was stored, so ShowChangeUnitSkipActive has to have run for this change
  // first; until then the fields hold their empty defaults.
  units->EndChangeUnitCutscene(m_bRollbackChange, m_sChangePlayer, m_sPhase, m_sCurrentTurnPlayer, m_sCutsceneSound,
                               m_bHighlightDealy, m_nAddDelay, m_bStartGame);
  ShowSkipActive(false);
}
