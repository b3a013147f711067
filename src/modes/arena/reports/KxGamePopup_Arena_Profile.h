/*
 * A popup whose figures come from the player's stored arena data and not from its payload.
 */
#pragma once

#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class SlotArenaProfileCard;
class Text;

/// The player's best week, the last, and this one.
class KxGamePopup_Arena_Profile : public RvController {
 public:
  void OnButtonClose();

  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  Ref<Text> rank_timeResetTime, rank_timeWeekly;
  // Indexed by SlotArenaProfileCard::ProfileType, so it needs three cards in that order.
  std::vector<Ref<SlotArenaProfileCard>> listItemRewardCard;
};
