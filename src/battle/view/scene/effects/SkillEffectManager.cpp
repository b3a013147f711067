/*
 * Lends out copies of effect templates from pools and takes them back. Take finds an idle copy by
 * name or makes one, the caller places it and switches it on, and PutBack switches it off and
 * hangs it under the manager again. Being switched off is what marks a copy as free; there is no
 * other record of what is lent. PreLoadSkillEffect fills the pools ahead of time from the stage's
 * monsters and the player's units, so that later calls find copies ready.
 */
#include "battle/view/scene/effects/SkillEffectManager.h"

#include <algorithm>
#include <exception>

#include "battle/model/GameManager.h"
#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "core/log/Log.h"
#include "core/log/Trace.h"
#include "data/general/DataVFX_VFX.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/resources/ResManager.h"
#include "data/stage/DataStage_Roundgroup.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataStage_StageMonsterGroupBase.h"
#include "engine/base/OrderedMap.h"
#include "engine/motion/Particles.h"
#include "engine/objects/Object.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SkillEffectManager);

namespace {
using CostumesByHero = OrderedMap<std::int32_t, std::vector<std::int32_t>>;

void AddHeroToPreload(CostumesByHero& heroes, std::int32_t hero, std::int32_t costume) {
  std::vector<std::int32_t>& costumes = heroes[hero];
  // Two units with the same hero and costume are listed once, so their skills are not preloaded
  // twice.
  if (std::ranges::find(costumes, costume) == costumes.end()) costumes.push_back(costume);
}

/// False when a round or its monsters are missing from the tables.
bool AddMonstersToPreload(CostumesByHero& heroes, std::int32_t roundGroup, std::int32_t lastRound) {
  // Rounds count from 1. On a missing row the heroes gathered so far stay in the map, so the
  // caller has to heed the result.
  for (std::int32_t number = 1; number <= lastRound; ++number) {
    const auto round = DataStage_Roundgroup::Instance()->GetResource(roundGroup, number);
    if (!round) return false;
    const auto group = DataStage_StageMonsterGroupBase::Instance()->GetResource(round->excelData.monstergroup_id);
    if (!group) return false;
    for (const StageMonsterInfo& monster : group->listStageMonsterInfo)
      if (monster.nIndex >= 1) AddHeroToPreload(heroes, monster.nIndex, 0);
  }
  return true;
}
}  // namespace

void SkillEffectManager::OnCreate() { instance = this; }

void SkillEffectManager::SetActiveEffect(Object* sObject, bool bActive) {
  UtilFunction::SetActiveObject(sObject, bActive);
}

void SkillEffectManager::LogFault(const std::string& what, const std::exception& fault) const {
  UtilFunction::LogError(
      Format("*** Error, name={0}, {1}, exception={2}", UtilFunction::LogComponentName(this), what, fault.what()));
}

// --- The pools

Object* SkillEffectManager::AddCopy(Pool& pool, const std::string& name) {
  const Object* source = name.empty() ? nullptr : ResManager::GetResPrefab(name);
  if (!source) return nullptr;
  Object* copy = Object::Copy(source, object);
  copy->SetActive(false);
  pool.push_back({name, copy});
  return copy;
}

// Empty records are dropped first, as the search below calls into the copies. A copy is free when
// it is switched off and still has a parent. The second value is true when no free one was found,
// even if the template is missing and the copy is null.
SkillEffectManager::Taken SkillEffectManager::Take(Pool& pool, const std::string& name) {
  // Copies that hung on a unit have gone with it.
  std::erase_if(pool, [](const SKillEffectData& record) { return !record.sGameObject; });
  for (const auto& [of, copy] : pool)
    if (of == name && !copy->Active() && copy->Parent()) return {copy, false};
  return {AddCopy(pool, name), true};
}

Object* SkillEffectManager::ShowAt(Pool& pool, const std::string& name, Vec3 position) {
  Object* effect = Take(pool, name).copy;
  if (!effect) return nullptr;
  // Placed before it is switched on, so that it does not show at the spot of its last use.
  effect->SetPosition(position);
  effect->SetActive(true);
  return effect;
}

void SkillEffectManager::PutBack(Object* effect) {
  if (!effect) return;
  effect->SetActive(false);
  // Under the manager again, the copy no longer goes when the unit it hung on does.
  effect->SetParent(object, Keep::LocalValues);
}

Object* SkillEffectManager::GetBullet(const std::string& sBulletName, Vec3 pos, Quat rotation) try {
  Object* bullet = Take(m_lSkillBulletManager, sBulletName).copy;
  if (!bullet) return nullptr;
  bullet->SetPosition(pos);
  bullet->SetRotation(rotation);
  // A bullet used again jumps here from the end of its last flight, and its trail would draw a
  // streak between the two points. So it is cleared after the move and before the bullet shows.
  Trail::ClearBelow(bullet);
  bullet->SetActive(true);
  return bullet;
} catch (const std::exception& fault) {
  LogFault("GetBullet(), sBulletName=" + sBulletName, fault);
  return nullptr;
}

// --- Ahead of the first turn

void SkillEffectManager::PreLoadSkillEffect() {
  TracePreLoad("#1");
  const GameManager* game = GameManager::GetInstance();
  const auto stage = game ? game->StageRow() : nullptr;
  if (!stage) return;
  TracePreLoad("#2");
  CostumesByHero heroes;
  // One missing row ends the preloading for the player's units too. Take can still make copies
  // when they are asked for.
  if (!AddMonstersToPreload(heroes, stage->excelData.roundgroup_id, game->m_nLastRoundStage)) return;
  for (const PlayerBase* unit : PlayerManager::GetAllUnit())
    if (unit && unit->m_bPlayerTeam) AddHeroToPreload(heroes, unit->m_sInstantHero->m_nHeroID, unit->m_nCostume);
  TracePreLoad(Format("#4, count={0}", heroes.Count()));

  for (const auto& [id, costumes] : heroes) {
    const auto hero = DataHero_HeroBase::Instance()->GetResource(id);
    if (!hero) continue;
    for (const std::int32_t costume : costumes)
      for (std::size_t i = 0; i < hero->listSkill.size(); ++i) PreLoadSkill(hero->listSkill[i], costume, i);
  }
  TracePreLoad("#8");
  PreLoadCopy(m_lDustEffectManager, dustName, "#5, VFX_MoveDust");
  TracePreLoad("#9");
}

void SkillEffectManager::PreLoadSkill(std::int32_t nSkillID, std::int32_t nCostume, std::size_t place) {
  const auto skill = nSkillID < 1 ? nullptr : DataHero_SkillBase::Instance()->GetResource(nSkillID);
  // The costume is an offset to the row's id: with a VFXID of 500, costume 2 reads row 502.
  // Without such a row the skill is passed over.
  const auto row = skill ? DataVFX_VFX::Instance()->GetResource(skill->excelData.VFXID + nCostume) : nullptr;
  if (!row) return;
  // One copy for each name is enough here. Target effects and bullets below gain a copy with each
  // call, so two skills that share a bullet have two ready.
  const auto addOwn = [&](const std::string& name, const std::string& step) {
    if (std::ranges::find(m_lMySkillEffectManager, name, &SKillEffectData::sName) == m_lMySkillEffectManager.end())
      PreLoadCopy(m_lMySkillEffectManager, name, step);
  };
  const std::string& cutScene = skill->excelData.cutscene_efx;
  const stResData_VFX& vfx = row->excelData;
  addOwn(cutScene, Format("#4-1, i={0}, cutscene_efx={1}", place, cutScene));
  addOwn(vfx.VFX_my, Format("#4-2, i={0}, VFX_my={1}", place, vfx.VFX_my));
  PreLoadCopy(m_lSkillEffectManager, vfx.VFX_tg, Format("#4-3, i={0}, VFX_tg={1}", place, vfx.VFX_tg));
  // Leaves early so that the bullet steps are not traced for a skill without one.
  if (vfx.VFX_bullet.empty()) return;
  TracePreLoad(Format("#4-4-1, i={0}, VFX_bullet={1}", place, vfx.VFX_bullet));
  if (const Object* bullet = PreLoadCopy(m_lSkillBulletManager, vfx.VFX_bullet,
                                         Format("#4-4, i={0}, VFX_bullet={1}", place, vfx.VFX_bullet)))
    TracePreLoad(Format("#4-4-2, i={0}, prefab={1}", place, bullet->Name()));
}

// Catches the fault of a single copy, so one bad template costs its own effect and the rest still
// load. The step tells the log which one it was.
Object* SkillEffectManager::PreLoadCopy(Pool& pool, const std::string& name, const std::string& step) try {
  return AddCopy(pool, name);
} catch (const std::exception& fault) {
  LogFault("PreLoadSkillEffect() " + step, fault);
  return nullptr;
}

void SkillEffectManager::TracePreLoad(const std::string& step) const {
  Trace(" ---> DebugLoadTime, {0}::PreLoadSkillEffect() {1}", UtilFunction::LogComponentName(this), step);
}
