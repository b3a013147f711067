/*
 * Gathers what each unit did in a battle and turns it into totals, lists to show and the boss raid
 * result. BattleReportData keeps one HeroReportData for each HRSN, made when something is first
 * added for it; each holds sums by report type and counts by effect name. The HRSN also tells the
 * side, which the choice of reports, the raid result and sending all depend on. Reading and
 * writing differ, so both fields() treat them apart.
 */
#include "net/records/BattleReport.h"

#include "core/Upward.h"
#include "data/hero/DataHero_HeroBase.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/BossRaid.h"
#include "net/records/Heroes.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;
using enum _tagBattleReportType;

namespace {
// Relies on a missing key starting from 0, as do the other sums here.
template <class Key>
void AddTo(OrderedMap<Key, std::int32_t>& sums, const OrderedMap<Key, std::int32_t>& more) {
  for (const auto& [key, value] : more) sums[key] += value;
}
template <class Key>
std::int32_t Sum(const OrderedMap<Key, std::int32_t>& values) {
  std::int32_t sum = 0;
  for (const auto& [key, value] : values) sum += value;
  return sum;
}
}  // namespace

// The HRSN has to be set first, since bPlayerTeam() and HSN() are worked out from it. Without a
// table row the name is not filled in.
HeroReportData::HeroReportData(std::int32_t hrsn) : m_nHRSN(hrsn) {
  m_nHeroID = Upward().HeroOfUnit(bPlayerTeam(), HSN());
  if (const auto hero = DataHero_HeroBase::Instance()->GetResource(m_nHeroID)) m_heroName = hero->excelData.name;
}

// Hero and name come from the first operand, so add only reports of the same hero. The sum belongs
// to no single unit, hence HRSN 0 until the caller gives it another.
HeroReportData operator+(const HeroReportData& a, const HeroReportData& b) {
  HeroReportData both = a;
  both.m_nHRSN = 0;
  AddTo(both.m_battleReportDatas, b.m_battleReportDatas);
  AddTo(both.m_buffEffectDatas, b.m_buffEffectDatas);
  AddTo(both.m_debuffEffectDatas, b.m_debuffEffectDatas);
  return both;
}

std::int32_t HeroReportData::HSN() const { return BattleReportData::GetHSN(m_nHRSN); }
bool HeroReportData::bPlayerTeam() const { return BattleReportData::IsPlayerTeam(m_nHRSN); }
// Whatever is neither the player's nor numbered from ENEMY_TEAM_DUMMY_NUM up is an ordinary enemy.
bool HeroReportData::bEnemyTeam() const { return !bPlayerTeam() && !bEnemyTeamDummy(); }
bool HeroReportData::bEnemyTeamDummy() const { return m_nHRSN >= BattleReportData::ENEMY_TEAM_DUMMY_NUM; }

void HeroReportData::AddBattleReport(_tagBattleReportType key, std::int32_t value) {
  m_battleReportDatas[static_cast<std::int32_t>(key)] += value;
}
std::int32_t HeroReportData::GetBattleReport(_tagBattleReportType key) const {
  const std::int32_t* value = m_battleReportDatas.Find(static_cast<std::int32_t>(key));
  return value ? *value : 0;
}

// Counted twice, by name and under the Buff or Debuff type: 2 of one buff and 1 of another leave
// two named counts and a Buff total of 3.
void HeroReportData::AddEffectReport(bool bIsBuff, const std::string& sSystemEffect, std::int32_t nCount) {
  (bIsBuff ? m_buffEffectDatas : m_debuffEffectDatas)[sSystemEffect] += nCount;
  AddBattleReport(bIsBuff ? Buff : Debuff, nCount);
}
std::int32_t HeroReportData::GetEffectReport(_tagBattleReportType key) const {
  return key == Buff ? Sum(m_buffEffectDatas) : key == Debuff ? Sum(m_debuffEffectDatas) : 0;
}

std::int32_t HeroReportData::TotalAttack() const {
  return GetBattleReport(Attack_Normal) + GetBattleReport(Attack_Critical) + GetBattleReport(Attack_Dot);
}
// Damage to the raid boss has its own report types, and TotalAttack does not include it.
std::int32_t HeroReportData::TotalAttack_RaidBoss() const {
  return GetBattleReport(Attack_Normal_RaidBoss) + GetBattleReport(Attack_Critical_RaidBoss) +
         GetBattleReport(Attack_Dot_RaidBoss);
}
std::int32_t HeroReportData::TotalHeal() const {
  return GetBattleReport(Heal_Normal) + GetBattleReport(Heal_Dot) + GetBattleReport(Heal_Vampire);
}
std::int32_t HeroReportData::TotalAssist() const { return GetBattleReport(Buff) + GetBattleReport(Debuff); }

// Only the adding methods come through here. The getters use Find instead, so that asking about a
// unit never creates an empty report.
HeroReportData& BattleReportData::Made(std::int32_t nHRSN) {
  Ptr<HeroReportData>& report = m_heroReportDatas[nHRSN];
  if (!report) report = Make<HeroReportData>(nHRSN);
  return *report;
}

Ptr<HeroReportData> BattleReportData::GetHeroReportData(std::int32_t nHRSN) const {
  const Ptr<HeroReportData>* report = m_heroReportDatas.Find(nHRSN);
  return report ? *report : Ptr<HeroReportData>();
}
void BattleReportData::AddBattleReportData(std::int32_t nHRSN, _tagBattleReportType key, std::int32_t value) {
  Made(nHRSN).AddBattleReport(key, value);
}
void BattleReportData::AddEffectReportData(std::int32_t nHRSN, bool bIsBuff, const std::string& sSystemEffect,
                                           std::int32_t nCount) {
  Made(nHRSN).AddEffectReport(bIsBuff, sSystemEffect, nCount);
}
std::int32_t BattleReportData::GetBattleReportData(std::int32_t nHRSN, _tagBattleReportType key) const {
  const Ptr<HeroReportData> report = GetHeroReportData(nHRSN);
  return report ? report->GetBattleReport(key) : 0;
}

// Sums over every report, whichever side it is on, just as nDungeonScore does below.
std::int32_t BattleReportData::GetTotalScore() const {
  std::int32_t score = 0;
  for (const auto& [hrsn, report] : m_heroReportDatas) score += report->TotalAttack_RaidBoss();
  return score;
}

// The first two flags choose reports as they are. The third adds one merged report for each enemy
// hero that has damaged the raid boss: two enemies of hero 7 with 300 and 200 become one entry of
// 500 under ENEMY_TEAM_DUMMY_NUM + 7.
BattleReportData::HeroReports BattleReportData::GetHeroReportDatas(bool playerTeam, bool enemyTeam,
                                                                   bool enemyTeamDummy) const {
  HeroReports chosen;
  for (const auto& [hrsn, report] : m_heroReportDatas) {
    if (report->bEnemyTeamDummy()) continue;
    if (report->bPlayerTeam() ? playerTeam : enemyTeam) chosen.Set(hrsn, report);
    if (report->bPlayerTeam() || !enemyTeamDummy || report->TotalAttack_RaidBoss() <= 0) continue;
    const std::int32_t kind = ENEMY_TEAM_DUMMY_NUM + report->m_nHeroID;
    Ptr<HeroReportData>& together = chosen[kind];
    // Even a single report is copied, because the renumbering below would otherwise change the one
    // kept in m_heroReportDatas.
    together = Make<HeroReportData>(together ? *together + *report : *report);
    together->m_nHRSN = kind;
  }
  return chosen;
}

// Total and hero scores cover different units: own heroes with 500 and 300 and a lent hero of
// another kind with 200 give nDungeonScore 1000, but heroScores of only 500 and 300.
Ptr<BossRaidResultData> BattleReportData::GetBossRaidResultData(const EndGameHeroUnitDatas& endGameHeroUnitDatas,
                                                                std::int32_t element, std::int32_t recordTime) const {
  const auto result = Make<BossRaidResultData>();
  result->nCSN = UserData::sCharacterData->CSN;
  result->nDungeonElement = element;
  result->nRecordTime = recordTime;
  for (const EndGameHeroUnitData& unit : endGameHeroUnitDatas.aUnitDatas) {
    const Ptr<HeroData> hero = UserData::dHeroDatas->GetData(unit.nHSN);
    if (!hero) continue;  // an empty slot, or a hero that somebody lends
    // Entered with 0 beforehand, so a hero who did no damage is still listed, and the loop below
    // can tell the player's own heroes from others.
    result->heroScores.Set(hero->HeroID, 0);
    // Each number is followed by the separator, the last one too: 12 and 7 give "12~7~".
    if (unit.nHSN > 0) result->sDeckList += std::to_string(unit.nHSN) + '~';
  }
  for (const auto& [hrsn, report] : m_heroReportDatas) {
    const std::int32_t score = report->TotalAttack_RaidBoss();
    result->nDungeonScore += score;
    // An enemy may be the same hero as one of the player's, so the side is checked before the
    // score is stored.
    std::int32_t* ofHero = result->heroScores.Find(report->m_nHeroID);
    if (ofHero && report->bPlayerTeam()) *ofHero = score;
  }
  return result;
}

// Only the HRSN and the sums by type are carried. After a read into a new report GetEffectReport
// gives 0, while GetBattleReport still has the Buff and Debuff totals.
void HeroReportData::fields(Wire& w) {
  w(m_nHRSN);
  if (!w.IsReading()) {
    w(m_battleReportDatas);
    return;
  }
  m_battleReportDatas.Clear();
  for (std::int32_t left = w.Count(); left > 0; --left) {  // unlike elsewhere a key may come again, and the last counts
    std::int32_t key = 0, value = 0;
    w(w.Next(key))(value);
    m_battleReportDatas.Set(key, value);
  }
}

void BattleReportData::fields(Wire& w) {
  if (w.IsReading()) {
    m_heroReportDatas.Clear();
    for (std::int32_t left = w.Count(); left > 0; --left) {
      const auto report = Make<HeroReportData>();
      // Must be read before it is stored, as its key in the map is the HRSN that comes with it.
      w(w.Next(*report));
      m_heroReportDatas.Set(report->m_nHRSN, report);
    }
    return;
  }
  // Writing leaves out units from ENEMY_TEAM_NUM up; a pass that neither reads nor writes takes
  // them all. The count goes first and must match the reports that follow, so both loops ask this
  // same test: with 3 units below the limit and 5 above, writing gives a count of 3 and three
  // reports.
  const auto isSent = [&](std::int32_t hrsn) { return !w.IsWriting() || hrsn < ENEMY_TEAM_NUM; };
  std::int32_t count = 0;
  for (const auto& [hrsn, report] : m_heroReportDatas) count += isSent(hrsn);
  w.Count(count);
  for (auto& [hrsn, report] : m_heroReportDatas)
    if (isSent(hrsn)) w(report);
}
