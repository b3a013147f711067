/*
 * Holds the units of a battle and answers who stands on a tile, who has a slot and how many are
 * left. Searches go through FirstUnit and head counts through CountWithoutParts; both skip empty
 * references, and the counts leave out raid parts as well. m_lPlayers is the main list, while
 * TurnTakers switches to m_lIncludeTowerPlayers in PVPDungeon battles. A unit that goes must leave
 * both lists, which RemovePlayer sees to.
 */
#include "battle/model/PlayerManager.h"

#include <algorithm>

#include "battle/model/BattleMode.h"
#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"
#include "core/Upward.h"
#include "core/log/Log.h"
#include "engine/objects/Object.h"
#include "net/records/BattleReport.h"

REGISTER_COMPONENT(PlayerManager);

namespace {
template <class Test>
PlayerBase* FirstUnit(const UnitList& units, Test fits) {
  for (const Ref<PlayerBase>& listed : units)
    if (PlayerBase* unit = listed; unit && fits(*unit)) return unit;
  return nullptr;
}

template <class Test>
PlayerBase* UnitOnTile(const UnitList& units, const Hex* tile, bool onlyCurrent, Test counts) {
  // Without this check a missing tile would match units whose own tile is empty.
  if (!tile) return nullptr;
  PlayerBase* found = FirstUnit(units, [&](PlayerBase& unit) { return unit.m_sCurHex.Get() == tile && counts(unit); });
  if (found || onlyCurrent) return found;
  // The second pass runs only when nobody stands there now, so a unit on the tile wins over one
  // that has just left it, whatever their order in the list.
  return FirstUnit(units, [&](PlayerBase& unit) { return unit.m_sBeforeMoveHex.Get() == tile && counts(unit); });
}

template <class Test>
std::int32_t CountWithoutParts(const UnitList& units, Test counts) {
  return static_cast<std::int32_t>(std::ranges::count_if(
      units, [&](const PlayerBase* unit) { return unit && !unit->IsRaidPart() && counts(*unit); }));
}

std::int32_t HeroOfUnit(bool isPlayerTeam, std::int32_t hsn) {
  const PlayerBase* found = FirstUnit(PlayerManager::GetAllUnit(), [&](PlayerBase& unit) {
    // Both sides are compared as GetHSN gives them, so hsn must already be in that form. The team
    // is checked too; no match gives 0.
    return unit.m_bPlayerTeam == isPlayerTeam && BattleReportData::GetHSN(unit.m_nHSN) == hsn;
  });
  return found ? found->m_sInstantHero->m_nHeroID : 0;
}
}  // namespace

void PlayerManager::OnCreate() {
  UtilFunction::LogTrace(this);
  Instance = this;
  // Code that reaches Upward() can ask for a unit's hero without knowing this class.
  Upward().HeroOfUnit = HeroOfUnit;
}

void PlayerManager::OnFirstFrame() { DrawRandomSeedIndex(); }

void PlayerManager::OnDestroy() {
  // Another manager may have taken the place already, and its pointer must stay.
  if (Instance == this) Instance = nullptr;
}

void PlayerManager::DrawRandomSeedIndex() {
  // The flag makes repeated calls harmless: the starting row is drawn once per manager.
  if (!std::exchange(seedDrawn_, true)) m_nCurrentRandomSeedIndex = GameManager::Chance().Range(1, rollTableRows + 1);
}

UnitList& PlayerManager::GetAllUnit() {
  // Callers can loop over the result without asking whether a battle exists. The attribute keeps
  // the list from being destroyed at program exit. With a manager, they get the live list, not a
  // copy.
  [[clang::no_destroy]] static UnitList none;
  return Instance ? Instance->m_lPlayers : none;
}

UnitList& PlayerManager::TurnTakers() {
  return IsBattleOfMode(AreaModeType::PVPDungeon) ? m_lIncludeTowerPlayers : m_lPlayers;
}

PlayerBase* PlayerManager::GetHeroBySlot(bool bPlayerTeam, std::int32_t nSlot) const {
  return FirstUnit(m_lPlayers,
                   [&](PlayerBase& unit) { return unit.m_bPlayerTeam == bPlayerTeam && unit.m_nInitSlot == nSlot; });
}

PlayerBase* PlayerManager::GetBossRaid() const {
  return FirstUnit(m_lPlayers, [](PlayerBase& unit) { return unit.IsRaidBoss(); });
}

PlayerBase* PlayerManager::GetPlayerTeamFirstPlayerBase() const {
  return FirstUnit(m_lPlayers, [](PlayerBase& unit) { return unit.m_bPlayerTeam; });
}

PlayerBase* PlayerManager::FindPlayerByHexPos(const Hex* hex, bool bOnlyCurHex) const {
  return UnitOnTile(m_lPlayers, hex, bOnlyCurHex, [](PlayerBase&) { return true; });
}

PlayerBase* PlayerManager::FindAllPlayerByHexPos(const Hex* hex, bool bOnlyCurHex) {
  // In PVPDungeon battles this also finds towers, which FindPlayerByHexPos finds only if they are
  // in m_lPlayers.
  return UnitOnTile(TurnTakers(), hex, bOnlyCurHex, [](PlayerBase&) { return true; });
}

PlayerBase* PlayerManager::FindPlayerNoCheckDummyByHexPos(const Hex* hex, bool bOnlyCurHex) const {
  return UnitOnTile(m_lPlayers, hex, bOnlyCurHex,
                    [](PlayerBase& unit) { return !unit.IsRaidPart() && !unit.IsRaidBoss(); });
}

std::int32_t PlayerManager::GetReaminHeroCount(bool bPlayerTeam) const {
  return CountWithoutParts(m_lPlayers, [&](const PlayerBase& unit) {
    return unit.m_bPlayerTeam == bPlayerTeam && !unit.bDead && !unit.m_bTowerHero;
  });
}

std::int32_t PlayerManager::GetBossHeroCount() const {
  return CountWithoutParts(m_lPlayers,
                           [](const PlayerBase& unit) { return !unit.m_bPlayerTeam && unit.m_bBoss && !unit.bDead; });
}

std::int32_t PlayerManager::GetLiveHeroCount(bool bTeam, bool bAll) const {
  return CountWithoutParts(
      m_lPlayers, [&](const PlayerBase& unit) { return !unit.bDead && (bAll || unit.m_bPlayerTeam == bTeam); });
}

std::int32_t PlayerManager::GetLiveHeroCount_NoCheckDeadValue(bool bTeam, bool bAll) const {
  // Units marked dead count here for as long as they are still in the list.
  return CountWithoutParts(m_lPlayers, [&](const PlayerBase& unit) { return bAll || unit.m_bPlayerTeam == bTeam; });
}

std::int32_t PlayerManager::GetLiveSummonHeroCountByHeroID(std::int32_t nHeroID) const {
  return CountWithoutParts(m_lPlayers, [&](const PlayerBase& unit) {
    // Summoned units are told by their slot, which starts at firstSummonSlot. Both teams count.
    return unit.m_nInitSlot >= firstSummonSlot && unit.m_sInstantHero->m_nHeroID == nHeroID && !unit.bDead;
  });
}

std::int32_t PlayerManager::GetTeamDeadCount(bool bPlayerTeam) const {
  return bPlayerTeam ? m_nMytemaDeadCount : m_nOtherTeamDeadCount;
}

bool PlayerManager::CheckLivePlayer(const PlayerBase* sCheckPlayer) const {
  // The pointer is compared and not followed, so asking about a unit that has left the list gives
  // false. A raid part gives false even while it lives.
  return CountWithoutParts(m_lPlayers, [&](const PlayerBase& unit) { return &unit == sCheckPlayer && !unit.bDead; }) >
         0;
}

bool PlayerManager::IsSameTeam(const PlayerBase* target, SystemEffectTargetType eSystemEffectTarget) {
  using enum SystemEffectTargetType;
  switch (eSystemEffectTarget) {
    case Target:
    // "Same" means the player's team here, not the team of whoever acts. A missing target gives
    // false.
    case TargetTeam: return target && target->m_bPlayerTeam;
    case OtherTeam_Random:
    case OtherTeam_HIGH_HP:
    case OtherTeam_LOW_HP:
    case OtherTeam_HIGH_ATT:
    case OtherTeam_HIGH_DEF:
    case OtherTeam_HIGH_BUFF:
    case CommonOtherTeam: return false;
    default: return true;
  }
}

void PlayerManager::RemovePlayer(PlayerBase* sDiePlayer) {
  if (!sDiePlayer) return;
  // The unit leaves the lists first, so CheckEndGame below finds them without it.
  // m_bDirectCallCheckEndGame holds that check back.
  std::erase(m_lPlayers, sDiePlayer);
  std::erase(m_lIncludeTowerPlayers, sDiePlayer);
  Object::Destroy(sDiePlayer->object);
  if (GameManager* battle = GameManager::GetInstance(); battle && !m_bDirectCallCheckEndGame) battle->CheckEndGame();
}

void PlayerManager::AllEnemyDead() {
  // The loop runs over a copy, because a unit removed during Dead() would otherwise change the
  // list under it.
  for (PlayerBase* unit : UnitList(m_lPlayers))
    if (unit && !unit->m_bPlayerTeam && !unit->bDead) unit->Dead();
}
