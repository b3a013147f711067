/*
 * Draws a skill's reach on a small hex board from tile prefabs. OnSet takes the skill out of the
 * payload, SetSkillData copies its distance, distance type and area, and the next OnFrame draws
 * them or closes the popup. The board itself is built once, while the range and target tiles are
 * thrown away and made anew at each drawing.
 */
#include "battle/view/hud/info/KxGamePopup_Skill_RangeMap.h"

#include "cards/hero/ReachBoard.h"
#include "core/log/Log.h"
#include "data/hero/DataHero_SkillBase.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGamePopup_Skill_RangeMap);

namespace {
constexpr Vec2 smallTile{30, 26};

Object* AddTileGroup(Object* holder, const char* name) {
  Object* group = Object::Create(name, holder);
  group->MakeUi();
  return group;
}
}  // namespace

void KxGamePopup_Skill_RangeMap::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, gamePopup, uiStageMap, uiTargetRange, uiRangeDisp4, listPrefabs);
  CALLS(f, OnButton_Close);
}

// The board's own place is scaled by the tile size, so a place of {2, 1} lands at {60, 26}.
Vec2 KxGamePopup_Skill_RangeMap::GetMapPoint(std::int32_t column, std::int32_t row) {
  return ReachBoard::PlaceOf(column, row) * smallTile;
}

void KxGamePopup_Skill_RangeMap::OnSet(const Value& data) {
  constexpr float widthBesideHero = 510, xBesideHero = 160;
  RvController::OnSet(data);
  const Value& skill = data.IsList() && !data.Items().empty() ? data.Items().front() : data;
  skillData = skill.Is<const DataHero_SkillBaseRow>() ? skill.As<const DataHero_SkillBaseRow>() : nullptr;
  // A payload of None is accepted silently and leaves no skill; anything else that is not a skill
  // row is logged.
  if (!skillData && !skill.IsNone())
    UtilFunction::LogError("*** Error " + UtilFunction::LogComponentName(this) + "::OnSet()");
  // Over the hero screen the popup becomes narrower and moves sideways, keeping its height on the
  // screen.
  if (Screens::IsSceneActive("KxGameScreen_HeroInfo")) {
    gamePopup->SetWidth(widthBesideHero);
    gamePopup->SetAnchoredPosition({xBesideHero, gamePopup->AnchoredPosition().y});
  }
  MakeRangeMap();
  SetSkillData();
}

void KxGamePopup_Skill_RangeMap::OnFirstFrame() {
  RvController::OnFirstFrame();
  MakeRangeMap();
  if (!RvSceneManager::Instance()) SetSkillData();  // alone, it is never set
}

// Only notes what to draw. The old area is cleared before the early return, so a missing skill
// never shows the area of the one before.
void KxGamePopup_Skill_RangeMap::SetSkillData() {
  isItemUpdate = true;
  listTargetOffset.clear();
  if (!skillData) return;
  const stResData_SkillBase& skill = skillData->excelData;
  distance = skill.distance;
  distanceType = skill.distance_type;
  listTargetOffset = ReachBoard::AreaOf(*skillData);
}

void KxGamePopup_Skill_RangeMap::OnFrame() {
  // Reading the flag also clears it, so several settings between two frames cost one drawing.
  if (std::exchange(isItemUpdate, false)) DrawItem();
}

void KxGamePopup_Skill_RangeMap::DrawItem() {
  // Without a skill the popup closes, unless no RvSceneManager exists. Standing alone, it draws
  // with the distance it has, 2 at the start.
  if (skillData || !RvSceneManager::Instance())
    ShowRangeMap();
  else
    CloseThis();
}

void KxGamePopup_Skill_RangeMap::CreateMapRange(Object* parent, Tile tile, const char* name, std::int32_t column,
                                                std::int32_t row) {
  // A tile whose prefab is absent from the list is left out, and the rest is still drawn.
  if (tile >= listPrefabs.size() || !listPrefabs[tile]) return;
  Object* copy = UtilFunction::AddChildPlaced(parent, listPrefabs[tile]);
  copy->SetName(Format("{0}_[{1},{2}]", name, column, row));
  copy->SetAnchoredPosition(GetMapPoint(column, row));
  copy->SetActive(true);
}

void KxGamePopup_Skill_RangeMap::MakeRangeMap() {
  // Both OnSet and OnFirstFrame call this; whichever comes first builds the board, and the other
  // returns here.
  if (std::exchange(isFindObjects, true)) return;
  uiStageMap->DestroyChildren();
  Object* board = AddTileGroup(uiStageMap, "mapStage");
  for (std::int32_t row = -ReachBoard::rows; row <= ReachBoard::rows; ++row)
    for (std::int32_t column = -ReachBoard::columns; column <= ReachBoard::columns; ++column)
      if (ReachBoard::Has(column, row)) CreateMapRange(board, Board, "map", column, row);
}

void KxGamePopup_Skill_RangeMap::ShowRangeMap() {
  uiTargetRange->DestroyChildren();
  Object *ring = AddTileGroup(uiTargetRange, "map_Range2"), *targets = AddTileGroup(uiTargetRange, "map_Target");
  // Tests a square around the caster and lets IsReached pick the cells: distance 2 means 5 by 5,
  // or 25 candidates.
  for (std::int32_t row = -distance; row <= distance; ++row)
    for (std::int32_t column = -distance; column <= distance; ++column)
      if (ReachBoard::IsReached(column, row, distance, distanceType)) CreateMapRange(ring, Range, "range", column, row);
  // The main target stands at the full distance on the caster's own row. At distance 0 it would
  // fall on the caster, so no tile is made.
  if (distance > 0) CreateMapRange(targets, MainTarget, "targetMain", distance, 0);
  uiRangeDisp4->SetActive(!listTargetOffset.empty());
  for (const stTargetOffset& offset : listTargetOffset) {
    // Offsets count from the main target. With distance 2, an offset of (-1, 1) gives the cell (1,
    // 1); cells off the board are dropped.
    const std::int32_t column = distance + offset.drawOffsetX, row = offset.drawOffsetY;
    if (ReachBoard::Has(column, row)) CreateMapRange(targets, Area, "targetSub", column, row);
  }
}
