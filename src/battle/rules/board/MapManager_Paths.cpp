/*
 * Finds the cheapest way between two tiles with an A* search. GetPath and GetAbleAttackHexPath
 * settle who moves and then run FindPath, each with its own rule for leaving a tile. The open
 * list, the closed list and the two flags are members, so a search overwrites the one before, and
 * GetNeibhors answers by the flags last set. A path leaves out the start and includes the goal, so
 * its length is the number of steps.
 */
#include <algorithm>

#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "core/log/Log.h"
#include "engine/objects/Object.h"

namespace {
// Ways along a row are preferred.
constexpr std::int32_t stepInRow = 10, stepAcrossRows = 14, estimatePerTile = 10;

bool Flies(const PlayerBase* unit) { return unit->m_sInstantHero->GetFly() > 0; }

bool MayCross(const PlayerBase* unit, const Hex* tile) {
  // Compares the numbers behind eHexMoveType, so the order of its values is part of the rule.
  return unit->m_sInstantHero->GetFly() >= static_cast<std::int32_t>(tile->m_nPassable);
}

bool BarsTheWay(const PlayerBase* other, const PlayerBase* mover) {
  // Only opponents on the ground way block; teammates can be passed, and fliers pass everyone.
  return other && !Flies(mover) && other->m_bPlayerTeam != mover->m_bPlayerTeam;
}
}  // namespace

HexList MapManager::GetPath(Hex* start, Hex* dest, PlayerBase* sInputMovePlayer, bool bCheckMoveByMoveAbleTile,
                            bool bAllUnitCheck) {
  // MayLeave has no parameters for these, so they must be stored before FindPath runs.
  m_bAllUnitCheck = bAllUnitCheck;
  m_bCheckMoveByMoveAbleTile = bCheckMoveByMoveAbleTile;
  PlayerBase* mover =
      sInputMovePlayer ? sInputMovePlayer : PlayerManager::Instance->FindAllPlayerByHexPos(start, false);
  if (mover) return FindPath(mover, start, dest, &MapManager::MayLeave);
  UtilFunction::LogError("Null MovePlayer    " + (start ? start->object->Name() : ""));
  return {};
}

HexList MapManager::GetAbleAttackHexPath(Hex* start, Hex* dest, PlayerBase* sInputMovePlayer,
                                         bool bCheckMoveByMoveAbleTile) {
  m_bCheckMoveByMoveAbleTile = bCheckMoveByMoveAbleTile;
  PlayerBase* mover = sInputMovePlayer ? sInputMovePlayer : PlayerManager::Instance->FindPlayerByHexPos(start, false);
  if (mover) return FindPath(mover, start, dest, &MapManager::MayLeaveToAttack);
  UtilFunction::LogError("Null MovePlayer");
  return {};
}

bool MapManager::isReachable(Hex* start, Hex* Dest, std::int32_t moveRange) {
  const HexList path = GetPath(start, Dest, nullptr, false, false);
  // An empty path also results when start and goal are the same tile, which therefore counts as
  // not reachable.
  return !path.empty() && std::ssize(path) <= moveRange;
}

// The rules ask about the tile that is left, not the one that is entered: so any tile can be the goal.
HexList MapManager::FindPath(PlayerBase* mover, Hex* start, Hex* dest, LeaveRule mayLeave) {
  if (!start || !dest) return {};
  OpenList.clear();
  ColosedList.clear();
  closed_.assign(tiles_.size(), false);
  const auto isClosed = [this](const Hex* tile) -> char& {
    // Matches the order in which CreateMap fills tiles_: with 8 rows, tile (2, 3) has index 19.
    return closed_.at(tile->m_sMapPos.X * m_nMapSizeY + tile->m_sMapPos.Y);
  };

  // A step costs at least 10, so an estimate of 10 per tile never exceeds the real cost. That is
  // why a closed tile needn't be opened again.
  MapPath node(MapPath::none, start, 0, GetDistance(start, dest) * estimatePerTile);
  // The goal counts only once it is taken from the open list; until then a cheaper way to it can
  // still replace the first.
  while (node.m_sCurHex != dest) {
    const auto place = static_cast<std::int32_t>(ColosedList.size());
    ColosedList.push_back(node);
    isClosed(node.m_sCurHex) = true;
    const MapPoint at = node.m_sCurHex->m_sMapPos;
    if ((this->*mayLeave)(mover, node.m_sCurHex))
      for (const MapPoint step : m_aDirs[at.Y & 1]) {
        Hex* next = GetHex(at.X + step.X, at.Y + step.Y);
        if (!next || isClosed(next)) continue;
        AddToOpenList({place, next, node.G + (step.Y == 0 ? stepInRow : stepAcrossRows),
                       GetDistance(next, dest) * estimatePerTile});
      }
    if (OpenList.empty()) return {};
    const auto best = std::ranges::min_element(OpenList, {}, &MapPath::F);  // the first of equals
    node = *best;
    OpenList.erase(best);
  }

  HexList path;
  // Parent is an index into ColosedList, which stays valid as the list grows. The start has no
  // parent and ends the walk: from C over B to start A, it collects C, B, and the reversal gives
  // B, C.
  for (; node.Parent != MapPath::none; node = ColosedList[node.Parent]) path.push_back(node.m_sCurHex);
  std::ranges::reverse(path);
  return path;
}

void MapManager::AddToOpenList(const MapPath& p) {
  const auto known = std::ranges::find(OpenList, p.m_sCurHex, &MapPath::m_sCurHex);
  if (known != OpenList.end()) {
    // Both entries are for the same tile and share its estimate, so the lower total is the cheaper
    // way. On a tie the earlier entry keeps its place.
    if (p.F >= known->F) return;
    OpenList.erase(known);
  }
  OpenList.push_back(p);
}

bool MapManager::MayLeave(PlayerBase* mover, Hex* pos) const {
  if (!MayCross(mover, pos)) return false;
  const PlayerManager& units = *PlayerManager::Instance;
  const PlayerBase* there =
      mover->IsRaidBoss() ? units.FindPlayerNoCheckDummyByHexPos(pos, false) : units.FindPlayerByHexPos(pos, false);
  // The mover itself is no obstacle, or it could not leave its own starting tile.
  if (m_bAllUnitCheck && there && there != mover) return false;
  // Outside of the move range only units can be passed, and holes by those who fly.
  if (m_bCheckMoveByMoveAbleTile && !pos->m_bMovable && !there && (!Flies(mover) || pos->IsWalkable())) return false;
  return !BarsTheWay(there, mover);
}

bool MapManager::MayLeaveToAttack(PlayerBase* mover, Hex* pos) const {
  if (!MayCross(mover, pos)) return false;
  const PlayerBase* there = PlayerManager::Instance->FindPlayerByHexPos(pos, false);
  // With a move range of 1 the unit would have to stop on the occupied tile, so it can't pass
  // through.
  if (there && there != mover && mover->m_sInstantHero->GetMoveRange() <= 1) return false;
  return !BarsTheWay(there, mover);
}

HexList MapManager::TilesAround(const Hex* pos) const {
  HexList around;
  // The neighbours' column offsets differ between even and odd rows, hence two sets of steps.
  for (const MapPoint step : m_aDirs[pos->m_sMapPos.Y & 1])
    if (Hex* next = GetHex(pos->m_sMapPos.X + step.X, pos->m_sMapPos.Y + step.Y)) around.push_back(next);
  return around;
}

HexList MapManager::GetNeibhors(PlayerBase* sMovePlayer, Hex* pos) const {
  return MayLeave(sMovePlayer, pos) ? TilesAround(pos) : HexList();
}

HexList MapManager::GetAbleAttackHex_Neibhors(PlayerBase* sMovePlayer, Hex* pos) const {
  return MayLeaveToAttack(sMovePlayer, pos) ? TilesAround(pos) : HexList();
}

void MapManager::TrimPath(HexList& path, std::int32_t moveRange) {
  // A negative range empties the path instead of turning into a huge size.
  if (std::ssize(path) > moveRange) path.resize(std::max(moveRange, 0));
  // The unit must be able to stand on the last tile. A path of 5 with range 3 is cut to 3, and to
  // 2 if the third tile is occupied.
  while (!path.empty() &&
         (!path.back()->IsWalkable() || PlayerManager::Instance->FindPlayerByHexPos(path.back(), false)))
    path.pop_back();
}
