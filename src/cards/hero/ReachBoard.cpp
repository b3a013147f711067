#include "cards/hero/ReachBoard.h"

#include <cstdlib>

#include "data/hero/SkillTypes.h"

bool ReachBoard::Has(std::int32_t column, std::int32_t row) {
  return std::abs(row) <= rows && column >= -columns && column <= columns - (row % 2 != 0);
}

Vec2 ReachBoard::PlaceOf(std::int32_t column, std::int32_t row) {
  return {static_cast<float>(column) + (row % 2 != 0 ? 0.5f : 0), static_cast<float>(row)};
}

bool ReachBoard::IsReached(std::int32_t column, std::int32_t row, std::int32_t distance, std::int32_t type) {
  const std::int32_t steps = RoundToInt(PlaceOf(column, row).Length());
  const bool reachesNearer = static_cast<SkillDistance_Type>(type) == SkillDistance_Type::Below_Range_Target;
  return steps == distance || (reachesNearer && steps > 0 && steps < distance);
}
