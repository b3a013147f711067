/*
 * Takes a blow from the order to the swing of the weapon. AttackPlayer and
 * AttackAllOtherTeamPlayer check the order, and BeginAttack records the pair in m_sAttackPlayer
 * and m_sDefenderPlayer and starts RunAttackAnimation, which sees to cut-scene, camera and board
 * before it calls Swing. A counter-attack comes in through RevengeAttackAnimation, rewrites the
 * same two members and joins at Swing. Swing arms the hit, and m_bRevengeAttackState, set earlier
 * on either path, tells that hit which kind of blow it belongs to.
 */
#include "battle/model/BattleMode.h"
#include "battle/model/BattleView.h"
#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/scene/InGameCameraControl.h"
#include "battle/view/scene/KX_Test_FlotFallow.h"
#include "battle/view/scene/effects/OverlayManager.h"
#include "battle/view/scene/effects/SkillEffectManager.h"
#include "cards/rules/HeroVoice.h"
#include "data/general/DataVFX_VFX.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Clock.h"
#include "engine/device/Sound.h"
#include "engine/objects/Object.h"

namespace {
constexpr std::int32_t msgCounterAttack = 100301;
constexpr float cameraMoveSeconds = 0.5f, secondWeaponLag = 0.1f;

enum class Aim { OneTile, WholeTeam };

/// Strong hits may get a cut-scene. Against one tile, the more often a unit lands them the less often they do.
bool RollsCutScene(const GameManager& battle, PlayerBase* attacker, PlayerBase* defender, Aim aim) {
  const InstantHero& stats = *attacker->m_sInstantHero;
  const AttackStateType state = UtilFunction::GetAttackStateType(
      UtilFunction::GetElementRelationType(&stats, defender->m_sInstantHero.get()), attacker, defender);
  const bool isCritical = state == AttackStateType::Critical;
  if (!isCritical && state != AttackStateType::Smashing) return false;
  const std::int32_t roll = attacker->GetRandomSeed(_tagRT::Extra_1);
  const std::int32_t ratio = isCritical ? battle.m_nCutScenePlayCriticalRatio : battle.m_nCutScenePlaySmashingRatio;
  // Against the whole team the configured ratio is itself the limit, and the unit's own rates
  // don't count.
  if (aim == Aim::WholeTeam) return roll <= ratio;
  const std::int32_t sum = ratio + (isCritical ? stats.GetCriticalRate() : stats.GetSmashingRate());
  // The limit is 5000 / sum, so it falls as the unit's rate grows: a ratio of 30 with a rate of 20
  // lets rolls up to 100 pass, with a rate of 70 rolls up to 50. A sum of zero, which can't be
  // divided by, always plays the scene, and a negative one never does.
  return sum == 0 || (sum > 0 && roll <= ToInt(100.0f / static_cast<float>(sum) * 50));
}

// Needs an attacker with a selected skill, which both callers have checked. The order of the tests
// matters: m_bPassRandomPlayCutScene overrules even a camera that is set to keep still, and that
// setting in turn overrules the training stage. An attack on the whole team goes by neither of the
// last two.
bool WantsCutScene(PlayerBase* attacker, PlayerBase* defender, Aim aim) {
  const GameManager* battle = GameManager::GetInstance();
  if (!battle || attacker->SelectedSkill()->excelData.animaiton_cutscene.empty()) return false;
  if (battle->m_bPassRandomPlayCutScene) return true;
  if (aim == Aim::OneTile && battle->m_eCameraMoving == StageGameCameraMovingType::None) return false;
  if (aim == Aim::OneTile && battle->m_eAreaModeType == AreaModeType::TrainnigStage) return true;
  return RollsCutScene(*battle, attacker, defender, aim);
}

/// Unless the player wants the camera to keep still.
bool ZoomIn(InGameCameraControl& camera, bool atOnce) {
  if (GameManager::GetInstance()->m_eCameraMoving == StageGameCameraMovingType::None || !camera.sKX_Test_FlotFallow)
    return false;
  camera.sKX_Test_FlotFallow->SetZoomPostion(false, atOnce);
  return true;
}

// Returns true when the camera was sent off, so that AimCamera can report a movement to wait for.
bool FollowIfOffScreen(InGameCameraControl* camera, const PlayerBase* unit) {
  if (!camera || !unit || !camera->CheckOutScreen(unit->object->Position())) return false;
  camera->SetTargetCamera(unit->object->Position(), 2, true);
  return true;
}

void ShowOwnEffect(PlayerBase* attacker, bool onSecondWeapon) {
  if (const auto effects = SkillEffectManager::GetInstance())
    effects->AttackerSkillEffect(attacker->m_nSelectSkillID, attacker,
                                 attacker->GetSkillVFXID(attacker->SelectedSkill()), onSecondWeapon);
}
}  // namespace

bool PlayerManager::AttackPlayer(PlayerBase* sAttackerUnit, PlayerBase* sDefenderUnit) {
  if (!sAttackerUnit || !sDefenderUnit || sAttackerUnit->m_sAct != ACT::ATTACKHILIGHT) return false;
  const auto skill = sAttackerUnit->SelectedSkill();
  if (!skill) return false;
  // True stands for the player's team as the one to be targeted: a player's unit that helps gives
  // true == true, an enemy that attacks gives false == false. The two other pairings give false.
  const bool side = sAttackerUnit->m_bPlayerTeam == IsHelpingSkill(skill->eSkillType);
  if (MapManager::GetDistance(sAttackerUnit->m_sCurHex, sDefenderUnit->m_sCurHex) > sAttackerUnit->m_nAttackRange ||
      !MapManager::CheckHexUnitObject(sDefenderUnit->m_sCurHex, true, false, side)) {
    // An order refused for its range or its tile makes the unit pass, while the checks further up
    // return without touching its state.
    sAttackerUnit->SetPlayerAction(ACT::PASS);
    return false;
  }
  BeginAttack(sAttackerUnit, sDefenderUnit, WantsCutScene(sAttackerUnit, sDefenderUnit, Aim::OneTile));
  return true;
}

bool PlayerManager::AttackAllOtherTeamPlayer(PlayerBase* sAttackerUnit, PlayerBase* sDefenderUnit) {
  if (!sAttackerUnit) return false;
  if (!sDefenderUnit || sAttackerUnit->m_sAct != ACT::ATTACKHILIGHT || !sAttackerUnit->SelectedSkill()) {
    // Here a missing defender, a wrong state or a missing skill makes the unit pass too. Range
    // isn't checked, since the whole team is the target.
    sAttackerUnit->SetPlayerAction(ACT::PASS);
    return false;
  }
  BeginAttack(sAttackerUnit, sDefenderUnit, WantsCutScene(sAttackerUnit, sDefenderUnit, Aim::WholeTeam));
  return true;
}

void PlayerManager::BeginAttack(PlayerBase* attacker, PlayerBase* defender, bool wantsCutScene) {
  // The pair is recorded before the routine starts, because RunAttackAnimation takes no units and
  // reads them from these members.
  m_sAttackPlayer = attacker;
  m_sDefenderPlayer = defender;
  attacker->SetPlayerAction(ACT::ATTACK);
  if (wantsCutScene) {
    OpenCutScene(attacker);
    attacker->UnitAnimation(UnitAniType::SKILL1);
    attacker->PlayCutscene(attacker->SelectedSkill()->excelData.animaiton_cutscene, true, 0);
  }
  Start(RunAttackAnimation(wantsCutScene));
}

// Leaves the music paused and the board hidden around the unit. RunAttackAnimation undoes both, so
// a caller has to start that routine afterwards.
void PlayerManager::OpenCutScene(PlayerBase* unit) {
  Sound::Play(unit->SelectedSkill()->excelData.cutscene_sound);
  if (SoundObject* music = Sound::Music()) music->Pause();
  CutscenceSkillEffect(unit);
  ShowBoardAround(unit, false);
}

void PlayerManager::CutscenceSkillEffect(PlayerBase* sAttackerPlayer) {
  const auto skill = sAttackerPlayer->SelectedSkill();
  const auto effects = SkillEffectManager::GetInstance();
  if (effects && skill && !skill->excelData.cutscene_efx.empty())
    effects->CutscenceSkillEffect(skill->excelData.id, sAttackerPlayer);
}

Routine PlayerManager::RunAttackAnimation(bool bPlayCutScene) {
  m_bRevengeAttackState = false;
  // Local references keep the routine on the pair it began with, even if the members are rewritten
  // while it waits.
  const Ref<PlayerBase> attacker = m_sAttackPlayer, defender = m_sDefenderPlayer;
  const Ref<InGameCameraControl> camera = InGameCameraControl::GetInstance();
  OverlayManager::ClearAllOverlay();
  if (bPlayCutScene) {
    FollowIfOffScreen(camera, defender);
    co_await Seconds(attacker->SelectedSkill()->excelData.cutscene_delay);
    if (camera) {
      camera->PlayCutScene(attacker, "", {}, false, true, 0);
      ZoomIn(*camera, true);
    }
  } else if (camera && camera->bUnitMoveCameraAnimation) {
    co_await Seconds(cameraMoveSeconds);
  }

  HighlightUnit(true);
  // After a cut-scene AimCamera isn't called at all, as the camera has been placed above. The
  // result decides whether the swing waits half a second or goes on with a wait of zero.
  const bool cameraMoves = !bPlayCutScene && AimCamera(attacker, defender);
  ShowBoardAround(attacker, true);
  if (bPlayCutScene) UpdateExceptTargetAllUnitBuffIcon(attacker);
  co_await Seconds(cameraMoves ? cameraMoveSeconds : 0);

  if (SoundObject* music = Sound::Music()) music->Resume();
  if (const auto effect = attacker->SelectedEffect()) Sound::Play(effect->excelData.VFX_my_sound_cast);
  Swing(attacker, defender);
}

bool PlayerManager::AimCamera(PlayerBase* attacker, PlayerBase* defender) {
  InGameCameraControl* camera = InGameCameraControl::GetInstance();
  if (!camera) return false;
  const bool follows = FollowIfOffScreen(camera, defender);
  const std::int32_t chance = attacker->SelectedSkill()->excelData.camera_zoom;
  // The test for chance > 0 is needed because a roll of 0 would pass against a chance of 0. With a
  // chance of 30, rolls from 0 to 30 zoom in. This applies to the player's units, and not when the
  // camera already follows the defender.
  const bool byChance = !follows && chance > 0 && Random::Range(0, 100) <= chance && attacker->m_bPlayerTeam;
  const bool isBossSkill = attacker->m_bBoss && attacker->getSkillSlot(attacker->m_nSelectSkillID) > 0;
  // ZoomIn stands before follows so that a boss's skill still zooms when the camera is already on
  // its way. The other way round, the short circuit would skip it.
  return ((byChance || isBossSkill) && ZoomIn(*camera, false)) || follows;
}

void PlayerManager::Swing(PlayerBase* attacker, PlayerBase* defender) {
  const auto skill = attacker->SelectedSkill();
  // The name appears over active skills that have a cooldown, so a plain attack without one is
  // swung unannounced.
  if (skill && skill->excelData.is_passive == 0 && skill->excelData.skill_cool > 0)
    View().drawIngameText(0, attacker->GetFixedPos(SkillEffectNodeType::FOOT) + Vec3(0, 0, 0.5f),
                          skill->excelData.skillname, IngameTextType::PLAYSKILL, skill->excelData.icon);
  if (skill) attacker->UnitAnimation(skill->eAttackAniType);
  attacker->updateAttackRotation(defender);
  // Armed after the motion has been set off, since the watch measures that motion, and before the
  // slot is looked up, so that a missing slot costs the effects but not the hit.
  ArmHit(attacker);
  const UnitSkillData* slot = attacker->GetUnitSkillData(attacker->m_nSelectSkillID);
  if (!slot) return;
  Start(MySkillEffect(attacker, slot->nVFX_my_delay));
  // The second weapon follows a tenth of a second behind the first: with a delay of 0.3 its effect
  // is due at 0.4.
  if (attacker->m_NodeWeaponSecond) Start(MySecondSkillEffect(attacker, slot->nVFX_my_delay + secondWeaponLag));
}

Routine PlayerManager::MySkillEffect(Ref<PlayerBase> sAttacker, float nDealy) {
  const auto effect = sAttacker->SelectedEffect();
  if (!effect) co_return;
  UtilFunction::PlayHeroIngameVoice(DataVFX_VFX::Instance()->GetVFXMyVoice(effect->excelData.VFX_id));
  co_await Seconds(nDealy);
  Sound::Play(effect->excelData.VFX_my_sound);
  // The row was fetched before the wait, so the sound plays even if the attacker has gone by now.
  // The effect needs the unit itself and is dropped.
  if (sAttacker && !effect->excelData.VFX_my.empty()) ShowOwnEffect(sAttacker, false);
}

Routine PlayerManager::MySecondSkillEffect(Ref<PlayerBase> sAttacker, float nDealy) {
  co_await Seconds(nDealy);
  const auto effect = sAttacker ? sAttacker->SelectedEffect() : nullptr;
  if (!effect || effect->excelData.VFX_second_attack == 0 || effect->excelData.VFX_my.empty()) co_return;
  const SkillEffectNodeType node = effect->eSkillEffectMyNodeType;
  // The effect is repeated just for skills that show it on a weapon. One shown on another node
  // would otherwise appear twice in the same place.
  if (node == SkillEffectNodeType::WEAPON || node == SkillEffectNodeType::CHILD_WEAPON) ShowOwnEffect(sAttacker, true);
}

// The roles are swapped here: sAttacker is the unit that was struck and now strikes back,
// sDefender the one that made the first attack.
Routine PlayerManager::RevengeAttackAnimation(Ref<PlayerBase> sAttacker, Ref<PlayerBase> sDefender, float nDelay) {
  m_sAttackPlayer = sAttacker;
  m_sDefenderPlayer = sDefender;
  m_bRevengeAttackState = true;
  co_await Seconds(nDelay + 1);
  // Whoever the first blow has moved or killed is out of the way before the targets are gathered.
  if (positionFunction_.Running()) co_await positionFunction_;
  if (IsDeathUnderWay()) co_await AwaitDeaths();

  if (sDefender) sDefender->InitMyAttackSkillEffect();
  const bool defenderFell = !sDefender || sDefender->bDead;
  if (defenderFell || !sAttacker || sAttacker->bDead || IsBattleOver()) {
    // No hit will follow on this path, so the turn must be ended here or the battle would wait for
    // good. TurnOver is told about sDefender because the turn belongs to it.
    TurnOver(defenderFell);
    co_return;
  }
  View().drawIngameText(0, sAttacker->GetFixedPos(SkillEffectNodeType::BODY),
                        ResManagerMessage::GetMsg(msgCounterAttack), IngameTextType::BUFF);
  // A counter-attack uses the first skill. The slot has to be set before Swing, which takes
  // motion, effects and delays from the selected skill.
  sAttacker->setSkillSlot(0);
  // Gathers the targets of the counter-attack, which the volleys and the fan-out read later, so it
  // has to come before Swing.
  MapManager::Instance->RevengeDrawAttackTargetHex(sAttacker, sDefender);
  Swing(sAttacker, sDefender);
}

Routine PlayerManager::HitTimeDelay(float nDelay) {
  Clock::SetTimeScale(0.3f);
  co_await Seconds(nDelay);
  GameManager::GetInstance()->UpdateGameSpeed();
}
