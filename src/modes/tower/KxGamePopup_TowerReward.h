#pragma once

#include "ui/stack/RvController.h"

class Fields;
class ScrollView;
class SlotTowerRewardCard;

/// What every tenth floor of the tower pays this month. With the payload `false`: what each round of the event's board
/// pays at its end.
class KxGamePopup_TowerReward : public RvController {
 public:
  void OnButtonClose() { CloseThis(); }

  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  void MakeTowerRewardList();
  void MakeMarbleRewardList();

  Ref<ScrollView> m_ScrollRect;
  Ref<SlotTowerRewardCard> m_SlotTowerRewardCard, m_SlotTowerRewardCard_s;
};
