/*
 * Declares a popup that lists a hero's locations as cards and leads from a confirmed card to its
 * screen.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "heroes/common/HeroSheet.h"
#include "heroes/detail/SlotTakeCard.h"
#include "ui/stack/RvController.h"

class Fields;
class Object;
class ScrollView;
struct DataHero_HeroBaseRow;

/// Where a hero can be had, and the way there. The payload is its HeroShowData.
class KxGamePopup_HeroTake : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void _Set_HeroData(const DataHero_HeroBaseRow& hero);
  void OnButton_GotoTake(std::int32_t n);
  // Static like GotoStage, so a confirmed route can be followed without touching the popup.
  static void Follow(const SlotTakeCard::TakeShowData& route);
  static void GotoStage(std::int32_t stageID);
  void OnButtonClose() { CloseThis(); }

  HeroTitle heroTitle;
  Ref<Object> slotTakeCard;
  Ref<ScrollView> UI_ScrollRect;
  // Its order matches the numbers given to the cards, so both must be rebuilt together.
  std::vector<Ptr<SlotTakeCard::TakeShowData>> listHeroTake;
};
