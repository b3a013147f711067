#pragma once

#include <cstdint>
#include <vector>

#include "data/hero/DataHero_TargetRange.h"
#include "engine/base/Math.h"
#include "ui/stack/RvController.h"

struct DataHero_SkillBaseRow;

/// How far a skill reaches and what it covers, on a small board with the caster in its middle. Its payload is the
/// skill's row, alone or first in a list.
class KxGamePopup_Skill_RangeMap : public RvController {
 public:
  static Vec2 GetMapPoint(std::int32_t column, std::int32_t row);
  void OnButton_Close() { CloseThis(); }

  void OnSet(const Value& data) override;
  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  enum Tile : std::size_t { Board = 0, Range = 2, MainTarget = 3, Area = 4 };  // places in listPrefabs

  void MakeRangeMap();
  void SetSkillData();
  void DrawItem();
  void ShowRangeMap();
  void CreateMapRange(Object* parent, Tile tile, const char* name, std::int32_t column, std::int32_t row);

  Ref<Object> gamePopup, uiStageMap, uiTargetRange, uiRangeDisp4;
  std::vector<Ref<Object>> listPrefabs;
  Ptr<const DataHero_SkillBaseRow> skillData;
  std::int32_t distance = 2, distanceType = 0;
  std::vector<stTargetOffset> listTargetOffset;
  bool isItemUpdate = false, isFindObjects = false;
};
