/*
 * Sorts the numbers of a battle into the records that GameManager holds. AddReportData feeds the
 * arena and result records, choosing the field by report type and team. The AddBattleReportData
 * overloads lead into one another, from a unit to its team and HSN to one combined number, under
 * which the battle report keeps its entries. AddEffectReportData first asks IsWorthReporting, and
 * the GetReport methods pass on what the battle report returns.
 */
#include "battle/model/BattleTypes.h"
#include "battle/model/GameManager.h"
#include "battle/model/PlayerBase.h"
#include "core/log/Log.h"
#include "data/rows/MainRows.h"
#include "net/records/Arena.h"
#include "net/records/BattleReport.h"
#include "net/records/BattleResult.h"
#include "net/wire/Sum.h"

namespace {
/// Changed cool times count only where they were the point of the skill, not its price.
bool IsWorthReporting(const stResData_SystemEffect& effect, SystemEffectTargetType target) {
  // A zero in the effect's row keeps it out of the report, whoever the target is.
  if (effect.system_effect_report == 0) return false;
  if (effect.system_effect == "Instant_cool_decrease")
    return target == SystemEffectTargetType::Target || target == SystemEffectTargetType::AttackerTeam;
  // Any other effect passes here. A cool time increase counts on the Target only, so one that
  // falls on the Attacker is left out.
  return effect.system_effect != "Instant_cool_increase" || target == SystemEffectTargetType::Target;
}
}  // namespace

// What nHSN and nBufferValue mean depends on the type: for maxDamage they are the hero and the
// skill, while the plain counters ignore them. A type without a case changes nothing.
void GameManager::AddReportData(_tagArenaReportType eReportType, bool bPlayerTeam, std::int32_t nAddCount,
                                std::int32_t nHSN, std::int32_t nBufferValue) {
  ArenaReportData& arena = *m_sArenaReportData;
  BattleResultData& result = *m_sBattleResultData;
  const std::uint8_t team = bPlayerTeam ? 0 : 1;
  switch (eReportType) {
    case _tagArenaReportType::USE_TURN:
      Records::Add(arena.aUseTurnCount[team], nAddCount);
      return Records::Add(bPlayerTeam ? result.nMyUseTurnCount : result.nMonsterUseTurnCount, nAddCount);
    case _tagArenaReportType::HitBuff: return Records::Add(arena.aHitBuffCount[team], nAddCount);
    case _tagArenaReportType::MutilHit: return Records::Add(arena.aMutilHitCount[team], nAddCount);
    case _tagArenaReportType::Arena_Damage:
      // A zero HSN is accepted for the player's team but dropped for the other one.
      if (bPlayerTeam || nHSN != 0) Records::Add(arena.mDamageHeroHSN[team][BattleReportData::GetHSN(nHSN)], nAddCount);
      return;
    case _tagArenaReportType::totalDamage:
      // The team is that of the unit that lost the health, as ShareDamage passes it, not that of
      // the one who dealt it.
      return Records::Add(bPlayerTeam ? result.nMyTotalDamaged : result.nMonsterTotalDamaged, nAddCount);
    case _tagArenaReportType::maxDamage:
      // An equal hit does not replace the record, so the first of that size keeps it. The three
      // fields change together and describe the same hit.
      if (nAddCount <= result.nMaxDamage) return;
      result.nMaxDamage = nAddCount;
      result.nMaxDamageHeroID = nHSN;
      result.nMaxDamageSkillID = nBufferValue;
  }
}

// Only this total starts again with a round; the player's own total and the greatest hit run on.
void GameManager::ChangeRoundResetReport() { m_sBattleResultData->nMonsterTotalDamaged = 0; }

void GameManager::AddBattleReportData(const PlayerBase* playerBase, _tagBattleReportType eReportType,
                                      std::int32_t nAddCount) {
  if (!playerBase) return UtilFunction::LogWarning("playerBase is null.");
  AddBattleReportData(playerBase->m_bPlayerTeam, playerBase->m_nHSN, eReportType, nAddCount);
}

void GameManager::AddBattleReportData(bool bPlayerTeam, std::int32_t nHSN, _tagBattleReportType eReportType,
                                      std::int32_t nAddCount) {
  AddBattleReportData(BattleReportData::GetHeroReportSN(bPlayerTeam, nHSN), eReportType, nAddCount);
}

void GameManager::AddBattleReportData(std::int32_t nHRSN, _tagBattleReportType eReportType, std::int32_t nAddCount) {
  m_sBattleReportData->AddBattleReportData(nHRSN, eReportType, nAddCount);
}

void GameManager::AddEffectReportData(const PlayerBase* attacker, const PlayerBase* target,
                                      const stResData_SystemEffect* systemEffect, std::int32_t count,
                                      SystemEffectTargetType targetType) {
  // The null checks have to come first, since the last test dereferences the effect.
  if (!attacker || !target || !systemEffect || !IsWorthReporting(*systemEffect, targetType)) return;
  // The second argument tells whether the effect stayed within the attacker's own team.
  m_sBattleReportData->AddEffectReportData(BattleReportData::GetHeroReportSN(attacker),
                                           attacker->m_bPlayerTeam == target->m_bPlayerTeam,
                                           systemEffect->system_effect, count);
}

std::string GameManager::GetReport_Attack() const { return m_sBattleReportData->GetReport_Attack(0); }
std::string GameManager::GetReport_Attack_RaidBoss() const { return m_sBattleReportData->GetReport_Attack_RaidBoss(0); }
std::string GameManager::GetReport_Heal() const { return m_sBattleReportData->GetReport_Heal(0); }
std::string GameManager::GetReport_Effect() const { return m_sBattleReportData->GetReport_Effect(0); }
