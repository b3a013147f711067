/*
 * Chooses where a unit should go before it attacks or uses a skill, and whether a skill has a unit
 * worth using it on. The path methods pick a goal tile by its distance to the target and let
 * GetPath find the way there; an empty list means that there is no move to make or none was found.
 * Several methods read m_lMoveAbleHexs and the tiles' m_bMovable marks, so these must describe the
 * acting unit's move range before the call.
 */
#include <algorithm>
#include <cstdlib>

#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "data/hero/DataHero_SkillBase.h"
#include "net/session/PreLocalStatus.h"

namespace {
constexpr std::int32_t firstAreaAroundCaster = 10191, lastAreaAroundCaster = 10193;
constexpr float enemiesHealBelow = 0.75f;

bool IsVacant(const Hex* tile) { return !PlayerManager::Instance->FindPlayerByHexPos(tile, false); }

/// Of the movable tiles within range of the target the first one that is farthest from it.
Hex* FarthestInRange(const HexList& tiles, const Hex* target, std::int32_t range) {
  Hex* best = nullptr;
  // Starting at zero rules out the target's own tile. With range 2 and tiles at distances 3, 2 and
  // 1, the one at 2 is chosen.
  std::int32_t farthest = 0;
  for (Hex* tile : tiles) {
    const std::int32_t distance = MapManager::GetDistance(tile, target);
    if (!tile->m_bMovable || distance <= farthest || distance > range) continue;
    best = tile;
    farthest = distance;
  }
  return best;
}

float HealThreshold(const PlayerBase* healer) {
  if (!healer->m_bPlayerTeam) return enemiesHealBelow;
  const std::int32_t percent = PreLocalStatus::g_SelectStageInfo.GetIngameSetting_UseSkillHPPecent();
  // A setting of 60 gives 0.6. Below 1 the threshold is 0, which no health ratio undercuts, so
  // healing is never found worthwhile.
  return percent >= 1 ? static_cast<float>(percent) / 100 : 0;
}

bool IsWorthUsingOn(const stResData_SkillBase& skill, PlayerBase* caster, PlayerBase* unit) {
  const CSystemEffectManager& effects = unit->m_sInstantHero->m_SystemEffects;
  const auto carries = [&](SystemEffectBuffType kind) {
    // A parameter other than zero asks for one particular buff; zero counts the buffs of the given
    // kind.
    return (skill.ai_skill_type_param ? effects.FindBuffByBaseIndex(skill.ai_skill_type_param)
                                      : effects.BuffCount(kind)) > 0;
  };
  switch (static_cast<AICheckSkillType>(skill.ai_skill_type)) {
    case AICheckSkillType::Heal: return unit->GetHPRatio(false) < HealThreshold(caster) && !unit->m_bTowerHero;
    case AICheckSkillType::Debuff: return carries(SystemEffectBuffType::DEBUFF);
    case AICheckSkillType::Buff: return carries(SystemEffectBuffType::BUFF);
    case AICheckSkillType::Skill_CoolTime: return unit->SkillRemainCoolTimeCount() > 0;
    case AICheckSkillType::MyTeamHPAndAttackerDebuff:
      // The caster itself needs a debuff on top of lost health; for other units lost health is
      // enough.
      return unit->GetHPPecent() < 100 && !unit->m_bTowerHero &&
             (unit != caster || effects.BuffCount(SystemEffectBuffType::DEBUFF) > 0);
    default: return true;
  }
}
}  // namespace

HexList MapManager::FindTargetPlayerAttackablePath(PlayerBase* sSelectPlayer, PlayerBase* sTargetPlayer) {
  if (!sSelectPlayer || !sTargetPlayer) return {};
  Hex* from = sSelectPlayer->m_sCurHex;
  Hex* target = sTargetPlayer->m_sCurHex;
  const std::int32_t range = sSelectPlayer->m_nAttackRange;
  // A unit already within range needs no path, so this empty result doesn't mean that the target
  // is out of reach.
  if (range >= GetDistance(from, target)) return {};

  HexList straight = GetPath(from, target, sSelectPlayer, true, false);
  // Only the part that can be walked this turn may offer a stopping tile, so the path is trimmed
  // before the search.
  TrimPath(straight, sSelectPlayer->m_sInstantHero->GetMoveRange(sSelectPlayer));
  Hex* stop = FarthestInRange(straight, target, range);
  HexList path = stop ? GetPath(from, stop, nullptr, true, false) : HexList();
  if (path.empty()) {
    // Nothing along the direct way will do, so the whole board is searched. This path is returned
    // uncut.
    stop = FarthestInRange(tiles_, target, range);
    return stop ? GetPath(from, stop, nullptr, true, false) : HexList();
  }
  const auto inRange = std::ranges::find_if(
      path, [&](const Hex* tile) { return tile->m_bMovable && GetDistance(tile, target) <= range && IsVacant(tile); });
  // Stops at the first free tile from which the target can be hit, and keeps that tile. Without
  // such a tile the path stays whole.
  if (inRange != path.end()) path.erase(inRange + 1, path.end());
  return path;
}

HexList MapManager::FindTargetPlayerEqualAttackDistanceablePath(PlayerBase* sSelectPlayer, PlayerBase* sTargetPlayer) {
  if (!sSelectPlayer || !sTargetPlayer) return {};
  Hex* from = sSelectPlayer->m_sCurHex;
  const auto isAtRange = [&](const Hex* tile) {
    // The distance must equal the attack range: with range 3, a unit standing 2 tiles away looks
    // for a tile at 3.
    return GetDistance(tile, sTargetPlayer->m_sCurHex) == sSelectPlayer->m_nAttackRange;
  };
  if (isAtRange(from)) return {};
  Hex* nearest = nullptr;
  for (Hex* tile : m_lMoveAbleHexs)
    if (isAtRange(tile) && (!nearest || GetDistance(tile, from) < GetDistance(nearest, from))) nearest = tile;
  return nearest ? GetPath(from, nearest, sSelectPlayer, true, false) : HexList();
}

bool MapManager::checkHighTargetPatchSkill(const SkillRow& skill) {
  if (!skill) return false;
  const stResData_SkillBase& row = skill->excelData;
  const bool turns = skill->eSkillRangeType == SkillRangeType::Offset_Target;
  // For these area codes the distance alone decides, before the skill type is looked at: code
  // 10192 with distance 2 gives false even for a summon.
  if (skill->eSkillRangeType == SkillRangeType::Center_Target && row.distance >= 0 &&
      row.range_code >= firstAreaAroundCaster && row.range_code <= lastAreaAroundCaster)
    return row.distance == 0;
  return skill->eSkillType == SkillType::Summon || (turns && row.range_code > 0);
}

HexList MapManager::FindHighTargetPlayerPath(PlayerBase* sSelectPlayer, PlayerBase* sTargetPlayer,
                                             const SkillRow& skill) {
  if (!sSelectPlayer || !sTargetPlayer || !skill) return {};
  Hex* from = sSelectPlayer->m_sCurHex;
  Hex* best = nullptr;
  // Hit counts are never negative, so the first candidate always beats -1, and best is set before
  // a tie measures the distance to it.
  std::int32_t mostHits = -1;
  for (Hex* tile : m_lMoveAbleHexs) {
    // A skill used on the caster itself moves along with it, so there is no distance to keep.
    if (sSelectPlayer != sTargetPlayer && GetDistance(tile, sTargetPlayer->m_sCurHex) != sSelectPlayer->m_nAttackRange)
      continue;
    const std::int32_t hits = GetPreMoveTileAttackTargetCount(sSelectPlayer, sTargetPlayer, tile, skill);
    // More hits win, and among equals the tile nearer to the unit. After 2 hits at 3 tiles away, 2
    // hits at 1 tile away take over, and then 3 hits at 4 tiles away.
    if (hits < mostHits || (hits == mostHits && GetDistance(tile, from) >= GetDistance(best, from))) continue;
    best = tile;
    mostHits = hits;
  }
  return best ? GetPath(from, best, sSelectPlayer, true, false) : HexList();
}

Hex* MapManager::FindTargetAttackAbleHex(PlayerBase* sSelectPlayer, PlayerBase* sTargetPlayer) {
  Hex* best = nullptr;
  std::size_t fewestSteps = 0;
  for (Hex* tile : tiles_) {
    if (GetDistance(tile, sTargetPlayer->m_sCurHex) != sSelectPlayer->m_nAttackRange || !tile->IsWalkable() ||
        CheckHexUnitObject(tile, false, true, false))
      continue;
    // Steps are counted from the tile held before the move, not from the current one. An empty
    // path means no way, or the starting tile itself, and both are passed over.
    const std::size_t steps = GetAbleAttackHexPath(sSelectPlayer->m_sBeforeMoveHex, tile, sSelectPlayer, false).size();
    if (steps == 0 || (best && steps >= fewestSteps)) continue;
    best = tile;
    fewestSteps = steps;
  }
  return best;
}

Hex* MapManager::GetMoveFirstHexTarget(PlayerBase* sAIPlayer) const {
  if (m_aMap.empty()) return nullptr;
  const auto rowsAway = [&](const Hex* tile) {
    return std::abs(tile->m_sMapPos.Y - sAIPlayer->m_sCurHex->m_sMapPos.Y);
  };
  // Looks only at the first column, for the free walkable tile whose row is closest to the unit's.
  // On a tie the lower row stays.
  Hex* best = nullptr;
  for (Hex* tile : m_aMap.front())
    if (tile->IsWalkable() && IsVacant(tile) && (!best || rowsAway(tile) < rowsAway(best))) best = tile;
  return best;
}

bool MapManager::CheckFindTargetPlayerEqualAttackDistanceablePath(std::int32_t nSkillID,
                                                                  PlayerBase* sSelectPlayer) const {
  const SkillRow skill = DataHero_SkillBase::Instance()->GetResource(nSkillID);
  if (!skill || !sSelectPlayer) return false;
  const stResData_SkillBase& row = skill->excelData;
  if (skill->eSkillType == SkillType::Summon) {
    // An unlimited summon is accepted without looking at units or distances. Other summons must
    // first pass the limit in the second parameter and then find a unit below.
    if (row.pre_act_system_efx[1] == "State_summon_unlimit") return true;
    if (PlayerManager::Instance->GetLiveSummonHeroCount() > row.pre_act_system_efx_param1[1]) return false;
  } else if (PlayerBase::HasPreTargets(skill)) {
    return true;
  }

  // Helping skills look at the caster's own team, others at the opposing one. For an enemy caster
  // with a harmful skill, false == false gives true, the player's team.
  const bool side = sSelectPlayer->m_bPlayerTeam == IsHelpingSkill(skill->eSkillType);
  return std::ranges::any_of(PlayerManager::GetAllUnit(), [&](PlayerBase* unit) {
    if (unit->m_bPlayerTeam != side || unit->CheckHideSkillState(skill->eSkillType)) return false;
    // The skill's own distance counts here, not the unit's attack range, and it must match
    // exactly. The caster's current tile is tested as well as those it can move to.
    const auto isAtDistance = [&](const Hex* tile) { return GetDistance(tile, unit->m_sCurHex) == row.distance; };
    return (isAtDistance(sSelectPlayer->m_sCurHex) || std::ranges::any_of(m_lMoveAbleHexs, isAtDistance)) &&
           IsWorthUsingOn(row, sSelectPlayer, unit);
  });
}
