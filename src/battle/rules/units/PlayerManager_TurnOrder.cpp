/*
 * Decides whose turn is next, foretells later turns and supplies the rolls of a turn. Race lets
 * gauges grow until Fullest finds a winner; it works on the real gauges for UpdateCurrentTurnIndex
 * and on the m_nPreTurnValue copies for PredictTurns. Each call of UpdateCurrentTurnIndex also
 * moves the roll index on, so rolls depend on the number of turns taken. The lists must hold no
 * empty references here, since the entries are read unchecked.
 */
#include <algorithm>

#include "battle/model/BattleView.h"
#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "core/log/Log.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_RT.h"

namespace {
constexpr std::int32_t nobody = -1;
constexpr std::int32_t rowsPerTurn = 7;
using Gauge = float PlayerBase::*;

/// The living unit with the fullest of the full gauges; the earlier one of two alike.
std::int32_t Fullest(const UnitList& units, Gauge gauge) {
  std::int32_t best = nobody;
  float fullest = 0;
  for (std::int32_t i = 0; i < std::ssize(units); ++i) {
    const PlayerBase& unit = *units[i];
    // Gauges of 1.2, 1.5 and 1.5 times fullGauge give index 1: an equal gauge does not replace the
    // one found earlier.
    if (unit.bDead || unit.*gauge < PlayerBase::fullGauge || unit.*gauge <= fullest) continue;
    fullest = unit.*gauge;
    best = i;
  }
  return best;
}

/// Lets the gauges grow until one is full.
std::int32_t Race(const UnitList& units, Gauge gauge, void (PlayerBase::*grow)()) {
  // With this setting a gauge that is already full wins before anything grows. Otherwise at least
  // one round of growth comes first.
  const bool growsOnlyInNeed = DataMain_Config::GetConfigInt("c_spd_gauge_type") == 1;
  std::int32_t winner = growsOnlyInNeed ? Fullest(units, gauge) : nobody;
  // A round in which no living unit gains ends the race with nobody; without that, units without
  // speed would keep it running forever.
  for (bool anyGains = true; winner == nobody && anyGains; winner = Fullest(units, gauge)) {
    anyGains = false;
    for (PlayerBase* unit : units) {
      const float before = unit->*gauge;
      (unit->*grow)();
      anyGains = anyGains || (!unit->bDead && unit->*gauge > before);
    }
  }
  return winner;
}

std::int32_t RollOf(const stResData_RT& row, _tagRT kind) {
  const auto after = [kind](_tagRT first) { return static_cast<int>(kind) - static_cast<int>(first); };
  switch (kind) {
    case _tagRT::Critical: return row.Judge_Critical;
    case _tagRT::Glancing: return row.Judge_Glancing;
    case _tagRT::Smashing: return row.Judge_Smashing;
    case _tagRT::Damage: return row.Random_Damage;
    case _tagRT::Skill_sub_act1:
    case _tagRT::Skill_sub_act2:
    // These columns are read from index 1, so the first sub act takes 1 and the third takes 3.
    case _tagRT::Skill_sub_act3: return row.Judge_Skill_sub_act[after(_tagRT::Skill_sub_act1) + 1];
    case _tagRT::Judge_AI: return row.Judge_AI;
    case _tagRT::Extra_1: return row.Extra_1;
    default:
      const bool isResistance = kind >= _tagRT::Skill_Resistance1 && kind <= _tagRT::Skill_Resistance15;
      // Fifteen resistances share three columns: the first takes 1, the third 3, the fourth 1
      // again and the fifteenth 3. Unlisted kinds take column 1.
      return row.Skill_resistance[isResistance ? after(_tagRT::Skill_Resistance1) % 3 + 1 : 1];
  }
}
}  // namespace

std::int32_t PlayerManager::UpdateCurrentTurnIndex() {
  const UnitList& units = TurnTakers();
  // The index belongs to TurnTakers(), which is not m_lPlayers in every mode. With nobody,
  // m_sCurrentPlayer stays as it was. The winner's gauge is not emptied here.
  m_nCurTurnIndex = Race(units, &PlayerBase::m_nTurnValue, &PlayerBase::updateTurnValue);
  if (m_nCurTurnIndex != nobody)
    m_sCurrentPlayer = units[m_nCurTurnIndex];
  else if (!units.empty())
    UtilFunction::LogError("*** Error PlayerManager::UpdateCurrentTurnIndex() no living unit has any speed");
  if (m_sCurrentPlayer && m_sCurrentPlayer->m_sInstantHero->m_nHeroID != arenaTowerHeroID) View().UpdateHeroTurnUI();
  View().UpdateScoreUI(false);
  m_nCurrentRandomSeedIndex = (m_nCurrentRandomSeedIndex + rowsPerTurn) % rollTableRows;
  return m_nCurTurnIndex;
}

void PlayerManager::UpdateAllUnitTurnValue() {
  for (PlayerBase* unit : TurnTakers()) unit->updateTurnValue();
}

void PlayerManager::UpdateAllUnitPreTurnValue() {
  for (PlayerBase* unit : m_lPlayers) unit->updatePreTurnValue();
}

bool PlayerManager::checkAllAddTurnOrder() const {
  // A dead unit still in the list gets no turn, so it can keep this false. An empty list gives
  // true.
  return std::ranges::none_of(m_lPlayers, [](const PlayerBase* unit) { return unit->m_lTurnOrders.empty(); });
}

void PlayerManager::UpdatePreCurrentTurn(std::int32_t nPreTurnCount) { PredictTurns(nPreTurnCount, true); }

UnitList PlayerManager::GetPlayerTurnQueue(std::int32_t nPreTurnCount) { return PredictTurns(nPreTurnCount, false); }

UnitList PlayerManager::PredictTurns(std::int32_t count, bool untilAllHaveOne) {
  for (PlayerBase* unit : m_lPlayers) {
    // The forecast runs on copies, so the real gauges stay untouched. The turn orders are
    // rewritten by both callers, GetPlayerTurnQueue included.
    unit->m_nPreTurnValue = unit->m_nTurnValue;
    unit->m_lTurnOrders.clear();
  }
  UnitList queue;
  // If A, B and A would act in turn, A gets orders 1 and 3 and B gets 2. With untilAllHaveOne and
  // no other units, it stops after turn 2.
  for (std::int32_t turn = 1; turn <= count && !(untilAllHaveOne && checkAllAddTurnOrder()); ++turn) {
    const std::int32_t next = Race(m_lPlayers, &PlayerBase::m_nPreTurnValue, &PlayerBase::updatePreTurnValue);
    if (next == nobody) break;
    m_lPlayers[next]->m_lTurnOrders.push_back(turn);
    m_lPlayers[next]->m_nPreTurnValue = 0;
    queue.push_back(m_lPlayers[next]);
  }
  return queue;
}

std::int32_t PlayerManager::GetRandomSeedValueByHeroSlot(std::int32_t nSlot, _tagRT sType) const {
  // Row numbers start at 1, hence the + 1 after the remainder. The same index, slot and kind give
  // the same roll, as reading uses nothing up.
  if (const auto row = DataMain_RT::Instance()->GetResource((nSlot + m_nCurrentRandomSeedIndex) % rollTableRows + 1))
    return RollOf(row->excelData, sType);
  UtilFunction::LogError(Format("*** Error RandomSeed {0} currentRandomSeed [{1}] slot={2}", ClassName(),
                                m_nCurrentRandomSeedIndex, nSlot));
  return 1;
}
