/*
 * Drives the battle from one unit's turn to the next. StartGame picks the first unit and starts
 * TurnOverProcess, which shows the unit, settles its start-of-turn effects and then either ends
 * the turn at once or hands over control. TurnOver closes the turn, and CalculateTurnAndChangeTurn
 * picks the next unit and starts the process again. m_sCurrentPlayer is the state they share, and
 * PickUnit must succeed before it is used. The routines pause between steps, so after a pause they
 * ask again whether the unit still exists and the battle still runs.
 */
#include <algorithm>

#include "battle/model/BattleMode.h"
#include "battle/model/BattleTips.h"
#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/model/TurnManager.h"
#include "battle/view/hud/controls/InGameOptionManager.h"
#include "battle/view/hud/controls/SkillManager.h"
#include "battle/view/scene/InGameCameraControl.h"
#include "battle/view/scene/InGameManager.h"
#include "battle/view/scene/KX_Test_FlotFallow.h"
#include "battle/view/scene/effects/OverlayManager.h"
#include "core/log/Log.h"
#include "data/hero/DataHero_Phase.h"
#include "data/quest/DataQuest_TutorialBE_New.h"
#include "engine/base/Clock.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scenes.h"
#include "net/records/BattleResult.h"
#include "net/session/PreLocalStatus.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

namespace {
constexpr const char* tutorialPopup = "KxGamePopup_IngameTutorial_New";
constexpr float secondsPerPassiveText = 0.4f;
constexpr float quietTurnEnd = 0.5f;  // a turn's end without any text takes no longer

std::int32_t CurrentMapId() { return InGameManager::Instance() ? InGameManager::Instance()->StageMapId() : 0; }

void ShowRangesOf(PlayerBase* unit) {
  MapManager::Instance->DrawMoveHexbyMoveRange(unit, unit->m_sInstantHero->GetMoveRange(unit), false);
}

void HideSkillButtons() {
  if (const auto bar = SkillManager::GetInstance()) bar->EnableSkillBtn(nullptr, false);
}

void OfferPassAndInfo(bool offered) {
  if (const auto options = InGameOptionManager::GetInstance()) options->UpdatePassTurnAndInfoBtn(offered);
}

// A skill id above 0 in the phase row makes that skill the sole condition; otherwise the unit's
// column decides. With condition_posend 3, a unit at X 3 ends its phase and one at X 4 does not. A
// unit without a phase row has no phase to end.
bool EndsPhase(const PlayerBase& unit) {
  const auto phase = DataHero_Phase::Instance()->GetResource(unit.m_sInstantHero->m_nPhase_index);
  if (!phase) return false;
  const stResData_Phase& row = phase->excelData;
  if (row.condition_useskillid > 0) return row.condition_useskillid == unit.m_nSelectSkillID;
  return unit.m_sCurHex->m_sMapPos.X <= row.condition_posend;
}

/// The camera stays with the raid boss while its texts and parts have something to show. Seconds until the next turn.
float LeaveRaidBoss(Component* host, float textSeconds, bool partChanged) {
  // Exactly quietTurnEnd still counts as no text, because CloseTurn passes that kind of value on
  // for a silent end.
  const bool hasTexts = textSeconds > quietTurnEnd;
  // Both reasons together hold the camera for 3.5 seconds, one alone for 2, none for 0, which
  // sends it back at once.
  const float stay = hasTexts && partChanged ? 3.5f : hasTexts || partChanged ? 2 : 0;
  if (InGameCameraControl* camera = InGameCameraControl::GetInstance()) {
    if (stay > 0)
      host->Start(camera->DelayBossRaidTurnCamera(stay, false, CurrentMapId()));
    else
      camera->BossRaidTurnCamera(false, CurrentMapId());
  }
  constexpr float cameraReturn = 1.5f;
  // Texts of 3 seconds without a changed part give a stay of 2 and a result of max(3.5, 3) = 3.5.
  // Texts of 6 seconds outlast the camera and give 6. The result never falls below 1.5.
  return std::max(stay + cameraReturn, textSeconds);
}
}  // namespace

void PlayerManager::StartGame() {
  InitAmbientLight();
  if (!PickUnit())
    return UtilFunction::LogError(
        Format("*** Error StartGame Null PlayerBase StageIndex:{0}", PreLocalStatus::g_SelectStageInfo.nStageIndex()));
  m_sCurrentPlayer->SetCurrentTurnOutLineEffect(true);
  GameManager& battle = *GameManager::GetInstance();
  // With a tutorial waiting the status stays as it is; OpenTutorial blocks touches and
  // AfterTutorialDrawMoveHex switches to Play.
  if (!battle.GetIngameTutorial()) battle.SetGamePlayStatus(GamePlayStutas::Play);
  ShowRaidTouchTiles();
  Start(TurnOverProcess(m_sCurrentPlayer, false, 0, true));
  // The play time display in TurnManager stays still while this is 0, so setting it starts that
  // clock.
  battle.m_sBattleResultData->nRecordStartTime = Clock::Ticks();
}

// False means that no unit could be chosen, and callers must then leave m_sCurrentPlayer alone.
bool PlayerManager::PickUnit() {
  if (UpdateCurrentTurnIndex() < 0) return false;
  // Remembers the gauge as it stood at the pick, so that CloseTurn can take off just this amount.
  m_sCurrentPlayer->m_nInitTurnValue = m_sCurrentPlayer->m_nTurnValue;
  return true;
}

void PlayerManager::ShowRaidTouchTiles() {
  if (GetBossRaid()) AllShowTouchPartTile(!m_sCurrentPlayer->IsRaidBoss());
}

// Ends in one of three ways: a dead unit goes to TurnOver(true), one held by stateBuff goes to
// TurnOver(false), and any other gets control. The first two count the turn here, while for the
// third GiveControl or the tutorial's end does it, so a turn is counted once.
Routine PlayerManager::TurnOverProcess(Ref<PlayerBase> sUnit, bool bHighlightDealy, float nAddDelay, bool bStartGame) {
  if (!sUnit) co_return;
  co_await LookAtNextUnit(sUnit, bHighlightDealy, nAddDelay, bStartGame);
  if (IsDeathUnderWay()) co_await AwaitDeaths();
  // Asked after the deaths have played out, since the last of them may have decided the battle.
  if (IsBattleOver() || !sUnit) co_return;

  // Kept as a copy because the unit may be gone by the time CountTurn needs its side.
  const bool isPlayers = sUnit->m_bPlayerTeam;
  if (sUnit->IsInAnimatorState("Guard")) sUnit->UnitAnimation(UnitAniType::END_GUARD);
  GameManager::GetInstance()->TutorialTooltip_Show_Count = 0;
  GameManager::GetInstance()->AddReportData(_tagArenaReportType::USE_TURN, isPlayers, 1, 0, 0);

  float textDelay = secondsPerPassiveText;
  std::int32_t successes = 0, texts = 0;
  RunTurnStartCndSkill(sUnit, textDelay, successes, texts);
  // Two texts at 0.4 seconds each wait 0.7 + 0.8 = 1.5 seconds; without texts there is no wait.
  co_await Seconds((texts > 0 ? 0.7f : 0) + static_cast<float>(texts) * textDelay);
  sUnit->m_bUsedSkillCoolTimeUpdate = false;

  if (sUnit->DotDamage()) {
    if (!sUnit->bDead) sUnit->UnitAnimation(UnitAniType::DAMAGE);
    co_await AwaitTurnEnd(1);
  }
  // Stands outside the damage block, so a unit that was killed before the damage over time also
  // ends its turn here.
  if (!sUnit || sUnit->bDead) {
    CountTurn(isPlayers);
    TurnOver(true);
    co_return;
  }
  if (sUnit->DotHealDamage()) co_await Seconds(0.5f);
  sUnit->StopCorrectionPlayerRotation();
  // The unit loses its turn when this is true; the wait lets the reason be seen before the next
  // unit is picked.
  if (float shown = 0; sUnit->stateBuff(shown)) {
    co_await Seconds(shown);
    CountTurn(isPlayers);
    TurnOver(false);
    co_return;
  }
  // Being provoked or rooted costs a second of display but not the turn: control is still given
  // below.
  if (sUnit->UpdateProvokeBuff()) co_await Seconds(1);
  if (sUnit->checkCannotMove()) co_await Seconds(1);
  if (!IsBattleOver()) GiveControl(sUnit, bStartGame);
}

// Brings the unit into view and holds the turn back until earlier zooms, deaths and delays are
// over. The unit is checked again after the first wait, as it may have been destroyed meanwhile.
Routine PlayerManager::LookAtNextUnit(Ref<PlayerBase> unit, bool afterHighlight, float addDelay, bool isFirstTurn) {
  const Ref<InGameCameraControl> camera = InGameCameraControl::GetInstance();
  if (camera && camera->sKX_Test_FlotFallow) {
    if (camera->sKX_Test_FlotFallow->bRunningZoom) addDelay += 0.3f;
    camera->sKX_Test_FlotFallow->SetZoomPostion(true, false);
  }
  if (camera && unit->IsRaidBoss()) camera->BossRaidTurnCamera(true, CurrentMapId());
  co_await Seconds(addDelay);
  if (!unit) co_return;

  OverlayManager::ShowSelectUnitIndicator(unit);
  unit->m_bUsedSkill = false;
  const Ref<GameManager> battle = GameManager::GetInstance();
  const Vec3 at = unit->object->Position();
  // A unit off screen gets a camera move and a longer wait. One already in view is followed only
  // if the player has chosen the All_Moving camera.
  if (camera && camera->CheckOutScreen(at)) {
    camera->SetTargetCamera(at, 4, true);
    co_await Seconds(0.6f);
  } else if (camera && battle->m_eCameraMoving == StageGameCameraMovingType::All_Moving) {
    camera->SetTargetCamera(at, 0.5f, false);
    co_await Seconds(0.3f);
  }

  // Reading the flag also clears it, so one death delays one turn and not those after it.
  const float deathDelay = std::exchange(m_bCurrentTurnDeadUnit, false) ? battle->m_fDeadMotionDealy : 0;
  if (camera) camera->bUnitMoveCameraAnimation = false;
  const float turnDelay = battle->m_nTurnDelayTime + (afterHighlight ? 0.1f : 0);
  // The longer wait wins instead of the sum. A turn delay of 0.5 with highlight makes 0.6, a death
  // motion of 1 makes 1.2, so the wait is 1.2 seconds. The first turn ignores both.
  co_await Seconds(isFirstTurn ? 0.3f : std::max(turnDelay, deathDelay + 0.2f));
}

void PlayerManager::GiveControl(PlayerBase* unit, bool isFirstTurn) {
  unit->SetCurrentTurnOutLineEffect(true);
  unit->InitState();
  if (PlayerBase* boss = GetBossRaid(); boss && isFirstTurn) boss->DrawPreRaidBossAutoPlayerSkillSlot();
  // Foes and heroes on auto start with the slot their own choice yields; a hero played by hand
  // starts with slot 0.
  unit->setSkillSlot(!unit->m_bPlayerTeam || unit->GetAutoState() ? unit->getAutoPlayerSkillSlot() : 0);
  BattleTips::HidePanel();
  if (const auto bar = SkillManager::GetInstance()) bar->OnUnitSelected(unit);
  OfferPassAndInfo(unit->m_bPlayerTeam && !unit->m_bAuto);
  // When a tutorial opens, counting the turn and asking for the tip wait for
  // AfterTutorialDrawMoveHex. Doing them here as well would count the turn twice.
  if (!OpenTutorial(unit)) {
    ShowRangesOf(unit);
    BattleTips::Check(unit, BattleTips::Moment::TurnStart);
    BattleTips::Check(unit, BattleTips::Moment::TargetInReach);
    CountTurn(unit->m_bPlayerTeam);
    AskForTipOnce();
  }
  m_AttackDistanceOutTip = true;
}

// True means that the tutorial has taken over the start of the turn and its closing will carry it
// on.
bool PlayerManager::OpenTutorial(PlayerBase* unit) {
  GameManager& battle = *GameManager::GetInstance();
  const auto tutorial = battle.GetIngameTutorial();
  if (!tutorial || !RvSceneManager::Instance()) return false;
  const std::int32_t index = tutorial->excelData.BE_tuto_index;
  // Entered before the popup opens, so the index is recorded however the popup ends.
  battle.m_mIngameTutorialCompleteIndex.Add(index, index);
  battle.SetGamePlayStatus(GamePlayStutas::NoTouch);
  ShowRangesOf(unit);
  const auto opened = [](RvController*) { RvSceneManager::Instance()->ShieldColor(tutorialPopup, Colors::clear); };
  // Holds Refs because the battle may be torn down while the popup is open. The time scale is
  // taken now and put back on closing, whatever it was set to in between.
  const auto closed = [self = Ref(this), waiting = Ref(unit), speed = Clock::TimeScale()](const RvController* pages) {
    if (!self) return;
    Clock::SetTimeScale(speed);
    self->Start(self->AfterTutorialDrawMoveHex(waiting, pages ? pages->m_paramRetData.To<PlayerBase>() : nullptr));
  };
  if (Scenes::Exists(tutorialPopup)) {
    RvSceneManager::Instance()->PopUp(tutorialPopup, Value::List{index}, opened, closed);
  } else {
    UtilFunction::LogWarning(Format("*** Warning PlayerManager::OpenTutorial() there is no {0}", tutorialPopup));
    // Without the popup nothing would ever call back and the battle would stay in NoTouch, so the
    // closing step runs directly, with no foe chosen.
    closed(nullptr);
  }
  return true;
}

Routine PlayerManager::AfterTutorialDrawMoveHex(Ref<PlayerBase> sUnit, Ref<PlayerBase> chosenFoe) {
  InitAmbientLight();
  co_await Seconds(0.3f);
  if (IsBattleOver()) co_return;
  GameManager::GetInstance()->m_bGameStart = true;
  GameManager::GetInstance()->SetGamePlayStatus(GamePlayStutas::Play);
  ShowRangesOf(sUnit);
  CountTurn(sUnit->m_bPlayerTeam);
  AskForTipOnce();
  // The foe the popup returned is tapped last, when the status is Play again and the move range is
  // drawn.
  if (chosenFoe) chosenFoe->m_sCurHex->PlayTap();
}

void PlayerManager::CountTurn(bool isPlayers) {
  if (TurnManager* counter = TurnManager::GetInstance()) counter->TurnOver(isPlayers);
}

void PlayerManager::AskForTipOnce() {
  // The exchange sets the flag in the same step, so later turns do not ask again while it stays
  // set.
  if (!std::exchange(m_bDrawIngameTip, true)) GameManager::GetInstance()->runDrawIngameTip();
}

// Starts the walk and returns true if the order was taken. It is refused unless the current unit
// is choosing its move and the goal is marked movable.
bool PlayerManager::MovePlayer(Hex* start, Hex* Dest) {
  PlayerBase* unit = m_sCurrentPlayer;
  if (!unit || unit->m_sAct != ACT::MOVEHILIGHT || !Dest->m_bMovable) return false;
  unit->m_lMoveHexs = MapManager::Instance->GetPath(start, Dest, nullptr, true, false);
  const bool walks = !unit->m_lMoveHexs.empty();
  // The unit belongs to its new tile from now on, before its figure has walked there. With an
  // empty path it keeps the old tile but still enters MOVEING.
  if (walks) unit->m_sCurHex = Dest;
  unit->SetPlayerAction(ACT::MOVEING);
  if (walks) {
    unit->UnitAnimation(UnitAniType::MOVE);
    MapManager::Instance->ResetHexAttackState();
  }
  return true;
}

// Closes the current turn and arranges the next. With the battle already over it merely brings a
// living unit's turn count and used magic up to date, and picks nobody.
void PlayerManager::TurnOver(bool bAttackerDead) {
  ReleaseDeaths();
  if (MapManager::Instance) MapManager::Instance->ResetHexState();
  const bool highlighted = HighlightUnit(false);
  PlayerBase* unit = m_sCurrentPlayer;
  if (IsBattleOver()) {
    if (!unit || unit->bDead) return;
    if (!unit->m_bUsedSkillCoolTimeUpdate) ++unit->m_nRunActionTurnCount;
    return unit->UpdateUsedMagicRemainTurn();
  }

  // A dead unit skips CloseTurn and gets default values, so it can change no phase.
  const TurnEnd end = unit && !bAttackerDead ? CloseTurn(unit) : TurnEnd();
  m_AttackDistanceOutTip = false;
  // Asked a second time because the skills that CloseTurn runs may have ended the battle or
  // emptied a side.
  if (IsBattleOver() || GetReaminHeroCount(true) < 1 || GetReaminHeroCount(false) < 1) {
    OfferPassAndInfo(false);
    HideSkillButtons();
  } else if (end.delaysPick) {
    // The delay is spent here, at least 2 seconds, so 0 is passed on; otherwise the next unit
    // would wait for it again. The other branch hands its delay to the next turn's start.
    Start(DelayCalculateTurnAndChangeTurn(std::max(end.extraDelay, 2.0f), end.changesPhase, highlighted, 0));
  } else {
    CalculateTurnAndChangeTurn(end.changesPhase, highlighted, end.extraDelay);
  }
}

PlayerManager::TurnEnd PlayerManager::CloseTurn(PlayerBase* unit) {
  TurnEnd end;
  // Must come before the resets below, since it judges by the skill and tile of the turn just
  // played.
  if (EndsPhase(*unit)) end.changesPhase = unit;
  end.extraDelay = TurnEndSkill(unit);
  // The dummy step runs for a raid boss only, and starts later, after 2 seconds instead of 0.7,
  // when texts are still showing.
  end.delaysPick = unit->IsRaidBoss() && UpdateBossRaidDummyTurnEndSkill(end.extraDelay > quietTurnEnd ? 2 : 0.7f);
  unit->SetPlayerAction(ACT::IDLE);
  // What the gauge held beyond full is lost; what it gained during the turn is kept.
  unit->m_nTurnValue = std::max(unit->m_nTurnValue - std::exchange(unit->m_nInitTurnValue, 0.0f), 0.0f);
  ++unit->m_nRunActionTurnCount;
  unit->m_sReadyAttackData = {};
  unit->InitMyAttackSkillEffect();
  unit->m_sBeforeMoveHex = unit->m_sCurHex;
  unit->UpdateUsedMagicRemainTurn();
  unit->m_sInstantHero->m_SystemEffects.SpendAllBuff(*unit->m_sInstantHero);
  unit->CorrectionPlayerRotation(false);
  unit->SetCurrentTurnOutLineEffect(false);
  if (unit->IsRaidBoss()) {
    if (!end.changesPhase) unit->DrawPreRaidBossAutoPlayerSkillSlot();
    // The text time goes in and the whole wait comes out, so this replaces the delay and does not
    // add to it.
    end.extraDelay = LeaveRaidBoss(this, end.extraDelay, end.delaysPick);
  }
  return end;
}

Routine PlayerManager::DelayCalculateTurnAndChangeTurn(float nDelay, Ref<PlayerBase> sChagenCurrentPlayer,
                                                       bool bHighlightDealy, float nAddDelay) {
  co_await Seconds(nDelay);
  // Deaths may still be playing after the fixed delay, and the next unit must not be picked among
  // the dying.
  if (IsDeathUnderWay()) co_await AwaitDeaths();
  CalculateTurnAndChangeTurn(sChagenCurrentPlayer, bHighlightDealy, nAddDelay);
}

void PlayerManager::CalculateTurnAndChangeTurn(PlayerBase* sChagenCurrentPlayer, bool bHighlightDealy,
                                               float nAddDelay) {
  // With no unit to pick nothing further is started and the cycle stops here.
  if (!PickUnit()) return;
  UpdateAllUnitBuffIcon();
  MapManager::Instance->m_lAttackTargetHexs.clear();
  OverlayManager::ClearAttackTargetIndicator();
  HideSkillButtons();
  OfferPassAndInfo(false);
  BattleTips::HidePanel();
  ShowRaidTouchTiles();
  if (IsBattleOver()) return;
  // A unit passed in has ended its phase and goes through the change first; null starts the next
  // unit's turn directly.
  Start(sChagenCurrentPlayer
            ? TuronOverChangeUnit(sChagenCurrentPlayer, m_sCurrentPlayer, bHighlightDealy, nAddDelay, false)
            : TurnOverProcess(m_sCurrentPlayer, bHighlightDealy, nAddDelay, false));
}
