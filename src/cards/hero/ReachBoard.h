#pragma once

#include <cstdint>
#include <vector>

#include "data/hero/DataHero_TargetRange.h"
#include "engine/base/Math.h"

struct DataHero_SkillBaseRow;

/// The small board that shows what a skill reaches, with its caster in the middle. Odd rows stand half a tile further
/// right.
namespace ReachBoard {
constexpr std::int32_t rows = 3, columns = 4;  // to each side of the middle

bool Has(std::int32_t column, std::int32_t row);
/// From the middle, in tiles.
Vec2 PlaceOf(std::int32_t column, std::int32_t row);
/// `type` is a SkillDistance_Type: some skills also reach what is nearer than their distance.
bool IsReached(std::int32_t column, std::int32_t row, std::int32_t distance, std::int32_t type);

/// Whomever it is aimed at.
bool HelpsWholeTeam(const DataHero_SkillBaseRow& skill);
/// What it covers around its target; that is the whole board for one that helps a whole team.
std::vector<stTargetOffset> AreaOf(const DataHero_SkillBaseRow& skill);
}  // namespace ReachBoard
