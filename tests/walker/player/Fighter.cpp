/*
 * Decides how long a battle is played, tells the state of the board as text and picks points on it
 * to tap. Follow counts steps and draws the patience for each new battle; once that is used up,
 * CutShort weakens one side and turns on automatic play. IsOnlyWatching relies on the same count
 * and on the battle Follow has stored, so Follow has to come first.
 */
#include "walker/player/Fighter.h"

#include <algorithm>

#include "battle/model/GameManager.h"
#include "battle/model/Hex.h"
#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/hud/controls/InGameOptionManager.h"
#include "battle/view/scene/InGameManager.h"
#include "engine/base/RandomSource.h"
#include "engine/drawing/Camera.h"
#include "support/TileTaps.h"
#include "support/walking/Offers.h"
#include "support/walking/WalkedGame.h"

bool Fighter::Follow() {
  constexpr int fewSteps = 25, wholeBattle = 400;
  GameManager* const battle = GameManager::GetInstance();
  if (!battle || WalkedGame::Place() != DirectBattle::screen) return false;
  if (battle_ != battle) {
    battle_ = battle;
    steps_ = 0;
    // The upper bound is left out, as the index in PointOnBoard needs. One battle in ten may thus
    // last up to 399 steps before it is cut short, the others up to 24.
    patience_ = chance_.Range(0, chance_.Range(0, 10) == 0 ? wholeBattle : fewSteps);
    isToBeLost_ = chance_.Range(0, 6) == 0;
  }
  if (++steps_ > patience_ && battle->checkGameInplayStatus() && !battle->m_bGameOver) CutShort();
  return true;
}

void Fighter::CutShort() const {
  constexpr int tooLong = 60;  // some enemies can't be felled
  // With a patience of 10 the enemies are weakened from step 11 on, and from step 71 the heroes
  // instead, even in a tutorial. A battle meant to be lost weakens the heroes from the start,
  // except in a tutorial.
  const bool weakensHeroes = (isToBeLost_ && !battle_->GetIngameTutorial()) || steps_ > patience_ + tooLong;
  for (PlayerBase* unit : PlayerManager::GetAllUnit())
    if (unit->m_bPlayerTeam == weakensHeroes)
      unit->m_sInstantHero->m_nCurHP = std::min(unit->m_sInstantHero->m_nCurHP, 1);
  const Ref<InGameOptionManager> options = InGameOptionManager::GetInstance();
  // This runs again at each step past the patience, so the click is made only while automatic play
  // is off.
  if (options && !options->m_bAuto && battle_->CheckOpenAutoOption()) options->OnAutoClick();
}

bool Fighter::IsOnlyWatching() const {
  if (steps_ <= patience_ || battle_->GetGameReadyStatus() == GameReadyStatus::Arrange) return false;
  const PlayerBase* const unit = PlayerManager::Instance ? PlayerManager::Instance->GetCurrentTurnPlayer() : nullptr;
  return battle_->GetGamePlayerStatus() != GamePlayStutas::Info && (!unit || !unit->m_bPlayerTeam || unit->m_bAuto);
}

// Two equal texts mean that the selected number and each placed unit's tile, act and target mark
// are the same. Units without a tile are left out, and without a running battle the text is empty.
std::string Fighter::Board() {
  const GameManager* const battle = GameManager::GetInstance();
  if (!battle || battle->m_bGameOver || !PlayerManager::Instance || !MapManager::Instance) return {};
  std::string told = std::to_string(MapManager::Instance->m_nSelectedRespawnNumber);
  for (const PlayerBase* unit : PlayerManager::GetAllUnit())
    if (unit->m_sCurHex)
      told += Format(" {0}{1}{2}", unit->m_sCurHex->m_sMapPos.ToString(), static_cast<int>(unit->m_sAct),
                     unit->m_nTargetPoint > 0 ? "!" : "");
  return told;
}

// Empty unless the player has to act: while arranging, or when a hero not on automatic is
// choosing.
std::string Fighter::WaitingBoard() {
  if (GameManager::IsArranging()) return Board();
  const PlayerBase* const unit = PlayerManager::Instance ? PlayerManager::Instance->GetCurrentTurnPlayer() : nullptr;
  return unit && unit->m_bPlayerTeam && !unit->GetAutoState() && unit->IsChoosing() ? Board() : std::string();
}

std::optional<Vec2> Fighter::PointOnBoard() {
  if (!MapManager::Instance || !PlayerManager::Instance || !InGameManager::Instance()) return {};
  std::vector<Vec2> all, targets, ways;
  for (Hex* tile : MapManager::Instance->Tiles()) {
    const Vec2 middle = InGameManager::Instance()->gameCameraMain->WorldToScreen(tile->object->Position()).XY();
    if (!Offers::IsOnScreen(middle)) continue;
    // The middle of the tile stands in where no better point is found for it.
    const Vec2 point = TileTaps::PointOf(*tile).value_or(middle);
    const PlayerBase* const unit = PlayerManager::Instance->FindPlayerByHexPos(tile, true);
    all.push_back(point);
    if (unit && !unit->m_bPlayerTeam && tile->m_bAttackable) targets.push_back(point);
    if (tile->m_bMovable) ways.push_back(point);
  }
  // Three times in four he prefers a tile with an enemy he can attack, then one he can move to.
  // Otherwise, or if there is neither, it is any tile on the screen.
  const bool isSensible = chance_.Range(0, 4) > 0;
  const std::vector<Vec2>& points = isSensible && !targets.empty() ? targets : isSensible && !ways.empty() ? ways : all;
  if (points.empty()) return {};
  return points[static_cast<std::size_t>(chance_.Range(0, int(points.size())))];
}
