#pragma once

#include <cstdint>

#include "engine/base/Thing.h"
#include "engine/objects/Component.h"

class SlotItemCard;
class Text;

/// In the guild's dungeon: the next round with an extra reward, and unfolded those around it.
class GuildRewardToolTip : public Component {
 public:
  /// How a fight stands.
  struct Run {
    std::int32_t stage = 0, week = 0;  // the latter: which column of rewards counts
    std::int32_t round = 0, best = 0;  // the latter: of this week
  };

  /// At the start of each round, in any battle.
  void SetDungeonFloor();
  void Show(const Run& run);
  void OnClick_RewardButton();
  void Describe(Fields& f) override;

 private:
  void MakeList(const Run& run);

  Ref<Object> prefabSlotGuildRewardCard, rewardContent;
  Ref<Text> roundText;
  Ref<SlotItemCard> rewardItemCard;
};
