#pragma once

#include <cstdint>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class SlotItemCard;
class Text;
struct ItemShowData;

/// A round of the guild's dungeon and its extra reward.
class SlotGuildRewardCard : public Component {
 public:
  void SetCardData(const Ptr<ItemShowData>& item, std::int32_t round);
  void Describe(Fields& f) override;

 private:
  Ref<SlotItemCard> slotItemCard;
  Ref<Text> roundText, rewardItemName;
};
