#include "heroes/detail/HeroRangeMap.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstdlib>

#include "data/hero/DataHero_SkillBase.h"
#include "data/rows/HeroRows.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "heroes/common/HeroScreens.h"
#include "ui/UiSetters.h"

using UtilFunction::DestroyChild, UtilFunction::SetUI_ActiveSelf;

namespace {
constexpr std::int32_t boardRows = 3, boardColumns = 4;  // of the board, to each side of the middle

/// In cells: odd rows stand half a cell further right.
float ColumnOf(std::int32_t x, std::int32_t y) { return static_cast<float>(x) + (y % 2 != 0 ? 0.5f : 0); }

bool IsOnBoard(std::int32_t x, std::int32_t y) {
  return std::abs(y) <= boardRows && x >= -boardColumns && x <= boardColumns - (y % 2 != 0);
}

Object* AddCellGroup(Object* parent, const char* name) {
  Object* const group = Object::Create(name, parent);
  group->MakeUi();
  return group;
}
}  // namespace

void HeroRangeMap::Describe(Fields& f) { FIELDS(f, uiStageMap, uiTargetRange, uiRangeDisp4, listPrefabs); }

Vec2 HeroRangeMap::GetMapPoint(std::int32_t x1, std::int32_t y1) {
  constexpr float columnPitch = 30, rowPitch = 26;
  return {ColumnOf(x1, y1) * columnPitch, static_cast<float>(y1) * rowPitch};
}

void HeroRangeMap::CreateMapRange(Object* parent, Cell cell, const char* name, std::int32_t x1, std::int32_t y1) const {
  if (cell >= listPrefabs.size()) return;
  Object* const made = HeroScreens::AddShown(parent, listPrefabs[cell]);
  made->SetName(Format("{0}_[{1},{2}]", name, x1, y1));
  made->SetAnchoredPosition(GetMapPoint(x1, y1));
}

void HeroRangeMap::MakeRangeMap() const {
  DestroyChild(uiStageMap);
  Object* const board = AddCellGroup(uiStageMap, "mapStage");
  for (std::int32_t y = -boardRows; y <= boardRows; ++y)
    for (std::int32_t x = -boardColumns; x <= boardColumns; ++x)
      if (IsOnBoard(x, y)) CreateMapRange(board, Tile, "map", x, y);
}

void HeroRangeMap::SetSkillData(const Ptr<const DataHero_SkillBaseRow>& skill) {
  constexpr std::int32_t beyondAnyBoard = 20;
  listTargetOffset.clear();
  if (!skill) return;
  const stResData_SkillBase& row = skill->excelData;
  distance = std::min(row.distance, beyondAnyBoard);
  reachesNearer = static_cast<SkillDistance_Type>(row.distance_type) == SkillDistance_Type::Below_Range_Target;
  if (row.range_code < 1) return;
  if (const auto range =
          DataHero_TargetRange::Instance()->GetResource(row.range_code, row.range_type >= 1 ? row.distance : 0, 0))
    listTargetOffset = range->listTargetOffset;
}

void HeroRangeMap::ShowRangeMap1() const {
  DestroyChild(uiTargetRange);
  Object* const reach = AddCellGroup(uiTargetRange, "map_Range2");
  Object* const targets = AddCellGroup(uiTargetRange, "map_Target");
  for (std::int32_t x = -distance; x <= distance; ++x)
    for (std::int32_t y = -distance; y <= distance; ++y) {
      const std::int32_t steps = RoundToInt(std::hypot(ColumnOf(x, y), static_cast<float>(y)));
      if (steps == distance || (reachesNearer && steps > 0 && steps < distance))
        CreateMapRange(reach, Reach, "range", x, y);
    }
  if (distance > 0) CreateMapRange(targets, MainTarget, "targetMain", distance, 0);
  SetUI_ActiveSelf(uiRangeDisp4, !listTargetOffset.empty());
  for (const stTargetOffset offset : listTargetOffset) {
    const std::int32_t x = distance + offset.drawOffsetX, y = offset.drawOffsetY;
    if (IsOnBoard(x, y)) CreateMapRange(targets, SubTarget, "targetSub", x, y);
  }
}
