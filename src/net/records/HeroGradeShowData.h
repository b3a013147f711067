#pragma once

#include <functional>
#include <vector>

#include "net/records/HeroShowData.h"

/// A hero that is to rise in grade, or has, with the heroes chosen to be used up for it.
struct HeroGradeShowData {
  using SlotClickHandler = std::function<bool(HeroGradeShowData&)>;

  Ptr<HeroShowData> beforeData;
  std::vector<Ptr<HeroShowData>> listChoiceHero;  // copies, in the order chosen
  std::int32_t maxChoiceCount = 5;                // how many it takes
  bool _isSelect = false;
  std::int32_t slotSeqNo = -1;  // the row that shows it
  bool isUpdateSlot = true;     // the row has to be drawn again
  SlotClickHandler slotClickHandler, slotClickAutoElement;
  std::function<void()> slotClickAddHero;

  /// Another hero, which may be none, begins without any chosen.
  void SetInitData(const Ptr<HeroShowData>& data) {
    if (data != beforeData) {
      beforeData = data;
      listChoiceHero.clear();
      maxChoiceCount = data ? data->StarGrade : 1;
    }
    isUpdateSlot = true;
  }
};
