/*
 * Places copies of effects taken from the pools at units, on tiles and over objects. A skill's
 * effect is looked up by its row, taken while still hidden, placed or hung on a parent, coloured
 * by element and only then shown. Simpler effects pass a pool, a name and a position to ShowAt.
 * The routines that show something later wait first and then call the plain methods, whose null
 * checks cover a target lost in between. Exceptions raised while a skill's effect is being placed
 * are logged with the effect's name and do not reach the battle.
 */
#include "battle/view/scene/effects/SkillEffectManager.h"

#include <stdexcept>

#include "battle/model/Hex.h"
#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/scene/FX_VFX_Resource.h"
#include "battle/view/scene/effects/ElementTint.h"
#include "data/general/DataVFX_VFX.h"
#include "data/hero/DataHero_SkillBase.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Object.h"

namespace {
// In seconds, counted from the call that ends the dust.
constexpr float dustLingers = 0.6f;

// The skill is looked up only to see that it exists; the row itself comes from the effect's
// number. If either is missing the result is empty, and the callers show nothing.
Ptr<const DataVFX_VFXRow> EffectRowOf(std::int32_t skill, std::int32_t effect) {
  if (!DataHero_SkillBase::Instance()->GetResource(skill)) return {};
  return DataVFX_VFX::Instance()->GetResource(effect);
}

/// The table's angles name an axis, about which the effect makes half a turn.
Quat HalfTurnAbout(std::int32_t x, std::int32_t y, std::int32_t z) {
  // A quaternion with w = 0 is a half turn about its vector part, which must have length one. So
  // 0, 90, 0 gives the axis (0, 1, 0) and turns by 180 degrees about y, and 0, 45, 0 gives just
  // the same. With 0, 0, 0 there is no axis, and the default rotation is used.
  const Vec3 axis = Vec3(static_cast<float>(x), static_cast<float>(y), static_cast<float>(z)).Normalized();
  return axis == Vec3() ? Quat() : Quat{axis.x, axis.y, axis.z, 0};
}

// The end is exclusive. It throws, so it belongs inside the caller's try block, and ahead of Take,
// so that a bad row takes no copy from the pool.
void CheckNodeType(SkillEffectNodeType type, SkillEffectNodeType end = SkillEffectNodeType::CNT) {
  if (type < SkillEffectNodeType::FOOT || type >= end) throw std::out_of_range("no such node");
}

// Relies on the order of the enum: kinds from CHILD_FOOT on follow the node itself, those before
// it only start at its position.
bool RidesOnNode(SkillEffectNodeType type) { return type >= SkillEffectNodeType::CHILD_FOOT; }

// The parent comes first, because the local scale and rotation are relative to it. Both are
// overwritten, so a copy used before brings nothing over from its last parent.
void HangEffect(Object& effect, Object* parent, Vec3 position, Quat localRotation) {
  effect.SetParent(parent);
  effect.SetPosition(position);
  effect.SetLocalScale(1);
  effect.SetLocalRotation(localRotation);
}

/// Targets are told the skill but not who uses it.
const PlayerBase* CasterOf(std::int32_t skill) {
  const PlayerManager* units = PlayerManager::GetInstance();
  if (!units) return nullptr;
  // While a counter-attack begins, effects of the first blow may still come.
  const PlayerBase* const striker = units->m_sAttackPlayer;
  // The striker counts only while the skill in question is the one it has selected; otherwise the
  // unit whose turn it is counts as the caster.
  return striker && striker->m_nSelectSkillID == skill ? striker : units->GetCurrentTurnPlayer();
}

// The tint is set before the effect becomes active, so that it does not appear in the colour of
// its last use. A null caster gives ALL, and an effect without a tint is just shown.
void ShowInColourOf(Object& effect, const PlayerBase* caster) {
  if (ElementTint* tint = effect.Get<ElementTint>())
    tint->SetElement(caster ? caster->m_sInstantHero->GetHeroElement() : eHeroElement::ALL);
  effect.SetActive(true);
}
}  // namespace

// --- Skills

void SkillEffectManager::AttackerSkillEffect(std::int32_t nSkillID, PlayerBase* target, std::int32_t nVFXID,
                                             bool bSecond) {
  const auto row = EffectRowOf(nSkillID, nVFXID);
  if (!row || !target) return;
  const stResData_VFX& vfx = row->excelData;
  try {
    const SkillEffectNodeType type = row->eSkillEffectMyNodeType;
    CheckNodeType(type);
    Object* effect = Take(m_lMySkillEffectManager, vfx.VFX_my).copy;
    if (!effect) return;
    // With bSecond the second weapon replaces the node of every fixed kind, but among the riding
    // kinds only that of CHILD_WEAPON. An effect of kind CHILD_FOOT therefore stays at the foot. A
    // unit without a second weapon uses the ordinary node.
    const bool atSecondWeapon =
        bSecond && target->m_NodeWeaponSecond && (!RidesOnNode(type) || type == SkillEffectNodeType::CHILD_WEAPON);
    Object* node = atSecondWeapon ? target->m_NodeWeaponSecond.Get() : target->Node(type);
    // A fixed kind hangs on the unit rather than on the node: it moves along with the unit but not
    // with the node's own animation.
    HangEffect(*effect, RidesOnNode(type) ? node : target->object, node->Position(),
               HalfTurnAbout(vfx.VFX_my_angle_x, vfx.VFX_my_angle_y, vfx.VFX_my_angle_z));
    ShowInColourOf(*effect, target);
    target->setMyAttackSkillEffect(effect);
  } catch (const std::exception& fault) {
    LogFault("AttackerSkillEffect(), VFX_my=" + vfx.VFX_my, fault);
  }
}

void SkillEffectManager::TargetSKillEffect(std::int32_t nSkillID, PlayerBase* target, std::int32_t nVFXID) {
  const auto row = EffectRowOf(nSkillID, nVFXID);
  if (!row || !target) return;
  const stResData_VFX& vfx = row->excelData;
  try {
    const SkillEffectNodeType type = row->eSkillEffectTargetNodeType;
    CheckNodeType(type);
    const auto [effect, isNew] = Take(m_lSkillEffectManager, vfx.VFX_tg);
    if (!effect) return;
    Object* node = target->Node(type);
    // A riding effect hangs on the node and takes the half turn from the table. A fixed one hangs
    // on this manager instead, so it stays where the blow fell when the unit moves away.
    if (RidesOnNode(type)) {
      HangEffect(*effect, node, node->Position(),
                 HalfTurnAbout(vfx.VFX_tg_angle_x, vfx.VFX_tg_angle_y, vfx.VFX_tg_angle_z));
      target->setTargetAttackSkillEffect(effect);
    } else {
      const bool turnsWithUnit = vfx.VFX_hex_rotation >= 1;
      HangEffect(*effect, object, node->Position(), {});
      // Set in world space after HangEffect, which has just reset the rotation and scale; before
      // it, both values would be lost.
      effect->SetRotation(turnsWithUnit ? target->object->Rotation() : Quat());
      if (turnsWithUnit) effect->SetLocalScale(target->object->LocalScale());
    }
    ShowInColourOf(*effect, CasterOf(nSkillID));
    if (isNew) target->setMyAttackSkillEffect(effect);
  } catch (const std::exception& fault) {
    LogFault("TargetSKillEffect(), VFX_tg=" + vfx.VFX_tg, fault);
  }
}

void SkillEffectManager::HexSKillEffect(std::int32_t nSkillID, Hex* target, PlayerBase* sPlayer, std::int32_t nVFXID) {
  const auto row = EffectRowOf(nSkillID, nVFXID);
  if (!row || !target) return;
  try {
    Object* effect = Take(m_lSkillEffectManager, row->excelData.VFX_tg).copy;
    if (!effect) return;
    effect->SetPosition(target->object->Position());
    // Without sPlayer the rotation is left alone, and the colour below falls back to ALL.
    if (row->excelData.VFX_hex_rotation >= 1 && sPlayer) effect->SetRotation(sPlayer->object->Rotation());
    ShowInColourOf(*effect, sPlayer);
  } catch (const std::exception& fault) {
    LogFault("HexSKillEffect(), VFX_tg=" + row->excelData.VFX_tg, fault);
  }
}

void SkillEffectManager::CutscenceSkillEffect(std::int32_t nSkillID, PlayerBase* target) {
  const auto skill = DataHero_SkillBase::Instance()->GetResource(nSkillID);
  if (!skill || !target) return;
  try {
    // Only the fixed kinds are accepted here, because the effect is hung on the unit itself and
    // not on a node.
    CheckNodeType(skill->eSkillEffectCutsceneNodeType, SkillEffectNodeType::CHILD_FOOT);
    Object* effect = Take(m_lMySkillEffectManager, skill->excelData.cutscene_efx).copy;
    if (!effect) return;
    // Keeps the copy's local scale, where HangEffect would set it to 1. The local position and
    // rotation kept with it are replaced by the next two calls.
    effect->SetParent(target->object, Keep::LocalValues);
    effect->SetPosition(target->NodePosition(skill->eSkillEffectCutsceneNodeType));
    effect->SetLocalRotation({});
    ShowInColourOf(*effect, target);
    target->setMyAttackSkillEffect(effect);
  } catch (const std::exception& fault) {
    LogFault("CutscenceSkillEffect(), cutscene_efx=" + skill->excelData.cutscene_efx, fault);
  }
}

// --- Coming and going

void SkillEffectManager::SummonSKillEffect(const std::string& sEffectName, Hex* target) {
  if (target) ShowAt(m_lSkillEffectManager, sEffectName, target->object->Position());
}

Routine SkillEffectManager::DelaySummonSkillEffect(float nDelay, std::string sEffectName, Ref<Hex> target) {
  // The name and the tile are parameters by value because the routine goes on after its caller's
  // arguments are gone.
  co_await Seconds(nDelay);
  SummonSKillEffect(sEffectName, target);
}

void SkillEffectManager::DeadEffect(const std::string& name, PlayerBase* target) {
  // Only the position of the foot is passed on, not the unit, so the effect does not depend on the
  // unit afterwards.
  if (target) ShowAt(m_lDeadEffectManager, name, target->NodePosition(SkillEffectNodeType::FOOT));
}

Routine SkillEffectManager::showDeadEffect(float delay, std::string name, Ref<PlayerBase> target,
                                           std::string SoundName) {
  co_await Seconds(delay);
  // The sound is heard even if the unit is gone after the wait; only the effect is dropped then.
  Sound::Play(SoundName);
  DeadEffect(name, target);
}

// --- Drops

void SkillEffectManager::ResouceEffect(const std::string& name, PlayerBase* target, std::int32_t nAmount) {
  if (!target) return;
  const Object* effect = ShowAt(m_lResouceEffectManager, name, target->NodePosition(SkillEffectNodeType::BODY));
  // The amount goes to the component on the copy. If there is no copy, or it has no
  // FX_VFX_Resource, the amount is dropped silently.
  if (auto* drop = effect ? effect->Get<FX_VFX_Resource>() : nullptr) drop->nAmount = nAmount;
}

void SkillEffectManager::ResouceGroupEffect(const std::string& name, PlayerBase* target,
                                            const IngameRewardGroupData& sGroupData) {
  if (!target) return;
  const Object* effect = ShowAt(m_lResouceEffectManager, name, target->NodePosition(SkillEffectNodeType::BODY));
  if (auto* group = effect ? effect->Get<FX_VFX_Resource_Group>() : nullptr) group->SetResourceData(sGroupData);
}

// Takes the position of any object, not of a unit's node, so it can also be used where no unit is
// involved.
void SkillEffectManager::ResouceGetEffect(const std::string& name, Object* sObject, std::int32_t nAmount) {
  if (!sObject) return;
  const Object* effect = ShowAt(m_lResouceEffectManager, name, sObject->Position());
  if (auto* pickUp = effect ? effect->Get<FX_VFX_Resource_Get>() : nullptr) pickUp->SetAmount(nAmount);
}

Routine SkillEffectManager::showResouceEffect(float delay, std::string name, Ref<PlayerBase> target,
                                              std::int32_t nAmount, std::string SoundName) {
  co_await Seconds(delay);
  Sound::Play(SoundName);
  ResouceEffect(name, target, nAmount);
}

Routine SkillEffectManager::showResouceEffect(float delay, std::string name, Ref<PlayerBase> target,
                                              IngameRewardGroupData sGroupData) {
  co_await Seconds(delay);
  ResouceGroupEffect(name, target, sGroupData);
}

void SkillEffectManager::DisibleResourceAmount() {
  for (const auto& [name, effect] : m_lResouceEffectManager) {
    // Hidden copies are passed over, and the first active one ends the search.
    if (!effect || !effect->Active()) continue;
    if (auto* pickUp = effect->Get<FX_VFX_Resource_Get>()) pickUp->DisibleAmount();
    return;
  }
}

// --- What rides on a unit

Object* SkillEffectManager::PutUnder(PlayerBase& unit, Pool& pool, const std::string& name) {
  // The copy is returned still hidden, so that the caller can prepare it before showing it, as
  // showAutoTargetEffect does with its animator.
  Object* effect = Take(pool, name).copy;
  if (!effect) return nullptr;
  effect->SetParent(unit.object, Keep::LocalValues);
  effect->SetPosition(unit.NodePosition(SkillEffectNodeType::FOOT));
  return effect;
}

Routine SkillEffectManager::showDustEffect(bool bShow, Ref<PlayerBase> target) {
  if (!target) co_return;
  // A flying unit raises no dust; with bShow it goes on to the waiting and hiding below.
  if (bShow && target->m_sInstantHero->GetFly() < 1) {
    // A unit that already carries dust gets the same copy shown again, so starts in quick
    // succession do not pile up copies.
    Object* dust = target->object->Find(dustName);
    SetActiveEffect(dust ? dust : PutUnder(*target, m_lDustEffectManager, dustName), true);
    co_return;
  }
  co_await Seconds(dustLingers);
  // Checked again after the wait: the unit may be gone, or may be walking once more, in which case
  // its dust has to stay.
  if (target && target->m_sAct != ACT::MOVEING) PutBack(target->object->Find(dustName));
}

void SkillEffectManager::showAutoTargetEffect(bool NewTarget, bool bShow, PlayerBase* target) {
  if (!bShow) {
    if (target) return PutBack(target->object->Find(markerName));
    for (const SKillEffectData& record : m_lAutoTargetEffectManager) PutBack(record.sGameObject);
    return;
  }
  if (!target) return;
  Sound::Play("CLICK_focus_atk");
  Object* carried = target->object->Find(markerName);
  // PutUnder does not tell whether it reused a copy or made one, so the size of the pool is
  // compared before and after.
  const std::size_t known = m_lAutoTargetEffectManager.size();
  Object* marker = carried ? carried : PutUnder(*target, m_lAutoTargetEffectManager, markerName);
  if (!marker) return;
  const bool isNewCopy = m_lAutoTargetEffectManager.size() > known;
  // Loop is set for a marker the unit already carries, or for a reused copy when the target is not
  // new. A new target without a marker gets false, as does a copy made just now. It is set before
  // the marker becomes active.
  if (Animator* animator = marker->Find<Animator>()) animator->SetBool("Loop", carried || (!NewTarget && !isNewCopy));
  marker->SetActive(true);
}
