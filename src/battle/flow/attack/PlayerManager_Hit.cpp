/*
 * Brings a blow from the swing to the end of the turn. ArmHit opens it for one hit mark,
 * event_startattack accepts that mark, and Strike either launches projectiles or starts Hit at
 * once. A projectile that carries the hit starts Hit when it lands. Hit fans out the effects,
 * settles the damage and closes the turn, so a blow has to reach it once and no more, or else end
 * in EndTurnWithoutHit.
 */
#include <algorithm>

#include "battle/model/BattleMode.h"
#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "core/log/Log.h"
#include "data/general/DataVFX_VFX.h"
#include "data/hero/DataHero_SkillBase.h"
#include "engine/base/Log.h"
#include "engine/motion/Animator.h"
#include "ui/effects/KX_VFX_CameraShaker.h"

namespace {
constexpr float patienceForMark = 1, summonTextSeconds = 1.5f, readingSeconds = 0.4f;
constexpr float projectileHitsWithin = 0.2f;
constexpr float speedOfAttack = 40, speedOfCounterAttack = 50, speedOfSecondVolley = 20;

std::int32_t CurrentRound() {
  return GameManager::GetInstance() ? GameManager::GetInstance()->m_nCurrentRoundStage : 0;
}
}  // namespace

void PlayerManager::ArmHit(PlayerBase* attacker) {
  hitArmed_ = true;
  // The watch of the previous swing is stopped, or it could run out during this one and set off
  // its hit too early.
  hitWatch_.Stop();
  hitWatch_ = Start(AwaitHitMark(attacker));
}

Routine PlayerManager::AwaitHitMark(Ref<PlayerBase> attacker) {
  co_await NextFrame();  // the animator takes up the motion
  const Animator* animator = attacker ? attacker->m_sUnitAction.Get() : nullptr;
  // Waits for the length of the motion and one second more: a motion of 0.8 seconds is given up on
  // after 1.8. Then the hit is set off from here, so that the turn can't hang on a motion without
  // a mark.
  co_await Seconds((animator ? animator->StateLength() : 0) + patienceForMark);
  Log::Warning(Format("The motion of skill {0} tells no hit", attacker ? attacker->m_nSelectSkillID : 0));
  event_startattack();
}

void PlayerManager::event_startattack() {
  // The first mark takes the flag down. A second one from the same motion, or one that comes after
  // the watch has acted, finds it down and does nothing.
  if (!std::exchange(hitArmed_, false)) return;
  hitWatch_.Stop();
  Start(m_bRevengeAttackState ? startRevengeHit() : startHit());
}

Routine PlayerManager::startHit() {
  if (auto* shaker = KX_CameraShaker::KX_VFX_CameraShaker::Instance())
    shaker->Shake(KX_CameraShaker::KX_CameraShakePresets::SlashSide_Small());
  Strike(Blow::Attack);
  co_return;
}

Routine PlayerManager::startRevengeHit() {
  Strike(Blow::CounterAttack);
  co_return;
}

Routine PlayerManager::RunArrowHitAction() { return Hit(Blow::Attack, m_sAttackPlayer, m_sDefenderPlayer, true); }

Routine PlayerManager::RunRevengeArrowHitAction(Ref<PlayerBase> sAttacker, Ref<PlayerBase> sDefeder) {
  return Hit(Blow::CounterAttack, sAttacker, sDefeder, true);
}

void PlayerManager::Strike(Blow blow) {
  const auto effect = m_sAttackPlayer ? m_sAttackPlayer->SelectedEffect() : nullptr;
  // Relies on the order of SkillVFXType: the kinds that can strike lie between NearAttack and
  // Magic_Attack, and a new one has to be placed within that range.
  if (!effect || effect->eSkillAttackType < SkillVFXType::NearAttack ||
      effect->eSkillAttackType > SkillVFXType::Magic_Attack)
    return EndTurnWithoutHit();
  const bool shoots = effect->eSkillAttackType == SkillVFXType::Arrow_Attack;
  // When no projectile carries the hit, nothing would ever report a landing, so Hit starts at
  // once. It is still told that the blow was a shot, which widens a counter-attack's motions to
  // all targets.
  if (!shoots || !LaunchVolleys(blow)) Start(Hit(blow, m_sAttackPlayer, m_sDefenderPlayer, shoots));
}

void PlayerManager::EndTurnWithoutHit() {
  UtilFunction::LogError(Format("*** Error PlayerManager::startHit() skill {0} has no usable row of effects",
                                m_sAttackPlayer ? m_sAttackPlayer->m_nSelectSkillID : 0));
  // A missing acting unit counts as fallen.
  TurnOver(!m_sCurrentPlayer || m_sCurrentPlayer->bDead);
}

// The last volley's projectile at the first target carries the hit. False when none does.
bool PlayerManager::LaunchVolleys(Blow blow) {
  PlayerBase* attacker = m_sAttackPlayer;
  const UnitList targets = TargetsOf(blow);
  Object* source = attacker->Node(attacker->SelectedEffect()->eSkillEffectMyNodeType);
  const int volleys = attacker->m_sInstantHero->GetExtra_dmg_mul_double_atk() > 0 ? 2 : 1;
  bool hitIsCarried = false;
  for (int volley = 0; volley < volleys; ++volley)
    for (const Ref<PlayerBase>& target : targets) {
      if (!target) continue;
      // With two volleys at three targets, six projectiles fly and the fourth carries the hit. If
      // the first target has gone, the next one present gets the carrier.
      const bool carries = !hitIsCarried && volley == volleys - 1;
      const Vec3 aim = target->NodePosition(volley == 0 ? SkillEffectNodeType::BODY : SkillEffectNodeType::WEAPON);
      const float speed = volley > 0             ? speedOfSecondVolley
                          : blow == Blow::Attack ? speedOfAttack
                                                 : speedOfCounterAttack;
      PlayerBase* struck = volleys > 1 ? target.Get() : nullptr;
      const bool flies = blow == Blow::Attack
                             ? attacker->ShootArrow(source, aim, projectileHitsWithin, speed, carries, struck)
                             : attacker->RevengeShootArrow(source, aim, projectileHitsWithin, speed, carries,
                                                           m_sDefenderPlayer, struck);
      // A failed launch ends the volleys. The result still tells whether a carrier is already in
      // the air, so that Strike doesn't start a second Hit beside it.
      if (!flies) return hitIsCarried;
      hitIsCarried = hitIsCarried || carries;
    }
  return hitIsCarried;
}

// The end of every blow, projectile and summons. It ends the turn, unless it hands that on to a counter-attack.
Routine PlayerManager::Hit(Blow blow, Ref<PlayerBase> attacker, Ref<PlayerBase> defender, bool byProjectile) {
  const UnitSkillData* found = attacker ? attacker->GetUnitSkillData(attacker->m_nSelectSkillID) : nullptr;
  if (!found) {
    EndTurnWithoutHit();
    co_return;
  }
  // Copied because the waits below may outlive the unit that owns the slot.
  const UnitSkillData slot = *found;
  const std::int32_t round = CurrentRound();
  FanOut(blow, attacker, defender, slot, byProjectile);
  co_await Seconds(slot.nVFX_tg_text_delay);
  // Whether the defender has been pushed away decides whether it can strike back.
  if (positionFunction_.Running() && slot.lVFX_tg_motion_delay.back() < slot.nVFX_tg_text_delay)
    co_await positionFunction_;

  bool actingUnitFell = false, isCountered = false;
  float textDelay = 0;
  if (blow == Blow::CounterAttack) {
    actingUnitFell = RevengeSkillDamageAndBuffAnimation(attacker, defender, textDelay);
  } else if (const auto skill = attacker->SelectedSkill(); skill && skill->eSkillType == SkillType::Summon) {
    CreateSummonMonster(attacker, skill);
    textDelay = summonTextSeconds;
  } else {
    actingUnitFell = SkillDamageAndBuffAnimation(isCountered, textDelay);
  }
  // The counter-attack now owns the turn and ends it, so ending it here as well would close it
  // twice.
  if (isCountered) co_return;

  // The text gets 0.4 seconds to be read: a summons with 1.5 and a turn-end delay of 1 waits for
  // 1.9.
  co_await AwaitTurnEnd(std::max(slot.nVFX_turnend_delay, textDelay + readingSeconds));
  // In a counter-attack the fallen unit is the one that was struck, so the attacker is reset all
  // the same.
  if (attacker && (blow == Blow::CounterAttack || !actingUnitFell)) attacker->InitMyAttackSkillEffect();
  if (attacker && blow == Blow::CounterAttack) attacker->CorrectionPlayerRotation(false);
  // If the round has changed during the waits, the turn that this blow belonged to is past, and
  // TurnOver would end one of the new round. When the battle is over it is still called.
  const bool nextRoundHasBegun = round != CurrentRound() && !IsBattleOver();
  if (!nextRoundHasBegun) TurnOver(actingUnitFell);
}
