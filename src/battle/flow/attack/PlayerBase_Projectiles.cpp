/*
 * Sends a unit's projectile on its way and turns its landing into a hit. ShootArrow serves the
 * attack and RevengeShootArrow the counter-attack, and both return false when nothing flew, so
 * that the caller can land the blow itself. A projectile launched with bCallHit starts the routine
 * that settles the blow; one launched with just a target shows an effect and a flinch there.
 */
#include "battle/flow/attack/ArrowObject.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/scene/effects/SkillEffectManager.h"
#include "data/general/DataVFX_VFX.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/resources/ResManager.h"
#include "engine/objects/Object.h"

namespace {
/// The turn waits for this call, so it is made even when the unit that shot is gone.
std::function<void()> HitOf(PlayerBase* launcher, void (PlayerBase::*callback)()) {
  // The Ref is tested on landing, not at launch. With the launcher gone, the plain arrow action
  // runs whichever callback was asked for, and works from the attacker and defender that
  // PlayerManager holds.
  return [unit = Ref(launcher), callback] {
    if (unit)
      (unit.Get()->*callback)();
    else if (PlayerManager* units = PlayerManager::GetInstance())
      units->Start(units->RunArrowHitAction());
  };
}
}  // namespace

bool PlayerBase::ShootArrow(Object* sp, Vec3 targetPos, float hitTH, float nSpeed, bool bCallHit, PlayerBase* sTarget) {
  const auto effect = SelectedEffect();
  const auto effects = SkillEffectManager::GetInstance();
  if (!effect || !effects) return false;
  m_sArrowObject = effects->GetBullet(effect->excelData.VFX_bullet, sp->Position(), sp->Rotation());
  if (!m_sArrowObject) return false;
  ArrowObject& arrow = *m_sArrowObject->GetOrAdd<ArrowObject>();
  // bCallHit wins over sTarget: the projectile that carries the hit never takes the double-hit
  // path. With neither, the callback is null and the flight is for show.
  if (!bCallHit && sTarget)
    arrow.DoubleShoot(targetPos, hitTH, nSpeed, DoubleHitArrowCallback, sTarget);
  else
    arrow.Shoot(targetPos, hitTH, nSpeed, bCallHit ? HitOf(this, &PlayerBase::HitArrowCallback) : nullptr);
  return true;
}

bool PlayerBase::RevengeShootArrow(Object* sp, Vec3 targetPos, float hitTH, float nSpeed, bool bCallHit,
                                   PlayerBase* sDefender, PlayerBase* sTarget) {
  if (m_lSkillData.empty()) return false;
  // A counter-attack takes its bullet from the unit's first skill, whatever skill is selected.
  const SkillRow first = DataHero_SkillBase::Instance()->GetResource(m_lSkillData.front().nSkillID);
  const auto effect = DataVFX_VFX::Instance()->GetResource(GetSkillVFXID(first));
  m_sArrowObject = effect ? ResManager::GetResPrefab(effect->excelData.VFX_bullet) : nullptr;
  if (!m_sArrowObject) return false;
  // RevengeHitArrowCallback takes no arguments, so it reads the defender from this member. It must
  // be set before the launch, because a near target is hit inside that call.
  m_sRevengeArrowTarget = sDefender;
  Object* copy = Object::Copy(m_sArrowObject, PlayerManager::Instance->object);
  copy->SetPosition(sp->Position());
  copy->SetRotation(sp->Rotation());
  copy->SetActive(true);
  ArrowObject& arrow = *copy->GetOrAdd<ArrowObject>();
  arrow.isUsedOnce = true;
  if (!bCallHit && sTarget)
    arrow.DoubleShoot(targetPos, hitTH, nSpeed, DoubleHitArrowCallback, sTarget);
  else
    arrow.RevengeShoot(targetPos, hitTH, nSpeed,
                       bCallHit ? HitOf(this, &PlayerBase::RevengeHitArrowCallback) : nullptr);
  return true;
}

void PlayerBase::HitArrowCallback() {
  if (PlayerManager* units = PlayerManager::GetInstance()) units->Start(units->RunArrowHitAction());
}

void PlayerBase::RevengeHitArrowCallback() {
  if (PlayerManager* units = PlayerManager::GetInstance())
    units->Start(units->RunRevengeArrowHitAction(this, m_sRevengeArrowTarget));
}

// Gets no launcher, so the effect comes from the skill of the unit whose turn it is. It settles no
// damage; that is left to the projectile that carries the hit.
void PlayerBase::DoubleHitArrowCallback(PlayerBase* sTarget) {
  PlayerBase* acting = PlayerManager::Instance ? PlayerManager::Instance->GetCurrentTurnPlayer() : nullptr;
  const SkillRow skill = acting ? acting->SelectedSkill() : nullptr;
  if (!skill || !sTarget) return;
  if (const auto effects = SkillEffectManager::GetInstance())
    effects->TargetSKillEffect(acting->m_nSelectSkillID, sTarget, acting->GetSkillVFXID(skill));
  sTarget->UnitAnimation(UnitAniType::DAMAGE);
}
