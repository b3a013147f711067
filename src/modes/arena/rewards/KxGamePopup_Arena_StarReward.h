/*
 * Keeps a scroll view and the card from which OnEnable fills it anew at each showing.
 */
#pragma once

#include "engine/base/Thing.h"
#include "ui/stack/RvController.h"

class ScrollView;
class SlotTowerRewardCard;

/// What the stars of a week earn.
class KxGamePopup_Arena_StarReward : public RvController {
 public:
  void OnButtonClose() { CloseThis(); }

  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  Ref<ScrollView> m_ScrollRect;
  Ref<SlotTowerRewardCard> m_SlotRewardCard;
};
