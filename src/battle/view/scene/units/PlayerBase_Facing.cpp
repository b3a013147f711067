/*
 * Turns a unit toward its target or back to the left or right side of the board, and mirrors its
 * model to match. Facing a target is set at once; the correction afterwards either snaps to the
 * side that the unit looks to or eases there by a routine. Facing a target and easing both stop
 * m_sCorrectionRotationCoroutine first, so that an older routine does not go on pulling at the
 * rotation.
 */
#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/scene/SpriteCameraFacing.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Object.h"
#include "ui/Presentation.h"

namespace {
constexpr float headingRight = 90, headingLeft = -90;
constexpr float easesWithin = 70;  // degrees of a side; who looks up or down the board stays so

// Needs angles from 0 to 360, in which the left heading of -90 reads as 270.
bool LooksRight(const Object& unit) { return unit.Angles().y <= 180; }
}  // namespace

bool PlayerBase::CheckRoatationHold() const {
  return IsRaidBoss() || IsRaidPart() || m_bTowerHero || m_sInstantHero->m_nHeroID == arenaTowerHeroID ||
         m_sInstantHero->m_nState_rotate_hold > 0;
}

void PlayerBase::Mirror(bool toTheRight) {
  Vec3 scale = object->LocalScale();
  // Taking the absolute value first lets repeated calls for the same side leave the scale as it
  // is.
  scale.x = toTheRight ? std::abs(scale.x) : -std::abs(scale.x);
  object->SetLocalScale(scale);
}

void PlayerBase::updateAttackRotation(bool bFilp) {
  const Vec3 angles = object->Angles();
  object->SetAngles({angles.x, bFilp ? headingRight : headingLeft, angles.z});
  Mirror(bFilp);
}

void PlayerBase::updateAttackRotation(PlayerBase* sTarget) {
  if (!sTarget || CheckRoatationHold() || sTarget->m_bPlayerTeam == m_bPlayerTeam) return;
  m_sCorrectionRotationCoroutine.Stop();
  Vec3 way = sTarget->object->Position() - object->Position();
  way.y = 0;  // the dead sink
  object->SetRotation(Quat::Look(way));
  Mirror(LooksRight(*object));
}

void PlayerBase::CorrectionPlayerRotation(bool bMove) {
  if (!m_sUnitAction || CheckRoatationHold()) return;
  const bool right = LooksRight(*object);
  if (bMove) return updateAttackRotation(right);
  const float heading = right ? headingRight : headingLeft;
  // A unit at 30 degrees is 60 away from the right heading and eases; one at 10 is 80 away and
  // stays, and a routine that already runs is left alone.
  if (std::abs(DeltaAngle(object->Angles().y, heading)) > easesWithin + 0.01f) return;
  Mirror(right);
  m_sCorrectionRotationCoroutine.Stop();
  const float seconds = PlayerManager::Instance ? PlayerManager::Instance->m_nHeroRotationDelay : 0;
  m_sCorrectionRotationCoroutine = Start(UtilFunction::PlayerRotationRoutine(0, seconds, heading, this));
}

void PlayerBase::StopCorrectionPlayerRotation() {
  if (CheckRoatationHold()) return;
  // The snap below does not stop the routine itself, so without this line the routine would go on
  // turning the unit.
  m_sCorrectionRotationCoroutine.Stop();
  CorrectionPlayerRotation(true);
}

void PlayerBase::SetFilp(bool bFilp) {
  if (std::exchange(m_bFilp, bFilp) != bFilp && m_spriteCameraFacing) m_spriteCameraFacing->reverseFace = !bFilp;
}
