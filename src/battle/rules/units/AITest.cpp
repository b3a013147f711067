/*
 * Plays a unit's turn automatically: Move picks a target and a path, Attack picks a target and
 * strikes. Both branch on the distance type of the selected skill. Attack chooses afresh from the
 * tile where the unit then stands, so it may hit another target than the one it walked towards, or
 * pass. The two steps share state through the unit itself: its tile before the move, its path and
 * its list of targets chosen in advance. The helpers at the top keep scoring, filtering and path
 * building apart, so that the variants differ in little more than the score and the test.
 */
#include "battle/rules/units/AITest.h"

#include <functional>

#include "battle/model/BattleView.h"
#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"

namespace {
constexpr std::int32_t firstRowOfRaidBoss = 2;  // where it wanders
using TargetTest = std::function<bool(PlayerBase*)>;
using TargetScore = float (*)(PlayerBase* unit, PlayerBase* target);

float ByPriority(PlayerBase* unit, PlayerBase* target) { return unit->GetAttackPriorityPointTypeValue(target); }
// With equal scores BestTarget keeps the first unit that fits, so this picks by position in the
// list.
float ByListOrder(PlayerBase*, PlayerBase*) { return 0; }
// Measures from the tile the unit held before moving, as the path search does, not from where it
// stands now.
std::int32_t StepsFromStart(PlayerBase* unit, PlayerBase* target) {
  return MapManager::GetDistance(unit->m_sBeforeMoveHex, target->m_sCurHex);
}
// Negated because the highest score wins: distances of 2 and 5 become -2 and -5, and the nearer
// one is taken.
float ByNearness(PlayerBase* unit, PlayerBase* target) { return static_cast<float>(-StepsFromStart(unit, target)); }

bool AnyTarget(PlayerBase*) { return true; }
bool IsOnAttackableTile(PlayerBase* target) { return target->m_sCurHex->m_bAttackable; }

/// The best of those that the selected skill is for.
PlayerBase* BestTarget(PlayerBase* unit, TargetScore scoreOf, const TargetTest& fits) {
  // The skill decides which team is searched. The unit itself isn't left out, so callers must be
  // ready to get it back as its own target.
  const bool side = unit->checkUseSkillTeam();
  PlayerBase* best = nullptr;
  float bestScore = 0;
  for (PlayerBase* target : PlayerManager::GetAllUnit()) {
    if (target->m_bPlayerTeam != side || !fits(target)) continue;
    const float score = scoreOf(unit, target);
    // The first fitting unit gets in whatever its score, even a negative one. After that a tie
    // keeps the earlier unit.
    if (best && score <= bestScore) continue;
    best = target;
    bestScore = score;
  }
  return best;
}

// Adds to the caller's test that the target isn't hidden from the selected skill.
PlayerBase* BestSeenTarget(PlayerBase* unit, TargetScore scoreOf, const TargetTest& fits) {
  return BestTarget(unit, scoreOf, [&](PlayerBase* target) {
    return !target->CheckHideSkillState(unit->m_eSelectSkillType) && fits(target);
  });
}

/// The raid's boss stops short of where one of his parts would stand on somebody.
void TrimToRoom(const PlayerBase* unit, HexList& path) {
  // A tile is out when it can't be walked on, when the check of the part tiles around it reports a
  // conflict, or when a unit is found there. Tiles are dropped from the end until one has room, so
  // the path can end up empty.
  const auto lacksRoom = [](Hex* tile) {
    return !tile->IsWalkable() || MapManager::CheckAllDummyHexTile(tile) ||
           PlayerManager::Instance->FindPlayerNoCheckDummyByHexPos(tile, true);
  };
  while (unit->IsRaidBoss() && !path.empty() && lacksRoom(path.back())) path.pop_back();
}

// An empty path is allowed: the unit still enters the moving action but plays no walking
// animation. Staying in place is expressed this way.
void SetOff(PlayerBase* unit, HexList path) {
  TrimToRoom(unit, path);
  unit->m_lMoveHexs = std::move(path);
  unit->SetPlayerAction(ACT::MOVEING);
  if (!unit->m_lMoveHexs.empty()) View().UnitAnimation(*unit, UnitAniType::MOVE);
}

HexList PathToRandomTile(PlayerBase* unit, std::int32_t firstRow) {
  MapManager& board = *MapManager::Instance;
  HexList tiles = board.m_lMoveAbleHexs;
  // Works on a copy, so the board's own list of reachable tiles stays whole.
  std::erase_if(tiles, [&](const Ref<Hex>& tile) { return tile == unit->m_sCurHex || tile->m_sMapPos.Y < firstRow; });
  if (tiles.empty()) return {};
  // The unsigned cast keeps the index from going negative, and the empty check above keeps the
  // remainder from dividing by zero. A roll of 7 over 3 tiles picks index 1.
  const auto roll = static_cast<std::uint32_t>(unit->GetRandomSeed(_tagRT::Judge_AI));
  return board.GetPath(unit->m_sCurHex, tiles[roll % tiles.size()], unit, true, false);
}

void WanderOrPass(PlayerBase* unit) {
  if (MapManager::Instance->m_lMoveAbleHexs.size() < 2) return unit->SetPlayerAction(ACT::PASS);
  SetOff(unit, PathToRandomTile(unit, 0));
}

void GetWithinRange(PlayerBase* unit, PlayerBase* target) {
  if (!target) return unit->SetPlayerAction(ACT::PASS);
  // A unit that is its own target has nowhere to go.
  if (target == unit) return SetOff(unit, {});
  SetOff(unit, IsOnAttackableTile(target) ? MapManager::Instance->FindTargetPlayerAttackablePath(unit, target)
                                          : AITest::FindTargetPlayerPath(unit, target, nullptr, false));
}

/// Towards a target that is out of reach in this turn.
HexList PathOfApproach(PlayerBase* unit, PlayerBase* target) {
  MapManager& board = *MapManager::Instance;
  Hex* goal = board.FindTargetAttackAbleHex(unit, target);
  HexList way = AITest::FindTargetPlayerPath(unit, target, goal, false);
  // The second try switches on the full check of units in the path search, for when the first
  // finds no tile to stop on.
  if (way.empty()) way = AITest::FindTargetPlayerPath(unit, target, goal, true);
  // The search starts at the tile held before the move and is cut to the move range. Its last tile
  // is then used as the goal of a fresh path from the current tile.
  if (!way.empty()) return board.GetPath(unit->m_sCurHex, way.back(), nullptr, true, false);

  InstantHero& stats = *unit->m_sInstantHero;
  // A walker without a way heads for the tile it held before the move.
  if (stats.GetFly() != 1) return board.GetPath(unit->m_sCurHex, unit->m_sBeforeMoveHex, nullptr, true, false);
  // The straight flight has nowhere to land: it tries the way that a walker would take.
  stats.m_nForcibly_Walk = 1;
  // While the flag is set GetFly returns 0, so both searches below treat the unit as a walker.
  way = AITest::FindTargetPlayerPath(unit, target, goal, false);
  way = board.GetPath(unit->m_sCurHex, way.empty() ? unit->m_sBeforeMoveHex : way.back(), nullptr, false, false);
  // Must be undone before returning, or the unit would stay grounded. GetFly gave 1 above, so the
  // flag can't have been set before.
  stats.m_nForcibly_Walk = 0;
  return way;
}

// Looks for a target in falling order of preference: the provoker, one on an attackable tile, one
// far enough away with a way towards it, and last one that is merely far enough away.
PlayerBase* TargetAtExactRange(PlayerBase* unit, std::int32_t range) {
  // Closer targets are left out of the later choices, since the skill strikes at exactly its
  // range.
  const auto isFarEnough = [&](PlayerBase* target) { return StepsFromStart(unit, target) >= range; };
  const auto hasFreeWay = [&](PlayerBase* target) {
    return isFarEnough(target) && !AITest::FindTargetPlayerPath(unit, target, nullptr, true).empty();
  };
  PlayerBase* target = nullptr;
  // The provoke value is the slot of a unit on the other team. If nobody is found there, the
  // normal choice goes on.
  if (unit->IsProvoked())
    target = PlayerManager::Instance->GetHeroBySlot(!unit->m_bPlayerTeam, unit->m_sInstantHero->m_nState_provoke);
  if (!target) target = BestSeenTarget(unit, ByPriority, IsOnAttackableTile);
  if (!target) target = BestSeenTarget(unit, ByPriority, hasFreeWay);
  return target ? target : BestSeenTarget(unit, ByPriority, isFarEnough);
}

void StrikeOrPass(PlayerBase* unit, PlayerBase* target) {
  if (!target) return unit->SetPlayerAction(ACT::PASS);
  MapManager::Instance->drawAttackTargetHex(unit, target);
  PlayerManager::Instance->AttackPlayer(unit, target);
}

// Range is measured from the current tile, after the move, and anything up to the attack range
// counts.
void StrikeWithinRange(PlayerBase* unit, TargetScore scoreOf) {
  StrikeOrPass(unit, BestSeenTarget(unit, scoreOf, [&](PlayerBase* target) {
                 return MapManager::GetDistance(unit->m_sCurHex, target->m_sCurHex) <= unit->m_nAttackRange;
               }));
}

void StrikeAtExactRange(PlayerBase* unit, TargetScore scoreOf) {
  StrikeOrPass(unit, BestSeenTarget(unit, scoreOf, [&](PlayerBase* target) {
                 // A provoked unit may strike nobody but its provoker, and passes if that one
                 // isn't at the right distance. The test comes before the one for self-targeting,
                 // so it rules that out too.
                 if (unit->IsProvoked() && target->m_nInitSlot != unit->m_sInstantHero->m_nState_provoke) return false;
                 // The unit itself is let through by name, because its distance of 0 wouldn't
                 // match a range of 1 or more.
                 return target == unit ||
                        MapManager::GetDistance(unit->m_sCurHex, target->m_sCurHex) == unit->m_nAttackRange;
               }));
}

/// False when it has none left.
bool StrikePreTargets(PlayerBase* unit) {
  // Entries can have become null since they were chosen. They go first, so that the emptiness
  // check and the front element below deal with real units.
  std::erase(unit->m_lPreTargetUnits, nullptr);
  if (unit->m_lPreTargetUnits.empty()) return false;
  MapManager::Instance->drawNoRangeSelectTargetHex(unit);
  PlayerManager::Instance->AttackAllOtherTeamPlayer(unit, unit->m_lPreTargetUnits.front());
  // Cleared after the strike, which still needs the front entry, so that a later attack doesn't
  // reuse these targets.
  unit->m_lPreTargetUnits.clear();
  return true;
}
}  // namespace

// The one instance is created at the first call and lives until the program ends; callers must not
// delete it.
AITest* AITest::GetInstance() {
  static AITest instance;
  return &instance;
}

// The order of the tests matters. A provoked unit skips the walk to a special tile and falls
// through to the choice of a target, where its provoker comes first.
void AITest::Move(PlayerBase* sAIPlayer) {
  using enum SkillDistance_Type;
  const SkillDistance_Type type = sAIPlayer->SelectedDistanceType();
  if (type == Below_Range_Target) return MoveToHighPriorityPointUserPlayer(sAIPlayer);
  if (IsAfterRandomMove(type)) return MoveToRandomHexTile(sAIPlayer);
  if (type == HexTarget_Move_First && !sAIPlayer->IsProvoked()) return MoveToHexTileTarget(sAIPlayer);
  if (type != All_OtherTeam_Target && !PlayerBase::HasPreTargets(sAIPlayer->SelectedSkill()))
    return EqualAttackDistanceMoveToHighPriorityPointUserPlayer(sAIPlayer, sAIPlayer->m_nAttackRange);
  // These skills need no approach. The old path is dropped so that it isn't walked again, and the
  // unit goes straight on to its attack.
  sAIPlayer->m_lMoveHexs.clear();
  sAIPlayer->SetPlayerAction(ACT::ATTACKHILIGHT);
}

void AITest::Attack(PlayerBase* sAIPlayer) {
  using enum SkillDistance_Type;
  const SkillDistance_Type type = sAIPlayer->SelectedDistanceType();
  if (type == Below_Range_Target) return AttackToHighPriorityPointUserPlayer(sAIPlayer);
  if (type == All_OtherTeam_Target) return OtherTeamAllAttack(sAIPlayer);
  // Tested before the general case of targets chosen in advance, because the two end differently
  // when no target is left.
  if (type == Range_AttacketCenterTarget) return OtherTeamNoPassAttackerTarget(sAIPlayer);
  if (PlayerBase::HasPreTargets(sAIPlayer->SelectedSkill())) return OtherTeamNoRangeSelectTarget(sAIPlayer);
  EqualAttackDistanceToAttackHighPriorityPointUserPlayer(sAIPlayer);
}

// Gives the part of the way that the unit can walk this turn, or an empty path. The target may be
// null as long as a goal tile is passed, which takes precedence over the target's tile.
HexList AITest::FindTargetPlayerPath(PlayerBase* sSelectPlayer, PlayerBase* sTargetPlayer, Hex* TargetHex,
                                     bool bAllcheckUnit) {
  Hex* goal = TargetHex ? TargetHex : sTargetPlayer->m_sCurHex.Get();
  HexList path = MapManager::Instance->GetPath(sSelectPlayer->m_sBeforeMoveHex, goal, nullptr, false, bAllcheckUnit);
  const std::int32_t range = sSelectPlayer->m_sInstantHero->GetMoveRange();
  if (!sSelectPlayer->IsRaidBoss()) {
    MapManager::TrimPath(path, range);
  } else {  // where his own parts stand he can go
    // Keeps the first tiles up to the move range, so 6 tiles at range 4 become 4. A negative range
    // counts as 0, since resize takes an unsigned size.
    if (std::ssize(path) > range) path.resize(std::max(range, 0));
    TrimToRoom(sSelectPlayer, path);
  }
  return path;
}

// Hidden units count as goals here, while the matching strike leaves them out.
void AITest::MoveToHighPriorityPointUserPlayer(PlayerBase* sAIPlayer) {
  GetWithinRange(sAIPlayer, BestTarget(sAIPlayer, ByPriority, AnyTarget));
}

void AITest::EqualAttackDistanceMoveToHighPriorityPointUserPlayer(PlayerBase* sAIPlayer, std::int32_t nAttackDistance) {
  PlayerBase* target = TargetAtExactRange(sAIPlayer, nAttackDistance);
  if (!target) return WanderOrPass(sAIPlayer);
  MapManager& board = *MapManager::Instance;
  const PlayerBase::SkillRow skill = sAIPlayer->SelectedSkill();
  // Stays empty when the unit targets itself with a skill that needs no special path, and it then
  // keeps its place.
  HexList path;
  if (target != sAIPlayer && !IsOnAttackableTile(target))
    path = PathOfApproach(sAIPlayer, target);
  else if (MapManager::checkHighTargetPatchSkill(skill))
    path = board.FindHighTargetPlayerPath(sAIPlayer, target, skill);
  else if (target != sAIPlayer)
    path = board.FindTargetPlayerEqualAttackDistanceablePath(sAIPlayer, target);
  SetOff(sAIPlayer, std::move(path));
}

void AITest::MoveToHexTileTarget(PlayerBase* sAIPlayer) {
  Hex* goal = MapManager::Instance->GetMoveFirstHexTarget(sAIPlayer);
  // A null target is fine here, because the goal tile is passed along with it.
  HexList way = goal ? FindTargetPlayerPath(sAIPlayer, nullptr, goal, false) : HexList();
  // Other units without a way stay where they are.
  if (way.empty() && sAIPlayer->IsRaidBoss())  // who can't get on goes for somebody
    return EqualAttackDistanceMoveToHighPriorityPointUserPlayer(sAIPlayer, sAIPlayer->m_nAttackRange);
  SetOff(sAIPlayer, std::move(way));
}

void AITest::MoveToRandomHexTile(PlayerBase* sAIPlayer) {
  SetOff(sAIPlayer, PathToRandomTile(sAIPlayer, sAIPlayer->IsRaidBoss() ? firstRowOfRaidBoss : 0));
}

void AITest::AttackToHighPriorityPointUserPlayer(PlayerBase* sAIPlayer) { StrikeWithinRange(sAIPlayer, ByPriority); }

void AITest::EqualAttackDistanceToAttackHighPriorityPointUserPlayer(PlayerBase* sAIPlayer) {
  StrikeAtExactRange(sAIPlayer, ByPriority);
}

// The first unit on the targeted side merely leads the attack. Neither range nor hiding is tested
// here.
void AITest::OtherTeamAllAttack(PlayerBase* sAIPlayer) {
  PlayerBase* first = BestTarget(sAIPlayer, ByListOrder, AnyTarget);
  if (!first) return sAIPlayer->SetPlayerAction(ACT::PASS);
  MapManager::Instance->drawAllOtherTeamTargetHex(sAIPlayer, first);
  PlayerManager::Instance->AttackAllOtherTeamPlayer(sAIPlayer, first);
}

void AITest::OtherTeamNoRangeSelectTarget(PlayerBase* sAIPlayer) {
  if (StrikePreTargets(sAIPlayer)) return;
  sAIPlayer->SetPlayerAction(ACT::PASS);
  // With no targets left the unit passes and its skill selection is reset.
  sAIPlayer->m_nSelectSkillID = 0;
}

void AITest::OtherTeamNoPassAttackerTarget(PlayerBase* sAIPlayer) {
  if (StrikePreTargets(sAIPlayer)) return;
  // Here an empty list marks the skill as used before the unit passes, and the selection is kept.
  sAIPlayer->m_bUsedSkill = true;
  sAIPlayer->SetPlayerAction(ACT::PASS);
}

void AITest::MoveToNearUserPlayer(PlayerBase* sAIPlayer) {
  GetWithinRange(sAIPlayer, BestTarget(sAIPlayer, ByNearness, AnyTarget));
}

// Prefers the nearest target on an attackable tile and walks to where it is exactly in range.
// Failing that, it heads for the nearest one at least the attack distance away, and wanders or
// passes if there is none.
void AITest::EqualAttackDistanceMoveToNearUserPlayer(PlayerBase* sAIPlayer, std::int32_t nAttackDistance) {
  if (PlayerBase* target = BestTarget(sAIPlayer, ByNearness, IsOnAttackableTile))
    return SetOff(sAIPlayer, MapManager::Instance->FindTargetPlayerEqualAttackDistanceablePath(sAIPlayer, target));
  PlayerBase* target = BestTarget(
      sAIPlayer, ByNearness, [&](PlayerBase* other) { return StepsFromStart(sAIPlayer, other) >= nAttackDistance; });
  if (!target) return WanderOrPass(sAIPlayer);
  SetOff(sAIPlayer, FindTargetPlayerPath(sAIPlayer, target, nullptr, false));
}

// Takes the first unit in list order that is within range; nearness plays no part in this choice.
void AITest::AttackToNearUserPlayer(PlayerBase* sAIPlayer) { StrikeWithinRange(sAIPlayer, ByListOrder); }

void AITest::EqualAttackDistanceToAttackNearUserPlayer(PlayerBase* sAIPlayer) {
  StrikeAtExactRange(sAIPlayer, ByListOrder);
}
