/*
 * Works out which tiles a unit can walk to and which it can strike, flags them on the tiles and
 * shows them through the view. FindMoveRange fills m_lMoveAbleHexs, DrawMoveHexbyMoveRange turns
 * that list into m_bMovable flags, and FindAttackRange reads those flags to tell tiles to strike
 * from apart from tiles to strike at. The move range therefore has to be drawn before the attack
 * range. Both ways of finding an attack range end in ShowAttackRange, which sets m_bAttackable.
 * The flags sit on shared tiles, so old marks have to be cleared with a reset method first.
 */
#include <algorithm>

#include "battle/model/BattleView.h"
#include "battle/model/GameManager.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/model/TurnManager.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Object.h"

namespace {
constexpr std::int32_t msgCannotReachAnybody = 21943;

// The tile is compared with m_sCurHex or m_sBeforeMoveHex, so one test serves first draws and
// redraws. With ofAnySide set, side has no effect. With countsParts unset, a tile that holds
// nothing but raid parts counts as empty.
bool AnyUnitOn(const Hex* tile, bool byCurrentTile, bool ofAnySide, bool side, bool countsParts) {
  for (const Ref<PlayerBase>& listed : PlayerManager::GetAllUnit()) {
    const PlayerBase& unit = *listed;
    if ((byCurrentTile ? unit.m_sCurHex : unit.m_sBeforeMoveHex).Get() == tile &&
        (ofAnySide || unit.m_bPlayerTeam == side) && (countsParts || !unit.IsRaidPart()))
      return true;
  }
  return false;
}

template <class Reaches>
void AddReached(const HexList& from, const HexList& candidates, HexList& reached, Reaches reaches) {
  // A candidate is added once, however many starting tiles reach it, and the order of the
  // candidates is kept.
  for (Hex* candidate : candidates)
    if (std::ranges::any_of(from, [&](const Hex* tile) { return reaches(MapManager::GetDistance(tile, candidate)); }))
      reached.push_back(candidate);
}
}  // namespace

bool MapManager::CheckHexUnitObject(const Hex* start, bool bFindCurrentMoveHex, bool bAllPlayer, bool bPlayerTeam) {
  return AnyUnitOn(start, bFindCurrentMoveHex, bAllPlayer, bPlayerTeam, true);
}

bool MapManager::NoCheckHexDummyUnitObject(const Hex* start, bool bFindCurrentMoveHex, bool bAllPlayer,
                                           bool bPlayerTeam) {
  return AnyUnitOn(start, bFindCurrentMoveHex, bAllPlayer, bPlayerTeam, false);
}

bool MapManager::CheckAllDummyHexTile(Hex* pos) {
  return std::ranges::any_of(PlayerManager::GetAllUnit(),
                             [&](PlayerBase* unit) { return unit->IsRaidPart() && unit->CheckDummyHex(pos); });
}

void MapManager::ResetHexState() {
  View().ClearMoveableIndicator();
  View().ClearAttackIndicator();
  for (Hex* tile : tiles_) tile->m_bMovable = tile->m_bAttackable = false;
}

// Leaves m_bMovable alone, because a redraw calls this right before FindAttackRange, which still
// needs the move marks to find the tiles to strike from.
void MapManager::ResetHexAttackState() {
  View().ClearAttackIndicator();
  View().ClearAttackTargetIndicator();
  for (Hex* tile : tiles_) tile->m_bAttackable = false;
  m_lAttackTargetHexs.clear();
}

// Fills the list but flags no tile. Measuring from m_sBeforeMoveHex rather than m_sCurHex keeps a
// step already taken from stretching the range.
void MapManager::FindMoveRange(PlayerBase* unit, std::int32_t moveRange, bool asRaidBoss) {
  ResetHexState();
  m_lMoveAbleHexs.clear();
  Hex* start = unit->m_sBeforeMoveHex;
  for (Hex* tile : tiles_) {
    if (GetDistance(start, tile) > moveRange || !tile->IsWalkable()) continue;
    // A raid boss is also kept off the tiles with a zero coordinate and off those its parts claim
    // through CheckDummyHex.
    if (asRaidBoss && (tile->m_sMapPos.X == 0 || tile->m_sMapPos.Y == 0 || CheckAllDummyHexTile(tile))) continue;
    // The unit itself stands on one of these tiles, so the test for occupied tiles would otherwise
    // rule out staying put or going back.
    const bool isOwn = tile == start || tile == unit->m_sCurHex.Get();
    // For a raid boss, parts do not block a tile here. The path is asked for last, just for free
    // tiles within the distance.
    if (isOwn || (!AnyUnitOn(tile, true, true, false, !asRaidBoss) && isReachable(start, tile, moveRange)))
      m_lMoveAbleHexs.push_back(tile);
  }
}

void MapManager::PreMoveHexbyMoveRange(PlayerBase* sPlayerBase, std::int32_t nMoveRange) {
  FindMoveRange(sPlayerBase, nMoveRange, sPlayerBase->IsRaidBoss());
}

void MapManager::DrawMoveHexbyMoveRange(PlayerBase* sPlayerBase, std::int32_t nMoveRange, bool bReDrawAttack) {
  FindMoveRange(sPlayerBase, nMoveRange, sPlayerBase->IsRaidBoss());
  // FindAttackRange sorts tiles by this flag, so it must be set before the attack range is drawn.
  // A tile whose object is inactive stays in the list without the flag.
  for (Hex* tile : m_lMoveAbleHexs) tile->m_bMovable = tile->object->Active();
  View().ShowMoveableIndicator(m_lMoveAbleHexs);

  const GameManager* battle = GameManager::GetInstance();
  const bool arranging = battle && battle->GetGameReadyStatus() == GameReadyStatus::Arrange;
  Hex* start = sPlayerBase->m_sBeforeMoveHex;
  // While units are being arranged, the unit is passed on by name. The shorter overload below
  // would take the unit whose turn it is instead.
  if (arranging)
    DrawAttackHexbyAttackRange(sPlayerBase, start, sPlayerBase->m_nAttackRange, nMoveRange);
  else if (bReDrawAttack)
    RedrawAttackHexbyAttackRange(sPlayerBase, start, sPlayerBase->m_nAttackRange, nMoveRange);
  else
    DrawAttackHexbyAttackRange(start, sPlayerBase->m_nAttackRange, nMoveRange);
  OfferToGiveUp(sPlayerBase);
}

// So many tips as the area allows, then the question, once. Whoever plays by himself is never asked: nobody may be
// there to answer.
void MapManager::OfferToGiveUp(PlayerBase* unit) {
  GameManager* battle = GameManager::GetInstance();
  if (!battle || unit->GetAutoState()) return;
  const std::int32_t tips = battle->m_nRanged_hero_surrender;
  std::int32_t& offers = battle->m_nCurrentRanged_hero_surrenderCount;
  // Relies on the list FindMoveRange has just filled: more than one tile in it means the unit can
  // still go somewhere, so there is no reason to ask. A setting below 1 turns the whole offer off.
  if (tips < 1 || offers > tips || !unit->checkAttackStopped() || m_lMoveAbleHexs.size() > 1 ||
      unit->PreCheckPossbleAttackTarket())
    return;
  // With tips at 2, the counter at 0 and 1 gives a tip, at 2 it gives the question and becomes 3,
  // and from then on the check above returns early.
  if (offers++ < tips)
    View().DrawIngameTip(ResManagerMessage::GetMsg(msgCannotReachAnybody), TurnManager::red);
  else
    View().OfferToGiveUp();
}

std::int32_t MapManager::DrawAttackHexbyAttackRange(PlayerBase* sCurrentPlayer, Hex* start, std::int32_t nAttackRange,
                                                    std::int32_t nMoveRange) {
  FindAttackRange(sCurrentPlayer, start, nAttackRange, nMoveRange, false);
  return 0;
}

std::int32_t MapManager::DrawAttackHexbyAttackRange(Hex* start, std::int32_t nAttackRange, std::int32_t nMoveRange) {
  return DrawAttackHexbyAttackRange(PlayerManager::Instance->GetCurrentTurnPlayer(), start, nAttackRange, nMoveRange);
}

std::int32_t MapManager::RedrawAttackHexbyAttackRange(PlayerBase* sCurrentPlayer, Hex* start, std::int32_t nAttackRange,
                                                      std::int32_t nMoveRange) {
  ResetHexAttackState();
  FindAttackRange(sCurrentPlayer, start, nAttackRange, nMoveRange, true);
  return 0;
}

// A redraw follows a walk, so it sees the units where the turn found them.
void MapManager::FindAttackRange(PlayerBase* unit, Hex* start, std::int32_t attackRange, std::int32_t moveRange,
                                 bool isRedraw) {
  if (!unit) return;
  const bool side = unit->checkUseSkillTeam();
  // The start is a place to strike from even if its tile is not flagged movable. Should the loop
  // add it again, AddReached still lists each candidate once.
  HexList standings{start}, candidates, reached;
  for (Hex* tile : tiles_) {
    const std::int32_t distance = GetDistance(start, tile);
    // No tile farther than a full walk plus a full strike can be hit: with a walk of 3 and a range
    // of 2, distance 5 stays and 6 is dropped.
    if (distance > attackRange + moveRange) continue;
    // The skill aims at units of side, so tiles held by the other team are neither stood on nor
    // struck.
    if (AnyUnitOn(tile, !isRedraw, false, !side, !unit->IsRaidBoss())) continue;
    // Unwalkable tiles are kept just for a raid boss on the first draw.
    if (!tile->IsWalkable() && (isRedraw || !unit->IsRaidBoss())) continue;
    if (tile->m_bMovable)
      standings.push_back(tile);
    else if (distance >= attackRange || CheckHexUnitObject(tile, !isRedraw, false, side))
      candidates.push_back(tile);
  }
  if (unit->SelectedDistanceType() == SkillDistance_Type::Below_Range_Target)
    DrawAttackHexbyAttackRangeAndMoveHex(unit, standings, candidates, reached, attackRange);
  else
    DrawEqualAttackDistanceHexbyAttackRangeAndMoveHex(unit, standings, candidates, reached, attackRange);
}

void MapManager::DrawAttackHexbyAttackRangeAndMoveHex(PlayerBase* unit, const HexList& lFindMovableHex,
                                                      const HexList& lCheckRangeHex, HexList& lDrawHex,
                                                      std::int32_t nAttackRange) {
  AddReached(lFindMovableHex, lCheckRangeHex, lDrawHex, [&](std::int32_t steps) { return steps <= nAttackRange; });
  // The unit's own tile is usually among those to strike from, never a candidate then, so a
  // helping skill has to add it here.
  if (IsHelpingSkill(unit->m_eSelectSkillType)) lDrawHex.push_back(unit->m_sCurHex);
  ShowAttackRange(unit, lDrawHex);
}

void MapManager::DrawEqualAttackDistanceHexbyAttackRangeAndMoveHex(PlayerBase* unit, const HexList& lFindMovableHex,
                                                                   const HexList& lCheckRangeHex, HexList& lDrawHex,
                                                                   std::int32_t nAttackRange) {
  AddReached(lFindMovableHex, lCheckRangeHex, lDrawHex, [&](std::int32_t steps) { return steps == nAttackRange; });
  if (IsHelpingSkill(unit->m_eSelectSkillType)) lDrawHex.push_back(unit->m_sCurHex);
  ShowAttackRange(unit, lDrawHex);
}

std::int32_t MapManager::DrawAttackHexbyAttackRange(Hex* start, std::int32_t nAttackRange) {
  PlayerBase* unit = PlayerManager::Instance->m_sCurrentPlayer;
  // The test reads unit, which may be null, but ShowDirectRange returns before it calls the test
  // in that case.
  return ShowDirectRange(unit, [&](Hex* tile) {
    return tile != start && GetDistance(start, tile) <= nAttackRange && tile->IsWalkable() &&
           AnyUnitOn(tile, true, false, unit->checkUseSkillTeam(), !unit->IsRaidBoss());
  });
}

std::int32_t MapManager::DrawEqualDistanceAttackHexbyAttackRange(Hex* start, std::int32_t nAttackRange) {
  PlayerBase* unit = PlayerManager::Instance->m_sCurrentPlayer;
  return ShowDirectRange(unit, [&](Hex* tile) {
    // Raid parts count as targets here whoever attacks, and the tile need not be walkable, unlike
    // in the test for a range up to a distance.
    return tile != start && GetDistance(start, tile) == nAttackRange &&
           CheckHexUnitObject(tile, true, false, unit->checkUseSkillTeam());
  });
}

// Looks from a fixed tile, with no walk considered. The count returned includes the unit's own
// tile when the skill helps, so 1 does not prove that another target was found.
std::int32_t MapManager::ShowDirectRange(PlayerBase* unit, const std::function<bool(Hex*)>& holdsTarget) {
  if (!unit) return 0;
  HexList reached;
  if (IsHelpingSkill(unit->m_eSelectSkillType)) reached.push_back(unit->m_sCurHex);
  for (Hex* tile : tiles_)
    if (holdsTarget(tile)) reached.push_back(tile);
  ShowAttackRange(unit, reached);
  return static_cast<std::int32_t>(reached.size());
}

// Adds to the marks already set and clears none. The view gets the full list, including tiles
// whose inactive object leaves them unflagged.
void MapManager::ShowAttackRange(PlayerBase* unit, const HexList& tiles) {
  for (Hex* tile : tiles) tile->m_bAttackable = tile->object->Active();
  View().ShowAttackIndicator(tiles, unit->m_eSelectSkillType);
}
