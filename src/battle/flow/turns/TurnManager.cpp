/*
 * Keeps the count of turns left, warns when few remain and shows the time played. SetRemainTurn
 * sets the count, and the turn loop then reports turns to TurnOver, which lets UseTurn take one
 * off for the player's side. OnFrame redraws the clock from the battle's recorded start. Tips
 * share one panel, so a new tip first stops the routines of the one before it on the same host.
 */
#include "battle/model/TurnManager.h"

#include <algorithm>

#include "battle/model/BattleMode.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/hud/rounds/MissionManager.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/BattleResult.h"
#include "net/session/UserData.h"
#include "ui/Presentation.h"

REGISTER_COMPONENT(TurnManager);

namespace {
constexpr std::int32_t msgFewTurnsLeft = 21028, msgDrawOffered = 22130;
constexpr std::int32_t fewTurns = 10;
// Caps the display at 60:00.
constexpr std::int32_t longestPlayTimeMs = 3'600'000;

/// From so many turns left on the counter warns.
std::int32_t WarningTurns() {
  // The arena takes its limit from the configuration, other modes use the fixed one.
  return IsBattleOfMode(AreaModeType::PVPDungeon) ? DataMain_Config::GetConfigInt("c_arena_show_draw_turn") : fewTurns;
}

Color WarningColor() { return IsBattleOfMode(AreaModeType::PVPDungeon) ? TurnManager::orange : TurnManager::red; }
}  // namespace

void TurnManager::Describe(Fields& f) {
  FIELDS(f, m_tfTurnPanel, m_sTextObject, m_sTurnIcon, m_sIngameTipBG, m_sIngameTipIcon, m_sIngameText, PlayTimePanel,
         PlayTimeText);
  CALLS(f, OnClickPlayTimeUI);
}

void TurnManager::OnCreate() { instance = this; }

void TurnManager::OnFirstFrame() {
  if (PlayTimePanel) PlayTimePanel->SetActive(NetworkModule::UserData::m_bSaveDrawPlayTimeUI);
  if (PlayTimeText) PlayTimeText->SetText("00:00");
}

void TurnManager::OnFrame() {
  const GameManager* battle = GameManager::GetInstance();
  if (!battle || !PlayTimePanel || !PlayTimePanel->Active()) return;
  const std::int32_t start = battle->m_sBattleResultData->nRecordStartTime;
  // Zero means that StartGame has not yet recorded a start.
  if (start == 0) return;
  // Widened to 64 bits before subtracting so that the difference cannot overflow, and held at 0 if
  // the start lies ahead. 125,400 ms become 125 seconds, shown as 02:05.
  const auto seconds = std::clamp<std::int64_t>(std::int64_t{Clock::Ticks()} - start, 0, longestPlayTimeMs) / 1000;
  PlayTimeText->SetText(Format("{0:D2}:{1:D2}", seconds / 60, seconds % 60));
}

void TurnManager::OnDisable() { DisibleIngameTip(); }

void TurnManager::OnDestroy() {
  // A newer counter may already have registered itself and must not be cleared by the old one's
  // end.
  if (instance == this) instance = nullptr;
}

void TurnManager::OnClickPlayTimeUI() {
  // Stored in the user data, from which OnFirstFrame restores the panel in the next battle.
  NetworkModule::UserData::m_bSaveDrawPlayTimeUI = !PlayTimePanel->Active();
  PlayTimePanel->SetActive(NetworkModule::UserData::m_bSaveDrawPlayTimeUI);
}

void TurnManager::InitTurnUI() {
  if (m_tfTurnPanel)
    m_tfTurnPanel->SetActive(!IsBattleOfMode(AreaModeType::TrainnigStage) &&
                             !IsBattleOfMode(AreaModeType::BossRaidDungeon));
}

void TurnManager::SetRemainTurn(std::int32_t nRemainTurn) {
  m_nRemainTurn = m_nInitTurn = nRemainTurn;
  ShowCount(nRemainTurn);
}

// The number comes from m_nRemainTurn but the colour from the argument, which in UseTurn is the
// count before the turn was taken off.
void TurnManager::ShowCount(std::int32_t turnsLeft) {
  if (!m_sTextObject) return;
  m_sTextObject->SetText(std::to_string(m_nRemainTurn));
  m_sTextObject->SetColor(turnsLeft <= WarningTurns() ? WarningColor() : Colors::white);
}

// The turn loop calls this as control is given or when a unit loses its turn. The end of the game
// is checked first, so a battle already decided uses up no further turn.
void TurnManager::TurnOver(bool bMyteam) {
  GameManager::GetInstance()->CheckEndGame();
  if (IsBattleOver() || IsBattleOfMode(AreaModeType::TrainnigStage)) return;
  if (bMyteam) UseTurn();
  if (const auto missions = MissionManager::GetInstance()) missions->UpdateUI();
}

void TurnManager::UseTurn() {
  ++m_nUsedRoundTurn;
  // Holds the count including the turn now used: with 10 left it is 10, while m_nRemainTurn
  // becomes 9.
  const std::int32_t withThisOne = m_nRemainTurn--;
  // Limits the jump to the rounds that remain, but at least 1. With a configured 5 and a maximum
  // of 8, 6 used turns give min(5, 2) = 2, and 9 used turns give 1.
  if (const auto missions = MissionManager::GetInstance(); missions && IsBattleOfMode(AreaModeType::GuildDungeon))
    missions->UpdateJumpRound(std::min(DataMain_Config::GetConfigInt("c_guild_dungeon_jumping_round_repeat"),
                                       std::max(1, GameManager::GetInstance()->GetMaxJumpRound() - m_nUsedRoundTurn)));
  PlayerManager::Instance->UpdateModeTurnBuff(withThisOne);
  ShowCount(withThisOne);
  if (m_sTurnIcon) m_sTurnIcon->Start(UtilFunction::TurnRotationRoutine(0, 0.2f, 360, m_sTurnIcon->object));
  // Equality, not less-or-equal, so the tip appears once on reaching the limit and not again on
  // later turns.
  if (withThisOne != WarningTurns()) return;
  DrawIngameTip(IsBattleOfMode(AreaModeType::PVPDungeon) ? ResManagerMessage::GetMsg(msgDrawOffered, withThisOne)
                                                         : ResManagerMessage::GetMsg(msgFewTurnsLeft),
                WarningColor());
}

void TurnManager::DrawIngameTip(const std::string& sTip, Color colorParam) {
  if (!m_sIngameTipBG) return;
  m_sIngameTipBG->object->SetActive(true);
  m_sIngameText->SetText(sTip);
  m_sIngameText->SetColor(colorParam);
  m_sIngameTipIcon->SetColor(colorParam);
  // The icon may be halfway through the spin that UseTurn started; stopping it there would leave
  // it tilted, so its angles are reset.
  if (m_sTurnIcon) {
    m_sTurnIcon->StopAllRoutines();
    m_sTurnIcon->object->SetLocalAngles({});
  }
  // Where the counter is hidden its icon can run nothing, and the tip would stay for good.
  Component* host = m_sTurnIcon && m_sTurnIcon->object->ActiveInHierarchy() ? m_sTurnIcon.Get() : m_sIngameTipBG.Get();
  // Otherwise the fade-out of an earlier tip would go on and hide the new one too soon.
  host->StopAllRoutines();
  // At double speed this is 2, so 4 * second makes 8 scaled seconds, which pass in 4 real ones.
  const float second = Clock::TimeScale();  // the same real time at every speed
  const auto fade = [&](const auto& part) {
    host->Start(UtilFunction::FadeInRoutine(0, 0.25f * second, part));
    host->Start(UtilFunction::FadeOutRoutine(4 * second, 0.5f * second, part));
  };
  fade(m_sIngameTipBG);
  fade(m_sIngameTipIcon);
  fade(m_sIngameText);
}

void TurnManager::DisibleIngameTip() {
  if (m_sIngameTipBG) m_sIngameTipBG->object->SetActive(false);
}
