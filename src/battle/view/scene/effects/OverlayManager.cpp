/*
 * Draws marks on tiles from pools of hidden objects that are moved and switched on instead of
 * being made for each showing. A static Show call goes through Ready, which fills the pools on
 * first need; Grow then makes room and PutMark places the marks. Clear calls just switch marks off
 * and do not build pools. The pools are filled once, with the theme known at that moment, so the
 * stage item should have its theme before the first mark is asked for.
 */
#include "battle/view/scene/effects/OverlayManager.h"

#include <algorithm>

#include "battle/model/Hex.h"
#include "battle/model/ItemData_StageItem.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/model/UnitTypes.h"
#include "battle/view/hud/units/UIUnitOverlayManager.h"
#include "battle/view/scene/InGameManager.h"
#include "battle/view/scene/InGameMapStage.h"
#include "core/log/Log.h"
#include "data/resources/ResManager.h"
#include "data/stage/DataTheme_MapTheme.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(OverlayManager);

namespace {
// Starting sizes, not limits: Grow adds to a pool when more tiles are to be marked.
constexpr std::size_t usualMarks = 20, fewMarks = 6;
// The small steps in height keep marks on one tile from lying in the same plane: walking at 0,
// reach at 0.001, a skill's area above both at 0.01.
constexpr float onGround = 0, reachHeight = 0.001f, areaHeight = 0.01f;
constexpr const char* plainMarks = "Tile";  // without a theme

bool IsMarkable(const Hex* hex) { return hex && hex->ActiveAndEnabled(); }

/// Null when the pool has no such mark: its template is missing.
Object* PutMark(const OverlayManager::Marks& marks, std::size_t index, const Hex& hex, float height) {
  // An index past the end comes from a pool that was left empty, which Grow does not fill.
  Object* mark = index < marks.size() ? marks[index].Get() : nullptr;
  if (!mark) return nullptr;
  mark->SetPosition(hex.object->Position() + Vec3(0, height, 0));
  mark->SetActive(true);
  return mark;
}

void HideMarks(const OverlayManager::Marks& marks) {
  for (Object* mark : marks) UtilFunction::SetActiveObject(mark, false);
}

Ptr<const DataTheme_MapThemeRow> ThemeOfMarks() {
  const InGameManager* scene = InGameManager::Instance();
  // During setup the stage or its item may not be there yet, and the answer is then the same as
  // for no theme.
  if (!scene || !scene->gameMapStage || !scene->gameMapStage->gameStageItem) return {};
  return scene->gameMapStage->gameStageItem->tableMapTheme;
}
}  // namespace

void OverlayManager::Describe(Fields& f) { FIELDS(f, m_sHexAttackTarget, m_sHexBuffTarget, m_sHexSelectUnit); }

void OverlayManager::OnCreate() { Instance = this; }

Ref<OverlayManager> OverlayManager::GetInstance() {
  // Searches the scenes when no instance is known, unlike Ready, which makes do with Instance as
  // it is.
  if (!Instance) Instance = FindInScenes<OverlayManager>();
  if (!Instance) UtilFunction::LogError("*** Error One active OverlayManager is needed in the scene.");
  return Instance;
}

// --- The pools

void OverlayManager::OnFirstFrame() {
  // Without a theme the filling waits for the first mark. As Init works only once, filling now
  // would fix the plain marks for good.
  if (ThemeOfMarks()) Init();
}

OverlayManager* OverlayManager::Ready() {
  if (Instance) Instance->Init();
  return Instance;
}

void OverlayManager::Init() {
  // Sets the flag and reads its old value in one step. A later call returns here even if templates
  // were missing the first time.
  if (std::exchange(m_bInit, true)) return;
  const auto theme = ThemeOfMarks();
  const std::string family = theme ? theme->excelData.map_tile : plainMarks;
  // The name is family plus kind, so without a theme the walking mark is "Tile_Move". The template
  // is also kept in its member.
  const auto fill = [&](Marks& list, Ref<Object>& source, const char* kind, std::size_t count) {
    source = ResManager::GetResPrefab(family + kind);
    InitIndicatorList(list, source, count);
  };
  fill(m_lMoveableIndicatorList, m_sHexMoveable, "_Move", usualMarks);
  fill(m_lAttackIndicatorList, m_sHexAttack, "_Atk", usualMarks);
  fill(m_lPreAttackIndicatorList, m_sPreHexAttack, "_PreAtk", usualMarks);
  fill(m_lPreMainTargetAttackIndicatorList, m_sPreMainTargetHexAttack, "_PreAtkCenter", fewMarks);
  fill(m_lBuffIndicatorList, m_sHexBuff, "_Buff", usualMarks);
  fill(m_lAttackInHexUnitIndicatorList, m_sHexAttackInUnit, "_AtkRange", usualMarks);
  fill(m_lBuffInHexUnitIndicatorList, m_sHexBuffInUnit, "_BuffRange", usualMarks);
  // These templates come from the fields named in Describe, not from the theme, and so have no
  // name to look up.
  InitIndicatorList(m_lAttackTargetIndicatorList, m_sHexAttackTarget, usualMarks);
  InitIndicatorList(m_lBuffTargetIndicatorList, m_sHexBuffTarget, usualMarks);
  fill(m_lArrangementUnitIndicatorList, m_sHexArrangementUnit, "_ArrangementUnit", fewMarks);
  // Has to follow the line above, which loads the template that both arrangement lists share.
  InitIndicatorList(m_lArrangementTileIndicatorList, m_sHexArrangementUnit, fewMarks);
  m_SelectUnittIndicator = UtilFunction::AddChildPlaced(object, m_sHexSelectUnit);
  UtilFunction::SetActiveObject(m_SelectUnittIndicator, false);
}

void OverlayManager::InitIndicatorList(Marks& list, const Object* source, std::size_t count) {
  // A missing template leaves the list empty, and the marks of that kind are then skipped without
  // an error.
  for (std::size_t i = 0; source && i < count; ++i) {
    list.emplace_back(UtilFunction::AddChildPlaced(object, source))->SetActive(false);
  }
}

void OverlayManager::Grow(Marks& list, std::size_t count) {
  // Copies the first mark in place of the template: a pool of 20 asked for 25 tiles gains 5. The
  // copies start hidden even if the first mark is showing.
  if (!list.empty() && list.size() < count) InitIndicatorList(list, list.front(), count - list.size());
}

// Tile i uses mark i, so a tile that cannot be marked leaves its mark as it was. After a showing
// of 12 tiles, one of 8 without a clear between them leaves marks 8 to 11 on their old tiles.
void OverlayManager::ShowOnEach(Marks& list, const Hexes& hexList, float height) {
  Grow(list, hexList.size());
  for (std::size_t i = 0; i < hexList.size(); ++i)
    if (IsMarkable(hexList[i])) PutMark(list, i, *hexList[i], height);
}

// --- Walking and reach

void OverlayManager::ShowMoveableIndicator(const Hexes& hexList) {
  if (OverlayManager* self = Ready()) self->ShowOnEach(self->m_lMoveableIndicatorList, hexList, onGround);
}

void OverlayManager::ClearMoveableIndicator() {
  if (Instance) HideMarks(Instance->m_lMoveableIndicatorList);
}

void OverlayManager::ShowAttackIndicator(const Hexes& hexList, SkillType eSkillType) {
  if (OverlayManager* self = Ready(); self && self->object->ActiveInHierarchy())
    self->_ShowAttackIndicator(hexList, eSkillType);
}

// Draws a tile with a unit on it differently from an empty one. Both pools are indexed by the
// tile's place in the list, so both must have room for the whole list although a tile takes a mark
// from just one of them.
void OverlayManager::_ShowAttackIndicator(const Hexes& hexList, SkillType eSkillType) {
  Marks& plain = IsHelpingSkill(eSkillType) ? m_lBuffIndicatorList : m_lAttackIndicatorList;
  Marks& inUnit = IsHelpingSkill(eSkillType) ? m_lBuffInHexUnitIndicatorList : m_lAttackInHexUnitIndicatorList;
  Grow(plain, hexList.size());
  Grow(inUnit, hexList.size());
  PlayerManager* units = PlayerManager::GetInstance();
  bool reachesRaidBoss = false;
  for (std::size_t i = 0; i < hexList.size(); ++i) {
    if (!IsMarkable(hexList[i])) continue;
    const PlayerBase* unit = units ? units->FindPlayerByHexPos(hexList[i], true) : nullptr;
    PutMark(unit ? inUnit : plain, i, *hexList[i], reachHeight);
    if (!unit) continue;
    // Stays set until ClearAttackIndicator. It follows the units found, whether or not a mark
    // could be drawn.
    m_TargetInRangeEnable = true;
    reachesRaidBoss = reachesRaidBoss || unit->IsRaidBoss() || unit->IsRaidPart();
  }
  if (!units) return;
  const PlayerBase* acting = units->GetCurrentTurnPlayer();
  // A reach that touches the raid boss or a part of it passes false, whoever is acting. Otherwise
  // true is passed on the player's turn, and on an enemy's turn nothing is called.
  if (reachesRaidBoss || (acting && acting->m_bPlayerTeam)) units->AllShowTouchPartTile(!reachesRaidBoss);
}

void OverlayManager::ClearAttackIndicator() {
  // Both the attack and the buff pools are hidden, as the caller does not say which kind of skill
  // was shown.
  if (!Instance) return;
  Instance->m_TargetInRangeEnable = false;
  HideMarks(Instance->m_lAttackIndicatorList);
  HideMarks(Instance->m_lBuffIndicatorList);
  HideMarks(Instance->m_lAttackInHexUnitIndicatorList);
  HideMarks(Instance->m_lBuffInHexUnitIndicatorList);
}

// --- What will be hit

void OverlayManager::ShowPreAttackIndicator(const Hexes& hexList, const std::vector<Ref<PlayerBase>>& mainTargets) {
  if (OverlayManager* self = Ready(); self && self->object->ActiveInHierarchy())
    self->_ShowPreAttackIndicator(hexList, mainTargets);
}

void OverlayManager::_ShowPreAttackIndicator(const Hexes& hexList, const std::vector<Ref<PlayerBase>>& mainTargets) {
  Grow(m_lPreAttackIndicatorList, hexList.size());
  Grow(m_lPreMainTargetAttackIndicatorList, mainTargets.size());
  // The centre marks have their own count because their pool is sized by targets, not tiles. For
  // tiles A, B and C with a main target on B, A and C take plain marks 0 and 2, and B takes centre
  // mark 0. A target whose tile is not in the list gets no mark.
  std::size_t mainMarks = 0;
  for (std::size_t i = 0; i < hexList.size(); ++i) {
    const Hex* hex = hexList[i];
    if (!IsMarkable(hex)) continue;
    if (std::ranges::any_of(mainTargets, [&](const PlayerBase* unit) { return unit && unit->m_sCurHex == hex; }))
      PutMark(m_lPreMainTargetAttackIndicatorList, mainMarks++, *hex, reachHeight);
    else
      PutMark(m_lPreAttackIndicatorList, i, *hex, reachHeight);
  }
  if (UIUnitOverlayManager* layer = UIUnitOverlayManager::GetInstance()) layer->ShowBombUI();
}

void OverlayManager::ClearPreAttackIndicator() {
  if (!Instance) return;
  HideMarks(Instance->m_lPreAttackIndicatorList);
  HideMarks(Instance->m_lPreMainTargetAttackIndicatorList);
  if (UIUnitOverlayManager* layer = UIUnitOverlayManager::GetInstance()) layer->ClearBombUI();
}

void OverlayManager::ShowAttackTargetIndicator(const Hexes& hexList, SkillType eSkillType) {
  if (OverlayManager* self = Ready())
    self->ShowOnEach(IsHelpingSkill(eSkillType) ? self->m_lBuffTargetIndicatorList : self->m_lAttackTargetIndicatorList,
                     hexList, areaHeight);
}

void OverlayManager::ClearAttackTargetIndicator() {
  if (!Instance) return;
  HideMarks(Instance->m_lAttackTargetIndicatorList);
  HideMarks(Instance->m_lBuffTargetIndicatorList);
  // The element icons go with the area, but can also be cleared alone while the area stays.
  ClearSelectAttackTargetIndicator();
}

void OverlayManager::ClearSelectAttackTargetIndicator() {
  if (UIUnitOverlayManager* layer = UIUnitOverlayManager::GetInstance()) layer->ClearElementRelationIcon();
}

// --- The arrangement

void OverlayManager::ShowArrangementUnitIndicator() {
  OverlayManager* self = Ready();
  if (!self) return;
  // A unit without a tile adds an empty entry, which ShowOnEach skips.
  Hexes tiles;
  for (const PlayerBase* unit : PlayerManager::GetAllUnit())
    if (unit && unit->m_bPlayerTeam) tiles.push_back(unit->m_sCurHex);
  self->ShowOnEach(self->m_lArrangementUnitIndicatorList, tiles, onGround);
}

void OverlayManager::ClearArrangementUnitIndicator() {
  if (Instance) HideMarks(Instance->m_lArrangementUnitIndicatorList);
}

void OverlayManager::ShowArrangementTileIndicator(const Hexes& tiles, const Hexes& tilesWithEffect) {
  if (OverlayManager* self = Ready()) self->_ShowArrangementTileIndicator(tiles, tilesWithEffect);
}

void OverlayManager::_ShowArrangementTileIndicator(const Hexes& tiles, const Hexes& tilesWithEffect) {
  Grow(m_lArrangementTileIndicatorList, tiles.size() + tilesWithEffect.size());
  // The count runs on from the first list to the second, since both draw from one pool. With 3
  // plain tiles and 2 with the effect, the second list takes marks 3 and 4.
  std::size_t used = 0;
  const auto show = [&](const Hexes& list, bool withEffect) {
    for (const Hex* hex : list) {
      if (!IsMarkable(hex)) continue;
      // The effect is switched both ways, because a mark used again may still have it on from an
      // earlier showing.
      if (Object* mark = PutMark(m_lArrangementTileIndicatorList, used++, *hex, onGround))
        UtilFunction::SetActiveObject(mark->Find("VFX_HexaArrangeUnit"), withEffect);
    }
  };
  show(tiles, false);
  show(tilesWithEffect, true);
}

void OverlayManager::ClearArrangementTileIndicator() {
  if (Instance) HideMarks(Instance->m_lArrangementTileIndicatorList);
}

// --- The selected unit

void OverlayManager::ShowSelectUnitIndicator(const PlayerBase* unit) {
  // Wraps the single mark in a list of one, so that PutMark's check for a missing mark covers it
  // too.
  if (OverlayManager* self = Ready(); self && unit && unit->m_sCurHex)
    PutMark({self->m_SelectUnittIndicator}, 0, *unit->m_sCurHex, onGround);
}

void OverlayManager::ClearSelectUnitIndicator() {
  if (Instance) UtilFunction::SetActiveObject(Instance->m_SelectUnittIndicator, false);
}

void OverlayManager::ClearAllOverlay() {
  ClearSelectUnitIndicator();
  ClearSelectAttackTargetIndicator();
  ClearAttackIndicator();
  ClearMoveableIndicator();
  ClearArrangementUnitIndicator();
  ClearArrangementTileIndicator();
}
