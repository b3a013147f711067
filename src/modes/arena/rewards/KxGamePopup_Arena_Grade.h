#pragma once

#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class SlotArenaRankRewardCard;
class StorySpeechCard;

/// The ladder of grades. The payload is the step to be marked; 0: the player's own.
class KxGamePopup_Arena_Grade : public RvController {
 public:
  void OnButtonClose() { CloseThis(); }

  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  Ref<StorySpeechCard> speechCard;
  std::vector<Ref<SlotArenaRankRewardCard>> listItemRewardCard;
};
