/*
 * Works out which tiles the skill board has, where they stand and which of them a skill reaches.
 * Columns and rows count from the caster at 0,0, and AreaOf fetches the covered offsets from the
 * table of target ranges.
 */
#include "cards/hero/ReachBoard.h"

#include <algorithm>
#include <cstdlib>

#include "data/hero/DataHero_SkillBase.h"

// Even rows have columns -4 to 4, odd ones only -4 to 3. Shifted by half a tile these stand at
// -3.5 to 3.5, so both kinds are centred.
bool ReachBoard::Has(std::int32_t column, std::int32_t row) {
  return std::abs(row) <= rows && column >= -columns && column <= columns - (row % 2 != 0);
}

Vec2 ReachBoard::PlaceOf(std::int32_t column, std::int32_t row) {
  return {static_cast<float>(column) + (row % 2 != 0 ? 0.5f : 0), static_cast<float>(row)};
}

// The distance is the rounded straight line: column 1 in row 1 stands at 1.5,1, about 1.8 away,
// and counts as 2. The caster's own tile is never among the nearer ones.
bool ReachBoard::IsReached(std::int32_t column, std::int32_t row, std::int32_t distance, std::int32_t type) {
  const std::int32_t steps = RoundToInt(PlaceOf(column, row).Length());
  const bool reachesNearer = static_cast<SkillDistance_Type>(type) == SkillDistance_Type::Below_Range_Target;
  return steps == distance || (reachesNearer && steps > 0 && steps < distance);
}

bool ReachBoard::HelpsWholeTeam(const DataHero_SkillBaseRow& skill) {
  const bool isForEnemies = skill.eSkillType == SkillType::Attack || skill.eSkillType == SkillType::Debuff;
  return !isForEnemies && std::ranges::any_of(skill.listSystemEffect, [](const stCheckSystemEffect& check) {
    return check.sSystemEffect->eSystemEffectTarget == SystemEffectTargetType::AttackerTeam;
  });
}

std::vector<stTargetOffset> ReachBoard::AreaOf(const DataHero_SkillBaseRow& skill) {
  constexpr std::int32_t wholeBoard = 50000;
  const stResData_SkillBase& row = skill.excelData;
  const std::int32_t code = HelpsWholeTeam(skill) ? wholeBoard : row.range_code;
  if (code < 1) return {};
  const auto pattern = DataHero_TargetRange::Instance()->GetResource(code, row.range_type >= 1 ? row.distance : 0, 0);
  return pattern ? pattern->listTargetOffset : std::vector<stTargetOffset>{};
}
