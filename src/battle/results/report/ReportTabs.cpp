/*
 * Turns the counters of a battle report into what a tab shows: its looks, the scores of a unit,
 * their sum and the ranked units of a side. GetReportDataList sorts by GetReportValue, which adds
 * up GetScoreList, so ranks, totals and details rest on the same numbers.
 */
#include "battle/results/report/ReportTabs.h"

#include <algorithm>

#include "data/hero/DataHero_HeroBase.h"
#include "net/records/BattleReport.h"
#include "net/wire/Sum.h"

const ReportTabs::Looks& ReportTabs::LooksOf(eReportType tab) {
  const auto rgb = [](float r, float g, float b) { return Color{r / 255, g / 255, b / 255, 1}; };
  // The rows stand in the order of eReportType, whose value is the index. The names in a row must
  // follow the order in which GetScoreList reads its keys, since cards match them by position.
  static const std::array<Looks, 3> looks{
      {{"i_record_dmg", "gauge_record_dmg", rgb(165, 43, 67), 22405, {22406, 22407, 20143}},
       {"i_record_heal", "gauge_record_heal", rgb(170, 184, 31), 22408, {22409, 20622, 22410}},
       {"i_record_acc", "gauge_record_acc", rgb(22, 106, 166), 22411, {22412, 22413}}}};
  return looks.at(static_cast<std::size_t>(tab));
}

std::vector<std::int32_t> ReportTabs::GetScoreList(eReportType tab, const HeroReportData& unit) {
  using enum _tagBattleReportType;
  const auto read = [&unit](auto... keys) { return std::vector<std::int32_t>{unit.GetBattleReport(keys)...}; };
  switch (tab) {
    case eReportType::Damage:
      return unit.bEnemyTeamDummy() ? read(Attack_Normal_RaidBoss, Attack_Critical_RaidBoss, Attack_Dot_RaidBoss)
                                    : read(Attack_Normal, Attack_Critical, Attack_Dot);
    case eReportType::Heal: return read(Heal_Normal, Heal_Dot, Heal_Vampire);
    case eReportType::Assist: return read(Buff, Debuff);
  }
  return {};
}

std::int32_t ReportTabs::GetReportValue(eReportType tab, const HeroReportData& unit) {
  std::int32_t sum = 0;
  for (const std::int32_t score : GetScoreList(tab, unit)) Records::Add(sum, score);
  return sum;
}

std::vector<Ptr<HeroReportData>> ReportTabs::GetReportDataList(const BattleReportData& report, eReportType tab,
                                                               bool isLeft) {
  std::vector<Ptr<HeroReportData>> units;
  for (const auto& [serial, unit] : report.GetHeroReportDatas(true, true, true)) {
    const auto hero =
        unit && unit->m_nHeroID > 0 ? DataHero_HeroBase::Instance()->GetResource(unit->m_nHeroID) : nullptr;
    // Units whose hero isn't in the table are left out, and so are guild towers.
    if (!hero || hero->heroType == eHeroType::GuildTower) continue;
    // A dummy is listed on the left of the damage tab and nowhere else. Other units need a
    // positive m_nHRSN and are sorted by their team.
    const bool isOfSide = unit->bEnemyTeamDummy()
                              ? isLeft && tab == eReportType::Damage
                              : unit->m_nHRSN > 0 && (isLeft ? unit->bPlayerTeam() : unit->bEnemyTeam());
    if (isOfSide) units.push_back(unit);
  }
  // Units of equal value keep the order of the report, and those with 0 stay in the list, at its
  // end.
  std::ranges::stable_sort(units, std::greater(),
                           [tab](const Ptr<HeroReportData>& unit) { return GetReportValue(tab, *unit); });
  return units;
}
