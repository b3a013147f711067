// The boss of a raid: its entrance, its walk, and the blow that it announces a turn ahead.
#include <algorithm>

#include "battle/model/GameManager.h"
#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/hud/rounds/UICutSceneSkillInfoManager.h"
#include "battle/view/hud/units/UIBossRaidUnitOverlay.h"
#include "battle/view/scene/InGameCamera.h"
#include "battle/view/scene/InGameCameraControl.h"
#include "battle/view/scene/InGameManager.h"
#include "battle/view/scene/effects/OverlayManager.h"
#include "data/hero/DataHero_SkillBase.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "net/session/PreLocalStatus.h"
#include "ui/UiSetters.h"

namespace {
/// The ready skill that automatic play thinks most of; among equals the later one.
std::size_t NextSkillOf(PlayerBase& boss) {
  // A boss that may not use skills, or is provoked, falls back on slot 0. The same 0 comes back
  // when no skill in the loop qualifies, so a caller can't tell these cases apart.
  if (boss.m_sInstantHero->m_nState_no_skilluse > 0 || boss.IsProvoked()) return 0;
  MapManager::Instance->PreMoveHexbyMoveRange(&boss, boss.m_sInstantHero->GetMoveRange(&boss));
  std::size_t best = 0;
  // Starting at 0 with a strict comparison below keeps out a skill whose use level is 0 or less,
  // however ready it is.
  std::int32_t bestLevel = 0;
  // The index is unsigned, so it is tested before it is lowered: the body sees size - 1 down to 0,
  // and an empty list gives no pass. With levels 3, 5, 5 in slots 0 to 2, slot 2 takes the lead,
  // slot 1 fails because 5 <= 5, slot 0 is lower, and the result is 2.
  for (std::size_t index = boss.m_lSkillData.size(); index-- > 0;) {
    const UnitSkillData& slot = boss.m_lSkillData[index];
    const auto skill = DataHero_SkillBase::Instance()->GetResource(slot.nSkillID);
    if (slot.nRemainTurn >= 1 || !skill || slot.m_bLock || skill->excelData.is_passive >= 1) continue;
    if (skill->excelData.ai_skill_use_level <= bestLevel) continue;
    // The search for a reachable target comes last, so it runs just for skills that would beat the
    // best one so far.
    if (!MapManager::Instance->CheckFindTargetPlayerEqualAttackDistanceablePath(slot.nSkillID, &boss)) continue;
    best = index;
    bestLevel = skill->excelData.ai_skill_use_level;
  }
  return best;
}

// One tile list is handed to the search for every target in turn, and the indicator is drawn once
// at the end. Empty references are skipped in the search, but the target list itself is passed on
// unchanged.
void MarkThreatenedTiles(PlayerBase& boss) {
  HexList tiles;
  for (const Ref<PlayerBase>& target : boss.m_lPreTargetUnits)
    if (target) MapManager::Instance->PreFindTargetRange(&boss, target, tiles);
  OverlayManager::ShowPreAttackIndicator(tiles, boss.m_lPreTargetUnits);
}

// Null when there is no battle, when the mode is another one or when no boss stands on the field,
// so callers must test the result.
PlayerBase* BossOfRaid(const PlayerManager& units) {
  const GameManager* const battle = GameManager::GetInstance();
  return battle && battle->m_eAreaModeType == AreaModeType::BossRaidDungeon ? units.GetBossRaid() : nullptr;
}

/// The boss looks to the left: that way is forward.
const char* WalkTriggerFor(Vec3 step) {
  // A step with no sideways part plays the plain walk even if z differs. Otherwise the sign of x
  // picks the forward or back set and the sign of z its variant: (-1, 0, 0.5) gives triggerGoUp,
  // (1, 0, -0.5) gives triggerGoBackDown.
  if (step.x == 0) return "triggerGo";
  if (step.x < 0) return step.z > 0 ? "triggerGoUp" : step.z < 0 ? "triggerGoDown" : "triggerGo";
  return step.z > 0 ? "triggerGoBackUp" : step.z < 0 ? "triggerGoBackDown" : "triggerGoBack";
}
}  // namespace

// --- The next blow

void PlayerBase::DrawPreRaidBossAutoPlayerSkillSlot() {
  // The test for an empty list is needed because NextSkillOf answers 0 even then, and that index
  // is used right away.
  if (!IsRaidBoss() || m_lSkillData.empty()) return;
  const std::size_t index = NextSkillOf(*this);
  const std::int32_t skillID = m_lSkillData[index].nSkillID;
  const auto skill = DataHero_SkillBase::Instance()->GetResource(skillID);
  const bool picksAhead = skill && HasPreTargets(skill);
  // Choosing the same skill again must not reshuffle targets that the player has already been
  // shown. Slot 0 is excepted, so as the fallback it picks its targets anew on each call.
  if (picksAhead && index != 0 && m_nSelectSkillID == skillID) return;  // it keeps to whom it has picked
  m_nSelectSkillID = skillID;
  if (picksAhead) {
    const std::int32_t distanceType = skill->excelData.distance_type;
    m_lPreTargetUnits.clear();
    // An area centred on the attacker has the boss itself as its one target, so the tiles are
    // worked out around it. Other types search the opposing team and pass on just the last decimal
    // digit of the type: 12 goes in as 2.
    if (distanceType == static_cast<std::int32_t>(SkillDistance_Type::Range_AttacketCenterTarget))
      m_lPreTargetUnits.emplace_back(this);
    else
      MapManager::updateNoRangeSelectTargetUnits(this, !m_bPlayerTeam, m_lPreTargetUnits, distanceType % 10);
    MarkThreatenedTiles(*this);
  }
  if (m_sUIBossRaidUnitOverlay) m_sUIBossRaidUnitOverlay->SetHeadUpSkillSlot(GetHeadsUpSkillSlot());
}

// The old marks go first, whether or not there is a boss, so a call outside a raid simply leaves
// the board unmarked.
void PlayerManager::DrawBossRaidTargetRange() {
  OverlayManager::ClearPreAttackIndicator();
  if (PlayerBase* const boss = BossOfRaid(*this)) MarkThreatenedTiles(*boss);
}

// std::erase returns how many entries it removed. The tiles are redrawn only if the unit really
// was a target, because its share of the marked area has to disappear with it.
void PlayerManager::RemoveBossRaidPreTarget(PlayerBase* sUnit) {
  PlayerBase* const boss = BossOfRaid(*this);
  if (boss && std::erase(boss->m_lPreTargetUnits, sUnit) > 0) DrawBossRaidTargetRange();
}

// --- The entrance

Routine PlayerManager::BossRaidIntroCutscene(Ref<PlayerBase> sBoss, std::int32_t nSkillID) {
  constexpr float untilItLands = 1.5f;
  // Stored before the first wait, since EndBossRaidIntroCutscene asks the boss for its selected
  // skill to find the sound it must stop.
  sBoss->m_nSelectSkillID = nSkillID;
  const auto skill = DataHero_SkillBase::Instance()->GetResource(nSkillID);
  if (!skill || skill->excelData.cutscene_efx.empty() || skill->excelData.animaiton_cutscene.empty()) co_return;
  InGameManager::Instance()->EnableBlackBG(true);
  co_await Seconds(darkBeforeIntro);

  InGameManager::Instance()->EnableBlackBG(false);
  Sound::Play(skill->excelData.cutscene_sound);
  if (SoundObject* const music = Sound::Music()) music->Pause();
  CutscenceSkillEffect(sBoss);
  ShowBoardAround(sBoss, false);
  sBoss->ShowShadow(false);
  // Started without being awaited, so it runs beside the animation that begins two lines further
  // down.
  Start(sBoss->DisibleShadow(untilItLands, true));
  sBoss->UnitAnimation(UnitAniType::START_IDLE);
  sBoss->PlayCutscene(skill->excelData.animaiton_cutscene, false, 1);

  PreLocalStatus::SelectStageInfo& seen = PreLocalStatus::g_SelectStageInfo;
  const std::int32_t stage = GameManager::GetInstance()->StageIndex();
  // The question must come before the save. The other way round, the stage would count as seen
  // during its very first showing, and the skip button would appear at once.
  UICutSceneSkillInfoManager::GetInstance()->ShowSkipActive(seen.checkBossIntroSkipStageIndex(stage));
  seen.SaveBossIntroSkipStageIndex(stage);
  // If the intro has already been ended by another call during this wait, the call after it
  // returns at its first line.
  co_await Seconds(skill->excelData.cutscene_delay);
  EndBossRaidIntroCutscene();
}

void PlayerManager::EndBossRaidIntroCutscene() {
  // std::exchange sets the flag and hands back its former value, so the first caller goes on and
  // later ones leave. This keeps the music, the camera and the battle from being set going twice.
  if (std::exchange(m_bCallEndRaidBossIntro, true)) return;
  const Ref<GameManager> battle = GameManager::GetInstance();
  UICutSceneSkillInfoManager::GetInstance()->ShowSkipActive(false);
  // Without a boss there is nothing on the field to restore, but EndIntroCutscene below still
  // runs, so the battle isn't held up.
  if (PlayerBase* const boss = GetBossRaid()) {
    if (const auto skill = boss->SelectedSkill(); skill && !skill->excelData.cutscene_sound.empty())
      Sound::Stop(skill->excelData.cutscene_sound);
    InGameCameraControl::GetInstance()->PlayCutScene(boss, "", {}, false, true, 0);
    battle->SetGamePlayStatus(GamePlayStutas::NoTouch);  // the turns have not begun
    InGameManager::Instance()->gameInCamera->ChangeChapter();
    if (SoundObject* const music = Sound::Music()) music->Resume();
    ShowBoardAround(boss, true);
    if (boss->m_sUnitAction) boss->m_sUnitAction->Play("Idle");
    boss->UnitAnimation(UnitAniType::IDLE);
  }
  battle->EndIntroCutscene();
}

// --- Its model

void PlayerBase::RaidMoveAnimation() {
  // Guards the front() below. Just the first tile of the path decides the direction, so a later
  // bend doesn't change the trigger.
  if (m_lMoveHexs.empty()) return;
  if (m_sUnitAction)
    m_sUnitAction->SetTrigger(WalkTriggerFor(m_lMoveHexs.front()->object->Position() - m_sCurHex->object->Position()));
  if (!m_sMoveSound.empty()) Sound::Play(m_sMoveSound + "_move");
}

// The effects are switched off but stay in the list.
void PlayerBase::DisableRaidBossCutsceneAniEffect() {
  for (const Ref<Object>& effect : lRaidBossCutsceneAniEffect) UtilFunction::SetUI_ActiveSelf(effect, false);
}
