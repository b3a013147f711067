/*
 * Builds a board of cells and lays a skill's reach and targets over it. SetSkillData stores
 * distance, distance type and target offsets, and ShowRangeMap1 rebuilds the overlay from them, so
 * it has to be called after each change of skill. The tiles hang under another parent and survive
 * that rebuild.
 */
#include "heroes/detail/HeroRangeMap.h"

#include <algorithm>
#include <cstdint>

#include "cards/hero/ReachBoard.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/rows/HeroRows.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "heroes/common/HeroScreens.h"
#include "ui/UiSetters.h"

using UtilFunction::DestroyChild, UtilFunction::SetUI_ActiveSelf;

namespace {
Object* AddCellGroup(Object* parent, const char* name) {
  Object* const group = Object::Create(name, parent);
  group->MakeUi();
  return group;
}
}  // namespace

void HeroRangeMap::Describe(Fields& f) { FIELDS(f, uiStageMap, uiTargetRange, uiRangeDisp4, listPrefabs); }

Vec2 HeroRangeMap::GetMapPoint(std::int32_t x1, std::int32_t y1) {
  constexpr Vec2 pitch{30, 26};
  return ReachBoard::PlaceOf(x1, y1) * pitch;
}

void HeroRangeMap::CreateMapRange(Object* parent, Cell cell, const char* name, std::int32_t x1, std::int32_t y1) const {
  // A layout with fewer prefabs lacks the later cells: with three of them, tiles and reach are
  // drawn, but no targets.
  if (cell >= listPrefabs.size()) return;
  Object* const made = HeroScreens::AddShown(parent, listPrefabs[cell]);
  made->SetName(Format("{0}_[{1},{2}]", name, x1, y1));
  made->SetAnchoredPosition(GetMapPoint(x1, y1));
}

void HeroRangeMap::MakeRangeMap() const {
  DestroyChild(uiStageMap);
  Object* const board = AddCellGroup(uiStageMap, "mapStage");
  // The loops cover a rectangle around the middle, and Has picks the places that belong to the
  // board.
  for (std::int32_t y = -ReachBoard::rows; y <= ReachBoard::rows; ++y)
    for (std::int32_t x = -ReachBoard::columns; x <= ReachBoard::columns; ++x)
      if (ReachBoard::Has(x, y)) CreateMapRange(board, Tile, "map", x, y);
}

void HeroRangeMap::SetSkillData(const Ptr<const DataHero_SkillBaseRow>& skill) {
  // Bounds the loops of ShowRangeMap1, which try (2 * distance + 1) squared places: at most 41 *
  // 41 = 1681.
  constexpr std::int32_t beyondAnyBoard = 20;
  listTargetOffset.clear();
  // Without a skill the offsets are gone, but distance and distanceType keep their last values.
  if (!skill) return;
  const stResData_SkillBase& row = skill->excelData;
  distance = std::min(row.distance, beyondAnyBoard);
  distanceType = row.distance_type;
  listTargetOffset = ReachBoard::AreaOf(*skill);
}

void HeroRangeMap::ShowRangeMap1() const {
  DestroyChild(uiTargetRange);
  Object* const reach = AddCellGroup(uiTargetRange, "map_Range2");
  Object* const targets = AddCellGroup(uiTargetRange, "map_Target");
  for (std::int32_t x = -distance; x <= distance; ++x)
    for (std::int32_t y = -distance; y <= distance; ++y)
      if (ReachBoard::IsReached(x, y, distance, distanceType)) CreateMapRange(reach, Reach, "range", x, y);
  // The main target stands at the far end of the reach, in row 0. A skill of distance 0 gets none.
  if (distance > 0) CreateMapRange(targets, MainTarget, "targetMain", distance, 0);
  SetUI_ActiveSelf(uiRangeDisp4, !listTargetOffset.empty());
  for (const stTargetOffset offset : listTargetOffset) {
    // Offsets count from the main target: with distance 3, an offset of (-1, 1) marks (2, 1).
    // Places off the board are left out.
    const std::int32_t x = distance + offset.drawOffsetX, y = offset.drawOffsetY;
    if (ReachBoard::Has(x, y)) CreateMapRange(targets, SubTarget, "targetSub", x, y);
  }
}
