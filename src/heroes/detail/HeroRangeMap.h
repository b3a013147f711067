#pragma once

#include <cstdint>
#include <vector>

#include "data/hero/DataHero_TargetRange.h"
#include "engine/base/Math.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"

class Fields;
class Object;
struct DataHero_SkillBaseRow;

/// Layout "HeroRangeMap": how far a skill reaches and whom it hits, on a small board.
struct HeroRangeMap {
  void MakeRangeMap() const;  // the empty board
  void SetSkillData(const Ptr<const DataHero_SkillBaseRow>& skill);
  void ShowRangeMap1() const;
  static Vec2 GetMapPoint(std::int32_t x1, std::int32_t y1);
  void Describe(Fields& f);

 private:
  enum Cell : std::size_t { Tile = 0, Reach = 2, MainTarget = 3, SubTarget = 4 };  // of listPrefabs
  void CreateMapRange(Object* parent, Cell cell, const char* name, std::int32_t x1, std::int32_t y1) const;

  Ref<Object> uiStageMap, uiTargetRange, uiRangeDisp4;
  std::vector<Ref<Object>> listPrefabs;
  std::int32_t distance = 2, distanceType = 0;
  std::vector<stTargetOffset> listTargetOffset;
};
