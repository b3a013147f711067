#pragma once

#include <cstdint>

#include "cards/item/ItemShowData.h"
#include "engine/objects/Component.h"

class SlotItemCard;

/// A reward that can be won: runes and the stones for them shine.
class SlotRewardItemCard : public Component {
 public:
  struct RewardCardRow {
    Ref<SlotItemCard> itemCard;
    Ref<Object> lightEffect, itemRarityText;
    void Describe(Fields& f);
  };
  /// None hides the card.
  void SetCardData(const Ptr<ItemShowData>& data);

  RewardCardRow selectStageCard;
  Ptr<ItemShowData> itemShowData = Make<ItemShowData>();
  std::int32_t itemListType = 4;  // of the list that it stands in
  bool IsUpdateSlot = false;      // draw again in the next frame

  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void UpdateCardData();
};
