#pragma once

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "modes/versus/HeldPopup.h"
#include "net/records/RewardShowData.h"

class Image;
class SlotItemCard;
class Text;
struct InventoryData;

/// What last week has earned. The payload: that, and a callback for when it closes.
class KxGamePopup_Arena_WeekReward : public HeldPopup {
 public:
  using PopupShowData = ArenaWeekRewardShowData;

  void OnButtonClose() override;
  void OnKeyBack() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  static void ShowReward(SlotItemCard* card, const Ptr<InventoryData>& item);

  Ref<Image> m_GradeImg;
  Ref<Text> m_GradeName;
  Ref<SlotItemCard> m_SlotItemCard1, m_SlotItemCard2;
  Value m_CallbackHandler;
};
