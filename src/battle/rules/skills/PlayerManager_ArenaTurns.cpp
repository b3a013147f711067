/*
 * In PVPDungeon battles, changes the final attack, maximum health and defence of the living units
 * on a turn whose number has a row in the stage table. UpdateModeTurnBuff finds the row, shows its
 * message and hands each percent that isn't zero to the updater for that stat. The updaters add to
 * multipliers kept in the units' stats, so the steps of several turns sum up.
 */
#include <algorithm>

#include "battle/model/BattleView.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/rules/stats/Reckoning.h"
#include "data/stage/DataStage_Arena_Stat_Adjust.h"

namespace {
/// The columns arena_stat_adjust_01 to _03.
enum ArenaAdjustment { AttackAdjustment = 1, HealthAdjustment = 2, DefenceAdjustment = 3 };

// Takes no account of teams, so a step meets friend and enemy alike.
template <class Change>
void AdjustTheLiving(const UnitList& units, Change change) {
  for (const PlayerBase* unit : units)
    if (unit && !unit->bDead) change(*unit->m_sInstantHero);
}
}  // namespace

void PlayerManager::UpdateModeTurnBuff(std::int64_t nRemainTurn) {
  if (!IsBattleOfMode(AreaModeType::PVPDungeon)) return;
  // Most turns have no row, and asking for one by GetResource would log each of them.
  const auto* row =
      DataStage_Arena_Stat_Adjust::Instance()->GetResEnumerator().Find(static_cast<std::int32_t>(nRemainTurn));
  if (!row) return;
  const stResData_Arena_Stat_Adjust& step = (*row)->excelData;
  View().DrawIngameTip(step.arena_stat_message, Colors::white);
  if (const std::int32_t percent = step.arena_stat_adjust[AttackAdjustment]) UpdateTurnAttackBuff(percent);
  if (const std::int32_t percent = step.arena_stat_adjust[HealthAdjustment]) UpdateTurnHPBuff(percent);
  if (const std::int32_t percent = step.arena_stat_adjust[DefenceAdjustment]) UpdateTurnDefBuff(percent);
}

void PlayerManager::UpdateTurnAttackBuff(std::int32_t nPercent) {
  AdjustTheLiving(m_lPlayers, [&](InstantHero& stats) { stats.m_nH_Final_Atk_up_mul += Real(nPercent); });
}

void PlayerManager::UpdateTurnHPBuff(std::int32_t nPercent) {
  AdjustTheLiving(m_lPlayers, [&](InstantHero& stats) {
    stats.m_nH_Final_maxhp_up_mul += Real(nPercent);
    // A negative percent can bring the maximum below the current health: with 900 left and a new
    // maximum of 800, 800 remain. A raised maximum heals nobody.
    stats.m_nCurHP = std::min(stats.m_nCurHP, stats.GetMaxHP(false));
  });
}

void PlayerManager::UpdateTurnDefBuff(std::int32_t nPercent) {
  AdjustTheLiving(m_lPlayers, [&](InstantHero& stats) { stats.m_nH_Final_Def_up_mul += Real(nPercent); });
}
