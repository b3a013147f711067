#include "net/records/BattleReport.h"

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
      w(w.Next(*report));
      m_heroReportDatas.Set(report->m_nHRSN, report);
    }
    return;
  }
  const auto isSent = [&](std::int32_t hrsn) { return !w.IsWriting() || hrsn < ENEMY_TEAM_NUM; };
  std::int32_t count = 0;
  for (const auto& [hrsn, report] : m_heroReportDatas) count += isSent(hrsn);
  w.Count(count);
  for (auto& [hrsn, report] : m_heroReportDatas)
    if (isSent(hrsn)) w(report);
}
