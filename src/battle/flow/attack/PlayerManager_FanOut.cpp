/*
 * Plays what the targets of a blow show: effects, sounds, flinches and pushes. FanOut starts one
 * routine for each delay in the skill's slot, and they run side by side, each counting from the
 * same moment. Attack and counter-attack have their own entry points but share the bodies, where
 * Blow picks the list of targets. The push is the one routine whose handle is kept, in
 * positionFunction_, because others have to wait for it before they go on.
 */
#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/scene/InGameManager.h"
#include "battle/view/scene/effects/OverlayManager.h"
#include "battle/view/scene/effects/SkillEffectManager.h"
#include "data/general/DataVFX_VFX.h"
#include "data/hero/DataHero_SkillBase.h"
#include "engine/device/Sound.h"

// What a hit sets off beside its resolution. These routines wait while units come and go: they walk copies of the lists
// and pass over who is gone.

namespace {
// Zero, also returned when the slot is missing, means no stagger: the callers test for more than
// zero before they wait.
float SecondsPerTile(PlayerBase* attacker) {
  const UnitSkillData* slot = attacker->GetUnitSkillData(attacker->m_nSelectSkillID);
  return slot ? slot->nVFX_tg_delay_distance : 0;
}

Wait Stagger(float secondsPerTile, const PlayerBase* centre, const Hex* tile) {
  return Seconds(secondsPerTile * static_cast<float>(MapManager::GetDistance(centre->m_sCurHex, tile)));
}

bool UsesAttackSkill(const PlayerBase* unit) {
  const auto skill = unit->SelectedSkill();
  return skill && skill->eSkillType == SkillType::Attack;
}

/// Who is about to fall doesn't flinch first, nor does who will feel nothing.
void Flinch(PlayerBase* unit, PlayerBase* attacker, bool isLastMotion) {
  if (!unit || !attacker || unit->bDead) return;
  // The coming death is looked at for the last motion alone. In a skill with several motions the
  // unit still flinches at the earlier ones, and at the last it is left to fall.
  if ((isLastMotion && unit->GetPreDead(attacker)) || unit->GetPreShield(attacker)) return;
  unit->UnitAnimation(UnitAniType::DAMAGE);
}
}  // namespace

// Returned by value, so a caller can wait in the middle of its loop while the board's own list
// changes.
UnitList PlayerManager::TargetsOf(Blow blow) {
  const MapManager& board = *MapManager::Instance;
  return blow == Blow::Attack ? board.m_lAttackTargetUnits : board.m_lRevengeAttackTargetUnits;
}

void PlayerManager::FanOut(Blow blow, PlayerBase* attacker, PlayerBase* defender, const UnitSkillData& slot,
                           bool byProjectile) {
  const bool counters = blow == Blow::CounterAttack;
  for (const float delay : slot.lVFX_tg_delay)
    Start(counters ? RevengeTargetSkillEffect(attacker, defender, delay)
                   : TargetSkillEffect(attacker, defender, delay));
  // Null stands for all gathered targets. Just a counter-attack struck without a projectile
  // narrows the motions and the push to the one defender.
  PlayerBase* only = counters && !byProjectile ? defender : nullptr;
  // Cleared first because a slot without motion delays starts no push. Otherwise the handle of an
  // earlier blow would stay here and be waited for.
  positionFunction_ = {};
  for (const float& delay : slot.lVFX_tg_motion_delay) {
    // Compares addresses, not values, which is why the loop takes references. With delays of 0.2,
    // 0.5 and 0.5 just the third entry is the last, so a single push is started.
    const bool isLast = &delay == &slot.lVFX_tg_motion_delay.back();
    Start(counters ? RevengeTargetDamageMotion(attacker, only, delay, isLast)
                   : TargetDamageMotion(attacker, only, delay, isLast));
    if (isLast)
      positionFunction_ = Start(counters ? RevengeTargetAttackMoveMotion(attacker, only, delay)
                                         : TargetAttackMoveMotion(attacker, only, delay));
  }
}

Routine PlayerManager::TargetSkillEffect(Ref<PlayerBase> sAttackerUnit, Ref<PlayerBase> sDefenderUnit, float nDelay,
                                         std::int32_t) {
  return ShowTargetEffects(Blow::Attack, sAttackerUnit, sDefenderUnit, nDelay);
}

Routine PlayerManager::RevengeTargetSkillEffect(Ref<PlayerBase> sAttackerUnit, Ref<PlayerBase> sDefenderUnit,
                                                float nDelay, std::int32_t) {
  return ShowTargetEffects(Blow::CounterAttack, sAttackerUnit, sDefenderUnit, nDelay);
}

// Does nothing, sound included, when the row names no target effect. Otherwise the row's target
// type decides between the defender, the gathered units, the gathered tiles and the centre tile.
Routine PlayerManager::ShowTargetEffects(Blow blow, Ref<PlayerBase> attacker, Ref<PlayerBase> defender, float delay) {
  co_await Seconds(delay);
  const auto effects = SkillEffectManager::GetInstance();
  const auto effect = attacker ? attacker->SelectedEffect() : nullptr;
  if (!effects || !effect || effect->excelData.VFX_tg.empty()) co_return;
  const stResData_VFX& row = effect->excelData;
  const std::int32_t skillID = attacker->m_nSelectSkillID;
  const float perTile = SecondsPerTile(attacker);
  const auto playSound = [&] { Start(TargetSkillEffectSound(row.VFX_tg_sound_delay, row.VFX_tg_sound)); };
  const auto turnToAttacker = [&](PlayerBase* unit) {
    if (unit) unit->updateAttackRotation(attacker.Get());
  };
  const SkillEffectTargetType where = effect->eSkillEffectTargetType;
  // An effect on the selected tiles plays its sound anew for each tile in the loop below, so it is
  // left out here.
  if (where != SkillEffectTargetType::All_SelectHex) playSound();

  if (where == SkillEffectTargetType::Main_Target || where == SkillEffectTargetType::SelectTarket) {
    const UnitList units = where == SkillEffectTargetType::Main_Target ? UnitList{defender} : TargetsOf(blow);
    for (const Ref<PlayerBase>& unit : units) {
      turnToAttacker(unit);
      // The waits add up, since each begins when the one before has ended. At 0.1 seconds per
      // tile, targets 1 and 2 tiles away get their effects after 0.1 and 0.3 seconds. The defender
      // is the centre and isn't waited for.
      if (perTile > 0 && unit && defender && unit != defender) co_await Stagger(perTile, defender, unit->m_sCurHex);
      // Tested again because the unit may have gone during the wait.
      if (unit) effects->TargetSKillEffect(skillID, unit, row.VFX_id);
    }
  } else if (where == SkillEffectTargetType::All_SelectHex) {
    const HexList tiles = blow == Blow::Attack ? MapManager::Instance->m_lAttackTargetHexs
                                               : MapManager::Instance->m_lRevengeAttackTargetHexs;
    for (const Ref<Hex>& tile : tiles) {
      turnToAttacker(FindPlayerByHexPos(tile, true));
      if (perTile > 0 && defender) co_await Stagger(perTile, defender, tile);
      // The effects on the remaining tiles need the attacker, so they are dropped when it vanishes
      // between two tiles.
      if (!attacker) co_return;
      playSound();
      effects->HexSKillEffect(skillID, tile, attacker, row.VFX_id);
    }
  } else if (where == SkillEffectTargetType::Center_Hex) {
    effects->HexSKillEffect(skillID, MapManager::Instance->GetCenterHex(), attacker, row.VFX_id);
  }
}

// Takes the sound's name by value, because this routine can outlast the one that started it.
Routine PlayerManager::TargetSkillEffectSound(float nDelay, std::string sSound) {
  if (nDelay > 0.01f) co_await Seconds(nDelay);
  Sound::Play(sSound);
}

Routine PlayerManager::TargetDamageMotion(Ref<PlayerBase> sAttackerUnit, Ref<PlayerBase> sDefenderUnit, float nDelay,
                                          bool bLastDamageMotion) {
  return ShowDamageMotions(Blow::Attack, sAttackerUnit, sDefenderUnit, nDelay, bLastDamageMotion);
}

Routine PlayerManager::RevengeTargetDamageMotion(Ref<PlayerBase> sAttackerUnit, Ref<PlayerBase> sDefenderUnit,
                                                 float nDelay, bool bLastDamageMotion) {
  return ShowDamageMotions(Blow::CounterAttack, sAttackerUnit, sDefenderUnit, nDelay, bLastDamageMotion);
}

Routine PlayerManager::ShowDamageMotions(Blow blow, Ref<PlayerBase> attacker, Ref<PlayerBase> defender, float delay,
                                         bool isLast) {
  // Settled before the wait. If it were read afterwards, a defender that vanished in the meantime
  // would look like an order to make every target flinch.
  const bool forAll = !defender, attacks = blow == Blow::Attack;
  co_await Seconds(delay);
  if (attacks) OverlayManager::ClearAttackTargetIndicator();
  if (!attacker) co_return;
  AttackStateType shake = AttackStateType::Normal;
  // The strength of the shake follows from the single defender. FanOut gives none for an attack,
  // so the shake it asks for is the normal one.
  if (attacks && defender)
    shake = UtilFunction::GetAttackStateType(
        UtilFunction::GetElementRelationType(attacker->m_sInstantHero.get(), defender->m_sInstantHero.get()), attacker,
        defender);
  if (InGameManager* scene = InGameManager::Instance()) scene->PlayCameraShaking(shake);
  // A helping skill still clears the indicator and shakes the camera, but its targets must not
  // flinch.
  if (attacks && !UsesAttackSkill(attacker)) co_return;
  if (!forAll) co_return Flinch(defender, attacker, isLast);

  const float perTile = SecondsPerTile(attacker);
  const UnitList units = TargetsOf(blow);
  for (const Ref<PlayerBase>& unit : units) {
    // The stagger is measured from m_sDefenderPlayer, because the defender parameter is null
    // whenever this loop is reached.
    if (perTile > 0 && unit && m_sDefenderPlayer && (attacks || unit != m_sDefenderPlayer))
      co_await Stagger(perTile, m_sDefenderPlayer, unit->m_sCurHex);
    Flinch(unit, attacker, isLast);
  }
}

Routine PlayerManager::TargetAttackMoveMotion(Ref<PlayerBase> sAttackerUnit, Ref<PlayerBase> sDefenderUnit,
                                              float nDelay) {
  return MoveByPositionFunction(Blow::Attack, sAttackerUnit, sDefenderUnit, nDelay);
}

Routine PlayerManager::RevengeTargetAttackMoveMotion(Ref<PlayerBase> sAttackerUnit, Ref<PlayerBase> sDefenderUnit,
                                                     float nDelay) {
  return MoveByPositionFunction(Blow::CounterAttack, sAttackerUnit, sDefenderUnit, nDelay);
}

Routine PlayerManager::MoveByPositionFunction(Blow blow, Ref<PlayerBase> attacker, Ref<PlayerBase> defender,
                                              float delay) {
  // The targets are fixed before the wait, so the push goes to those the blow was aimed at, and
  // the loop below passes over whoever has gone since.
  const UnitList units = defender ? UnitList{defender} : TargetsOf(blow);
  co_await Seconds(delay);
  const auto skill = attacker ? attacker->SelectedSkill() : nullptr;
  // With an attack a helping skill may move its targets too. A counter-attack moves them only with
  // an attacking skill.
  if (!skill || (blow == Blow::CounterAttack && !UsesAttackSkill(attacker))) co_return;
  for (PlayerBase* unit : units)
    if (unit) KnockbackSkill(attacker, unit, skill->eSkillPosType, skill->excelData.pos_function_distance);
}
