/*
 * Brings a boss into its next phase between two turns, then lets the turn end. Without a phase row
 * the turn ends at once; without a cut-scene to show, an effect, a sound and short waits frame the
 * change. Otherwise a cut-scene runs, ended by a timer or by the skip control, whichever comes
 * first. Both lead to EndChangeUnitCutscene, where m_bCallEndChangeUnitCutscene lets one call
 * through, so that TurnOverProcess starts once for each change.
 */
#include "battle/model/GameManager.h"
#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/hud/rounds/UICutSceneSkillInfoManager.h"
#include "battle/view/scene/InGameCameraControl.h"
#include "battle/view/scene/effects/SkillEffectManager.h"
#include "data/hero/DataHero_Phase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "net/session/PreLocalStatus.h"
#include "ui/stack/RvSceneManager.h"

namespace {
/// The skill whose cut-scene shows the change; none when there is nothing to show, or the player has seen enough.
DataHero_SkillBase::Row PhaseCutScene(const stResData_Phase& phase) {
  if (GameManager::GetInstance()->CheckRaidPhaseSkipStatus()) return nullptr;
  const auto skill = DataHero_SkillBase::Instance()->GetResource(phase.cutscene_skillid);
  // A scene needs both its effect and its animation; a skill row with just one of them is handled
  // like no scene at all.
  const bool isWhole = skill && !skill->excelData.cutscene_efx.empty() && !skill->excelData.animaiton_cutscene.empty();
  return isWhole ? skill : nullptr;
}

void EnterNextPhase(PlayerBase* boss) { boss->PhaseUnitSkill(boss->m_sInstantHero->m_nPhase_index); }
}  // namespace

Routine PlayerManager::TuronOverChangeUnit(Ref<PlayerBase> sChangePlayer, Ref<PlayerBase> sCurrentTurnPlayer,
                                           bool bHighlightDealy, float nAddDelay, bool) {
  // Deaths still under way are let finish first, so the phase change does not overlap with them.
  if (IsDeathUnderWay()) co_await AwaitDeaths();
  const Ref<PlayerBase>& boss = sChangePlayer;
  const auto phase = DataHero_Phase::Instance()->GetResource(boss ? boss->m_sInstantHero->m_nPhase_index : 0);
  if (!phase) {
    Start(TurnOverProcess(sCurrentTurnPlayer, bHighlightDealy, nAddDelay, false));
    co_return;
  }
  const stResData_Phase& row = phase->excelData;
  // Decides when the boss changes: from 1 on only after the scene, in EndChangeUnitCutscene and
  // with the PHASE2 motion; below that while the scene starts, with PHASE1.
  const bool changesAtEnd = row.change_prefab_timing >= 1;
  const std::int32_t stage = GameManager::GetInstance()->StageIndex();
  PreLocalStatus::SelectStageInfo& seen = PreLocalStatus::g_SelectStageInfo;

  const auto skill = PhaseCutScene(row);
  if (!skill) {
    if (const auto effects = SkillEffectManager::GetInstance())
      effects->SummonSKillEffect(row.cutscene_skillid_effect, boss->m_sCurHex);
    if (changesAtEnd) seen.SaveBossPhaseSkipStageIndex(stage);
    Sound::Play(row.cutscene_skillid_effect_sound);
    // The effect gets half a second before the change, and the changed boss another second before
    // the turn goes on.
    co_await Seconds(0.5f);
    EnterNextPhase(boss);
    boss->DrawPreRaidBossAutoPlayerSkillSlot();
    co_await Seconds(1);
    Start(TurnOverProcess(sCurrentTurnPlayer, bHighlightDealy, nAddDelay, false));
    co_return;
  }

  boss->m_nSelectSkillID = row.cutscene_skillid;
  co_await Seconds(1);
  // Has to be cleared before the scene can end. Left true from the last change, it would make
  // EndChangeUnitCutscene return at once, and the turn would never be handed on.
  m_bCallEndChangeUnitCutscene = false;
  const std::string& sound = skill->excelData.cutscene_sound;
  OpenCutScene(boss);
  boss->PlayCutscene(skill->excelData.animaiton_cutscene, true, 0);
  if (!changesAtEnd) EnterNextPhase(boss);
  boss->UnitAnimation(changesAtEnd ? UnitAniType::PHASE2 : UnitAniType::PHASE1);
  // The check comes before SaveBossPhaseSkipStageIndex below; the other way round, this very
  // showing would already count as seen. The control gets the same values as the timer, so that
  // both can end the scene alike.
  if (const auto skip = UICutSceneSkillInfoManager::GetInstance(); skip && seen.checkBossPhaseSkipStageIndex(stage))
    skip->ShowChangeUnitSkipActive(true, changesAtEnd, boss, phase, sCurrentTurnPlayer, sound, bHighlightDealy,
                                   nAddDelay, false);
  if (changesAtEnd) seen.SaveBossPhaseSkipStageIndex(stage);
  // The capture copies the values, including the string behind the reference sound, because the
  // timer runs on after this routine has finished. The handle is kept so that an early end can
  // stop the timer.
  phaseCutScene_ = Start(EndPhaseCutSceneAfter(skill->excelData.cutscene_delay, [=, this] {
    EndChangeUnitCutscene(changesAtEnd, boss, phase, sCurrentTurnPlayer, sound, bHighlightDealy, nAddDelay, false);
  }));
}

Routine PlayerManager::EndPhaseCutSceneAfter(float seconds, std::function<void()> end) {
  co_await Seconds(seconds);
  end();
}

// Ends the scene and puts music, camera, board and boss back into their state for play. The turn
// itself goes on a second later, in EndChangeUnitCutsceneTurnOver.
void PlayerManager::EndChangeUnitCutscene(bool bRollbackChange, PlayerBase* sChangePlayer,
                                          const Ptr<const DataHero_PhaseRow>& sPhase, PlayerBase* sCurrentTurnPlayer,
                                          const std::string& sCutsceneSound, bool bHighlightDealy, float nAddDelay,
                                          bool bStartGame) {
  // The first call sets the flag and goes on; a second one, from the timer or the skip control,
  // finds it true and does nothing.
  if (std::exchange(m_bCallEndChangeUnitCutscene, true)) return;
  phaseCutScene_.Stop();  // the time of a skipped one must not end the next
  if (const auto skip = UICutSceneSkillInfoManager::GetInstance()) skip->DisibleChangeUnitSkipActive();
  // A change due after the scene is made here and not in the timer, so a skipped scene still
  // brings the new phase.
  if (bRollbackChange) EnterNextPhase(sChangePlayer);
  if (!sCutsceneSound.empty()) Sound::Stop(sCutsceneSound);
  if (RvSceneManager* screens = RvSceneManager::Instance(); screens && !sPhase->excelData.change_bgm.empty())
    screens->Audio_PlayMusic(sPhase->excelData.change_bgm, true);
  if (SoundObject* music = Sound::Music()) music->Resume();
  if (InGameCameraControl* camera = InGameCameraControl::GetInstance())
    camera->PlayCutScene(sChangePlayer, "", {}, false, true, 0);
  HighlightUnit(false);
  ShowBoardAround(sChangePlayer, true);
  UpdateExceptTargetAllUnitBuffIcon(sChangePlayer);
  if (sChangePlayer->m_sUnitAction) sChangePlayer->m_sUnitAction->Play("Idle");
  sChangePlayer->UnitAnimation(UnitAniType::IDLE);
  sChangePlayer->DisableRaidBossCutsceneAniEffect();
  Start(EndChangeUnitCutsceneTurnOver(sChangePlayer, sCurrentTurnPlayer, bHighlightDealy, nAddDelay, bStartGame));
}

Routine PlayerManager::EndChangeUnitCutsceneTurnOver(Ref<PlayerBase> sChangePlayer, Ref<PlayerBase> sCurrentTurnPlayer,
                                                     bool bHighlightDealy, float nAddDelay, bool bStartGame) {
  co_await Seconds(1);
  // The boss may be gone after the second of waiting, hence the test. The turn is ended in any
  // case, since the battle would otherwise stand still.
  if (sChangePlayer) sChangePlayer->DrawPreRaidBossAutoPlayerSkillSlot();
  Start(TurnOverProcess(sCurrentTurnPlayer, bHighlightDealy, nAddDelay, bStartGame));
}
