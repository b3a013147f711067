/*
 * Popup that refreshes its countdown on each frame, while the rank texts and the list wait for
 * OnSet to fill them.
 */
#pragma once

#include "ui/stack/RvController.h"

class ArenaRankItemList;
class Fields;
class Text;

/// The ranking of the hard tower's season.
class KxGamePopup_TowerHardRank : public RvController {
 public:
  void OnButtonClose() { CloseThis(); }

  void OnFrame() override { UpdateTime(); }
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  void UpdateTime();

  Ref<ArenaRankItemList> m_ArenaRankItemList;
  Ref<Text> TimeStatus, TimeText, MyRankText, MyRankPercent;
};
