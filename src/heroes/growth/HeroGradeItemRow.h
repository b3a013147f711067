#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/lists/InfinityBaseItem.h"

class Fields;
class Object;
class Ringscroll;
struct HeroGradeShowData;
struct HeroShowData;

/// The screen on which heroes gain a star, as its rows know it.
class HeroGradeTargets {
 public:
  Ref<Object> prefabGradeCard;  // its component describes the call SetCardData, which takes a HeroGradeShowData
  std::vector<Ptr<HeroGradeShowData>> listHeroGradeData;
  virtual void OnClickGradeItemHandler(std::int32_t itemRowSeqNo, const Ptr<HeroShowData>& hero) = 0;

 protected:
  ~HeroGradeTargets() = default;
};

/// A row of that screen: one hero that is to rise, with those that it takes.
class HeroGradeItemRow : public InfinityBaseItem {
 public:
  void Reload(Ringscroll* infinity, std::int32_t _index) override;
  void Describe(Fields& f) override;

 private:
  void MakeObjects(HeroGradeTargets& screen);

  float slotScale = 1;
  Ref<Object> slotCard;
};
