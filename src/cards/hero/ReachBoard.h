#pragma once

#include <cstdint>

#include "engine/base/Math.h"

/// The small board that shows what a skill reaches, with its caster in the middle. Odd rows stand half a tile further
/// right.
namespace ReachBoard {
constexpr std::int32_t rows = 3, columns = 4;  // to each side of the middle

bool Has(std::int32_t column, std::int32_t row);
/// From the middle, in tiles.
Vec2 PlaceOf(std::int32_t column, std::int32_t row);
/// `type` is a SkillDistance_Type: some skills also reach what is nearer than their distance.
bool IsReached(std::int32_t column, std::int32_t row, std::int32_t distance, std::int32_t type);
}  // namespace ReachBoard
