/*
 * Works out which tiles and units a skill reaches, and passes them to the view. AddArea turns a
 * range code into tiles; FindTargetRange, PreFindTargetRange and GetPreMoveTileAttackTargetCount
 * build on it, and the update methods choose units by team. The draw methods keep their units in
 * m_lAttackTargetUnits and end in ShowTargets, while revenge attacks have lists of their own so
 * that the main ones stay untouched. The attacker's skill must be selected first, since most of
 * these methods look it up there.
 */
#include <algorithm>

#include "battle/model/BattleView.h"
#include "battle/model/GameManager.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "cards/hero/ReachBoard.h"
#include "core/log/Log.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/hero/DataHero_TargetRange.h"

namespace {
MapManager::SkillRow SkillForArea(const PlayerBase* attacker) {
  MapManager::SkillRow skill = attacker->SelectedSkill();
  if (!skill) UtilFunction::LogError(Format("NotFoundSkill [FindTargetRange] ID{0}", attacker->m_nSelectSkillID));
  return skill;
}

template <class Test>
void ListUnitsOn(const HexList& tiles, UnitList& units, Test isTarget) {
  // Old entries are dropped first, and the units follow the order of the tiles. Repeats aren't
  // removed: a unit found on two of the tiles is listed twice.
  units.clear();
  for (const Hex* tile : tiles)
    if (PlayerBase* unit = PlayerManager::Instance->FindPlayerByHexPos(tile, true); unit && isTarget(unit))
      units.push_back(unit);
}

bool KeepsRangeDrawn() { return GameManager::GetInstance() && GameManager::GetInstance()->m_bDrawAttackRangeTile; }
}  // namespace

bool MapManager::AddArea(const SkillRow& skill, std::int32_t rangeCode, const Hex* from, const Hex* target,
                         const Hex* centre, HexList& tiles) const {
  // Only Offset_Target patterns depend on the direction; the others are stored under (0, 0). An
  // attacker at (2, 3) aiming at (3, 4) looks up (0, 1).
  const MapPoint key =
      skill->eSkillRangeType == SkillRangeType::Offset_Target ? DirectionKey(from, target) : MapPoint();
  const auto pattern = DataHero_TargetRange::Instance()->GetResource(rangeCode, key.X, key.Y);
  if (!pattern) {
    UtilFunction::LogError(
        Format("NotFoundItemData_TargetRange [FindTargetRange] Key:{0}{1}{2}", rangeCode, key.X, key.Y));
    return false;
  }
  // Appends to the list without clearing it. Offsets that fall off the board are skipped, so true
  // can still come with no tiles added.
  for (const stTargetOffset offset : pattern->listTargetOffset)
    if (Hex* tile = GetOffsetHex(centre, offset.drawOffsetX, offset.drawOffsetY)) tiles.push_back(tile);
  return true;
}

void MapManager::FindTargetRange(PlayerBase* sAttacker, PlayerBase* sTarget, HexList& lAttackTargetHexs,
                                 UnitList& lAttackTargetUnits, bool bSecondRangecode) const {
  // Cleared before the skill is looked up, so a missing skill or pattern leaves both lists empty
  // and not with an earlier target's entries.
  lAttackTargetHexs.clear();
  lAttackTargetUnits.clear();
  const SkillRow skill = SkillForArea(sAttacker);
  if (!skill) return;
  const stResData_SkillBase& row = skill->excelData;
  AddArea(skill, bSecondRangecode ? row.range_code_second : row.range_code, sAttacker->m_sCurHex, sTarget->m_sCurHex,
          sTarget->m_sCurHex, lAttackTargetHexs);
  // apply_all of 1 or more reaches both teams; otherwise only the team named by checkUseSkillTeam
  // is hit.
  if (row.apply_all >= 1)
    updateNoCheckTeamAttackTargetUnits(lAttackTargetHexs, lAttackTargetUnits, sAttacker, skill);
  else
    updateAttackTargetUnits(sAttacker->checkUseSkillTeam(), lAttackTargetHexs, lAttackTargetUnits);
}

void MapManager::PreFindTargetRange(PlayerBase* sAttacker, PlayerBase* sTarget, HexList& lAttackTargetHexs) const {
  const SkillRow skill = SkillForArea(sAttacker);
  if (!skill) return;
  if (!sTarget)
    return UtilFunction::LogError(
        Format("NotFoundSkill [PreFindTargetRange] sTargetNULL ID: {0}", sAttacker->m_nSelectSkillID));
  HexList area;
  AddArea(skill, skill->excelData.range_code, sAttacker->m_sCurHex, sTarget->m_sCurHex, sTarget->m_sCurHex, area);
  // Adds to what the caller already has and leaves out repeats, so that calls for several targets
  // give one joint area.
  for (const Ref<Hex>& tile : area)
    if (std::ranges::find(lAttackTargetHexs, tile) == lAttackTargetHexs.end()) lAttackTargetHexs.push_back(tile);
}

std::int32_t MapManager::GetPreMoveTileAttackTargetCount(PlayerBase* sAttacker, PlayerBase* sTarget, Hex* PreMoveHex,
                                                         const SkillRow& skill) const {
  if (!skill) {
    UtilFunction::LogError(Format("NotFoundSkill [GetAttackTargetCount] ID{0}", sAttacker->m_nSelectSkillID));
    return 0;
  }
  const bool onItself = sAttacker == sTarget, side = sAttacker->checkUseSkillTeam();
  // Counts as if the attacker already stood on PreMoveHex. A skill used on itself is centred
  // there, any other on the target's present tile.
  const Hex* centre = onItself ? PreMoveHex : sTarget->m_sCurHex.Get();
  HexList area;
  if (!AddArea(skill, skill->excelData.range_code, PreMoveHex, centre, centre, area)) return 0;
  UnitList others;
  // The attacker is still on its old tile in the unit lookup, so it is left out here and counted
  // separately. Two teammates in the area of a helping skill used on itself give 2 + 1 = 3.
  ListUnitsOn(area, others, [&](const PlayerBase* unit) { return unit->m_bPlayerTeam == side && unit != sAttacker; });
  return static_cast<std::int32_t>(others.size()) + (onItself && side == sAttacker->m_bPlayerTeam);
}

void MapManager::updateAttackTargetUnits(bool bUnitTeam, const HexList& tiles, UnitList& units) {
  ListUnitsOn(tiles, units, [&](const PlayerBase* unit) { return unit->m_bPlayerTeam == bUnitTeam; });
}

void MapManager::updateNoCheckTeamAttackTargetUnits(const HexList& tiles, UnitList& units, PlayerBase* sAttacker,
                                                    const SkillRow& skill) {
  ListUnitsOn(tiles, units,
              [&](const PlayerBase* unit) { return unit != sAttacker || skill->eSkillType != SkillType::Attack; });
}

void MapManager::updateAttackAllOtherTemaTargetUnits(bool bUnitTeam, UnitList& units) {
  units.clear();
  // bUnitTeam is the team that gets listed. Callers who want the opponents must pass the negated
  // team.
  for (PlayerBase* unit : PlayerManager::GetAllUnit())
    if (unit->m_bPlayerTeam == bUnitTeam) units.push_back(unit);
}

void MapManager::updateNoRangeSelectTargetUnits(PlayerBase* sAttacker, bool bUnitTeam, UnitList& lAttackTargetUnits,
                                                std::int32_t nTargetCount) {
  lAttackTargetUnits.clear();
  // One roll serves all picks, so the same roll and order of units give the same targets. The
  // unsigned type keeps the remainder from being negative.
  const auto roll = static_cast<std::uint32_t>(sAttacker->GetRandomSeed(_tagRT::Skill_Resistance2));
  UnitList candidates;
  updateAttackAllOtherTemaTargetUnits(bUnitTeam, candidates);
  std::erase_if(candidates, [](const PlayerBase* unit) { return unit->IsRaidPart() || unit->bDead; });
  for (std::int32_t picks = 0; picks < nTargetCount && !candidates.empty(); ++picks) {
    // The remainder is taken anew as the list shrinks. Roll 7 on A B C D E takes index 2 (C), then
    // 7 % 4 = 3 (E), then 7 % 3 = 1 (B). Removing the pick prevents doubles, and a count above the
    // number of candidates takes them all.
    const auto pick = candidates.begin() + static_cast<std::ptrdiff_t>(roll % candidates.size());
    lAttackTargetUnits.push_back(*pick);
    candidates.erase(pick);
  }
}

void MapManager::drawAttackTargetHex(PlayerBase* sAttackUnit, PlayerBase* sTargetUnit) {
  if (!sAttackUnit || !sTargetUnit) return;
  FindTargetRange(sAttackUnit, sTargetUnit, m_lAttackTargetHexs, m_lAttackTargetUnits, false);
  const SkillRow skill = sAttackUnit->SelectedSkill();
  if (skill && skill->eSkillType == SkillType::Summon && skill->excelData.range_code_second > 0) {
    const auto room = std::ranges::count_if(m_lAttackTargetHexs, [](const Hex* tile) {
      return tile->IsWalkable() && !CheckHexUnitObject(tile, true, true, false);
    });
    // Too few free tiles for the monsters to be summoned: the second area replaces the first,
    // since FindTargetRange clears both lists.
    if (room < PlayerManager::Instance->GetPreCreateSummonMonsterCount(sAttackUnit, skill))
      FindTargetRange(sAttackUnit, sTargetUnit, m_lAttackTargetHexs, m_lAttackTargetUnits, true);
  }
  if (!m_lAttackTargetHexs.empty() && !KeepsRangeDrawn()) View().ClearAttackIndicator();
  if (sAttackUnit->m_bPlayerTeam && (sTargetUnit->IsRaidBoss() || sTargetUnit->IsRaidPart())) View().ShowAllPartTiles();
  ShowTargets(sAttackUnit, m_lAttackTargetHexs);
  if (skill) View().TargetChosen(*sAttackUnit);
}

void MapManager::RevengeDrawAttackTargetHex(PlayerBase* sAttackUnit, PlayerBase* sTargetUnit) {
  // Fills the revenge lists only; nothing is shown from here.
  if (sAttackUnit && sTargetUnit)
    FindTargetRange(sAttackUnit, sTargetUnit, m_lRevengeAttackTargetHexs, m_lRevengeAttackTargetUnits, false);
}

void MapManager::drawAllOtherTeamTargetHex(PlayerBase* sAttackUnit, PlayerBase* sTargetUnit) {
  if (!sAttackUnit || !sTargetUnit) return;
  updateAttackAllOtherTemaTargetUnits(!sAttackUnit->m_bPlayerTeam, m_lAttackTargetUnits);
  if (!m_lAttackTargetHexs.empty() && !KeepsRangeDrawn()) View().ClearAttackIndicator();
  // Only the units were renewed above. The tiles are those an earlier call left in
  // m_lAttackTargetHexs.
  ShowTargets(sAttackUnit, m_lAttackTargetHexs);
}

void MapManager::drawNoRangeSelectTargetHex(PlayerBase* sAttackUnit) {
  if (!sAttackUnit || sAttackUnit->m_lPreTargetUnits.empty()) return;
  HexList area;
  // The areas of all chosen targets are merged into a local list, so m_lAttackTargetHexs keeps its
  // content.
  for (PlayerBase* target : sAttackUnit->m_lPreTargetUnits) PreFindTargetRange(sAttackUnit, target, area);
  if (!area.empty() && !KeepsRangeDrawn() && sAttackUnit->IsRaidBoss()) View().ClearPreAttackIndicator();
  const SkillRow skill = sAttackUnit->SelectedSkill();
  if (skill && skill->excelData.apply_all > 0)
    updateNoCheckTeamAttackTargetUnits(area, m_lAttackTargetUnits, sAttackUnit, skill);
  else
    updateAttackTargetUnits(!sAttackUnit->m_bPlayerTeam, area, m_lAttackTargetUnits);
  ShowTargets(sAttackUnit, area);
}

/// A skill that helps the whole team shows all of them, whomever it is aimed at.
void MapManager::ShowTargets(PlayerBase* attacker, HexList tiles) {
  const SkillRow skill = attacker->SelectedSkill();
  // Works on copies, as tiles is also passed by value: the replacement below changes what is
  // shown, not the stored targets.
  UnitList units = m_lAttackTargetUnits;
  if (skill && ReachBoard::HelpsWholeTeam(*skill)) {
    updateAttackAllOtherTemaTargetUnits(attacker->m_bPlayerTeam, units);
    std::erase_if(units, [](const PlayerBase* unit) { return unit->IsRaidPart() || unit->bDead; });
    // The skill's area no longer matters here; the tiles under the living team members take its
    // place.
    tiles.clear();
    for (const PlayerBase* unit : units) tiles.push_back(unit->m_sCurHex);
  }
  View().ShowAttackTargetIndicator(tiles, attacker->m_eSelectSkillType);
  if (skill) View().ShowElementRelationIcon(*attacker, units);
}
