/*
 * Moves units from hex to hex for skills that shove, pull, dodge or pass. KnockbackSkill checks
 * that both units can take part, Reposition picks the move for the type, and the helpers ask the
 * MapManager for a tile and put the unit on it. Where the map offers no tile for the first unit to
 * move, nobody moves and the result is false.
 */
#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "engine/objects/Object.h"

namespace {
/// False without a tile.
bool PutOn(PlayerBase& unit, Hex* tile) {
  if (!tile) return false;
  unit.SetCurHex(tile, true);
  unit.SetPos(tile->object->Position(), false, true);
  return true;
}

/// Moves a unit straight away from another.
bool DriveOff(const MapManager& map, PlayerBase& unit, const PlayerBase& from, std::int32_t range, SkillPosType type) {
  return PutOn(unit, map.GetKnockbackPos(from.m_sCurHex, unit.m_sCurHex, range, type));
}

/// The same, with the other one close behind.
bool DriveOffAndFollow(const MapManager& map, PlayerBase& unit, PlayerBase& follower, std::int32_t range,
                       SkillPosType type) {
  // Kept before the unit is driven off, since its current hex is then another one.
  Hex* left = unit.m_sCurHex;
  if (!DriveOff(map, unit, follower, range, type)) return false;
  // The follower goes one step less: with range 3 the unit is sent 3 and the follower 2. If the
  // map has no such tile, it takes the one just left.
  Hex* behind = map.GetKnockbackPos(follower.m_sCurHex, left, range - 1, type);
  return PutOn(follower, behind ? behind : left);
}

bool Reposition(const MapManager& map, PlayerBase& attacker, PlayerBase& defender, SkillPosType type,
                std::int32_t range) {
  // Holds against being knocked back, pushed or pulled; Dodge, Pass and Draw don't ask for it.
  const bool standsFirm = defender.m_sInstantHero->m_nState_posfunc_hold >= 1;
  switch (type) {
    case SkillPosType::Knockback: return !standsFirm && DriveOff(map, defender, attacker, range, type);
    case SkillPosType::Push: return !standsFirm && DriveOffAndFollow(map, defender, attacker, range, type);
    // The reverse of Push: the attacker backs away and the defender is brought after it.
    case SkillPosType::Pull: return !standsFirm && DriveOffAndFollow(map, attacker, defender, range, type);
    case SkillPosType::Dodge: return DriveOff(map, attacker, defender, range, type);
    case SkillPosType::Pass:
      return PutOn(attacker, map.GetKnockbackPos(attacker.m_sCurHex, defender.m_sCurHex, range, type));
    case SkillPosType::Draw:
      return PutOn(defender, map.GetDrawPos(attacker.m_sCurHex, defender.m_sCurHex, range, type));
    default: return false;
  }
}
}  // namespace

bool PlayerManager::KnockbackSkill(PlayerBase* sAttacker, PlayerBase* sDefender, SkillPosType eSkillPosType,
                                   std::int32_t nRange) {
  const MapManager* map = MapManager::Instance;
  if (!map || !sAttacker || !sDefender || sAttacker == sDefender || !sAttacker->m_sCurHex || !sDefender->m_sCurHex)
    return false;
  const bool isRaidBody = sDefender->m_sInstantHero->m_bossRaid || sDefender->m_sInstantHero->m_bossRaidDummy;
  // A raid's boss and its parts allow only Dodge. Pass is refused too, though it would move the
  // attacker alone.
  if (isRaidBody && eSkillPosType != SkillPosType::Dodge) return false;
  if (!Reposition(*map, *sAttacker, *sDefender, eSkillPosType, nRange)) return false;
  DrawBossRaidTargetRange();
  return true;
}
