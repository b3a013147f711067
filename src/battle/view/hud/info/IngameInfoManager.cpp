/*
 * Keeps the unit that is being looked at and leads back from the look to the battle. setUnitInfo
 * stores the unit in m_sPlayerBase, where SkillInfoManager reads it when a skill is tapped, and
 * lets IngameHeroInfo draw it. Because that drawing changes skills and board marks, OnInfoBtnClick
 * puts them back for the acting unit before the battle's controls return.
 */
#include "battle/view/hud/info/IngameInfoManager.h"

#include "battle/model/GameManager.h"
#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/hud/controls/ArrangementManager.h"
#include "battle/view/hud/controls/HudPopups.h"
#include "battle/view/hud/controls/InGameOptionManager.h"
#include "battle/view/hud/controls/SkillManager.h"
#include "battle/view/hud/info/IngameHeroInfo.h"
#include "battle/view/hud/turns/HeroScoreManager.h"
#include "battle/view/hud/units/UIUnitOverlayManager.h"
#include "battle/view/scene/InGameCameraControl.h"
#include "battle/view/scene/InGameManager.h"
#include "battle/view/scene/effects/OverlayManager.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(IngameInfoManager);

void IngameInfoManager::Describe(Fields& f) {
  FIELDS(f, sIngameHeroInfo);
  CALLS(f, OnInfoBtnClick, OnStatBtnClick, OnBuffBtnClick, OnButtonChat);
}

void IngameInfoManager::OnCreate() { instance = this; }

// Null is stored too, which makes skill taps do nothing, but the panel keeps its last contents.
void IngameInfoManager::setUnitInfo(PlayerBase* unit) {
  m_sPlayerBase = unit;
  if (unit) sIngameHeroInfo->SetUnitInfo(unit);
}

// Takes back what the look did to the acting unit. The skill remembered in m_nPrevSelectSkillID is
// selected again first, so that the skill bar, told last, finds the right one.
static void GiveTurnBack(PlayerBase& unit) {
  unit.setSkillSlot(unit.getSkillSlot(unit.m_nPrevSelectSkillID));
  OverlayManager::ShowSelectUnitIndicator(&unit);
  MapManager::GetInstance()->DrawMoveHexbyMoveRange(&unit, unit.m_sInstantHero->GetMoveRange(&unit), true);
  SkillManager::GetInstance()->OnUnitSelected(&unit);
}

void IngameInfoManager::OnInfoBtnClick() {
  GameManager* game = GameManager::GetInstance();
  const PlayerManager* units = PlayerManager::GetInstance();
  if (!game || !units) return;
  if (game->GetGameReadyStatus() == GameReadyStatus::Arrange) ArrangementManager::GetInstance()->RestartArrangeMode();
  UIUnitOverlayManager::GetInstance()->DisableUnitMessage();
  game->SetGamePlayStatus(GamePlayStutas::Play);

  PlayerBase* acting = units->GetCurrentTurnPlayer();
  if (acting) GiveTurnBack(*acting);
  // The boss gets only its skill id back, as it is not the unit whose ranges are drawn here.
  if (PlayerBase* boss = units->GetBossRaid()) boss->m_nSelectSkillID = boss->m_nPrevSelectSkillID;

  InGameOptionManager::GetInstance()->object->SetActive(true);
  SkillManager::GetInstance()->EnableSkillUI(true);
  UIUnitOverlayManager::GetInstance()->ChangeGamePlayStatus(GamePlayStutas::Play);
  object->SetActive(false);

  // With a unit on turn, its target hexes are drawn again. Without one, the marks left by the look
  // belong to nobody and are cleared.
  if (acting) {
    MapManager::GetInstance()->drawAttackTargetHex(acting, acting->m_sReadyAttackData.sTargetPlayer);
  } else {
    OverlayManager::ClearSelectUnitIndicator();
    OverlayManager::ClearMoveableIndicator();
    OverlayManager::ClearAttackIndicator();
  }
  if (InGameCameraControl* camera = InGameCameraControl::GetInstance())
    camera->InGameUnitInfoStatus(false, InGameManager::Instance()->StageMapId());
  HeroScoreManager::GetInstance()->SetActiveHeroScoreUI(true);
}

void IngameInfoManager::OnStatBtnClick() {
  // The flag flips inside the call, so the new state is both stored and shown. It starts false,
  // hence the first press opens the part, and the choice carries over to the next unit.
  UtilFunction::SetActiveObject(sIngameHeroInfo->m_sDetailStatInfo, m_bDetailStat = !m_bDetailStat);
}

void IngameInfoManager::OnBuffBtnClick() {
  UtilFunction::SetActiveObject(sIngameHeroInfo->m_sTeamBuffInfo, m_bTeamBuff = !m_bTeamBuff);
}

void IngameInfoManager::OnButtonChat() { Hud::ToggleChat(); }
