/*
 * Finds the tile on which a unit lands when a skill pushes it away or draws it near.
 * GetKnockbackPos follows the direction from attacker to target beyond the target, while
 * GetDrawPos takes its candidates from a range pattern around the attacker. Both only look up a
 * tile and return null if none can be landed on; moving the unit is left to the caller.
 */
#include "battle/model/MapManager.h"
#include "core/log/Log.h"
#include "data/hero/DataHero_TargetRange.h"

namespace {
bool CanLandOn(const Hex* tile) {
  return tile && tile->IsWalkable() && !MapManager::CheckHexUnitObject(tile, true, true, false);
}

/// Columns and rows to the tile that lies so many steps from one of this row.
MapPoint StepsAlong(AttackDirection direction, std::int32_t row, std::int32_t steps) {
  // Each row crossed shifts half a column, and the parity of the starting row decides how that
  // rounds. One step to the left is column -1 from an even row and 0 from an odd one; three to the
  // right from an even row are 3 / 2 = 1.
  const std::int32_t odd = row & 1, left = -(steps + 1 - odd) / 2, right = (steps + odd) / 2;
  switch (direction) {
    case AttackDirection::TopLeft: return {left, steps};
    case AttackDirection::TopRight: return {right, steps};
    case AttackDirection::BottomLeft: return {left, -steps};
    case AttackDirection::BottomRight: return {right, -steps};
    case AttackDirection::CenterLeft: return {-steps, 0};
    case AttackDirection::CenterRight: return {steps, 0};
    case AttackDirection::Center: break;
  }
  return {-1, -1};
}
}  // namespace

AttackDirection MapManager::GetAttackDirection(const Hex* sAttackerPos, const Hex* sTargetPos) {
  // Counted in half tiles so that shifted rows compare correctly: (2, 3) gives 5 and (2, 4) gives
  // 4, so the latter lies to the left. Equal values in different rows count as left.
  const auto halfTiles = [](MapPoint at) { return 2 * at.X + (at.Y & 1); };
  const MapPoint from = sAttackerPos->m_sMapPos, to = sTargetPos->m_sMapPos;
  const bool right = halfTiles(from) < halfTiles(to);
  if (from.Y < to.Y) return right ? AttackDirection::TopRight : AttackDirection::TopLeft;
  if (from.Y > to.Y) return right ? AttackDirection::BottomRight : AttackDirection::BottomLeft;
  return right ? AttackDirection::CenterRight : from.X > to.X ? AttackDirection::CenterLeft : AttackDirection::Center;
}

Hex* MapManager::GetKnockbackPos(const Hex* sAttackerCurHex, const Hex* sTargetCurHex, std::int32_t nRange,
                                 SkillPosType) const {
  const AttackDirection direction = GetAttackDirection(sAttackerCurHex, sTargetCurHex);
  // Tries the farthest tile first and then comes closer. Tiles in between aren't tested, so a
  // blocked one doesn't stop the push. A range below 1 gives null.
  for (std::int32_t steps = nRange; steps >= 1; --steps) {
    const MapPoint at = sTargetCurHex->m_sMapPos + StepsAlong(direction, sTargetCurHex->m_sMapPos.Y, steps);
    if (Hex* tile = GetHex(at.X, at.Y); CanLandOn(tile)) return tile;
  }
  return nullptr;
}

Hex* MapManager::GetDrawPos(const Hex* sAttackerCurHex, const Hex* sTargetCurHex, std::int32_t nRangeCode,
                            SkillPosType) const {
  const MapPoint key = DirectionKey(sAttackerCurHex, sTargetCurHex);
  const auto pattern = DataHero_TargetRange::Instance()->GetResource(nRangeCode, key.X, key.Y);
  if (!pattern) {
    UtilFunction::LogError(Format("NotFoundItemData_TargetRange [GetDrawPos] Key:{0}{1}{2}", nRangeCode, key.X, key.Y));
    return nullptr;
  }
  // The pattern's order is the order of preference: the first free walkable tile wins.
  for (const stTargetOffset offset : pattern->listTargetOffset)
    if (Hex* tile = GetOffsetHex(sAttackerCurHex, offset.drawOffsetX, offset.drawOffsetY); CanLandOn(tile)) return tile;
  return nullptr;
}
