/*
 * Translates motions into animator parameters, sounds and effects. UnitAnimation with a
 * UnitAniType is the centre; the version with a name maps a few names onto it and plays other
 * states directly. Short motions fire a trigger, while guard, groggy, walking, victory and death
 * set a flag that lasts until it is cleared. PlayMove and PlayEndMove belong together: they share
 * m_bWalks and the path length counted by BeginWalk, which must therefore run first.
 */
#include <utility>

#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/hud/units/UIUnitOverlayManager.h"
#include "battle/view/scene/InGameCameraControl.h"
#include "battle/view/scene/effects/SkillEffectManager.h"
#include "cards/rules/HeroVoice.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Object.h"
#include "ui/Presentation.h"

namespace {
constexpr const char *guardEffect = "Ef_guard_shield", *sleepEffect = "Ef_Debuff_Sleep", *stunEffect = "KX_Debuff_Stun";

// Numbers a motion by its distance from the first of its range, so the enum order matters. Two
// places after ATTACK1 gives 2 + 1, "triggerAttack3"; FORWARD itself gives 0 + 3, the same
// trigger.
std::string AttackTrigger(UnitAniType motion, UnitAniType first, int firstNumber) {
  return Format("triggerAttack{0}", static_cast<int>(motion) - static_cast<int>(first) + firstNumber);
}
}  // namespace

// Without an animator the answer is false, so such a unit is treated as not guarding.
bool PlayerBase::IsInAnimatorState(std::string_view state) const {
  return m_sUnitAction && m_sUnitAction->StateName() == state;
}

void PlayerBase::Trigger(std::string_view parameter) {
  if (m_sUnitAction) m_sUnitAction->SetTrigger(parameter);
}

void PlayerBase::SetFlag(std::string_view parameter, bool on) {
  if (m_sUnitAction) m_sUnitAction->SetBool(parameter, on);
}

// bMoveDead matters for DIE alone. Attacks, skills and phase motions also switch off the turn
// outline, which the FORWARD to DOWN_BACK range leaves as it is.
void PlayerBase::UnitAnimation(UnitAniType eAnitype, bool bMoveDead) {
  using enum UnitAniType;
  const auto act = [this](std::string_view trigger) {
    Trigger(trigger);
    SetCurrentTurnOutLineEffect(false);
  };
  if (eAnitype >= ATTACK1 && eAnitype <= ATTACK8) return act(AttackTrigger(eAnitype, ATTACK1, 1));
  if (eAnitype >= FORWARD && eAnitype <= DOWN_BACK) {
    Trigger(AttackTrigger(eAnitype, FORWARD, 3));
    if (!m_sMoveSound.empty()) Sound::Play(m_sMoveSound + "_move");
    return;
  }
  switch (eAnitype) {
    case SKILL1: return act("triggerSkill");
    case PHASE1: return act("triggerPhase1");
    case PHASE2: return act("triggerPhase2");
    case START_IDLE: return Trigger("triggerStart");
    case GUARD:
      // Guard and groggy exclude each other: each clears the other's flag before setting its own.
      // The old shield is taken away before a new one is shown, so guarding twice does not leave
      // two.
      SetFlag("boolGroggy", false);
      SetFlag("boolGuard", true);
      BuffEffectActive(guardEffect, false);
      return ShowBuffEffect(0, guardEffect, SkillEffectNodeType::CHILD_FOOT);
    case END_GUARD: SetFlag("boolGuard", false); return BuffEffectActive(guardEffect, false);
    case VICTORY:
      UnitAnimation(END_GUARD);
      UnitAnimation(END_GROGGY);
      return SetFlag("boolVictory", true);
    case DAMAGE:
      // A guarding unit keeps its pose when hit, and a sound takes the place of the damage motion;
      // the flash comes either way.
      if (IsInAnimatorState("Guard"))
        Sound::Play("Token_guard");
      else
        Trigger("triggerDamage");
      return SetDamageMaterialRange(Flash::Hit);
    case MOVE: return PlayMove();
    case END_MOVE: return PlayEndMove();
    case DIE: return PlayDie(bMoveDead);
    case GROGGY: return PlayGroggy();
    case END_GROGGY:
      SetFlag("boolGroggy", false);
      BuffEffectActive(stunEffect, false);
      return BuffEffectActive(sleepEffect, false);
    default: return;
  }
}

void PlayerBase::UnitAnimation(const std::string& ActionName, bool bIsReset) {
  if (ActionName == "Go") return UnitAnimation(UnitAniType::MOVE);
  if (ActionName == "Damage") return UnitAnimation(UnitAniType::DAMAGE);
  if (ActionName == "Atk") return UnitAnimation(UnitAniType::ATTACK1);
  if (ActionName == "Die") {
    // Fall does the same before DIE. It is repeated here because a death played by name does not
    // pass through Fall.
    if (IsInAnimatorState("Guard")) UnitAnimation(UnitAniType::END_GUARD);
    return UnitAnimation(UnitAniType::DIE);
  }
  if (!m_sUnitAction) return;
  if (bIsReset) m_sUnitAction->ResetToDefaults();
  m_sUnitAction->Play(ActionName);
}

// With no tiles counted nothing starts, and m_bWalks stays false, so PlayEndMove has no sound to
// stop. A flier that goes a single tile uses the sound of a walker.
void PlayerBase::PlayMove() {
  if (IsRaidBoss() || IsRaidPart()) return RaidMoveAnimation();
  if (m_nCurrentMovePathCount < 1) return;
  m_bWalks = true;
  const bool flies = m_nCurrentMovePathCount > 1 && m_sInstantHero->GetFly() >= 1;
  Sound::Play(flies ? "Footstep_fly" : m_sMoveSound.empty() ? "Footstep" : m_sMoveSound + "_move", object);
  SetFlag("boolGo", true);
}

void PlayerBase::PlayEndMove() {
  if (!IsRaidBoss() && !IsRaidPart()) {
    const bool walked = std::exchange(m_bWalks, false);  // its end may be told twice
    // Tests the same path length and GetFly as PlayMove, so that the sound stopped is the one that
    // was started. If these differed, a footstep could go on after the walk.
    if (walked && m_nCurrentMovePathCount > 1 && m_sInstantHero->GetFly() >= 1) {
      Sound::Stop("Footstep_fly");
      Sound::Play("Footstep_landing");
    } else if (walked && m_nCurrentMovePathCount > 0) {
      Sound::Stop(m_sMoveSound.empty() ? "Footstep" : m_sMoveSound + "_move");
      Sound::Play(m_sMoveSound.empty() ? "Footstep_Stop" : m_sMoveSound + "_stop");
    }
    // Cleared even when no walk was recorded, so a repeated call still leaves the figure standing.
    SetFlag("boolGo", false);
  }
  if (m_sInstantHero->m_bPlayerTeam && PlayerManager::Instance) PlayerManager::Instance->DrawBossRaidTargetRange();
}

// Strips the unit of outline, skill effects and target mark, then sets the death flag and drops
// the reward. The sinking and scaling are left out for a battle-deciding death, where Fall passes
// false.
void PlayerBase::PlayDie(bool sinks) {
  Sound::Play(m_sDeadSound);
  SetCurrentTurnOutLineEffect(false);
  InitMyAttackSkillEffect();
  InitTargetSkillEffect();
  if (const auto effects = SkillEffectManager::GetInstance()) effects->showAutoTargetEffect(false, false, this);
  SetFlag("boolDie", true);
  SetDamageMaterialRange(Flash::Death);
  RewardItemDrop();
  if (sinks) {
    Start(UtilFunction::MoveFromHereRoutine(1, 0.5f, object, 0, -1));
    Start(UtilFunction::PlayerScaleRoutine(1.15f, 0.2f, 0, this));
  }
  Start(DisibleShadow(1, false));  // with the figure: its own motion leaves nothing of it, sinking or not
  if (const auto overlays = UIUnitOverlayManager::GetInstance()) overlays->DeadUnit(this);
}

void PlayerBase::PlayGroggy() {
  SetFlag("boolGuard", false);
  SetFlag("boolGroggy", true);
  BuffEffectActive(sleepEffect, false);
  BuffEffectActive(stunEffect, false);
  // Stun wins over sleep: with both at 1 the stun effect is shown, and the sleep effect needs stun
  // below 1. Both were removed just above, so a change from one to the other leaves no old effect
  // behind.
  const bool onlySleeps = m_sInstantHero->m_nState_stun < 1 && m_sInstantHero->m_nState_sleep >= 1;
  ShowBuffEffect(0, onlySleeps ? sleepEffect : stunEffect, SkillEffectNodeType::CHILD_HEAD);
  BuffEffectActive(guardEffect, false);
}

// The voice plays even without a camera, and the result is true in either case, so it does not
// tell whether a scene was shown.
bool PlayerBase::PlayCutscene(const std::string& nKey, bool bControlEnvLight, float nTimeScale) {
  UtilFunction::PlayHeroIngameVoice(m_sSkillSound);
  if (InGameCameraControl* camera = InGameCameraControl::GetInstance())
    camera->PlayCutScene(this, nKey, object->LocalPosition(), true, bControlEnvLight, nTimeScale);
  return true;
}
