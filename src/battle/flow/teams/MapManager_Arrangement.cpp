/*
 * Lets the player move heroes between the spawn tiles while the battle is being arranged. A tap
 * goes from OnSelectHex_ArrangeMode to OnSelectUserRespawnHex: the first tap on a hero picks the
 * slot, the next one swaps the two tiles or, on the same hero, just drops the pick. The picked
 * slot is kept in m_nSelectedRespawnNumber, and setting it redraws the marks. Who stands where is
 * not stored here but found by comparing each unit's current tile.
 */
#include "battle/model/MapManager.h"

#include "battle/model/GameManager.h"
#include "battle/model/Hex.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/hud/controls/ArrangementManager.h"
#include "battle/view/hud/units/UIUnitOverlayManager.h"
#include "battle/view/scene/effects/OverlayManager.h"
#include "core/log/Log.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/objects/Object.h"

// --- The places of the player's side

Hex* MapManager::GetUserRespawnHex(std::int32_t slotNum) const {
  const Ref<Hex>* tile = m_lUserRespown.Find(slotNum);
  return tile ? tile->Get() : nullptr;
}

HexList MapManager::GetUserRespawnHexList(std::int32_t nMaxSlotNumber) const {
  HexList tiles;
  // The limit itself is included.
  for (const auto& [number, tile] : m_lUserRespown)
    if (number <= nMaxSlotNumber) tiles.push_back(tile);
  return tiles;
}

// Gives NULL_SLOT_NUM for a null tile and for one that is not among the player's spawn tiles.
std::int32_t MapManager::GetSlotNum(const Hex* hex) const {
  for (const auto& [number, tile] : m_lUserRespown)
    if (hex && tile == hex) return number;
  return NULL_SLOT_NUM;
}

PlayerBase* MapManager::GetPlayerBase(const Hex* hex, bool playerTeamOnly) {
  if (!hex) return nullptr;
  if (!PlayerManager::GetInstance()) UtilFunction::LogWarning("PlayerManager is null.");
  for (PlayerBase* unit : PlayerManager::GetAllUnit())
    if (unit && unit->m_sCurHex == hex && (unit->m_bPlayerTeam || !playerTeamOnly)) return unit;
  return nullptr;
}

// --- Picking and moving

void MapManager::OnSelectHex_ArrangeMode(Hex* hex) {
  if (!hex || !GameManager::IsArranging()) return;
  ArrangementManager::GetInstance()->OnSelectHex(hex);
  // ArrangementManager hears of any tapped tile, but picking and moving are limited to the
  // player's spawn tiles up to lastHeroSpawn.
  if (hex->m_bUserPlayerRespown && hex->m_nRespownNumber <= lastHeroSpawn) OnSelectUserRespawnHex(GetSlotNum(hex));
}

void MapManager::OnSelectUserRespawnHex(std::int32_t slotNum) {
  if (!GameManager::IsArranging()) return;
  // GetPlayerBase answers null for a null tile, so picked is null both when no tile is picked and
  // when nobody of the team stands on it.
  const PlayerBase* picked = GetPlayerBase(GetSelectedRespawnHex(), true);
  const PlayerBase* tapped = GetPlayerBase(GetUserRespawnHex(slotNum), true);
  if (!picked) {
    if (tapped) SetSelectedRespawnSlotNum(slotNum);
    return;
  }
  // tapped may be null here: the picked hero then moves to an empty tile.
  if (picked != tapped) {
    SwapRespawnPosition(m_nSelectedRespawnNumber, slotNum);
    ArrangementManager::GetInstance()->ShowHeroInfoUI(false);
  }
  ClearSelectedRespawnSlot();
}

void MapManager::SetSelectedRespawnSlotNum(std::int32_t slotNum) {
  m_nSelectedRespawnNumber = slotNum;
  // Dropping the pick brings back the marks of all heroes and makes no sound.
  if (slotNum == NULL_SLOT_NUM) return ShowArrangementUnit();
  ShowArrangementTile();
  Sound::Play("ARENA_click_hero");
}

void MapManager::SwapRespawnPosition(std::int32_t slotNum_1, std::int32_t slotNum_2) {
  Hex *first = GetUserRespawnHex(slotNum_1), *second = GetUserRespawnHex(slotNum_2);
  if (!first || !second)
    return UtilFunction::LogWarning(
        Format("Invalid spawn index #1. slotNum_1 : {0},  slotNum_2 : {1}", slotNum_1, slotNum_2));
  if (!PlayerManager::GetInstance()) return UtilFunction::LogWarning("PlayerManager is null.");
  // Both units are looked up before either moves. Looking up the second after the first had moved
  // could find the first one again on its new tile and send it back.
  const std::pair<PlayerBase*, Hex*> moves[] = {{GetPlayerBase(first, true), second},
                                                {GetPlayerBase(second, true), first}};
  for (const auto& [unit, tile] : moves) {
    if (!unit) continue;
    unit->SetCurHex(tile, true);
    unit->SetPos(tile->object->Position(), false, true);
  }
  OverlayManager::ClearSelectUnitIndicator();  // placing a unit marks it
  Sound::Play("ARENA_click_position");
}

// --- The marks

void MapManager::ShowArrangementUnit() {
  ClearArrangementHex();
  HexList underHeroes;
  for (const PlayerBase* unit : PlayerManager::GetAllUnit())
    if (unit && unit->m_bPlayerTeam && !unit->m_bTowerHero) underHeroes.push_back(unit->m_sCurHex);
  if (UIUnitOverlayManager* layer = UIUnitOverlayManager::GetInstance()) layer->ShowHexOverlay(underHeroes, {});
  OverlayManager::ShowArrangementTileIndicator(GetUserRespawnHexList(lastHeroSpawn), {});
}

void MapManager::ShowArrangementTile() {
  ClearArrangementHex();
  Hex* picked = GetSelectedRespawnHex();
  HexList others = GetUserRespawnHexList(lastHeroSpawn);
  // The picked tile gets a mark of its own below, so it must not be among the possible targets as
  // well.
  std::erase(others, picked);
  if (UIUnitOverlayManager* layer = UIUnitOverlayManager::GetInstance()) layer->ShowHexOverlay({}, others);
  OverlayManager::ShowArrangementTileIndicator(others, {picked});
}

void MapManager::ClearArrangementHex() {
  OverlayManager::ClearArrangementUnitIndicator();
  OverlayManager::ClearArrangementTileIndicator();
  if (UIUnitOverlayManager* layer = UIUnitOverlayManager::GetInstance()) layer->ClearHexOverlayList();
}
