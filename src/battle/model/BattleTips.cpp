/*
 * Passes the battle's moments to the current tip manager and does nothing without one. Check also
 * needs a unit and a running battle, because it sends the hero, stage and round along.
 */
#include "battle/model/BattleTips.h"

#include "battle/model/GameManager.h"
#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"

void BattleTips::Check(PlayerBase* unit, Moment moment) {
  const GameManager* battle = GameManager::GetInstance();
  if (!current_ || !battle || !unit) return;
  current_->CheckTutorialStatus(unit, static_cast<std::int32_t>(moment), battle->StageIndex(),
                                unit->m_sInstantHero->m_nHeroID, battle->m_nCurrentRoundStage);
}

void BattleTips::HidePanel() {
  if (current_) current_->EnableTutorialToolTipPanel(false);
}

bool BattleTips::HoldsTouch() { return current_ && current_->GetTouchBtnEnable(); }
