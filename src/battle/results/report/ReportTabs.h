#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Value.h"

struct BattleReportData;
struct HeroReportData;

enum class eReportType : std::int32_t { Damage, Heal, Assist };

/// What the three tabs of a battle's report count, and how they look.
namespace ReportTabs {
struct Looks {
  const char *icon, *gauge;
  Color detailColor;
  std::int32_t description;
  std::vector<std::int32_t> componentNames;
};
const Looks& LooksOf(eReportType tab);

std::vector<std::int32_t> GetScoreList(eReportType tab, const HeroReportData& unit);
std::int32_t GetReportValue(eReportType tab, const HeroReportData& unit);  // the sum of those
/// The units of one side, the best first. Enemies that have hurt a raid's boss count for the player's, the left.
std::vector<Ptr<HeroReportData>> GetReportDataList(const BattleReportData& report, eReportType tab, bool isLeft);
}  // namespace ReportTabs
