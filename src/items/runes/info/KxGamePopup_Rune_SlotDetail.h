#pragma once

#include "cards/rune/RuneBlock.h"
#include "engine/base/Thing.h"
#include "ui/stack/RvController.h"

struct ItemShowData;

/// A rune that is only looked at, such as another player's.
///
/// Payload: the SlotItemCard that shows it, alone or in a list; or a list of anything and the Ptr<RuneData>. With a
/// third value the popup stands in the middle.
class KxGamePopup_Rune_SlotDetail : public RvController {
 public:
  void OnCreate() override;
  void OnSet(const Value& data) override;
  void OnDisable() override;
  void Describe(Fields& f) override;

  void OnButton_Close() { CloseThis(); }

 private:
  RuneBlock runeInfo;
  Ref<Object> GamePopupPanel;
  Vec2 place_;
  Ptr<ItemShowData> selected_;  // of the card that was tapped
};
