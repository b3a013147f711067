/*
 * Turns a tap on a board tile into a battle action. OnMouseUp drops taps meant for something else,
 * then routes the rest by battle status: unit info, arranging, or play. In play, the acting unit's
 * m_sAct and the tile's m_bMovable and m_bAttackable decide what happens. A first tap on a target
 * stores it in m_sReadyAttackData, with a walk towards it if one is needed, and a second tap on
 * the same target attacks. A tap on an occupied tile out of reach ends in a message over its
 * occupant.
 */
#include "battle/model/BattleTips.h"
#include "battle/model/GameManager.h"
#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/hud/controls/InGameOptionManager.h"
#include "battle/view/hud/info/IngameInfoManager.h"
#include "battle/view/hud/units/UIUnitOverlayManager.h"
#include "battle/view/scene/InGameManager.h"
#include "battle/view/scene/effects/SkillEffectManager.h"
#include "cards/UITouchEffect.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(Hex);

namespace {
constexpr std::int32_t msgEnemyOutOfReach = 20594, msgAllyOutOfReach = 20595, msgEnemyHidden = 23606;

bool IsAutoPlayOn() { return InGameOptionManager::GetInstance() && InGameOptionManager::GetInstance()->m_bAuto; }

// OnMouseUp dereferences GameManager right after this check, so the null test here must stay.
// Missing screens or touch effects do not block a tap; they merely have nothing to hold it back
// with.
bool IsTapForBoard() {
  const GameManager* battle = GameManager::GetInstance();
  const InGameManager* scene = InGameManager::Instance();
  RvSceneManager* screens = RvSceneManager::Instance();
  const UITouchEffect* touches = UITouchEffect::Existing();
  return battle && scene && !battle->m_bIsScroll && !BattleTips::HoldsTouch() &&
         !(screens && screens->CheckSceneWaitKey()) && !(touches && touches->IsShowingWaiter()) &&
         !Screens::IsSceneActive("KxGamePopup_Chatting");
}

template <class Message>
void SayOver(const PlayerBase* unit, const Message& message) {
  if (const auto overlays = UIUnitOverlayManager::GetInstance())
    overlays->DrawUnitMessage(unit, ResManagerMessage::GetMsg(message));
}
}  // namespace

void Hex::Describe(Fields& f) { CALLS(f, OnMouseUp); }

PlayerBase* Hex::Occupant() { return PlayerManager::Instance->FindPlayerByHexPos(this, true); }

// Narrows the choice during manual play alone, to tiles the unit can walk to or attack. While
// arranging, in Info status or under auto play, isPlaying is false and any tile takes the tap.
bool Hex::TakesTap() const {
  const GameManager& battle = *GameManager::GetInstance();
  const bool isPlaying = battle.checkGameInplayStatus() && !GameManager::IsArranging() &&
                         battle.GetGamePlayerStatus() != GamePlayStutas::Info && !IsAutoPlayOn();
  return !isPlaying || m_bMovable || m_bAttackable;
}

void Hex::OnMouseUp() {
  if (!IsTapForBoard()) return;
  const GameManager& battle = *GameManager::GetInstance();
  // Marking comes on top of the routing below, so while arranging one tap can both mark a target
  // and reach OnSelectHex_ArrangeMode.
  if ((IsAutoPlayOn() || GameManager::IsArranging()) && !battle.m_bGameOver &&
      !Screens::IsSceneActive("KxGamePopup_Story"))
    MarkAutoTarget();
  if (battle.GetGamePlayerStatus() == GamePlayStutas::Info)
    ShowOccupantInfo();
  else if (GameManager::IsArranging())
    MapManager::Instance->OnSelectHex_ArrangeMode(this);
  else if (battle.checkGameInplayStatus())
    PlayTap();
}

// Keeps at most one foe marked and works as a toggle. With A marked, a tap on B moves the mark to
// B, a second tap on B removes it, and a tap on an empty tile or an ally removes it too.
void Hex::MarkAutoTarget() {
  const auto effects = SkillEffectManager::GetInstance();
  PlayerBase* tapped = Occupant();
  // Must be worked out before the loop, which sets m_nTargetPoint to 0 on each unit; afterwards a
  // marked foe would look unmarked and could not be toggled off.
  const bool marks = tapped && !tapped->m_bPlayerTeam && tapped->m_nTargetPoint != PlayerBase::markedTargetPoint;
  for (PlayerBase* unit : PlayerManager::GetAllUnit())
    if (std::exchange(unit->m_nTargetPoint, 0) == PlayerBase::markedTargetPoint && effects)
      effects->showAutoTargetEffect(false, false, unit);
  if (marks) tapped->m_nTargetPoint = PlayerBase::markedTargetPoint;
  if (effects) effects->showAutoTargetEffect(marks, marks, marks ? tapped : nullptr);
}

void Hex::ShowOccupantInfo() {
  PlayerBase* unit = PlayerManager::Instance->FindAllPlayerByHexPos(this, true);
  if (!unit) return;
  // A raid part has no info of its own to show here; the panel gets the boss it belongs to.
  if (const auto panel = IngameInfoManager::GetInstance())
    panel->setUnitInfo(unit->IsRaidPart() ? unit->m_sInstantHero->m_sParentBossRaid.Get() : unit);
  if (!GameManager::IsArranging()) PlayerManager::Instance->AllShowPartTile(true);
}

void Hex::PlayTap() {
  PlayerBase* unit = PlayerManager::Instance->GetCurrentTurnPlayer();
  if (!IsWalkable() || !unit || unit->GetAutoState()) return;
  // An attack needs the readied target itself on this tile; the null test keeps an empty tile from
  // matching an empty target. Any other tap drops the aim and goes back to MOVEHILIGHT.
  if (unit->m_sAct == ACT::ATTACKHILIGHT) {
    const ReadyAttackData& ready = unit->m_sReadyAttackData;
    if (m_bAttackable && ready.bReadyAttack && ready.sTargetPlayer && ready.sTargetPlayer == Occupant())
      AttackProcess(unit);
    else
      unit->updateActionState(ACT::MOVEHILIGHT, false, nullptr);
  }
  // Not an else: a tap that has just dropped the aim is judged again here as a move or a new
  // choice of target, so the player needs no extra tap.
  if (unit->m_sAct == ACT::MOVEHILIGHT) {
    if (unit->SelectedDistanceType() == SkillDistance_Type::Below_Range_Target)
      MoveProcess(unit);
    else
      EqualAttackDistanceMoveProcess(unit);
  }
  TellOutOfReach(unit);
}

// Answers a tap that could do nothing: the tile is occupied but neither attackable nor movable. A
// unit that the same tap has set walking is no longer at rest, so it gets no message.
void Hex::TellOutOfReach(PlayerBase* unit) {
  const bool isAtRest =
      unit->m_sAct == ACT::IDLE || unit->m_sAct == ACT::MOVEHILIGHT || unit->m_sAct == ACT::ATTACKHILIGHT;
  PlayerBase* tapped = Occupant();
  if (!PlayerManager::Instance->m_AttackDistanceOutTip || !unit->m_bPlayerTeam || IsAutoPlayOn() || m_bAttackable ||
      m_bMovable || !isAtRest || !tapped)
    return;
  ++tapped->m_nInfoClickCount;
  // The wrong team is reported first, then a range of 0, then distance. With m_nAttackRange 0 and
  // a skill for allies, a tapped ally gives "hud_skill_from_hero"; with range 2 it gives
  // msgAllyOutOfReach.
  if (tapped->m_bPlayerTeam != unit->checkUseSkillTeam())
    SayOver(tapped, tapped->m_bPlayerTeam ? "hud_skill_for_enemies" : "hud_skill_for_allies");
  else if (tapped->m_bPlayerTeam && unit->m_nAttackRange == 0)
    SayOver(tapped, "hud_skill_from_hero");
  else
    SayOver(tapped, tapped->m_bPlayerTeam ? msgAllyOutOfReach : msgEnemyOutOfReach);
}

void Hex::MoveProcess(PlayerBase* sCurrentPlayer) { ChooseTap(sCurrentPlayer, Reach::Within); }

void Hex::EqualAttackDistanceMoveProcess(PlayerBase* sCurrentPlayer) { ChooseTap(sCurrentPlayer, Reach::Exact); }

void Hex::AttackProcess(PlayerBase* sCurrentPlayer) {
  PlayerManager::Instance->AttackPlayer(sCurrentPlayer, Occupant());
}

void Hex::ChooseTap(PlayerBase* unit, Reach reach) {
  if (unit->GetAutoState() || !unit->m_bPlayerTeam) return;
  // Both flags together mean that the unit aims at itself. The old path is cleared so that none is
  // left over, and a second tap on its own tile then passes the target test in PlayTap.
  if (m_bMovable && m_bAttackable) {
    unit->m_lMoveHexs.clear();
    unit->updateActionState(ACT::ATTACKHILIGHT, true, unit);
    MapManager::Instance->drawAttackTargetHex(unit, unit);
  } else if (m_bAttackable) {
    ChooseTarget(unit, reach);
  } else if (m_bMovable && unit->m_sCurHex == this) {
    Sound::Play("CLICK_passturn");
    unit->SetPlayerAction(ACT::PASS);
  } else if (m_bMovable) {
    if (reach == Reach::Exact) Sound::Play("CLICK_move");
    PlayerManager::Instance->MovePlayer(unit->m_sCurHex, this);
  }
}

// Readies an attack on the occupant. An empty path means the unit attacks from where it stands, so
// the target is drawn at once; otherwise it walks first and Arrive or AimAfterWalk draws the
// target.
void Hex::ChooseTarget(PlayerBase* unit, Reach reach) {
  PlayerBase* target = Occupant();
  if (!target) return;
  if (target->CheckHideSkillState(unit->m_eSelectSkillType)) {
    if (PlayerManager::Instance->m_AttackDistanceOutTip && target->m_bPlayerTeam != unit->m_bPlayerTeam)
      SayOver(target, msgEnemyHidden);
    return;
  }
  MapManager& board = *MapManager::Instance;
  // The path has to be stored before the state changes: MOVEING calls BeginWalk, which counts
  // these tiles, and the MOVE animation does nothing when that count is 0.
  unit->m_lMoveHexs = reach == Reach::Within ? board.FindTargetPlayerAttackablePath(unit, target)
                                             : board.FindTargetPlayerEqualAttackDistanceablePath(unit, target);
  const bool walks = !unit->m_lMoveHexs.empty();
  if (walks && reach == Reach::Exact) Sound::Play("CLICK_select_enemy");
  unit->updateActionState(walks ? ACT::MOVEING : ACT::ATTACKHILIGHT, true, target);
  if (walks) unit->UnitAnimation(UnitAniType::MOVE);
  unit->updateAttackRotation(target);
  if (!walks) board.drawAttackTargetHex(unit, target);
}
