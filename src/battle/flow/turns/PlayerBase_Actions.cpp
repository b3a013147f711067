/*
 * Drives a unit through its turn by its action state. SetPlayerAction and updateActionState change
 * m_sAct, and OnFrame acts on it: it removes the dead, lets the AI choose, passes the turn or
 * walks one step. A walk uses up m_lMoveHexs from the front, so the path must be filled before the
 * state becomes MOVEING. On the last tile a unit led by the player goes back to a highlight state,
 * while one that plays by itself aims or ends its turn in the next frame.
 */
#include <algorithm>

#include "battle/model/GameManager.h"
#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/hud/controls/InGameOptionManager.h"
#include "battle/view/scene/InGameCameraControl.h"
#include "battle/view/scene/SpriteCameraFacing.h"
#include "battle/view/scene/effects/OverlayManager.h"
#include "battle/view/scene/effects/SkillEffectManager.h"
#include "engine/base/Clock.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Echo.h"

namespace {
// Largest ground distance at which a tile counts as reached. Arrive sets the unit exactly on the
// last tile, so the remaining gap does not add up over several walks.
constexpr float arrivalOfRaidBoss = 0.01f, arrivalOfOthers = 0.2f;
constexpr float hoverHeight = 1, landingDistance = 1, turnsPerStep = 3;

Vec3 OnGround(Vec3 point) { return {point.x, 0, point.z}; }

void RaiseDust(PlayerBase* unit, bool raise) {
  if (const auto effects = SkillEffectManager::GetInstance(); effects && unit->isEnable)
    unit->Start(effects->showDustEffect(raise, unit));
}
}  // namespace

void PlayerBase::OnFrame() {
  const GameManager* battle = GameManager::GetInstance();
  PlayerManager* units = PlayerManager::GetInstance();
  if (!battle || !units || object->Dying()) return;
  // Stands before the game-over check because the dead are still removed once the battle has
  // ended, while all other actions stop there.
  if (m_sAct == ACT::DEAD && (battle->m_bGameOver || battle->checkGameInplayStatus())) return units->RemovePlayer(this);
  if (battle->m_bGameOver || !battle->checkGameInplayStatus()) return;

  if (IsChoosing() && (!m_bPlayerTeam || GetAutoState()) && units->m_sCurrentPlayer == this)
    AIProc();
  else if (m_sAct == ACT::PASS)
    units->TurnOver(false);
  else if (m_sAct == ACT::MOVEING)
    Walk();

  if (m_sUnitAction && m_sUnitAction->InTransition() && m_sUnitAction->TransitionName() == "Dummy.Damage -> Dummy.Idle")
    CorrectionPlayerRotation(false);
}

// DEAD is final: no later call can bring the unit back into play. The clean-up for PASS and
// MOVEING looks at the old state and so has to run before m_sAct is overwritten.
void PlayerBase::SetPlayerAction(ACT eType) {
  if (m_sAct == ACT::DEAD) return;
  if (m_sAct == ACT::PASS) SetCurrentTurnOutLineEffect(false);
  if (m_sAct == ACT::MOVEING && eType != ACT::MOVEING) RaiseDust(this, false);
  m_sAct = eType;
  if (eType == ACT::MOVEING) return BeginWalk();
  m_bFlyMoveControl = false;
  if (eType != ACT::ATTACK) return;
  m_bUsedSkill = true;
  if (const auto options = InGameOptionManager::GetInstance()) options->UpdatePassTurnAndInfoBtn(false);
}

// Sets the state together with its target. Without a readied attack the drawn targets are cleared
// and the range is drawn anew; with one they stay for the caller to draw. Code that must keep the
// stored target calls SetPlayerAction instead, as Arrive does.
void PlayerBase::updateActionState(ACT act, bool bReadyAttack, PlayerBase* sTargetPlayer) {
  SetPlayerAction(act);
  m_sReadyAttackData = {bReadyAttack, sTargetPlayer};
  if (bReadyAttack) return;
  MapManager::Instance->m_lAttackTargetHexs.clear();
  OverlayManager::ClearAttackTargetIndicator();
  const GameManager* battle = GameManager::GetInstance();
  if (!battle || !battle->m_bDrawAttackRangeTile) RedrawAttackRange();
}

void PlayerBase::RedrawAttackRange() {
  MapManager::Instance->RedrawAttackHexbyAttackRange(this, m_sBeforeMoveHex, m_nAttackRange,
                                                     m_sInstantHero->GetMoveRange(this));
}

void PlayerBase::BeginWalk() {
  // The length is kept apart because Walk empties the list, and PlayEndMove still needs it to tell
  // a flight from a step.
  m_nCurrentMovePathCount = static_cast<std::int32_t>(m_lMoveHexs.size());
  InGameCameraControl* camera = InGameCameraControl::GetInstance();
  // Cleared first, so that Arrive learns whether the camera went along on this walk and not on an
  // earlier one.
  if (camera) camera->bUnitMoveCameraAnimation = false;
  OverlayManager::ClearSelectUnitIndicator();
  RaiseDust(this, true);
  if (m_lMoveHexs.empty()) return;
  const Vec3 goal = m_lMoveHexs.back()->object->Position();
  const float across = goal.x - object->Position().x;
  // A walk straight up or down the board has no sideways part and keeps the present facing. Raid
  // bosses and their parts are not mirrored.
  if (!IsRaidBoss() && !IsRaidPart() && !Near(across, 0)) Mirror(across > 0);
  if (camera && camera->CheckOutScreen(goal)) {
    camera->SetTargetCamera(goal, static_cast<float>(m_nCurrentMovePathCount), true);
    camera->bUnitMoveCameraAnimation = true;
  }
}

void PlayerBase::Walk() {
  if (m_lMoveHexs.empty()) return AimAfterWalk();
  Hex* tile = m_lMoveHexs.front();
  // The tile is shifted by the same m_nCorrectionPlayerPosZ that SetPos subtracts. Without it the
  // unit would head for a point beside its resting place and jump at the end.
  const Vec3 goal = OnGround(tile->object->Position()) - Vec3(0, 0, m_nCorrectionPlayerPosZ);
  const float distance = (goal - OnGround(object->Position())).Length();
  if (distance > (IsRaidBoss() ? arrivalOfRaidBoss : arrivalOfOthers)) return StepTowards(goal, distance);
  // One tile is dropped per frame at most; the step towards the next one follows in the next
  // frame.
  m_lMoveHexs.erase(m_lMoveHexs.begin());
  if (m_lMoveHexs.empty()) Arrive(tile);
}

// Moves by speed times frame time, cut to the remaining distance so that the unit cannot
// overshoot. With m_nMoveSpeed 2, a table value of 1.5 and a frame of 0.02 seconds, reach is 0.06,
// and the turn covers 0.06 * 3 = 0.18 of the remaining angle. Walk calls this only above the
// arrival distance, so the direction is never zero.
void PlayerBase::StepTowards(Vec3 goal, float distance) {
  const Vec3 way = goal - OnGround(object->Position());
  // A hero whose row tells no speed would never arrive.
  const float reach =
      m_nMoveSpeed * (m_nMove_speed_Table_Value > 0 ? m_nMove_speed_Table_Value : 1) * Clock::DeltaTime();
  if (!IsRaidBoss() && !IsRaidPart())
    object->SetRotation(Quat::Slerp(object->Rotation(), Quat::Look(way), Clamp01(reach * turnsPerStep)));
  const float step = std::min(reach, distance);
  // Only the model rises, not the unit's own object. Before the last tile it nears hoverHeight: at
  // height 0.4 with a step of 0.06 it gains 0.6 * 0.06 = 0.036. On the last tile it holds its
  // height until it is closer than landingDistance, then sinks towards 0.
  if (m_sInstantHero->GetFly() >= 1 && m_sUnitAction) {
    const bool isLastTile = m_lMoveHexs.size() == 1;
    if (isLastTile && distance < landingDistance) m_bFlyMoveControl = true;
    Object& model = *m_sUnitAction->object;
    const float climb = (isLastTile ? 0 : hoverHeight) - model.LocalPosition().y;
    if (!isLastTile || m_bFlyMoveControl) model.SetPosition(model.Position() + Vec3(0, climb * Clamp01(step), 0));
  }
  object->SetPosition(object->Position() + way.Normalized() * step);
}

// A unit that plays by itself stays MOVEING, and aims in the next frame.
void PlayerBase::Arrive(Hex* tile) {
  m_sCurHex = tile;
  m_bFlyMoveControl = false;
  if (IsAfterRandomMove(SelectedDistanceType())) {
    SetPlayerAction(ACT::ATTACKHILIGHT);
  } else {
    RedrawAttackRange();
    if (m_bPlayerTeam && !GetAutoState()) {
      const bool hasTarget = m_sReadyAttackData.bReadyAttack && m_sReadyAttackData.sTargetPlayer;
      // SetPlayerAction leaves m_sReadyAttackData alone, which AimAtReadyTarget reads below;
      // updateActionState would replace it.
      SetPlayerAction(hasTarget ? ACT::ATTACKHILIGHT : ACT::MOVEHILIGHT);
      // Who has tapped the tile twice wants to walk there, not to pass the turn on it. Who has tapped a foe twice still
      // means him, though the camera went along and something else lies there now.
      const InGameCameraControl* const camera = InGameCameraControl::GetInstance();
      if (!hasTarget || (camera && camera->bUnitMoveCameraAnimation)) Echo::PictureChanges();
      AimAtReadyTarget();
    }
  }
  EndWalk();
  CorrectionPlayerRotation(true);
  SetPos(tile->object->Position(), false, true);
}

// Reached when a MOVEING unit has no tiles left. The drawing calls also return how many targets
// are in reach; with 0 the turn ends, except for the types that attack after a random move, which
// go on to ATTACKHILIGHT whatever the count.
void PlayerBase::AimAfterWalk() {
  MapManager& board = *MapManager::Instance;
  const SkillDistance_Type type = SelectedDistanceType();
  const std::int32_t inReach = type == SkillDistance_Type::Below_Range_Target
                                   ? board.DrawAttackHexbyAttackRange(m_sCurHex, m_nAttackRange)
                                   : board.DrawEqualDistanceAttackHexbyAttackRange(m_sCurHex, m_nAttackRange);
  if (IsAfterRandomMove(type)) {
    SetPlayerAction(ACT::ATTACKHILIGHT);
  } else if (inReach == 0) {
    PlayerManager::Instance->TurnOver(false);
  } else {
    SetPlayerAction(ACT::ATTACKHILIGHT);
    AimAtReadyTarget();
  }
  EndWalk();
}

void PlayerBase::EndWalk() {
  UnitAnimation(UnitAniType::END_MOVE);
  if (IsRaidBoss()) PlayerManager::Instance->UpdateBossRaidDummyHex(this);
}

void PlayerBase::AimAtReadyTarget() {
  PlayerBase* target = m_sReadyAttackData.sTargetPlayer;
  if (!m_sReadyAttackData.bReadyAttack || !target) return;
  MapManager::Instance->drawAttackTargetHex(this, target);
  updateAttackRotation(target);
}

// With bFly the present heights of model and unit are kept; without it the model drops to 0 and
// the unit takes the height of pos. A call with bDrawSelectUnitIndicator false changes nothing.
void PlayerBase::SetPos(Vec3 pos, bool bFly, bool bDrawSelectUnitIndicator) {
  if (!bDrawSelectUnitIndicator) return;
  if (m_sUnitAction && m_sUnitAction->object != object) {
    Object& model = *m_sUnitAction->object;
    model.SetLocalPosition({0, bFly ? model.LocalPosition().y : 0, 0});
  }
  object->SetPosition({pos.x, bFly ? object->Position().y : pos.y, pos.z - m_nCorrectionPlayerPosZ});
  RecordFixedPositions();
  if (m_spriteCameraFacing) m_spriteCameraFacing->reverseFace = !m_bFilp;
  if (PlayerManager::Instance && PlayerManager::Instance->m_sCurrentPlayer == this)
    OverlayManager::ShowSelectUnitIndicator(this);
}
