/*
 * Takes a dying unit from the last blow to its removal. An ordinary death falls, runs the skills
 * tied to it and leaves the removal to PlayerManager. A death that decides the battle gets a
 * slow-motion sequence instead, which ends in CheckEndGame. m_bDirectCallCheckEndGame keeps a
 * second such sequence from starting. Both ways go through Fall, whose DIE animation also drops
 * the reward.
 */
#include <algorithm>

#include "battle/model/GameManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/hud/rounds/UICutSceneSkillInfoManager.h"
#include "battle/view/hud/rounds/UIObjectManager.h"
#include "battle/view/hud/units/UITextOverlayManager.h"
#include "battle/view/hud/units/UIUnitOverlayManager.h"
#include "battle/view/scene/InGameCameraControl.h"
#include "battle/view/scene/IngameRewardGroupData.h"
#include "battle/view/scene/KX_Test_FlotFallow.h"
#include "battle/view/scene/effects/OverlayManager.h"
#include "battle/view/scene/effects/SkillEffectManager.h"
#include "engine/base/Clock.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "ui/Presentation.h"

namespace {
constexpr std::int32_t silverPerPile = 150, mostPiles = 3;
constexpr float dropDelay = 0.6f;

/// Only the numbers of the last blow stay.
void ClearViewForLastBlow() {
  const auto banners = UIObjectManager::GetInstance();
  // Texts that hang below the banners would vanish with them, so they move to the banners' parent
  // before the banners are switched off.
  if (const auto texts = UITextOverlayManager::instance; texts && banners && texts->object->IsBelow(banners->object))
    texts->object->Parent()->SetParent(banners->object->Parent());
  if (banners) banners->SetObjectActive(false);
  if (const auto overlays = UIUnitOverlayManager::GetInstance()) overlays->ShowUnitOverlay(false);
  if (OverlayManager::Instance) OverlayManager::Instance->object->SetActive(false);
}

void DarkenView() {
  const auto covers = UICutSceneSkillInfoManager::GetInstance();
  if (!covers || !covers->FinishBlackBGImage) return;
  Component::StartOn(covers->FinishBlackBGImage,
                     UtilFunction::FadeInToRoutine(0, 0.4f, covers->FinishBlackBGImage, 0.7f));
}
}  // namespace

Routine PlayerBase::DeadRoutine() {
  PlayerManager* units = PlayerManager::GetInstance();
  if (IsDecidingDeath()) {
    units->Start(DecidingDeath());
    co_return;
  }
  Fall(true);
  units->RemoveBossRaidPreTarget(this);
  float textDelay = 0.4f;
  std::int32_t successes = 0, texts = 0;
  units->RunDeadCndSkill(this, textDelay, successes, texts);
  const GameManager* battle = GameManager::GetInstance();
  const float motion = battle ? battle->m_fDeadMotionDealy : 1;
  // The wait grows with the texts shown, up to two. With motion 1, a textDelay of 0.4 and three
  // texts it is 1 + 0.4 * 2 = 1.8 seconds. RemoveAfter then sets DEAD, and OnFrame removes the
  // unit.
  units->Start(units->RemoveAfter(this, motion + textDelay * static_cast<float>(std::min(texts, 2))));
}

// The player's last hero decides in any round, the last foe only in the last round. In BOSS_WAR
// the last boss decides even if other foes still stand.
bool PlayerBase::IsDecidingDeath() const {
  const PlayerManager& units = *PlayerManager::Instance;
  const GameManager* battle = GameManager::GetInstance();
  if (!battle || units.m_bDirectCallCheckEndGame) return false;
  if (units.GetPreReaminHeroCount(m_bPlayerTeam) == 0 && (m_bPlayerTeam || battle->checkLastRound())) return true;
  return battle->m_eStageMode == StageClearType::BOSS_WAR && m_bBoss && units.GetPreBossHeroCount() <= 0;
}

// Counts the death for the unit's team, so it must run once per death. A guard is ended first,
// since its flag and shield would otherwise last into the dying motion.
void PlayerBase::Fall(bool sinks) {
  PlayerManager& units = *PlayerManager::Instance;
  units.m_bCurrentTurnDeadUnit = true;
  ++(m_bPlayerTeam ? units.m_nMytemaDeadCount : units.m_nOtherTeamDeadCount);
  if (IsInAnimatorState("Guard")) UnitAnimation(UnitAniType::END_GUARD);
  UnitAnimation(UnitAniType::DIE, sinks);
}

// The waits are game time: they stretch with the slow motion.
Routine PlayerBase::DecidingDeath() {
  const Ref<PlayerManager> units = PlayerManager::GetInstance();
  const Ref<GameManager> battle = GameManager::GetInstance();
  const Ref<InGameCameraControl> camera = InGameCameraControl::GetInstance();
  // Once the player has given up meanwhile, the time is no longer this routine's to set.
  const auto setSpeed = [&](float scale) {
    if (!battle->m_bGameOver) Clock::SetTimeScale(scale);
  };
  // Set before the first wait, so that a unit dying during the sequence takes the ordinary way and
  // IsDeathUnderWay holds nobody up.
  units->m_bDirectCallCheckEndGame = true;
  Fall(false);
  if (battle->m_eStageMode == StageClearType::BOSS_WAR && units->GetBossHeroCount() < 1) units->AllEnemyDead();
  if (camera) camera->StopTargetCamera();
  setSpeed(0.1f);
  co_await EndOfFrame();

  if (camera) camera->SetDeadTargetCamera(object->Position());
  ClearViewForLastBlow();
  // At speed 0.1 these 0.22 seconds last about 2.2 real ones; the 0.1 seconds at speed 0.4 further
  // down last about 0.25.
  co_await Seconds(0.22f);
  if (camera && camera->sKX_Test_FlotFallow) camera->sKX_Test_FlotFallow->SetZoomPostion(true, false);
  if (const auto effects = SkillEffectManager::GetInstance()) effects->DisibleResourceAmount();
  co_await Seconds(0.1f);
  setSpeed(0.4f);
  co_await Seconds(0.1f);
  setSpeed(0.7f);
  if (UITextOverlayManager::instance) UITextOverlayManager::instance->object->SetActive(false);
  co_await Seconds(0.1f);
  setSpeed(1.2f);
  co_await Seconds(1);

  units->RemoveBossRaidPreTarget(this);
  // The list loses the unit itself here, as this way does not pass through RemoveAfter. It has to
  // happen before CheckEndGame.
  std::erase(units->m_lPlayers, this);
  // Only living units of the other team cheer, and towers are left out.
  for (PlayerBase* unit : units->m_lPlayers)
    if (unit->m_bPlayerTeam != m_bPlayerTeam && !unit->m_bTowerHero && !unit->bDead)
      unit->UnitAnimation(UnitAniType::VICTORY);
  co_await Seconds(1.5f);
  DarkenView();
  co_await Seconds(0.3f);
  battle->CheckEndGame();
}

void PlayerBase::RewardItemDrop() {
  const auto effects = SkillEffectManager::GetInstance();
  if (m_bPlayerTeam || !effects) return;
  const std::int32_t silver = std::max(m_nMonsterRewardSilver, 0);
  const std::int32_t ap = std::max(m_nMonsterRewardAP, 0), crystals = std::max(m_nMonsterRewardCristal, 0);
  // One pile for each 150 silver begun, three at most: 150 gives (149 / 150) + 1 = 1, 151 gives 2,
  // and 1000 would give 7 but is cut to 3.
  const std::int32_t piles = silver > 0 ? std::min((silver - 1) / silverPerPile + 1, mostPiles) : 0;
  // Each pile counts as one thing, and AP and crystals add one each when present. From two things
  // on they share one group effect, so 200 silver alone already makes a group.
  if (piles + (ap > 0) + (crystals > 0) >= 2) {
    IngameRewardGroupData group{.nCrystal = crystals, .nAP = ap};
    std::int32_t* const pile[mostPiles] = {&group.nSilver1, &group.nSilver2, &group.nSilver3};
    // The last pile takes the remainder, so the sum stays exact: 400 silver becomes 133, 133 and
    // 134.
    for (std::int32_t i = 0; i < piles; ++i) *pile[i] = silver / piles + (i == piles - 1 ? silver % piles : 0);
    Start(effects->showResouceEffect(dropDelay, "ItemDrop_Group", this, group));
  } else if (silver > 0) {
    Start(effects->showResouceEffect(dropDelay, "ItemDrop_Coin", this, silver, "DROP_coin"));
  } else if (ap > 0) {
    Start(effects->showResouceEffect(dropDelay, "ItemDrop_AP", this, ap, "DROP_ap"));
  } else if (crystals > 0) {
    Start(effects->showResouceEffect(dropDelay, "ItemDrop_Cash", this, crystals, "DROP_crystal"));
  }
}
