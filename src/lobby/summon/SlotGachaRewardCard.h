#pragma once

#include "engine/objects/Component.h"

class SlotItemCard;
class Text;

/// A gift for summoning with crystals: a line of the list, or a mark on the gauge.
class SlotGachaRewardCard : public Component {
 public:
  struct GachaRewardCardRow {
    Ref<SlotItemCard> ItemIcon;
    Ref<Text> CountText, ItemNameText, ItemDescText;
    Ref<Object> CompletePanel;
    void Describe(Fields& f);
  };
  void SetCardData(std::int32_t questIndex, bool isComplete);
  void Describe(Fields& f) override;

 private:
  Ref<Object> m_Panel;
  GachaRewardCardRow m_CardRow;
};
