/*
 * Declares the popup that shows the summon gifts on a gauge and in a list, refilled whenever it is
 * enabled.
 */
#pragma once

#include <vector>

#include "ui/stack/RvController.h"

class Slider;
class SlotGachaRewardCard;
class Text;

/// The next four gifts for summoning with crystals.
class KxGamePopup_GachaMileage : public RvController {
 public:
  void OnEnable() override;
  void OnButtonHeroInfo();
  void OnButtonClose();
  void Describe(Fields& f) override;

 private:
  Ref<Object> m_MileageGaugePanel, m_SlotMileageGaugeCard;
  Ref<Slider> m_MileageGauge;
  Ref<Text> m_MileageGaugeProgressText;
  std::vector<Ref<SlotGachaRewardCard>> m_SlotMileageListCard;
  // Set by OnEnable to the reward of the furthest step shown; 0 until a step has been found.
  std::int32_t m_nLastRewardItemID = 0;
};
