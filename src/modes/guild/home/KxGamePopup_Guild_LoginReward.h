/*
 * Keeps no list state of its own: the rows come from the data table, and m_SlotCard is the
 * template copied under m_Content.
 */
#pragma once

#include "engine/base/Thing.h"
#include "ui/stack/RvController.h"

class SlotGuildLoginRewardCard;
class Text;

/// The table of what attendance earns.
class KxGamePopup_Guild_LoginReward : public RvController {
 public:
  void OnButtonClose() { CloseThis(); }

  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  void MakeList();

  Ref<Text> m_PrevAttendanceText;
  Ref<Object> m_Content;
  Ref<SlotGuildLoginRewardCard> m_SlotCard;
};
