#pragma once

#include "engine/objects/Component.h"

class SlotItemCard;
class Text;
struct EventQuest;

/// A day of a row of logins, with all that it brings.
class RewardDay : public Component {
 public:
  void Show(const EventQuest& day, int subRewards, bool isReached);
  void Describe(Fields& f) override;

 private:
  Ref<Text> DayText, ItemNameText;
  Ref<SlotItemCard> slotItemCard;
  Ref<Object> CompletePanel;
};
